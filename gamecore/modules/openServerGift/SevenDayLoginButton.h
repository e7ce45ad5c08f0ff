#pragma once
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/UIButton.h"

/// Beside the player's head: the next gift of the first seven days, and below it whether it can be taken: from which
/// level, now, or in how many hours.
class SevenDayLoginButton : public Node {
public:
    SevenDayLoginButton();
    void onEnter() override;

private:
    void refresh();
    void createSevenDayLoginBtn(int day);
    void showWhen(bool isReady);

    Layout layout_;
    int day_ = 0;
    Ref<> gift_, when_;
};
