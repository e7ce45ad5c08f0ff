#pragma once
#include "gamecore/common/goods/DecomposeView.h"

/// A piece of dominator gear from the bag becomes spirit value again.
class ZhuLinFenJieView : public DecomposeView {
public:
    ZhuLinFenJieView();
};
