#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Where strength, experience, equipment and money come from, each with the way there.
class NewerGuideView : public UITabBasePanel {
public:
    NewerGuideView();
    void onEnter() override;
};
