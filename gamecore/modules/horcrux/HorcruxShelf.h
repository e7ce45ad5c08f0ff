#pragma once
#include <functional>
#include <string>

#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/ui/BaseLayer.h"

class EditBox;
class GoodsGrid;
class GoodsItem;

/// Soul artifacts beside a page that is about them, with a search among what the page gave.
class HorcruxShelf : public BaseLayer {
public:
    static constexpr Size kSize{448, 448};
    struct Options {
        std::string caption;
        std::function<HorcruxModel::Artifacts()> goods;
        std::function<void(const p_hunqi&)> tap;
        std::function<void(GoodsItem&)> dress{};  // marks on the cells
        PieceGrid::Wanted wanted{};               // shown while there is none at all
        bool chooses = false;                     // one is always chosen, the first by itself: the page shows that one
    };
    explicit HorcruxShelf(Options options);
    void onEnter() override;
    void choose(int type);
    void refresh() override;

private:
    void search();
    void checkLength();

    Options options_;
    GoodsGrid* grid_;
    EditBox* box_;
    class UIButton* go_;
    Node* nothing_ = nullptr;
    std::string searched_, filter_;  // asked for last; what is shown now
    bool wasFound_ = false;
    int chosen_ = 0;
};
