#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// What a hero conquers by himself, with his guild, and before all others.
class DominateView : public UITabBasePanel {
public:
    enum Tab { WarOfGods = 1, Siege, HallOfFame };
    explicit DominateView(const OpenClose& asked);
    void onEnter() override;

private:
    void refresh() override { getTabBar()->flushView(); }
};
