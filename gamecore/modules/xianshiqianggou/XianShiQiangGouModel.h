#pragma once
#include <map>
#include <string>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"

struct m_shop_items_toc;

/// Boxes that are sold for some hours, a few to each player.
class XianShiQiangGouModel : public BaseModel<XianShiQiangGouModel> {
public:
    static constexpr int kFirstShop = 9001, kLastShop = 9005;  // one for each kind of sale
    struct Box {
        int left = 0;     // how many he may still buy
        int64_t end = 0;  // server seconds
    };
    bool isTold(int shop) const { return sales_.contains(shop); }
    Box getBox(int shop, int goodsId) const;  // what the shop leaves out is sold out
    int64_t getOverTime(int shop) const;      // when its last box ends; 0: not on, or not known yet

    static std::string getTimeText(int64_t seconds);  // 25时01分, in the last minute 42秒

    void setXianShiData(const m_shop_items_toc& told);
    void forget() { sales_.clear(); }
    Signal<int> changed;  // the shop

private:
    struct Sale {
        std::map<int, Box> boxes;
        int64_t end = 0;
    };
    std::map<int, Sale> sales_;
};
