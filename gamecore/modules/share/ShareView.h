#pragma once
#include "gamecore/ui/BasePanel.h"

/// Three ways to tell friends of the game.
class ShareView : public BasePanel {
public:
    ShareView();
    void onEnter() override;

private:
    void refresh() override;
    Node *reward_, *plain_, *gifts_;
};
