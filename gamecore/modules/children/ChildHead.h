#pragma once
#include "engine/node/Node.h"
#include "proto/p_child.h"

/// A child in a cell of a list: the face as it is dressed, how far it has come, and whether it fights. Nobody yet: an
/// empty cell.
class ChildHead : public Node {
public:
    static constexpr Size kSize{88, 88};
    ChildHead();
    void show(const p_child* child);

private:
    class Doll* doll_ = nullptr;
    Node *window_, *fights_;
    class Label *level_, *empty_;
};
