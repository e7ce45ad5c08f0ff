#pragma once
#include "gamecore/modules/crossServer/ContestPanel.h"

/// In the tomb: how many of each lord are left. When time is up, he is led out.
class KuafuBossCopyView : public ContestPanel {
public:
    KuafuBossCopyView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    Node* list_;
    bool hasLeft_ = false;
};
