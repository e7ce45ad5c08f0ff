#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// What heaven grants with the eleventh order of a system: each of the first days praises another one.
class TianCiSkillView : public BasePanel {
public:
    TianCiSkillView();
    /// The system of a server day; later days stay with the last one.
    static int getSystem(int day);

private:
    Layout layout_{"TianCiSkillView"};
};
