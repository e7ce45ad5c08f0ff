#pragma once
#include "gamecore/modules/dungeon/BossBaseView.h"

class MultiLabel;

/// On the field of chests: what comes when, how many he has, and the way to more.
class CSBattleChestView : public BossBaseView {
public:
    CSBattleChestView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    void addWay(const char* name, int typeId, float y);
    MultiLabel *boss_, *box_, *iron_, *copper_;
};
