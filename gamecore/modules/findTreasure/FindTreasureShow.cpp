// The hunt of somebody who has drawn a lot, and what his points buy.
#include "gameconfig/itemVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/findTreasure/FindTreasureEvents.h"
#include "gamecore/modules/findTreasure/FindTreasureModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static FindTreasureModel& model() { return FindTreasureModel::getInstance(); }
static void open(const Event<OpenClose>& event) { Dispatcher::dispatchEvent(event, kOpen); }

// With the 3 free draws that hunt sets, these 12 keys pay for 15 draws if the bag holds no others.
// The three draw buttons then get the marks 15, 3 and 1.
static void keys() {
    BagModel::getInstance().addGoods(
        {.id = 4, .typeid_ = FindTreasureModel::ITEM1, .num = 12, .bagid = BagModel::kBag, .position = 1},
        {.quiet = true});
}
// Fills everything the hunt's panels read: gold, prizes, history, depot, points and keys. It goes
// through the model's own setters, so the lists of own and rare draws are derived as they are from
// a real answer.
static void hunt() {
    PlayerFacts::getInstance().gold = 1288666;
    const int prizes[] = {1900001, 1930001, 1880001,  1890001, 1910001,  1920001,
                          1011016, 801034,  27400002, 2470001, 28610701, 29900203};
    // The end lies 93784 seconds ahead, which is 1 day, 2 hours, 3 minutes and 4 seconds, so each
    // part of the countdown has a different figure.
    m_hunt_info_toc told{.free_times = 3,
                         .center_item = 1900001,
                         .side_items = {std::begin(prizes), std::end(prizes)},
                         .end_time = GameGlobal().serverTime + 93784,
                         .advert_tips = "特别探宝期间，<font color='#ffdd67'>主宰神器</font>现世几率翻倍！"};
    constexpr int kFamous[] = {1011016, 1021016, 1012016, 1022016, 1013016, 1023016};
    // Odd entries are the role's own draws, even ones belong to others, 12 of each. The others go
    // through kFamous twice: i = 2 takes its second item, i = 12 the first again. The very first
    // entry has a long name, to show how a line copes with it.
    for (int i = 0; i < 24; ++i)
        told.history.push_back({.role_id = i % 2 ? DataGlobal().myId : 7,
                                .role_name = i % 2 ? "云中君"
                                             : i   ? ViewRegistry::somebody(i)
                                                   : "倾城一笑醉红颜",
                                .item_id = i % 2 ? prizes[i % 12] : kFamous[i / 2 % 6],
                                .item_num = 1});
    model().setHuntData(told);
    model().setDepot(100, sampleGoods());
    ExchangeShopModel::getInstance().setScore(ExchangeShopModel::BAOZHANG, 12850);
    keys();
}
// Gives the role a level, a grade and a worn sword, so the exchange view has something to measure
// its offers against.
static void grown() {
    myRole().attr.grade = 3;
    myRole().attr.level = 120;
    myRole().loadEquip({.id = 11, .typeid_ = 1011010, .num = 1, .loadposition = 101, .shenhua_level = 3});
}

// The data is set before the event goes out, so the panel finds it when it first draws.
SHOW_VIEW(FindTreasureView) {
    hunt();
    open(EventType::OPEN_CLOSE_FIND_TREASURE_VIEW);
}
// The view before the first answer: no hunt data, but keys in the bag. It shows the sealed places,
// grey buttons and the waiting text.
SHOW_VIEW(FindTreasureUnanswered) {
    keys();
    open(EventType::OPEN_CLOSE_FIND_TREASURE_VIEW);
}
SHOW_VIEW(TreasureDepotView) {
    hunt();
    open(EventType::OPEN_CLOSE_TREASURE_DEPOT_VIEW);
}
SHOW_VIEW(TreasureRecordView) {
    hunt();
    open(EventType::OPEN_CLOSE_TREASURE_RECORD_VIEW);
}
SHOW_VIEW(ExchangeEquipView) {
    grown();
    // The tests expect this sword's successor to be within reach at 1200 points, so with 1300
    // there is an offer to show.
    ExchangeShopModel::getInstance().setScore(ExchangeShopModel::BAOZHANG, 1300);
    open(EventType::OPEN_CLOSE_EXCHANGE_EQUIP_VIEW);
}
SHOW_VIEW(ExchangeRecordView) {
    auto& log = ExchangeShopModel::getInstance().exchangeLog;
    // Emptied first, so the list holds these 12 entries and nothing from before.
    log.clear();
    // The level i % 3 gives two of three rows the mark 【神】, and the items run through nine ids
    // from 1011010 on.
    for (int i = 0; i < 12; ++i)
        log.push_back({i ? ViewRegistry::somebody(i) : "倾城一笑醉红颜", 1011010 + i % 9, i % 3});
    open(EventType::OPEN_CLOSE_EXCHANGE_RECORD_VIEW);
}
