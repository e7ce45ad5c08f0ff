// 名人堂: what the server tells of the hall of fame, and the windows over its fights.
#include "gameconfig/hallOfFameTestVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dominate/DominateEvents.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/hallOfFame/HallOfFameFinishView.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/hallOfFame/HallOfFameTestView.h"
#include "gamecore/modules/hallOfFame/HallOfFameView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"

namespace {

using namespace EventType;
constexpr std::string_view kConquest = "domiante";  // its dot counts the challenges

HallOfFameModel& model() { return HallOfFameModel::getInstance(); }

// Takes in one stage's state. A stage that is done counts itself; one merely open to challenge
// proves the one before it: place 5 gives 5 or 4. Anything else gives 0, and the maximum keeps
// what was known, so the messages may come in any order and the count never falls.
void halloffame_fb_info(const m_halloffame_fb_info_toc& m) {
    const int place = HallOfFameModel::placeOf(m.mission_id);
    model().cleared = std::max(model().cleared, m.status ? place : m.has_challenge ? place - 1 : 0);
    // The count of cleared stages is already raised here, so listeners that read the model see it.
    // The entry is told last, after remain_times has its new value.
    Dispatcher::dispatchEvent(RECV_HALL_FAME_FB_INFO_TOC, m);
    model().setModel(&HallOfFameModel::remain_times, m.remain_times, true);
    HudEntries::noticeChanged(kConquest);
}

/// What names no stage is about the first.
int stageOf(int told) { return told ? told : 1; }

void halloffame_fb_enter(const m_halloffame_fb_enter_toc& m) {
    model().setModel(&HallOfFameModel::stage, stageOf(m.mission_id), true);
    // Either window may have led into the fight, so both are closed.
    for (const auto& hall : {OPEN_CLOSE_DOMINATE_VIEW, OPEN_CLOSE_HALL_OF_FAME_VIEW})
        Dispatcher::dispatchEvent(hall, kClose);
    ProtoManager::send(m_halloffame_fb_info_tos{});  // there is one challenge less: the red dot counts them
}

// Works on a copy, because the message is constant and a missing stage has to become 1 before
// anything uses it. That corrected copy is also what the victory window gets.
void halloffame_fb_status(const m_halloffame_fb_status_toc& told) {
    m_halloffame_fb_status_toc m = told;
    m.mission_id = stageOf(m.mission_id);
    // The values are those of the message's status: 1 and 2 are victories, 3 and 4 defeats. Any
    // other status opens nothing.
    enum { Cleared = 1, ClearedAgain, Lost, LostAgain };
    // Keeps the stage that was lost, or 0; a victory thereby wipes out an earlier defeat.
    model().lost = m.status == Lost || m.status == LostAgain ? m.mission_id : 0;
    if (m.status == Cleared || m.status == ClearedAgain) {
        // The reward is asked for as soon as the victory is told; it does not wait for a press in
        // the window.
        ProtoManager::send(m_halloffame_fb_reward_tos{.mission_id = m.mission_id});
        // The monster depends on the hero's category. Without a row only this notice is left out;
        // the window still opens.
        if (const auto* row = gameconfig::hallOfFameVO[m.mission_id])
            NotifyOnScreen::add("恭喜你成功击杀" + GameUtil::getMonsterName(row->mid[myRole().attr.category]));
        Dispatcher::dispatchEvent(OPEN_CLOSE_HALL_FAME_FINISH_VIEW, FameVictory{kOpen, m});
    } else if (m.status == Lost || m.status == LostAgain) {
        constexpr int kAdvice = 101;  // one row for all stages
        const auto* row = gameconfig::hallOfFameTestVO[kAdvice];
        // If the row is missing, the window opens with no advice instead of not at all.
        Dispatcher::dispatchEvent(OPEN_CLOSE_HALL_FAIL_INFO_VIEW, Defeat{kOpen, row ? row->icons : std::vector<int>{}});
    }
}

/// For whoever comes from something else than the contests around it.
class HallOfFameWindow : public BasePanel {
public:
    // Only a frame: the content is the same HallOfFameView, sized to the inner area.
    HallOfFameWindow() : BasePanel({.size = {940, 528}, .title = "名人堂"}) {
        const Rect inner = getInner();
        addChild(make<HallOfFameView>(Size{inner.width, inner.height}), {inner.x, inner.y});
    }
};
// Asks HallOfFameModel for the rule and only adds the words; the level in them comes from the same
// model.
bool isOldEnough(const OpenClose&) {
    if (HallOfFameModel::isOpen()) return true;
    NotifyOnScreen::add("人物等级达到" + std::to_string(HallOfFameModel::kFromLevel) + "级时开放！");
    return false;
}

/// Nothing of a fight outlives its map, the line or the login.
void closeResults() {
    // Both are closed without asking which one is open, as the callers don't know how the fight
    // ended.
    Dispatcher::dispatchEvent(OPEN_CLOSE_HALL_FAME_FINISH_VIEW, FameVictory{kClose});
    Dispatcher::dispatchEvent(OPEN_CLOSE_HALL_FAIL_INFO_VIEW, Defeat{kClose});
}

}  // namespace

MODULE(hallOfFame) {
    // The level is checked for this window alone; those below open on the events of a fight
    // already under way.
    PanelManager::opens<HallOfFameWindow>(OPEN_CLOSE_HALL_OF_FAME_VIEW, {.may = isOldEnough});
    PanelManager::opens<HallOfFameTestView>(OPEN_CLOSE_HALL_OF_FAME_TEST_VIEW);
    PanelManager::opens<HallOfFameFinishView>(OPEN_CLOSE_HALL_FAME_FINISH_VIEW);
    PanelManager::opens<HallOfFameFailView>(OPEN_CLOSE_HALL_FAIL_INFO_VIEW);
    // One entry covers the whole range of maps, so each stage on them is left by the same request.
    WaysOut::add({.first = HallOfFameModel::kFirstMap,
                  .last = HallOfFameModel::kLastMap,
                  .leave = [] { ProtoManager::send(m_halloffame_fb_quit_tos{}); },
                  .isPrivate = true});
    ProtoManager::addListenServer(halloffame_fb_info);
    ProtoManager::addListenServer(halloffame_fb_enter);
    ProtoManager::addListenServer(halloffame_fb_status);
    // Passed on as an event and not kept in the model, so only who listens at that moment learns
    // of it.
    ProtoManager::addListenServer(
        [](const m_halloffame_fb_check_toc& m) { Dispatcher::dispatchEvent(RECV_M_HALLOFAME_FB_CHECK_TOC, m); });
    // Results of an earlier login go at once, while the question for the stages waits a second.
    Dispatcher::addEventListener(GAME_ENTER, [] {
        closeResults();
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_halloffame_fb_info_tos{}); }, 1);
    });
    Dispatcher::addEventListener(GAME_NET_DISCONNECT, closeResults);
    // The result is told while the hero still stands on the fight's map; leaving it closes the
    // window even if he never pressed a button.
    Dispatcher::addEventListener(CHANGED_MAP, closeResults);
    // The challenges left may differ on a new day, so the count is asked for again, and the answer
    // also renews the dot.
    Dispatcher::addEventListener(NEW_DAY, [] { ProtoManager::send(m_halloffame_fb_info_tos{}); });
}
