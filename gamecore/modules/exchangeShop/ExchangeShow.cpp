// The exchange with a hero who can pay some of it.
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Fills the models first and opens the panel last, since the panel reads them while it is built.
static void open(int tab) {
    ExchangeShopModel& model = ExchangeShopModel::getInstance();
    PlayerFacts::getInstance().silver = 98765432, PlayerFacts::getInstance().silver_bind = 123456789;
    // The same icon id that isActivityOn() looks for; without it the panel has no activity tab and
    // a request for tab 4 is refused.
    MainUIModel::getInstance().icon_list.insert(2097);
    model.setScore(ExchangeShopModel::JEMSTONE, 4321);
    model.setScore(ExchangeShopModel::ZHANGONG, 1800);
    // Claimed rewards, which the merit tab sorts behind the others.
    model.updateZhangongHasGotExchangeId({21000131, 21000112});
    BagModel::getInstance().setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    // Twelve tokens pay the offers below that cost 3, 5, 8 and 10, but not those from 30 up, so
    // both states of a card appear.
    BagModel::getInstance().addGoods({.id = 1, .typeid_ = 20503004, .num = 12, .bagid = 1, .position = 1},
                                     {.quiet = true});
    // The token must be the type just put in the bag, or its count would not match these offers.
    model.setActivityExchangeList(20503004, {{20505001, 3},
                                             {20503001, 5},
                                             {20500101, 8},
                                             {2000180, 10},
                                             {20505003, 30},
                                             {20505004, 60},
                                             {20000630, 40},
                                             {21000104, 80}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EXCHANGE_VIEW, ItemWindow{{.index = tab}});
}
SHOW_VIEW(ExchangeView) { open(1); }
SHOW_VIEW(ExchangeGems) { open(2); }
SHOW_VIEW(ExchangeMerit) { open(3); }
SHOW_VIEW(ExchangeActivity) { open(4); }
// Opens the dialog over the gems tab, with the fourth row of that category, which therefore needs
// at least four.
SHOW_VIEW(GoodsExchangeView) {
    open(2);
    Dispatcher::dispatchEvent(
        EventType::OPEN_CLOSE_GOODS_EXCHANGE_VIEW,
        OpenGoodsExchange{{}, ExchangeShopModel::getItemListByType(ExchangeShopModel::TYPES::GEMSTONE)[3]});
}
