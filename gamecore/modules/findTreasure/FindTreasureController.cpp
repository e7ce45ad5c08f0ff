// 宝藏: digging for treasure.
#include "gamecore/modules/findTreasure/FindTreasureController.h"

#include <optional>

#include "gameconfig/itemVO.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/findTreasure/ExchangeEquipView.h"
#include "gamecore/modules/findTreasure/ExchangeRecordView.h"
#include "gamecore/modules/findTreasure/FindTreasureEvents.h"
#include "gamecore/modules/findTreasure/FindTreasureModel.h"
#include "gamecore/modules/findTreasure/FindTreasureView.h"
#include "gamecore/modules/findTreasure/TreasureDepotView.h"
#include "gamecore/modules/findTreasure/TreasureRecordView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/miscActivity/misc/RewardFullScreenTip.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/ui/OfRole.h"

namespace {

constexpr int kPoints = ExchangeShopModel::BAOZHANG;
constexpr const char* kNewsTag = "onClickSeeTag";

FindTreasureModel& model() { return FindTreasureModel::getInstance(); }
ExchangeShopModel& exchange() { return ExchangeShopModel::getInstance(); }

// Kept through ofRole, so what one role has heard doesn't silence the news for another.
struct Points {
    // The last score that pointsChanged saw, empty until one is known. An empty score after an
    // empty one is no change either.
    std::optional<int64_t> heard;
    // While this is set, isNews refuses, so no second reminder is put over the first.
    Ref<AlertView> news;
};
Points& points() { return ofRole<Points>(); }

// Tells whether a reminder makes sense now: none is held already, the player hasn't silenced its
// tag, something he wears can be exchanged, and the view that the reminder would open isn't open
// yet. pointsChanged tests it and also hands it on to Unasked::invite, so it must stay free of
// side effects.
bool isNews() {
    return !points().news && GameUtil::isNeedAlert(kNewsTag) && exchange().checkIfEquipedExchange() &&
           !PanelManager::getView<ExchangeEquipView>();
}

// The tag given to the alert is the one isNews asks about. Both must stay the same constant, or
// silencing the alert would no longer keep it away.
void tellNews() {
    points().news = ui::createAlertView(
        {.btns = {{"点击查看", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EXCHANGE_EQUIP_VIEW, kOpen); }}},
         .text = "您有新的装备可以兑换！",
         .alertTag = kNewsTag,
         .silence = AlertView::Silence::Offer,
         .anyWaySilences = true});
}

// Runs on each change of a score, of whatever kind. The offers are worked out anew before isNews
// looks at them, as its answer depends on what the new points can buy.
void pointsChanged(int type) {
    if (type != kPoints) return;
    const auto now = exchange().getScore(kPoints);
    exchange().updateRewardInfos();
    // The exchange comes first in the condition, so a score is remembered even when no news is
    // wanted. If 1300 comes while the exchange view is open, the same 1300 after closing it stays
    // silent, and 1400 may call again.
    if (std::exchange(points().heard, now) != now && isNews()) Unasked::invite("exchange", tellNews, isNews);
}

// item and num are parallel lists, and the shorter one sets how many pairs count, so a lopsided
// answer can't lead past an end.
void tellDrawn(const m_hunt_fetch_toc& m) {
    constexpr float kApart = 0.3f;
    for (size_t i = 0; i < std::min(m.item.size(), m.num.size()); ++i) {
        const auto* item = gameconfig::itemVO[m.item[i]];
        if (!item) continue;
        const std::string words = "恭喜获得了" + std::to_string(m.num[i]) + "个" + std::string(item->name);
        // The words are captured by value because the timer fires after this function has
        // returned. The messages come 0.3 seconds apart: the first after 0.3, the tenth after 3.
        // An item without configuration shows no words, but its place in time stays empty.
        TimerManager::addTimeOut([words](float) { NotifyOnScreen::add(words); }, kApart * float(i + 1));
    }
    std::vector<p_reward> prizes;
    for (size_t i = 0; i < std::min(m.item.size(), m.num.size()); ++i)
        prizes.push_back({.key = m.item[i], .val = m.num[i]});
    if (!prizes.empty()) showPrizes(RewardTip::Treasure, std::move(prizes));
    // The draws go into the own records at once, and the answer to askInfo replaces them with the
    // server's history. That answer also brings the free draws left, while points and depot have
    // requests of their own.
    model().addDrawn(m);
    ExchangeShopController::askScore(kPoints);
    FindTreasureController::askInfo();
    FindTreasureController::askDepot();
}

