#pragma once
#include "gamecore/modules/mainUI/TargetMenu.h"
#include "gamecore/ui/BasePanel.h"

class CheckBoxButton;

/// Gives flowers to somebody. His `index` is the kind of them to begin with.
class FlowerView : public BasePanel {
public:
    explicit FlowerView(const Somebody& who);
    void onEnter() override;
    void showIndex(int) override {}  // who is being given something stays

private:
    struct Card {
        class UIButton* button;
        Node* mark;
        class Label* held;
    };
    void refresh() override;
    void give();

    const Somebody who_;
    int chosen_;
    Card cards_[3];
    CheckBoxButton* unnamed_;
};
