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
    /// For no seconds: until it is tapped. An activity that has had its say does not repeat it.
    void say(const std::string& words, int seconds, const activityRow* of = nullptr);
    void hush();
    void tap();

    UIButton* button_;
    const activityRow* shown_ = nullptr;
    Ref<Node> bubble_;
    Scope talking_;
};
