#pragma once
#include "gamecore/common/CountDownPlate.h"

/// In the middle of an invaded map: seconds until they come, or until they escape.
class yjrqCoutDownTimeView : public CountDownPlate {
public:
    yjrqCoutDownTimeView(int type, int64_t time)
        : CountDownPlate(type == 1 ? "异邦BOSS即将入侵" : "异邦BOSS即将逃脱", time) {}
};
