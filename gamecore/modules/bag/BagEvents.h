#pragma once
#include <cstdint>
#include <vector>

#include "gamecore/manager/Event.h"
#include "proto/p_goods.h"

class GoodsModel;

/// Opens the window of the feature that an item belongs to.
struct ItemWindow : OpenClose {
    int64_t id = 0;  // the item
    int typeid_ = 0;
};
struct UsedGoods {
    int typeid_ = 0;
    int position = 0;  // the cell it lay in
};
struct RecycledGoods {
    bool is_full = false;  // the experience store took no more
    int64_t addExp = 0, addHunExp = 0;
};
/// "Use it now?" for what just arrived.
struct QuickUse : OpenClose {
    p_goods goods;
    bool again = false;  // he has waved it away once, or taken it off: nothing goes by itself
};

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_BAG_VIEW{"OPEN_CLOSE_BAG_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_EQUIP_RECYCLE_VIEW{"OPEN_CLOSE_EQUIP_RECYCLE_VIEW"};
inline constexpr Event<OpenClose> OPEN_CLOSE_EQUIP_MAINTAIN_VIEW{"OPEN_CLOSE_EQUIP_MAINTAIN_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_GOODS_BATCH_USE_VIEW{"OPEN_CLOSE_GOODS_BATCH_USE_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_SPLIT_ITEMS_VIEW{"OPEN_CLOSE_SPLIT_ITEMS_VIEW"};
inline constexpr Event<GoodsModel*> BAG_GOODS_ADD{"BAG_GOODS_ADD"};
inline constexpr Event<> BAG_TIDY_SUCC{"BAG_TIDY_SUCC"};
inline constexpr Event<std::vector<p_goods>> SELL_GOODS_SUCC{"SELL_GOODS_SUCC"};
inline constexpr Event<p_goods> GOODS_FOR_FAMILY_REMOVE{"GOODS_FOR_FAMILY_REMOVE"};  // a guild would take such a thing
inline constexpr Event<RecycledGoods> SELL_RECYCLE_SUCC{"SELL_RECYCLE_SUCC"};
inline constexpr Event<int64_t> EXP_ADD_ANI_EFF{"EXP_ADD_ANI_EFF"};  // so much experience flies to its bar
inline constexpr Event<UsedGoods> BAG_USED_GOODS_SUCC{"BAG_USED_GOODS_SUCC"};
inline constexpr Event<> ROLE_NAME_CHANGED{"ROLE_NAME_CHANGED"};
inline constexpr Event<> EQUIPADVANCE_SUCC{"EQUIPADVANCE_SUCC"};             // a use may have changed equipment
inline constexpr Event<int> USED_ITEM_SERVER_TIME{"USED_ITEM_SERVER_TIME"};  // its kind: the quick slot cools down
inline constexpr Event<int64_t> REQUEST_USE_GOODS{"REQUEST_USE_GOODS"};      // ids of things in the bag
inline constexpr Event<int64_t> REQUEST_SELL_GOODS{"REQUEST_SELL_GOODS"};
inline constexpr Event<int64_t> REQUEST_DELETE{"REQUEST_DELETE"};
inline constexpr Event<QuickUse> OPEN_CLOSE_QUICK_USE_PANEL{"OPEN_CLOSE_QUICK_USE_PANEL"};

// Windows that using an item opens; those of other features stand with them.
inline constexpr Event<ItemWindow> OPEN_CLOSE_LOGINWELFARE_VIEW{"OPEN_CLOSE_LOGINWELFARE_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_BOXSELECT_VIEW{"OPEN_CLOSE_BOXSELECT_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_USE_GOODS_TIPS_VIEW{"OPEN_CLOSE_USE_GOODS_TIPS_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_CHANGE_NAME_VIEW{"OPEN_CLOSE_CHANGE_NAME_VIEW"};
inline constexpr Event<ItemWindow> OPEN_CLOSE_SELECTGIT_VIEW{"OPEN_CLOSE_SELECTGIT_VIEW"};
}  // namespace EventType
