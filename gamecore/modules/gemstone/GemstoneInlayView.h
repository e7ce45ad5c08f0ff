/*
 * Declares the view that sets stones into the worn token, along with the table of kinds it offers.
 * countSet() and gainOf() are static, so they can be used without a view, as the tooltip does.
 */
#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;
struct itemVORow;

/// Sets stones into the realm token: five kinds, so many of each.
class GemstoneInlayView : public BaseLayer {
public:
    struct Kind {
        int kind;
        const char* name;
        int plainest;  // stone of it
    };
    // The numbers skip 172, so a row is turned into its kind through this table, not by
    // arithmetic.
    static constexpr Kind kKinds[] = {{171, "攻击宝石", 811001},
                                      {173, "防御宝石", 811011},
                                      {174, "魔防宝石", 811021},
                                      {175, "增伤宝石", 811031},
                                      {176, "减伤宝石", 811041}};

    explicit GemstoneInlayView(Size room);
    void onEnter() override;
    static int countSet(int kind);  // in the token that is worn
    static std::string gainOf(const itemVORow& stone);

protected:
    void refresh() override;

private:
    void choose(GoodsModel* stone);
    void set();

    Layout layout_;
    // Counts from 1 and must stay within kKinds, as refresh() reads kKinds[row_ - 1].
    int row_ = 1;
    int64_t chosen_ = 0;  // goods id
    class TableView* kinds_ = nullptr;
    class GoodsGrid* stones_ = nullptr;
    class GoodsItem* stone_ = nullptr;
    class Label *name_ = nullptr, *gain_ = nullptr, *insideName_ = nullptr, *inside_ = nullptr, *none_ = nullptr;
    class MultiLabel* charm_ = nullptr;
    class UIButton* set_ = nullptr;
};
