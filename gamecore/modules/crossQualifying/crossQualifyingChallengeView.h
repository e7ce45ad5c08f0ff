#pragma once
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"

class MultiLabel;
struct p_ladder_mirror;

/// Whom the player may fight: mirrors of other heroes, and how he gets others.
class crossQualifyingChallengeView : public BasePanel {
public:
    crossQualifyingChallengeView();
    void onEnter() override;

private:
    void refresh() override;
    void tick();
    void addMirror(const p_ladder_mirror& mirror, Vec2 at);
    void challenge(int64_t mirror);
    Layout layout_;
    Node* cards_ = nullptr;
    MultiLabel *challengeTimes_, *freeTimes_;
    class UIButton* addBtn_;
    Label* clock_;
    AskOnce& asked_ = askOnceOf<crossQualifyingChallengeView>();
    int64_t askedAgain_ = 0;  // for an offer that had ended when it came: once
};
