#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class MultiLabel;
class Sprite;

/// The money tree: a free shake now and then, as many as one likes for gold.
class CaishenView : public BasePanel {
public:
    CaishenView();
    void onEnter() override;

protected:
    void refresh() override;

private:
    void addGrove();
    void showFallen();
    void showMonthCard();
    void shake() const;
    void askToClear() const;

    Layout layout_;
    Sprite* tree_;
    UIButton* free_;
    Label* rest_;  // on the button, in place of its word
    MultiLabel *count_, *price_, *fallen_;
    Node* card_;
};
