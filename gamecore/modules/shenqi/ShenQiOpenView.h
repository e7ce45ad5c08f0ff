#pragma once
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/ui/BaseLayer.h"

/// Something new opens: its name in lights. A touch sends the light to the place where it is found from now on.
class ShenQiOpenView : public BaseLayer {
public:
    explicit ShenQiOpenView(SystemOpened what);

private:
    void fly();
    SystemOpened what_;
    bool touched_ = false;
};
