#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Packs for newcomers: a tab for each kind of them.
class XinFuTeHuiView : public UITabBasePanel {
public:
    explicit XinFuTeHuiView(const OpenClose& what);
};
