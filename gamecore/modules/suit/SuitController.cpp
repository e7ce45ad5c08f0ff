// 神化: gear that becomes a god's.
#include "gamecore/modules/suit/SuitController.h"

#include "engine/base/Singleton.h"
#include "gameconfig/equipShenHuaTao.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/AskOnce.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/suit/ShenHuaView.h"
#include "gamecore/modules/suit/SuitModel.h"
#include "gamecore/ui/UITabBasePanel.h"
#include "proto/deify.h"

namespace {
// A type of its own around AskOnce, so that singleton<Paying>() belongs to this module and shares
// its waiting state with no other user of AskOnce.
struct Paying {
    AskOnce ask;
};
AskOnce& paying() { return singleton<Paying>().ask; }
}  // namespace

/// Who pays is answered before he pays again: the next level costs more than he was told.
void SuitController::sendUpgrade(int64_t piece, bool isCostGold) {
    // Only requests that cost gold have to pass may(); a plain one skips it and is sent in any
    // case. The wait ends in answered().
    if (isCostGold && !paying().may()) return;
    ProtoManager::send(m_shenhua_upgrade_tos{.good_id = piece, .is_cost_gold = isCostGold});
}
void SuitController::sendRestore(int64_t piece) { ProtoManager::send(m_shenhua_restore_tos{.good_id = piece}); }

namespace {

class SuitView : public UITabBasePanel {
public:
    SuitView() : UITabBasePanel({.title = "装备神化"}, {{"神化", [](Size room) { return make<ShenHuaView>(room); }}}) {}
    void updateData(bool isUp) {
        // The cast gives null when the current page is not a ShenHuaView, and the update is then
        // dropped.
        if (auto* page = dynamic_cast<ShenHuaView*>(getPage())) page->updateData(isUp);
    }
};

// Common end of upgrade and restore. The wait is ended before the error check, so that a refusal
// also allows the next payment. If errorHandler() returns false, nothing more happens; otherwise
// the notice appears even when the window is closed.
void answered(int code, bool isUp) {
    paying().answered();
    if (!Helper::errorHandler(code)) return;
    NotifyOnScreen::add(isUp ? "装备神化成功！" : "装备还原成功！");
    if (auto* window = PanelManager::getView<SuitView>()) window->updateData(isUp);
}

/// The part of a tooltip about the suit that deified pieces form.
void suitInTip(const GoodsModel& goods, GoodsTipText& text) {
    if (!goods.isShowSuitAttr()) return;
    const auto* suit = SuitModel::getSuitConfig();
    text.title("#background/title_suit_attr.png");
    // forceShowSuit brings the dormant line even while a suit is active. The suit looked up is the
    // one formed by the player's own worn pieces, not one read from the goods.
    if (!suit || goods.forceShowSuit)
        return text.line({{"尚未激活   ", ui::color::red}, {"(装备10件神装可激活套装属性)", GoodsTip::kAsleep}});
    text.line({{std::string(suit->name), ui::color::red}});
    text.line({{"暴击: " + std::to_string(suit->baoji), ui::color::white}});
    text.line({{"暴击值: " + std::to_string(suit->baojizhi), ui::color::white}});
}

bool isOpen(const OpenClose&) { return GameUtil::mayOpen(GameUtil::LaterSystem::Suit); }

}  // namespace

MODULE(suit) {
    constexpr auto kHeard = ProtoManager::Refusals::Heard;  // the button waits for an answer
    PanelManager::opens<SuitView>(EventType::OPEN_CLOSE_SUIT_VIEW, {.may = isOpen});
    ProtoManager::addListenServer([](const m_shenhua_upgrade_toc& m) { answered(m.error_code, true); }, kHeard);
    ProtoManager::addListenServer([](const m_shenhua_restore_toc& m) { answered(m.error_code, false); }, kHeard);
    GoodsTip::addSection(60, suitInTip);
    HudEntries::provide("suit", {.notice = [] { return SuitModel::isNotice(); }});
    // isNotice() depends on the material in the bag and on whether the system is open, hence the
    // bag and the two events below as triggers.
    const auto changed = [] { HudEntries::noticeChanged("suit"); };
    BagModel::getInstance().goodsByBagPosition.connect(changed).keep();
    // it opens with a grade, and on a day of the server
    Dispatcher::addEventListener(EventType::ROLE_GRADE_CHANGED, changed);
    Dispatcher::addEventListener(EventType::NEW_DAY, changed);
}
