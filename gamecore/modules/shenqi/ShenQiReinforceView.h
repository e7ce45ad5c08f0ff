#pragma once
#include <functional>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class CheckBoxButton;
class GrowthStep;
class Label;
class Sprite;

/// An artifact weapon, and the next level to which it can be reinforced. Whoever opens it knows how the weapon stands,
/// asks for the reinforcement, and shows what has become of it.
class ShenQiReinforceView : public BasePanel {
public:
    struct Weapon {
        int level = 1;       // of `shenqiVO`
        int reinforced = 0;  // of `shenqiReinforceVO`
    };
    using Ask = std::function<void(bool isCertain)>;  // certain: he pays gold for it
    ShenQiReinforceView(Weapon weapon, Ask ask);
    void show(Weapon weapon);

private:
    void reinforce();

    Layout layout_;
    Weapon weapon_;
    Ask ask_;
    Sprite* blade_;
    Label *name_, *chance_;
    GrowthStep* step_;
    CheckBoxButton* certain_;
};
