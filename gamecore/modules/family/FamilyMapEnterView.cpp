// Who may enter the guilds' other land, and the way there. Nothing of the game opens it yet: FamilyInfoView
// leads to the keeper of that land.
#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace EventType {
// Declared here because both its users stand at the end of the file: the module that opens the
// panel and the view registration that raises the event.
inline constexpr Event<OpenClose> OPEN_CLOSE_FAMILY_MAP_ENTER_VIEW{"OPEN_CLOSE_FAMILY_MAP_ENTER_VIEW"};
}

namespace {

// The picture, the test for being there already and the change of map all go by this one id.
constexpr int kLand = 52101;

// The constructor places everything by hand from the inner rectangle; the only decision, whether
// the player may go, lies in enter.
struct FamilyMapEnterView : BasePanel {
    FamilyMapEnterView() : BasePanel({.title = "行会地图"}) {
        constexpr int kPrize = 604005;
        constexpr float kPicture = 286;
        const Rect inner = getInner();
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
        addChild(make<Stage>(Size{inner.width - 24, kPicture}, Stage::Hall::Empty),
                 {inner.center().x, inner.top() - 12 - kPicture / 2}, -2)
            ->showLand(kLand);
        // The picture ends 12 + 286 = 298 below the inner top and this line lies 314 below it,
        // which leaves a gap of 16. The text hangs from it by its upper left corner and grows
        // downwards.
        const float y = inner.top() - kPicture - 28;
        addChild(make<HtmlLabel>("进入条件：40级<br/>行会说明：<br/>1、已加入行会的玩家才能进入行会地图。<br/>"
                                 "2、各行会成员只能进入自己行会的地图。",
                                 HtmlLabel::Options{.width = 520, .fontSize = 20, .lineGap = 8}),
                 {inner.x + 24, y})
            ->setAnchorPoint({0, 1});
        // The buttons stand 268 and 96 from the right edge; their middle is (268 + 96) / 2 = 182.
        const Vec2 prize{inner.right() - 182, y - 46};  // over the two buttons
        addChild(ui::new9Spr("#common/smallBj.png", {322, 100}), prize, -1);
        addChild(ui::newCaption("主要奖励", 26), prize - Vec2{56, 0})->setAnchorPoint({0.5f, 0.5f});
        addChild(make<RewardRow>(GoodsList(std::vector<IdCount>{{kPrize, 1}}),
                                 RewardRow::Options{.width = 100, .centered = true}),
                 prize + Vec2{60, 0});
        addChild(ui::newCommonButton("返 回"), {inner.right() - 268, inner.y + 40})->onClick([this] {
            onCloseClickedHandler();
        });
        addChild(ui::newRedButton("进入地图"), {inner.right() - 96, inner.y + 40})->onClick([this] { enter(); });
    }
    // Without a guild the guild window opens instead, and on the land itself a message is enough;
    // in both cases this panel stays open.
    void enter() {
        if (!myRole().base.family_id)
            return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{});
        if (GameGlobal().map.mapId == kLand) return NotifyOnScreen::add("您已在此地图");
        // The arrival point comes from the map's row. Without a row no move starts, yet the panel
        // closes all the same.
        if (const auto* land = gameconfig::mapClientVO[kLand])
            SceneModule::startChangeMap(kLand, land->liveMapX, land->liveMapY);
        onCloseClickedHandler();
    }
};

}  // namespace

// The panel is opened by the event alone, and the registration below takes the same way.
MODULE(familyMapEnter) { PanelManager::opens<FamilyMapEnterView>(EventType::OPEN_CLOSE_FAMILY_MAP_ENTER_VIEW); }
SHOW_VIEW(FamilyMapEnterView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_MAP_ENTER_VIEW, kOpen); }
