// 排行榜: who is first in what.
#include "gamecore/modules/ranking/RankingController.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/Helper.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/ranking/RankingEvents.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/ranking/RankingRewardView.h"
#include "gamecore/modules/ranking/RankingView.h"
#include "proto/ranking.h"

static RankingModel& model() { return RankingModel::getInstance(); }

void RankingController::requestRankingList(int key) { ProtoManager::send(m_ranking_list_tos{.rank_key = key}); }
void RankingController::requestRankingReward(int key) { ProtoManager::send(m_ranking_reward_tos{.rank_key = key}); }
void RankingController::requestCrossRanking(int type) { ProtoManager::send(m_cross_1v1_global_rank_tos{.type = type}); }

MODULE(ranking) {
    PanelManager::opens<RankingView>(EventType::OPEN_CLOSE_RANKING_VIEW);
    PanelManager::opens<RankingRewardView>(EventType::OPEN_CLOSE_RANDKING_REWARD_VIEW);
    ProtoManager::addListenServer(
        [](const m_ranking_list_toc& m) {
            // whose board it is hears of a refusal, too
            const bool isOfFeature =
                m.rank_key == RankingModel::KEY_RECHARGE || m.rank_key == RankingModel::KEY_CHEMIST;
            if (isOfFeature || Helper::errorHandler(m.succ, m.reason)) model().updateRankingData(m);
        },
        ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_ranking_reward_toc& m) { model().updateRankingRewardByKey(m.rank_key); });
    ProtoManager::addListenServer(
        [](const m_ranking_can_reward_toc& m) { model().updateRankingRewardList(m.reward_list); });
    ProtoManager::addListenServer(
        [](const m_cross_1v1_global_rank_toc& m) { model().updateCs1v1RankingData(m.type, m.rank_list); });
    ProtoManager::addListenServer([](const m_ranking_statue_toc& m) { model().setFirstCateData(m.info); });
    HudEntries::provide("ranking", {.notice = [] { return RedMark(model().hasReward()); }});
    struct Watch {
        Scope scope;
    };
    Scope& scope = singleton<Watch>().scope;
    model().rank_reward.connect(scope, [](int) { HudEntries::noticeChanged("ranking"); });
    // a reward for war merit counts among them
    ExchangeShopModel& scores = ExchangeShopModel::getInstance();
    scores.update_score.connect(scope, [](int type) {
        if (type == ExchangeShopModel::ZHANGONG) model().rank_reward(0);
    });
    scores.update_zhangong_exchange_log.connect(scope, [] { model().rank_reward(0); });
}
