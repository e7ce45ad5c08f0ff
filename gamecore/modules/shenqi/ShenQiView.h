#pragma once
#include <vector>

#include "gamecore/common/AskOnceOf.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GrowthStep;
class Label;
class MultiLabel;
class Sprite;

/// The hammer, the skills that it has woken, and its next stage.
class ShenQiView : public BasePanel {
public:
    ShenQiView();
    void onEnter() override;
    void answered(bool rises);  // to its request

private:
    void refresh() override;
    void addSkills();
    void addGifts();
    void explain(int skill);
    void forge();
    void send(bool isCostGold);

    Layout layout_;
    AskOnce& asking_ = askOnceOf<ShenQiView>();
    Sprite* hammer_;
    Label *stage_, *bonus_;
    struct Skill {
        Sprite* icon;
        Node* lock;
    };
    std::vector<Skill> skills_;
    GrowthStep* step_;
};
