/*
 * Decides when the two side cards of the opening week appear and go. The recharge card follows the
 * server's notices; the advancement card is worked out again by `renew` from the model's record.
 * `Told` remembers the last advancement reward shown, so that repeated calls don't bring the same
 * card back. Both cards open the window on their type and are given a check for whether that page
 * is already on show.
 */
#include "gamecore/modules/openServerAct/OpenServerActTips.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gameconfig/openServerActivity.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/events/SideTip.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/openServerAct/OpenServerActEvents.h"
#include "gamecore/modules/openServerAct/OpenServerActModel.h"
#include "gamecore/modules/openServerAct/OpenServerActView.h"
#include "gamecore/ui/Theme.h"
#include "proto/openact.h"

namespace {

using Model = OpenServerActModel;
constexpr const char *kRecharge = "openServerRecharge", *kAdvancement = "openServerAdvancement";

struct Told {
    int type = 0, id = 0;  // of the advancement's reward that was told: each one is, once
};
// One shared memory for the whole program; `forget` empties it, and so does `renew` when nothing
// is ready.
Told& told() { return singleton<Told>(); }

std::function<void()> opens(int type) {
    return [type] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OPEN_SERVER_ACT_VIEW, OpenClose{.index = type}); };
}

std::function<bool()> isOnShow(int type) {
    return [type] {
        const auto* view = PanelManager::getView<OpenServerActView>();
        return view && view->getType() == type;
    };
}

}  // namespace

void OpenServerActTips::tellRecharge(const m_open_server_act_notify_toc& now) {
    const auto goals = Model::getGoals(Model::Recharge);
    const auto next = std::ranges::find(goals, now.next_fetch_id, &Goal::id);
    if (next == goals.end()) return SideTip::close(kRecharge);  // he has reached them all
    SideTip::showNext(kRecharge, now.next_need_gold, *next, opens(Model::Recharge), isOnShow(Model::Recharge));
}

void OpenServerActTips::renew() {
    if (!Model::isOpeningWeek()) SideTip::close(kRecharge);
    const int type = Model::getAdvancement();
    // Clearing the memory here lets a card come again once something new is ready, even with the
    // same id.
    if (!type || !Model::getInstance().isReady(type)) return told() = {}, SideTip::close(kAdvancement);
    const EventRecord& record = Model::getInstance().get(type);
    const auto ready = std::ranges::find(record.goals, Goal::Ready, &Goal::state);
    if (ready == record.goals.end()) {
        // The type can be marked ready while its goals are not yet known. `std::exchange` gives
        // the former type, so the question goes out once: the first call asks, and the next one
        // for the same type finds it noted and stays quiet. Without this each answer, which leads
        // back here, could cause another question.
        if (std::exchange(told().type, type) != type) Model::getInstance().ask(type);
        return;
    }
    if (told().type == type && told().id == ready->id) return;
    const auto goals = Model::getGoals(type);
    const auto goal = std::ranges::find(goals, ready->id, &Goal::id);
    if (goal == goals.end()) return;
    // Type and id are both kept, since ids start again for each system.
    told() = {type, ready->id};
    const auto rows = Model::getRows(type);
    const auto row = std::ranges::find(rows, ready->id, &openServerActivityRow::id);
    SideTip::show(kAdvancement, {.text = "进阶奖励可以领取",
                                 .prize = HtmlUtil::font((*row)->name, ui::color::yellow, 20),
                                 .rewards = goal->rewards,
                                 .way = "前往领取",
                                 .go = opens(type),
                                 .isOnShow = isOnShow(type)});
}

void OpenServerActTips::forget() {
    told() = {};
    SideTip::close(kRecharge), SideTip::close(kAdvancement);
}
