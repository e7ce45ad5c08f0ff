#pragma once
#include "gamecore/ui/BasePanel.h"
#include "proto/recharge.h"

/// What lies in the chest among the packages, before one pays for it.
class GoldChestView : public BasePanel {
public:
    explicit GoldChestView(const p_gold_goods& package);
    static void open(const p_gold_goods& package);
};
