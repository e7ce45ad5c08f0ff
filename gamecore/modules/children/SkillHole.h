#pragma once
#include "gamecore/ui/UIButton.h"
#include "proto/p_child.h"

/// A place for one skill of a child: locked, ready to be opened, free or learned.
class SkillHole : public Node {
public:
    explicit SkillHole(int number);
    UIButton* getButton() const { return button_; }
    void show(const p_child& child, bool isChosen);

private:
    int number_;
    UIButton* button_;
    Node *lock_, *frame_, *icon_ = nullptr, *level_ = nullptr;
    class Label* word_;
};
