// 守护神: the guild's guardian: his windows, and the land where he is challenged.
#include "gameconfig/family_defensor_kv.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/guidePs/GuidePsEvents.h"
#include "gamecore/modules/guidePs/GuidePsModel.h"
#include "gamecore/modules/guidePs/GuidePsView.h"
#include "gamecore/modules/role/RoleEvents.h"

using namespace EventType;

// The only map of this fight; the panel and the way out below both depend on it.
static constexpr int kAltar = 59003;
static GuidePsModel& model() { return GuidePsModel::getInstance(); }

std::string GuidePsModel::whyNot(const std::string& typed, int64_t silver, int64_t bound) {
    // Only digits pass, so a sign or a point is refused. At most twelve of them are let through:
    // 999999999999 * 10000 still fits into 64 bits, so the product below can't overflow.
    const bool isNumber = !typed.empty() && typed.find_first_not_of("0123456789") == typed.npos && typed.size() < 13;
    const int64_t units = isNumber ? std::atoll(typed.c_str()) : 0;
    // Catches what was no number as well as a plain zero.
    if (units <= 0) return "请输入要捐赠的金币数额";
    // The fuller purse has to pay alone. With 50000 and 30000 coins, 5 units pass and 6 are
    // refused, though both purses together hold 80000.
    return std::max(silver, bound) < units * kUnit ? "金币不足" : "";
}

// Tells the player why the window stays shut. The guild is checked before its level, since without
// a guild the level means nothing; both refusals end in the false below.
static bool mayOpen(const OpenClose&) {
    const auto& guild = FamilyModel::getInstance().family_info;
    const int least = gameconfig::family_defensor_kv[1]->family_level_limit;
    if (!guild.family_id) NotifyOnScreen::add("您还没有加入行会");
    else if (guild.level < least)
        NotifyOnScreen::add("行会等级达到" + std::to_string(least) + "级开放，请提升行会等级！");
    else return true;
    return false;
}

MODULE(guidePs) {
    PanelManager::opens<GuidePsView>(OPEN_CLOSE_GUIDE_PS_VIEW, {.may = mayOpen});
    PanelManager::opens<DonateTipsView>(OPEN_CLOSE_DONATE_TIPS_VIEW);
    PanelManager::opens<GuidePsFinishView>(OPEN_CLOSE_GUIDE_FINISH_VIEW);
    MapPanels::provide([](int map) { return map == kAltar; },
                       [] { return make<BossBaseView>(BossBaseView::Options{.pad = -200, .clock = "副本剩余时间:"}); });
    WaysOut::add({.first = kAltar, .last = kAltar, .leave = [] { ProtoManager::send(m_family_defensor_quit_tos{}); }});
    // Empties the info instead of writing a default into it: the window tells "not yet told" from
    // "asleep" by that.
    const auto forget = [] {
        model().setModel(&GuidePsModel::info, std::optional<m_family_defensor_info_toc>(), true);
    };
    forgetWithRole(forget);
    // Another guild has another guardian, so what was told of the old one must go.
    Dispatcher::addEventListener(FAMILY_ID_CHANGE_HANDLER, [forget](const RoleChange&) { forget(); });
    ProtoManager::addListenServer(
        [](const m_family_defensor_info_toc& m) { model().setModel(&GuidePsModel::info, m, true); });
    // Nothing is left to do here: the window closed itself when it sent the request, and the
    // outcome arrives with the quit message.
    ProtoManager::addListenServer([](const m_family_defensor_active_toc&) {});
    // The answer names only what was added, so the new total is asked for; it reaches the window
    // through the observed info.
    ProtoManager::addListenServer([](const m_family_defensor_donate_toc& m) {
        NotifyOnScreen::add("捐献成功,提高" + std::to_string(m.value) + "庇佑值");
        ProtoManager::send(m_family_defensor_info_tos{});
    });
    // Leaving the fight opens the closing window whether it was won or lost; is_active picks which
    // of the two it shows.
    ProtoManager::addListenServer([](const m_family_defensor_quit_toc& m) {
        Dispatcher::dispatchEvent(OPEN_CLOSE_GUIDE_FINISH_VIEW, GuardianResult{kOpen, m.is_active});
    });
}
