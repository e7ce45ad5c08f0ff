#pragma once
#include "gamecore/ui/TableView.h"

class GoodsModel;

/// A piece that can be graded up: its name, how far it has come, and where it is.
class TiPinCell : public Node {
public:
    static constexpr Size kSize{256, 104};
    TiPinCell();
    void show(GoodsModel& piece);

private:
    class GoodsItem* item_ = nullptr;
    class Label *name_ = nullptr, *grade_ = nullptr, *place_ = nullptr;
    Node* stars_ = nullptr;
};
