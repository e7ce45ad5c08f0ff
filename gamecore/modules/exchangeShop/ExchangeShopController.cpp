// 兑换: goods for other goods.
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"

#include "engine/base/Singleton.h"
#include "gameconfig/scoreName.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskOnceEach.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/exchangeShop/ExchangeView.h"
#include "gamecore/modules/exchangeShop/GoodsExchangeView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/ui/ui.h"
#include "proto/exchange.h"
#include "proto/role.h"

namespace {

ExchangeShopModel& model() { return ExchangeShopModel::getInstance(); }

// A type of its own gives the exchange its own instance, so its waiting deals do not mix with
// other users of AskOnceEach.
struct Deals : AskOnceEach {};

// Announces only growth of a known score; losses, zero and types without a row pass in silence.
void tellGain(int type, int64_t gain) {
    const auto* row = gameconfig::scoreName[type];
    if (gain <= 0 || !row) return;
    // Categories count from 1 and names from 0, so category 3 reads index 2. Category 0 is lifted
    // to 1 and gets the first name; otherwise the unsigned subtraction would wrap to a huge index.
    // A category beyond the list falls back to the row's general name.
    const size_t own = size_t(std::max(1, int(DataGlobal().myCategory))) - 1;
    const std::string what =
        own < row->categoryName.size() ? "点" + std::string(row->categoryName[own]) : std::string(row->name);
    NotifyOnScreen::add("获得" + std::to_string(gain) + what);
}

// The gems' score is not among these: ExchangeView asks for it when its tab is chosen. The model
// drops changes of a score until its first answer, so a type that must count from the start of
// play belongs in this list.
void askFirst() {
    using M = ExchangeShopModel;
    for (const int type : {M::BAOZHANG, M::CHENGJIU, M::BOSSSCORE, M::RING_TYPE, M::ZHANGONG})
        ExchangeShopController::askScore(type);
    ProtoManager::send(m_exchange_4v4_log_tos{});
    ExchangeShopController::askActivity();
}

}  // namespace

void ExchangeShopController::askScore(int type) { ProtoManager::send(m_role_score_query_tos{.type = type}); }
// An id that still waits for its answer is not sent again, while another id goes out at once.
void ExchangeShopController::deal(int exchangeId, int count) {
    singleton<Deals>().send(exchangeId, m_exchange_npc_deal_tos{.deal_id = exchangeId, .deal_amount = count});
}
void ExchangeShopController::askLog(int log) { ProtoManager::send(m_exchange_npc_log_tos{.deal_log_id = log}); }
void ExchangeShopController::askActivity() { ProtoManager::send(m_jieri_kesmor_exchange_tos{}); }

MODULE(exchangeShop) {
    ItemUse::opens(EventType::OPEN_CLOSE_EXCHANGE_VIEW, {.items = {20503004}}, 4);
    // ExchangeView adds its activity tab only while the activity is on, so asking for that tab at
    // other times ends in a notice instead of a panel without it.
    PanelManager::opens<ExchangeView>(EventType::OPEN_CLOSE_EXCHANGE_VIEW, {.may = [](const ItemWindow& how) {
                                          if (how.index != ExchangeView::Activity || model().isActivityOn())
                                              return true;
                                          NotifyOnScreen::add("兑换活动未开启");
                                          return false;
                                      }});
    PanelManager::opens<GoodsExchangeView>(EventType::OPEN_CLOSE_GOODS_EXCHANGE_VIEW);
    // changeScore() ends in setScore(), so this signal covers told scores and later changes alike.
    model()
        .update_score
        .connect([](int type) {
            if (type == ExchangeShopModel::RING_TYPE) HudEntries::noticeChanged("stronger");
            if (type == ExchangeShopModel::ZHANGONG) HudEntries::noticeChanged("ranking");
        })
        .keep();
    model().update_zhangong_exchange_log.connect([] { HudEntries::noticeChanged("ranking"); }).keep();
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { TimerManager::addTimeOut([](float) { askFirst(); }, 1); });
    // This score is a total. The model takes it before the event goes out, so listeners already
    // read the new value.
    ProtoManager::addListenServer([](const m_role_score_query_toc& m) {
        model().setScore(m.type, m.score);
        Dispatcher::dispatchEvent(EventType::M_ROLE_SCORE_QUERY_TOC, RoleScore{m.type, m.score});
    });
    // Here the score is a difference, negative for a loss. The event carries it even when the
    // model drops the change because the total was never told.
    ProtoManager::addListenServer([](const m_role_score_change_toc& m) {
        tellGain(m.type, m.score);
        model().changeScore(m.type, m.score);
        Dispatcher::dispatchEvent(EventType::ROLE_SCORE_CHANGED, RoleScore{m.type, m.score});
    });
    ProtoManager::addListenServer([](const m_exchange_npc_deal_toc&) {
        ui::playSound("s_changeEquip.mp3");
        NotifyOnScreen::add("兑换成功！");
        Dispatcher::dispatchEvent(EventType::EXCHANGE_NPC_DEAL_SUCCESS);
    });
    ProtoManager::addListenServer([](const m_exchange_npc_log_toc& m) {
        model().exchangeLog = m.deal_logs;
        model().update_exchange_log();
    });
    // The whole list and the single update below feed the same set, so an id that arrives in both
    // counts once.
    ProtoManager::addListenServer(
        [](const m_exchange_4v4_log_toc& m) { model().updateZhangongHasGotExchangeId(m.deal_list); });
    ProtoManager::addListenServer(
        [](const m_exchange_4v4_log_update_toc& m) { model().updateZhangongHasGotExchangeId({m.deal_id}); });
    ProtoManager::addListenServer(
        [](const m_jieri_kesmor_exchange_toc& m) { model().setActivityExchangeList(m.item_id, m.exchange_list); });
}
