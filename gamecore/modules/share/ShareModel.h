#pragma once
#include "gamecore/ui/BaseModel.h"

struct shareRow;

/// What this edition's players tell their friends.
class ShareModel : public BaseModel<ShareModel> {
public:
    /// Whether this edition has texts to share; they are `cfgData` then.
    bool isNeedShare();

    const shareRow* cfgData = nullptr;
    bool hasReward = false;  // for the first time; the server tells
};
