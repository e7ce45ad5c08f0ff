#pragma once
#include "engine/node/Node.h"

class GoodsModel;
struct p_goods;

/// Which piece a page is about: its cell, its name, and a line of detail.
class PieceHead : public Node {
public:
    PieceHead();
    /// `as` is what the cell shows: the piece as it is, or as it would become, with an arrow.
    void show(const GoodsModel& piece, const p_goods& as, const std::string& detail);

private:
    class GoodsItem* item_;
    Node* grown_;
    class Label *name_, *detail_;
};
