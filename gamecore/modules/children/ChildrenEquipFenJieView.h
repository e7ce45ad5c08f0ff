#pragma once
#include "gamecore/common/goods/DecomposeView.h"

/// Toys that nobody needs become energy for others.
class ChildrenEquipFenJieView : public DecomposeView {
public:
    ChildrenEquipFenJieView();
};
