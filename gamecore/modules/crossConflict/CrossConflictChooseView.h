#pragma once
#include "gamecore/ui/BasePanel.h"

/// Before the battle: does he go as a siege ram, or as a soldier? Who doesn't say goes as what is marked.
class CrossConflictChooseView : public BasePanel {
public:
    explicit CrossConflictChooseView(const OpenClose& how);  // by his camp
    void onEnter() override;
    void onCloseClickedHandler() override;

private:
    void choose(int arms);
    void go();
    Label* left_;
    int arms_;
    Node* marks_[2];
};
