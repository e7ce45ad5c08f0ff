// 跨服英雄会: the tournament of heroes: what the server tells, and what follows from it.
#include "gameconfig/cross1V1.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/Calm.h"
#include "gamecore/common/tell/GreatCountDown.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/crossServer/CSFinishView.h"
#include "gamecore/modules/crossServer/CSOneVsOneEnterView.h"
#include "gamecore/modules/crossServer/CSOneVsOneInfoView.h"
#include "gamecore/modules/crossServer/CSOneVsOneRankView.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/crossServer/OneVsOneModel.h"
#include "gamecore/scene/MapTravel.h"

namespace {

using Model = OneVsOneModel;
constexpr int kTab = 2;
Model& model() { return Model::getInstance(); }

void rank(const m_cross_1v1_rank_toc& m) {
    if (m.type == 1) model().setModel(&Model::ranks, m.rank, true);
    else if (!m.rank.empty()) model().setModel(&Model::own, m.rank.front());
}

void countDown() {
    const int left = int(model().fightAt - GameGlobal().serverTime);
    if (left > 0 && mapKind() == MapKind::CrossDuel) GreatCountDown::show(left);
}
void notify(const m_cross_1v1_notify_toc& m) {
    enum { Begins = 2, Waits };
    if (m.type == Waits) model().setModel(&Model::nextFight, m.time);
    if (m.type != Begins || m.time <= GameGlobal().serverTime) return;
    model().fightAt = m.time;
    countDown();
}

/// Before the window comes.
void tellPlace() {
    if (const auto& won = model().reward; won && won->rank)
        NotifyOnScreen::add("恭喜您在本届跨服英雄会中获得第" + std::to_string(won->rank) + "名！", {.delay = 3});
}
/// Places and rewards, unless he has gone on to something else meanwhile.
void showRewards() {
    if (GameUtil::isCopyFBMap() && mapKind() != MapKind::CrossDuel) return;
    Calm::ask([] {
        model().setModel(&Model::showsRewards, true, true);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW, OpenClose{.index = kTab});
    });
}
void state(const m_cross_1v1_state_toc& m) {
    constexpr float kAnswered = 1, kReads = 5;  // seconds
    const int before = model().state.type;
    // whose end was not seen ends with the next one's beginning; of a first one the own place may be known already
    const bool isNext = m.type == Model::kFirstRounds && before >= Model::kSixteen && before < Model::kOver;
    if (isNext || (m.type == Model::kOver && mapKind() != MapKind::CrossDuel)) model().endOne();
    model().setModel(&Model::state, m);
    if (m.type != Model::kOver || before == Model::kOver) return;
    ProtoManager::send(m_cross_1v1_reward_info_tos{});
    TimerManager::addTimeOut([](float) { tellPlace(); }, kAnswered);
    TimerManager::addTimeOut([](float) { showRewards(); }, kReads);
}

}  // namespace

MODULE(oneVsOne) {
    CrossHub::provide(kTab, {.title = "跨服英雄会",
                             .page = [](Size room) { return make<CSOneVsOneEnterView>(room); },
                             .notice = []() -> RedMark { return model().mayClaim(); }});
    PanelManager::opens<CSOneVsOneRankView>(EventType::OPEN_CLOSE_CSONEVSONE_RANK_VIEW);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_CROSS_SERVER_ONE_VS_ONE_VIEW, [](const OpenClose& how) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW, OpenClose{how.close, kTab});
    });
    MapPanels::provide([](int map) { return mapKind(map) == MapKind::CrossDuel; },
                       [] { return make<CSOneVsOneInfoView>(); });
    Dispatcher::addEventListener(EventType::MAP_ENTER, countDown);  // it goes on where they fight
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {     // until he goes he reads how it ended for him
        if (model().state.type == Model::kOver && mapKind() != MapKind::CrossDuel) model().endOne();
    });
    forgetWithRole([] { model().forget(); });

    ProtoManager::addListenServer(rank);
    ProtoManager::addListenServer(notify);
    ProtoManager::addListenServer(state);
    ProtoManager::addListenServer(
        [](const m_cross_1v1_rank_promote_toc& m) { model().setModel(&Model::bracket, m, true); });
    ProtoManager::addListenServer([](const m_cross_1v1_result_toc& m) {
        constexpr int kWon = 1, kNobodyCame = 3;  // anything else tells of no duel
        if (m.type < kWon || m.type > kNobodyCame) return;
        model().setModel(&Model::result, std::optional(m), true);
        PanelManager::pushAnew(make<CSFinishView>(m));
    });
    ProtoManager::addListenServer([](const m_cross_1v1_reward_info_toc& m) {
        model().setModel(&Model::reward, std::optional(m), true);
        CrossHub::noticeChanged();
    });
    ProtoManager::addListenServer([](const m_cross_1v1_reward_toc&) {
        NotifyOnScreen::add("领取奖励成功！");
        auto reward = model().reward;
        if (reward) reward->is_rewarded = true;
        model().setModel(&Model::reward, reward, true);
        CrossHub::noticeChanged();
    });
    ProtoManager::addListenServer(
        [](const m_cross_1v1_pk_info_toc& m) { model().setModel(&Model::fighters, m.role_list); });
    ProtoManager::addListenServer(
        [](const m_cross_1v1_promote_lose_toc& m) { model().setModel(&Model::lostAt, m.type); });
}
