#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class MultiLabel;
class Sprite;
class TableView;
class UIButton;
struct skillVORow;

/// A page of the skill window: the own class's skills on the left, what the chosen one does on the right. It begins
/// with the first skill that can be improved.
class SkillPage : public BaseLayer {
public:
    void onEnter() override;

protected:
    SkillPage(Size room, int tab);
    /// What only this kind of skills has to tell.
    virtual void showMore(const skillVORow& skill) = 0;
    void refresh() override;
    const skillVORow* getChosen() const { return chosen_; }
    const skillVORow* getFirst() const { return skills_.empty() ? nullptr : skills_.front(); }
    /// Learns it from its book or asks for its next level; the server decides.
    void improve();

    Node* detail_;  // the right side
    UIButton* button_;

private:
    void show(int index);
    void addTestCorner();

    Layout layout_;
    std::vector<const skillVORow*> skills_;
    const skillVORow* chosen_ = nullptr;
    TableView* list_;
    Sprite* icon_;
    Label* name_;
    MultiLabel *cooling_, *distance_;
    class HtmlLabel* desc_;
};
