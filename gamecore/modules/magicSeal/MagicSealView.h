#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The four magic seals: what is worn, and what can be made of the others.
class MagicSealView : public UITabBasePanel {
public:
    explicit MagicSealView(const OpenClose& what);
};
