#pragma once
#include "gamecore/ui/BaseModel.h"

/// What newcomers are offered. How many packs are left is known by `HookShops`.
class XinFuTeHuiModel : public BaseModel<XinFuTeHuiModel> {
public:
    bool iconState = true;  // its button shines until he has looked once
};
