#pragma once
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/ui/UITabBasePanel.h"

/// Friends and members of the guild who can come along now.
class InviteListView : public UITabBasePanel {
public:
    InviteListView();
};
