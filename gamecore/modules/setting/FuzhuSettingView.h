#pragma once
#include "gamecore/modules/setting/SettingSection.h"

/// Medicine taken by itself, and how the own class fights by itself.
class FuzhuSettingView : public SettingSection {
public:
    FuzhuSettingView();

private:
    struct Line;
    void addLine(const Line& line);
};
