#pragma once
#include <string>

#include "engine/node/Node.h"

class GoodsModel;

/// A piece of gear that grows, in a list: its name, how far it has come, and where it is.
class PieceCell : public Node {
public:
    static constexpr Size kSize{256, 83};
    PieceCell();
    void show(GoodsModel& piece, const std::string& detail);

private:
    class GoodsItem* item_;
    class Label *name_, *detail_, *place_;
};
