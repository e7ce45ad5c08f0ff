#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Friends, those who are blocked, enemies, strangers and who asks to be a friend.
class FriendView : public UITabBasePanel {
public:
    FriendView();
    static std::vector<Tab> tabs();
};
