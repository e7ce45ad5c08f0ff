#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"

class ClaimButtons;
class Liquid;
class MultiLabel;

/// What has been stored while he rested in the city, to be taken once, twice or three times over.
class NpcActivityExpGetView : public BasePanel {
public:
    NpcActivityExpGetView();
    void onEnter() override;

private:
    void refresh() override;
    MultiLabel *time_, *exp_;
    ClaimButtons* claims_;
    Liquid* orb_;
    AskOnce& ask_ = askOnceOf<NpcActivityExpGetView>();
};
