#pragma once
#include "gamecore/ui/UIButton.h"

struct activityRow;

/// Beside the player's head: the most important activity that runs now, with a word about it the first time.
class ActivityNoticeButton : public Node {
public:
    ActivityNoticeButton();
    void onEnter() override;

private:
    void refresh();
    void say(const std::string& words, int seconds);  // 0: until it is tapped
    void hush();
    void tap();

    UIButton* button_;
    const activityRow* shown_ = nullptr;
    Ref<Node> bubble_;
    Scope talking_;
};
