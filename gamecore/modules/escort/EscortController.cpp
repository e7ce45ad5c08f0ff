// 押送囚犯: a prisoner is led across the land.
#include "gameconfig/activity.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/systemOpenLevel.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Flying.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/escort/EscortEvents.h"
#include "gamecore/modules/escort/EscortModel.h"
#include "gamecore/modules/escort/NpcEscortPrisonerCompleteView.h"
#include "gamecore/modules/escort/NpcEscortPrisonerInfoView.h"
#include "gamecore/modules/escort/NpcEscortPrisonerView.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/OfRole.h"

namespace {

// These belong to different messages, so equal numbers don't clash: kFinished is a status of
// m_send_npc_type_toc, kTimeUp a type of m_send_npc_end_toc, kAnother and kDrawn are types of
// m_send_npc_random_toc.
constexpr int kActivity = 25, kFinished = 2, kTimeUp = 3, kAnother = 2, kDrawn = 4;

// What has to outlast a single message. ask notes in why what the answer is wanted for, and
// send_npc_type acts on it when the answer comes.
struct State {
    enum { Count, Ended, AtGiver } why = Count;  // he asked how many are left
    bool isQuest = false;                        // his story wanted the last prisoner, and goes on after him
    bool isPaid = false;                         // one was finished for gold, and his reward waits
    Ref<NpcEscortPrisonerInfoView> panel;
};
State& state() { return ofRole<State>(); }
EscortModel& model() { return EscortModel::getInstance(); }

// During an escort nothing is sent, and why keeps its value.
void ask(decltype(State::why) why) {
    if (model().isEscorting()) return NotifyOnScreen::add("请先完成当前押送任务");
    state().why = why;
    ProtoManager::send(m_send_npc_type_tos{});
}

void openComplete(bool isSwep) {
    EscortComplete open;
    open.isSwep = isSwep;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_COMPLETE_VIEW, open);
}

/// Out in the fields he is asked whether he wants the next one.
void goOnSendNpc(int kind, int remain) {
    constexpr const char* kKinds[] = {"", "每日押送", "全民押送"};
    if (GameGlobal().map.mapId == kCity || remain <= 0 || state().isQuest) return;
    // Kinds 1 and 2 have a name; 0 and whatever lies outside the table give an empty one, and the
    // question reads well without it.
    const std::string name = kind > 0 && kind < int(std::size(kKinds)) ? kKinds[kind] : "";
    const auto walk = [] { GameUtil::findNpcAndOpen(EscortModel::kGiver); };
    const auto fly = [walk] {
        // Asked at the moment of the tap; a hero who can't fly then walks instead.
        if (Helper::isMyRoleCanFly()) GameUtil::carryToNpcAndOpen(EscortModel::kGiver);
        else walk();
    };
    const std::string text = "今天还能参加" + std::to_string(remain) + "次" + name + ",是否找押送NPC？";
    // Copies the text and both ways, because the offer may be shown after this function has
    // returned.
    const auto offer = [=] {
        ui::createAlertView({.btns = {{"自动寻路", walk}, {"立即传送", fly}},
                             .text = text,
                             .alertTag = "sendnpctips",
                             .silence = AlertView::Silence::Offer});
    };
    // Repeats the tests for the city and a running escort, since either may change before the
    // offer is shown.
    Unasked::invite("nextEscort", offer, [] { return !model().isEscorting() && GameGlobal().map.mapId != kCity; });
}

