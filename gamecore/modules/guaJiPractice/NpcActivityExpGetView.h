#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"

class ClaimButtons;
class Label;
class Liquid;
class MultiLabel;
class UIButton;
struct m_lixianguaji_fetch_tos;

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
    Label* gifts_;  // of the hours that he was away
    UIButton* fetchGifts_;
    AskOnce& ask_ = askOnceOf<NpcActivityExpGetView>();
};
