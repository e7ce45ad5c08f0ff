#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class RewardRow;

/// The gift of a level. Whoever closes it finds it again among his tasks, until the server has given it.
class LevelRewardView : public BasePanel {
public:
    LevelRewardView();
    void onEnter() override;

private:
    void refresh() override;
    Layout layout_;
    Ref<> caption_;
    RewardRow* rewards_;
};
