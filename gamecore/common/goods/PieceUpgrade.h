#pragma once
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "proto/p_goods.h"

class GoodsItem;
class Label;

/// A page on which one piece of many is led to its next grade: what it is, what it becomes, and what that costs.
class PieceUpgrade : public BaseLayer {
public:
    struct Step {
        p_goods next;
        GrowthStep::Content content;
    };
    struct Options {
        std::string title, empty;  // of the pieces
        PieceGrid::Wanted wanted;  // shown to who has none; the first of them as an example of the step
        std::string now;           // said before something is chosen: "当前魔印"
        std::function<std::vector<GoodsModel*>()> pieces;
        std::function<Step(const GoodsModel&)> step;
        std::function<void(const GoodsModel&)> rise;         // also when something lacks: the server says what
        std::function<Owned<Node>(const GoodsModel&)> note;  // a line above the button; its left end
        std::string choose;                                  // said when nothing is chosen
        int help = 0;                                        // row of gameDesc
    };
    PieceUpgrade(Size room, Options options);

    static constexpr float kWidth = 444, kHead = 72;  // of the step at the left, and of what stands over it

protected:
    virtual void show(const GoodsModel* piece);

private:
    struct Side {
        GoodsItem* item;
        Label* name;
    };
    Side addSide(Node& head, float left);
    static void fill(const Side& side, const p_goods& piece, const std::string& none);

    void showExample();
    Options options_;
    GoodsModel example_;
    Side now_{}, next_{};
    GrowthStep* step_;
    Label* hint_;
    Node *circle_, *note_ = nullptr;
    PieceGrid* pieces_;
};
