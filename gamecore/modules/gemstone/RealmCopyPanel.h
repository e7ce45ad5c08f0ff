#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// The trial that wins the next realm token: what it asks for, what it gives, and the way in.
class RealmCopyPanel : public BasePanel {
public:
    RealmCopyPanel();
    static int getNextLevel();  // after the token that is worn

private:
    Layout layout_;
};
