#pragma once
#include "gamecore/ui/BasePanel.h"

/// What all worn titles give together.
class TitleAttrView : public BasePanel {
public:
    TitleAttrView();
};
