#pragma once
#include "gamecore/ui/BasePanel.h"

/// Before the battle: does he go as a siege ram, or as a soldier? He has to say so.
class CrossConflictChooseView : public BasePanel {
public:
    explicit CrossConflictChooseView(const OpenClose& how);  // by his camp
    void onCloseClickedHandler() override;

private:
    void choose(int arms);
    int arms_;
    Node* marks_[2];
};