// Leads the server's answers into the model, whose observers then redraw. The handlers look at no
// err_code, and the tests expect a refused answer to change nothing, so refusals have to be held
// back before they get here.
void listen() {
    ProtoManager::addListenServer([](const m_hunt_info_toc& m) { model().setHuntData(m); });
    ProtoManager::addListenServer(tellDrawn);
    ProtoManager::addListenServer([](const m_hunt_depot_info_toc& m) { model().setDepot(m.depot_num, m.goods_lst); });
    ProtoManager::addListenServer([](const m_hunt_depot_tidy_toc& m) {
        NotifyOnScreen::add("整理成功!");
        model().rearrange(m.goods_list);
    });
    // Names the goods that have left, not those that remain, unlike the answers to askDepot and
    // tidyDepot, which carry the whole list.
    ProtoManager::addListenServer([](const m_hunt_depot_update_toc& m) {
        NotifyOnScreen::add("取出物品成功!");
        model().takeOut(m.goods);
    });
    ProtoManager::addListenServer([](const m_hunt_depot_fetch_toc&) {});  // what left it is told by itself
    ProtoManager::addListenServer([](const m_hunt_free_times_toc&) {});   // and these by the next information
}

}  // namespace

void FindTreasureController::askInfo() { ProtoManager::send(m_hunt_info_tos{}); }
void FindTreasureController::draw(int times) { ProtoManager::send(m_hunt_fetch_tos{.num = times}); }
void FindTreasureController::askDepot() { ProtoManager::send(m_hunt_depot_info_tos{.npc_id = DataGlobal().myId}); }
void FindTreasureController::tidyDepot() { ProtoManager::send(m_hunt_depot_tidy_tos{}); }
void FindTreasureController::takeOut(const std::vector<int64_t>& goods) {
    ProtoManager::send(m_hunt_depot_fetch_tos{.goodsid = goods});
}

// Ties the panels to their events, sets the requests that go out unasked, registers the listeners
// and keeps the mark on the HUD entry up to date.
MODULE(findTreasure) {
    using namespace EventType;
    PanelManager::opens<FindTreasureView>(OPEN_CLOSE_FIND_TREASURE_VIEW);
    PanelManager::opens<TreasureDepotView>(OPEN_CLOSE_TREASURE_DEPOT_VIEW);
    PanelManager::opens<TreasureRecordView>(OPEN_CLOSE_TREASURE_RECORD_VIEW);
    PanelManager::opens<ExchangeEquipView>(OPEN_CLOSE_EXCHANGE_EQUIP_VIEW);
    PanelManager::opens<ExchangeRecordView>(OPEN_CLOSE_EXCHANGE_RECORD_VIEW);
    // Passes a link's event on to the exchange view with the same close value, so a link can close
    // the view as well as open it.
    Dispatcher::addEventListener(
        Event<OpenClose>{"OPEN_TREAHUNT_EXCHANGE"},  // as links name it
        [](const OpenClose& how) { Dispatcher::dispatchEvent(OPEN_CLOSE_EXCHANGE_EQUIP_VIEW, OpenClose{how.close}); });
    // The free draws are counted by day, so the counts held from before are asked for anew.
    renewDaily([] {
        TimerManager::addTimeOut(
            [](float) {
                FindTreasureController::askInfo();
                FindTreasureController::askDepot();
            },
            1);
    });
    // Asks when the level passes 6 or 7. From 5 to 8 both are passed, but the return after the
    // first match leaves one request. From 6 to 7 asks as well, 4 to 5 and 7 to 8 don't.
    Dispatcher::addEventListener(ROLE_SUPER_VIP_LEVEL_CHANGE, [](const RoleChange& level) {
        for (const int from :
             {FindTreasureModel::kFreeFrom, FindTreasureModel::kFreeFrom + 1})  // where draws are added
            if (level.oldValue < from && level.newValue >= from) return FindTreasureController::askInfo();
    });
    listen();

    // The mark shows when a draw can be paid or something waits in the depot. Whatever these two
    // counts are made of needs an observer below, or the mark goes stale.
    HudEntries::provide("baozang", {.notice = []() -> RedMark {
                            return model().getFreeTimes() > 0 || model().getDepotGoodsNum() > 0 ? "N" : "";
                        }});
    // Static, so the registrations outlast this function and hold with no panel open.
    static Scope always;
    const auto changed = [] { HudEntries::noticeChanged("baozang"); };
    model().registerModelChanged(always, &FindTreasureModel::hunt_data, changed);
    model().registerModelChanged(always, &FindTreasureModel::depot, changed);
    // getFreeTimes adds both kinds of keys from the bag, so a change in either can turn the mark
    // on or off without any news of the hunt itself.
    for (const int key : {FindTreasureModel::ITEM1, FindTreasureModel::ITEM2})
        BagModel::getInstance().getKindOfGoodsModelByTypeid(key).registerModelChanged(always, &GoodsModel::p_goods,
                                                                                      changed);
    exchange().update_score.connect(always, pointsChanged);
}
