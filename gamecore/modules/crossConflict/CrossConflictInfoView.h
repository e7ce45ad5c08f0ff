#pragma once
#include "gamecore/modules/crossServer/ContestPanel.h"

class LblBtnLineView;

/// On the field of the guilds' war: what still stands of both camps, and the ways there.
class CrossConflictInfoView : public ContestPanel {
public:
    CrossConflictInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    LblBtnLineView *enemyDoor_, *enemyBase_;
    MultiLabel *door_, *base_, *boss_;
    class ProgressBar *enemyDoorBar_, *enemyBaseBar_, *doorBar_, *baseBar_;  // beside their lines
};
