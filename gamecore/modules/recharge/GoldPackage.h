#pragma once
#include "engine/node/Node.h"
#include "gamecore/ui/Layout.h"
#include "proto/recharge.h"

class Label;
class MultiLabel;
class Sprite;

/// A cell of the gold page: how much there is, for how much, and whether it brings more today.
class GoldPackage : public Node {
public:
    explicit GoldPackage(Layout& layout);
    void show(const p_gold_goods& package);

private:
    void showExtras(int64_t gold);

    Sprite* picture_;
    MultiLabel* name_;
    Label *chest_, *price_;
    Node *badge_, *note_;
};

/// Asks for it; what then happens depends on who takes the money here.
void buyPackage(const p_gold_goods& package);
