// 跨服排位赛: the ladder of mirrors: what the server tells, and the windows that open by it.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/GreatCountDown.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingEvents.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingFbView.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingModel.h"
#include "gamecore/modules/crossQualifying/CrossQualifyingView.h"
#include "gamecore/modules/crossQualifying/crossQualifyingChallengeView.h"
#include "gamecore/modules/crossQualifying/crossQualifyingResultView.h"
#include "gamecore/modules/crossQualifying/crossQualifyingShop.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/util/VisibleRect.h"

namespace {

using Model = CrossQualifyingModel;
Model& model() { return Model::getInstance(); }

void showTimeLeft(int64_t end) {
    constexpr float kBelowTop = 120;
    if (GameGlobal().map.mapId != Model::kMap) return;
    const Rect screen = VisibleRect::getVisibleRect();
    LayerManager().uiLayer->addChild(make<CrossQualifyingFbView>(end), {screen.width / 2, screen.height - kBelowTop});
}
void endFight() {
    GreatCountDown::hide();
    for (const auto& node : LayerManager().uiLayer->getChildren())
        if (dynamic_cast<CrossQualifyingFbView*>(node.get())) return node->removeSelf();
}

void fightBegins(const m_cross_rankmatch_map_enter_toc& m) {
    constexpr int kUsual = 4;  // seconds
    endFight();
    const int left = m.start_attack_time ? int(*m.start_attack_time - GameGlobal().serverTime) : kUsual;
    GreatCountDown::show(left, [end = m.end_attack_time] { showTimeLeft(end); });
}

void fightEnds(const m_cross_rankmatch_challenge_result_toc& m) {
    endFight();
    const Tier now{m.new_dan, m.new_dan_level, m.new_star_num}, before = model().tier.value_or(now);
    PanelManager::pushAnew(make<crossQualifyingResultView>(m.is_win, before, now));
    model().setModel(&Model::tier, std::optional(now));
}

}  // namespace

MODULE(crossQualifying) {
    PanelManager::opens<CrossQualifyingView>(EventType::OPEN_CLOSE_CROSSQUALIFYING_VIEW);
    PanelManager::opens<crossQualifyingChallengeView>(EventType::OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW);
    PanelManager::opens<crossQualifyingShop>(EventType::OPEN_CLOSE_CROSSQUALIFYING_SHOP_VIEW);
    ShopController::shownBy(
        8101, 8106,
        [](const m_shop_items_toc& m) {
            if (auto* shop = PanelManager::getView<crossQualifyingShop>()) shop->stocked(m);
        },
        true);

    ProtoManager::addListenServer([](const m_cross_rankmatch_info_toc& m) {
        model().setModel(&Model::tier, std::optional(Tier{m.dan, m.dan_level, m.star_num}));
    });
    ProtoManager::addListenServer(
        [](const m_cross_rankmatch_cycle_info_toc& m) { model().setModel(&Model::season, std::optional(m), true); });
    ProtoManager::addListenServer(
        [](const m_cross_rankmatch_cross_rank_toc& m) { model().setRank(&Model::crossRank, m.mirror_list); });
    ProtoManager::addListenServer(
        [](const m_cross_rankmatch_local_rank_toc& m) { model().setRank(&Model::localRank, m.mirror_list); });
    ProtoManager::addListenServer(
        [](const m_cross_rankmatch_mirror_info_toc& m) { model().setModel(&Model::offer, std::optional(m), true); });
    ProtoManager::addListenServer([](const m_cross_rankmatch_refresh_mirror_toc&) {});
    ProtoManager::addListenServer([](const m_cross_rankmatch_buy_refresh_num_toc& m) {
        if (!model().offer) return;
        model().offer->free_mirror_num += m.buy_num;
        model().modelChanged(&Model::offer);
    });
    ProtoManager::addListenServer([](const m_cross_rankmatch_challenge_toc&) {
        model().offer.reset();  // one fewer, and one fight less: the next look asks anew
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYINGCHALLENGE_VIEW, kClose);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSQUALIFYING_VIEW, kClose);
    });
    ProtoManager::addListenServer(fightBegins);
    ProtoManager::addListenServer(fightEnds);
    ProtoManager::addListenServer([](const m_cross_rankmatch_challenge_log_toc& m) {
        model().setModel(&Model::log, std::optional(m.log_list), true);
    });
    ProtoManager::addListenServer([](const m_cross_rankmatch_cycle_update_toc& m) {
        const Tier now{m.new_dan, m.new_dan_level, m.new_star_num};
        model().setModel(&Model::tier, std::optional(now));
        ProtoManager::send(m_cross_rankmatch_cycle_info_tos{});
        const std::string season = "ladder season " + std::to_string(GameGlobal().serverTime);  // each is news
        Unasked::window(season, [now] { PanelManager::pushAnew(make<crossQualifyingResultView>(now)); });
    });
}