void send_npc_type(const m_send_npc_type_toc& m) {
    model().remain = m.remain;
    model().changed();
    TrackerRows::changed();
    // Takes the reason and puts Count back, so that it serves one answer. A later message that
    // nobody asked for then opens neither the giver's window nor the invitation.
    const auto why = std::exchange(state().why, State::Count);
    state().isPaid = m.status == kFinished;
    // A waiting reward goes before every reason: with status 2 and why at AtGiver the reward
    // opens, not the giver's window. If he didn't ask for it, the window is left to Unasked.
    if (state().isPaid && why == State::Count)  // he has just come in, perhaps into a fight
        Unasked::window(
            "escortPaid", [] { openComplete(true); }, [] { return state().isPaid; });
    else if (state().isPaid) openComplete(true);
    else if (why == State::AtGiver) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kOpen);
    else if (why == State::Ended) goOnSendNpc(m.type, m.remain);
}
void send_npc_random(const m_send_npc_random_toc& m) {
    // Noted now, because goOnSendNpc needs it after the escort has ended.
    state().isQuest = EscortModel::isWanted();
    if (m.type == kAnother) NotifyOnScreen::add("刷新成功，当前囚犯为" + EscortModel::getName(m.level));
    // A level outside 1 to kBest is stored as 0.
    model().level = m.level > 0 && m.level <= EscortModel::kBest ? m.level : 0;
    if (m.type != kDrawn) model().freeNum = m.free_num;
    model().changed();
}
void send_npc_info(const m_send_npc_info_toc& m) {
    model().escort = m;
    // Turns the countdown into a moment of server time: 600 left at 1000 gives 1600. The time left
    // can then be worked out whenever it is needed.
    model().endTime = GameGlobal().serverTime + m.countdown;
    model().changed();
    TrackerRows::changed();
    // This message may come again during one escort; the panel is made for the first and kept for
    // the others.
    if (!state().panel) state().panel = LayerManager().uiLayer->addChild(make<NpcEscortPrisonerInfoView>(), 11);
}
/// Nobody is led away any more, so nobody can be handed over.
void forgetEscort() {
    model().escort = {};
    model().changed();
    if (auto& panel = state().panel) panel->removeSelf();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_COMPLETE_VIEW, EscortComplete{kClose});
}
void send_npc_end(const m_send_npc_end_toc& m) {
    // Has to come before ask below, which sends nothing as long as an escort is under way.
    forgetEscort();
    state().isPaid = false;
    if (m.type == kTimeUp) NotifyOnScreen::add("押送失败");
    if (const auto* item = gameconfig::itemVO[m.gift])
        NotifyOnScreen::add("押送奖励" + std::string(item->name) + "已发送到邮箱，请查收");
    // The answer brings the number left today, from which goOnSendNpc decides whether to invite
    // him to the next one.
    ask(State::Ended);
}

int levelNeeded() {
    constexpr int kEscort = 8;
    const auto* row = gameconfig::systemOpenLevel[kEscort];
    // Without a row the level needed is 0, so everybody may enter.
    return row ? row->openLevel : 0;
}
bool isOldEnough(const OpenClose&) {
    if (myRole().attr.level >= levelNeeded()) return true;
    NotifyOnScreen::add("人物等级达到" + std::to_string(levelNeeded()) + "才开放");
    return false;
}

/// As long as some are left today, the tracker reminds of it.
std::optional<std::string> countOfToday() {
    const auto* row = gameconfig::activity[kActivity];
    if (!row || model().remain <= 0 || model().isEscorting()) return {};
    // The tracker counts those used: of 3 chances with 1 remaining it gets 2 out of 3. If more
    // remain than the table grants, max keeps the count at 0.
    return TrackerRows::outOf(std::max(0, row->chances - model().remain), row->chances);
}

}  // namespace

MODULE(escort) {
    Dispatcher::addEventListener(EventType::REQUEST_SEND_NPC_TYPE, [] { ask(State::AtGiver); });
    renewDaily([] {
        // Tested here as well, because ask would otherwise tell him to finish his escort although
        // he asked for nothing.
        if (!model().isEscorting()) ask(State::Count);
    });
    // the server tells of one under way when he is back; it may have ended meanwhile, or somebody else may come
    Dispatcher::addEventListener(EventType::SCENE_NET_CONNECTED, [](bool connected) {
        if (!connected) forgetEscort();
    });
    Unasked::busyWhile([] { return model().isEscorting(); });
    TrackerRows::provideDaily(kActivity, countOfToday);
    PanelManager::opens<NpcEscortPrisonerView>(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, {.may = isOldEnough});
    PanelManager::opens<NpcEscortPrisonerCompleteView>(EventType::OPEN_CLOSE_ESCORT_COMPLETE_VIEW);
    ProtoManager::addListenServer(send_npc_type);
    ProtoManager::addListenServer(send_npc_random);
    ProtoManager::addListenServer(send_npc_info);
    ProtoManager::addListenServer(send_npc_end);
    ProtoManager::addListenServer([](const m_send_npc_start_toc&) {
        // The giver's window closes first, then he sets out for the one who takes the prisoner.
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kClose);
        GameUtil::findNpcAndOpen(EscortModel::kTaker);
    });
    ProtoManager::addListenServer([](const m_send_npc_gold_finish_toc&) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ESCORT_PRISONER_VIEW, kClose);
        // Opens the same window that send_npc_type opens for a reward still waiting.
        openComplete(true);
    });
}
