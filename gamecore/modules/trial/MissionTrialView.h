#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// One ring of the endless trial: what it asks, what it brings, and what the next great reward is.
class MissionTrialView : public BasePanel {
public:
    MissionTrialView();
    void onEnter() override;

private:
    void refresh() override;
    void addButtons();
    void ask(int op);

    Layout layout_;
    Node* body_ = nullptr;
    UIButton *accept_ = nullptr, *claim_ = nullptr;
    AskOnce& ask_ = askOnceOf<MissionTrialView>();
};
