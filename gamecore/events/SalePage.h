#pragma once
#include "gamecore/common/MoneyLabel.h"
#include "gamecore/events/EventPage.h"

/// Goods for less, a few to each player. Whoever learns of other offers calls `event().told(type, {})`.
struct Sale {
    int id = 0;
    std::string name, text{};  // what it is, and in smaller words what it is for
    GoodsList goods;
    int64_t price = 0, before = 0;  // what it costs elsewhere; 0: not said
    Money money = Money::Gold;
    int left = -1;  // purchases; below 0: any number
    int limit = 0;  // of so many; 0: not said
};
struct SalePage {
    std::function<std::vector<Sale>()> offers;
    std::function<void(const Sale&)> buy;
    std::string nothing = "暂时没有特卖";
};
EventPage::Maker salePage(SalePage how);
