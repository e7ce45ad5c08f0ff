#pragma once
#include "gamecore/modules/skill/SkillPage.h"

class ProgressBar;

/// Basic skills grow level by level.
class BaseSkillView : public SkillPage {
public:
    explicit BaseSkillView(Size room);

private:
    void showMore(const skillVORow& skill) override;
    void addAttributes(const char* title, const char* place, MultiLabel* (&lines)[3]);
    void openMaterials();

    Layout layout_;
    MultiLabel *profound_, *power_, *grade_;
    MultiLabel *now_[3], *next_[3];
    ProgressBar* exp_;
    int asked_ = 0;  // the skill whose experience was asked for
};
