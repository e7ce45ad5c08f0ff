#pragma once
#include "gamecore/modules/crossServer/ContestPanel.h"

/// On the field of the guilds' war: what still stands of both camps, and the ways there.
class CrossConflictInfoView : public ContestPanel {
public:
    CrossConflictInfoView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    class UIButton* addTarget(const std::string& words, Color colour, std::function<void()> go);
    class ProgressBar* addEnemy(Label*& words, std::function<void()> go);  // with what is left of it
    Label *enemyDoor_, *enemyBase_;
    MultiLabel *door_, *base_, *boss_;
    ProgressBar *enemyDoorBar_, *enemyBaseBar_, *doorBar_, *baseBar_;
};
