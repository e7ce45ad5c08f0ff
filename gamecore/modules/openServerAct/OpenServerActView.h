#pragma once
#include "gamecore/events/EventWindow.h"

/// The window of the opening days; `index` is a type of activity.
struct OpenServerActView : EventWindow {
    OpenServerActView();
};
