#pragma once
#include "gamecore/modules/hallOfFame/HallOfFameEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;

/// Over the map where a fight has ended. Who does nothing is taken out after half a minute; it asks to leave once.
class FightResultView : public BasePanel {
public:
    explicit FightResultView(bool won);
    void onCloseClickedHandler() override { leave(); }

protected:
    void leave();
    void close() { BasePanel::onCloseClickedHandler(); }
    Layout layout_{"HallOfFameFinishView"};
};

/// A stage was won: what it brings, how long it took, and the way on.
class HallOfFameFinishView : public FightResultView {
public:
    explicit HallOfFameFinishView(const FameVictory& victory);

private:
    void goOn();
    const m_halloffame_fb_status_toc result_;
};

/// A fight was lost, in the hall or elsewhere: what makes a hero stronger, and the way out.
class HallOfFameFailView : public FightResultView {
public:
    explicit HallOfFameFailView(const Defeat& defeat);
};
