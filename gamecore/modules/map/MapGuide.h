#pragma once
#include "engine/base/Singleton.h"

/// A newcomer is shown that a tap on the map leads him to people: from the main screen's hint until he has seen it.
struct MapGuide {
    bool isOn = false;
    static MapGuide& getInstance() { return singleton<MapGuide>(); }
};
