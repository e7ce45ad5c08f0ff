#pragma once
#include "gamecore/modules/setting/SettingSection.h"

/// What is worth picking up by itself.
class PickupSettingView : public SettingSection {
public:
    PickupSettingView();
};
