#pragma once
#include "gamecore/common/BossBaseView.h"
#include "gamecore/scene/map/Coordinate.h"

class UIButton;

/// At the edge of the altar: the waves, what they bring and what escapes. It marks the free places on the ground and
/// tells where to go next.
class TDBossFBView : public BossBaseView {
public:
    TDBossFBView();
    void onEnter() override;
    void onExit() override;

private:
    bool asksPlayer() const override;
    void refresh() override;
    void initArcherPos(const std::vector<Tile>& free);
    void createPutTips(int placed);
    void goOn();

    Label *got_, *lost_, *escaped_, *wave_;
    UIButton* startBtn_;
    std::vector<Ref<>> markers_;
    Ref<> tip_;
};

/// The two kinds of guards in the bag: a tap places one where the player stands, or buys one.
class TDBossFBCatView : public BaseLayer {
public:
    TDBossFBCatView();
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    void place(int typeId, int guard, int goodsId);
    void pointOut();
    struct Cell {
        int typeId;
        class GoodsItem* item;
    };
    std::vector<Cell> cells_;
    Node* guided_ = nullptr;
    Ref<> question_;  // whether he buys one
};
