#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class MultiLabel;
class UIButton;

/// Which prisoner waits to be led away, what he brings, and the ways to a better one.
class NpcEscortPrisonerView : public BasePanel {
public:
    NpcEscortPrisonerView();
    void onEnter() override;

private:
    void refresh() override;
    void askForAnother();
    void startEscort();
    void guide(UIButton& button, const char* say, bool toTheLeft);

    Layout layout_;
    Node *prisoners_[5], *shades_[5], *mark_;  // who waits is seen less brightly, in his own colours
    Label *times_, *price_;
    MultiLabel* exp_;
    UIButton *refreshBtn_, *startBtn_;
    Ref<> tip_;
    AskOnce& ask_ = askOnceOf<NpcEscortPrisonerView>();
};
