#pragma once
#include "gamecore/ui/BasePanel.h"

struct worldBossRow;

/// The way to the boss of the whole world, or to that of the guilds: when, for whom, for what.
class WorldBossView : public BasePanel {
public:
    explicit WorldBossView(const OpenClose& which);  // index 2: of the guilds
    void showIndex(int) override {}

private:
    void enter(const worldBossRow& boss) const;
    bool ofGuild_;
};
