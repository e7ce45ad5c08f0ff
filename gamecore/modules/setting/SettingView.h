#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The player's settings. All of them act at once; they are sent when the window closes.
class SettingView : public UITabBasePanel {
public:
    SettingView();
    void onExit() override;
};
