// 激活码: codes that bring a gift.
#include "gameconfig/activityIcons2.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/actCode/ActCodeEvents.h"
#include "gamecore/modules/actCode/ActCodeView.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/onlineReward/RewardHall.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/smallGifts.h"

namespace {
/// The page as a window of its own.
class ActCodeWindow : public BasePanel {
public:
    ActCodeWindow() : BasePanel({.style = 2, .size = {800, 566}, .title = "激 活 码"}) {
        // The page lays itself out from the room it is given, so it gets just what the frame
        // leaves free.
        const Rect inner = getInner();
        addChild(make<ActCodeView>(Size{inner.width, inner.height}), Vec2{inner.x, inner.y});
    }
};
// The table must hold a "cdkey" row, since the id is read straight through the pointer.
int switchId() { return gameconfig::activityIcons2["cdkey"]->id; }
}  // namespace

// Offers the same page twice: in a window opened by the event, and as a tab of the hall whose
// presence depends on the icon being on.
MODULE(actCode) {
    PanelManager::opens<ActCodeWindow>(EventType::OPEN_CLOSE_ACTCODE_VIEW);
    RewardHall::provide(RewardHall::Code, {.label = "激活码",
                                           .make = [](Size room) { return make<ActCodeView>(room); },
                                           .isThere = [] { return MainUIModel::getInstance().isIconOn(switchId()); }});
    // Only tells of the success; ActCodeView::redeem() has already emptied the field when the
    // request went out.
    ProtoManager::addListenServer(
        [](const m_welfare_activate_code_toc&) { NotifyOnScreen::add("成功领取激活码礼包奖励"); });
}

// The icon is saved before the hall is opened, because the tab's isThere asks for that very icon.
SHOW_VIEW(ActCodeView) {
    MainUIModel::getInstance().onSaveIconList({switchId()});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward{{.index = RewardHall::Code}});
}
SHOW_VIEW(ActCodeWindow) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTCODE_VIEW, kOpen); }
