#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The alchemist's window. Before a specialization is chosen only that can be done.
class AlchemistView : public UITabBasePanel {
public:
    enum Tab { Rinsing = 1, Segment, Specializations, Ranking };
    explicit AlchemistView(const OpenClose& what);
    void showIndex(int index) override;
};
