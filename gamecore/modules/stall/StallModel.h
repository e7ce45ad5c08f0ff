#pragma once
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_stall_goods.h"

class GoodsModel;

/// What the player sells, and the page of the market that he last asked for.
class StallModel : public BaseModel<StallModel> {
public:
    struct Page {
        int number = 1, of = 1;
        std::vector<p_stall_goods> goods;
    };
    std::vector<p_stall_goods> m_stall_goods_list;  // his own; observed
    Page o_stall_goods_list;                        // of everybody; observed

    /// What of his bag he may put up.
    static std::vector<GoodsModel*> getBagGoods();
    /// Weapon or clothes with a magic core in them stay with their owner.
    static bool isLoadedMoHe(const GoodsModel& goods);
    /// As it is called when it changes hands: how it was smelted comes before all else.
    static std::string nameForSale(const GoodsModel& goods);
    static std::string unitPriceOf(const p_stall_goods& offer);  // "33.33" where it is no whole number
};
