#pragma once
#include "engine/app/Screen.h"
#include "gamecore/common/CountDownPlate.h"
#include "gamecore/util/VisibleRect.h"

/// Over the fight on an invaded map: seconds until they come, or until they escape.
class yjrqCoutDownTimeView : public CountDownPlate {
public:
    yjrqCoutDownTimeView(int type, int64_t time)
        : CountDownPlate(type == 1 ? "异邦BOSS即将入侵" : "异邦BOSS即将逃脱", time) {
        setPosition(VisibleRect::center() + Vec2{50, Screen::size().height / 2 - 216});
    }
};
