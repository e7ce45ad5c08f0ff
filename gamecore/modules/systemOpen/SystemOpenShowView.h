#pragma once
#include "gamecore/modules/systemOpen/SystemOpenEvents.h"
#include "gamecore/ui/BaseLayer.h"

/// Rune tower, ladder or a new skill in lights.
class SystemOpenShowView : public BaseLayer {
public:
    explicit SystemOpenShowView(SystemOpenShow what);

private:
    void leave();
    SystemOpenShow what_;
};
