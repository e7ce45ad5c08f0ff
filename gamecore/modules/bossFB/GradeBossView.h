#pragma once
#include "gamecore/ui/BasePanel.h"

class Stage;
class MultiLabel;
class RewardRow;

/// Whom one may face by one's rebirths: how strong one has to be, and what there is to win.
class GradeBossView : public BasePanel {
public:
    GradeBossView();
    void onEnter() override;

private:
    void refresh() override;
    void enter();

    Stage* figure_;
    Label* name_;
    MultiLabel *grade_, *attack_, *exp_, *left_;
    RewardRow* drops_;
    UIButton* enterBtn_;
};
