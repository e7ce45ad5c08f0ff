#pragma once
#include <functional>
#include <optional>
#include <string_view>

#include "gamecore/modules/stall/StallGoodsView.h"
#include "proto/p_stall_goods.h"

class EditBox;
class GoodsModel;

/// What shall it cost? Asked when something is put up and when its price changes. A pile is always sold whole.
class StallPriceView : public StallGoodsView {
public:
    static Owned<StallPriceView> toPutUp(const p_goods& goods);
    static void askFor(GoodsModel& goods);                              // that were tapped in the bag
    static Owned<StallPriceView> toChange(const p_stall_goods& offer);  // or to take it down

    /// A whole number, brought to between 1 and 999999; nothing for any other text.
    static std::optional<int> priceOf(std::string_view text);

    struct Use {
        const char *other, *main;  // buttons
        std::function<void()> otherwise;
        std::function<void(int price)> agreed;
        std::string facts;  // behind the number of goods
        int64_t pile = 0;   // in the bag, as it is when he agrees; 0: it lies in the stall already
    };
    StallPriceView(const p_goods& goods, Use use);
    void onEnter() override;

private:
    void typed();
    void agree();

    Use use_;
    EditBox* price_;
};
