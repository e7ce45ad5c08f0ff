#pragma once
#include "gamecore/modules/activityPlay/ActivityPlayModel.h"
#include "gamecore/ui/TableView.h"

class Label;
class Sprite;
class UIButton;

/// One of the day's tasks: how far it is, what it brings, and the way to it.
class TaskCard : public TableCell {
public:
    static constexpr Size kSize{438, 92};
    explicit TaskCard(const std::vector<ActivityPlayModel::Task>* tasks);
    void updateCell(int index) override;

private:
    void go() const;
    const std::vector<ActivityPlayModel::Task>& tasks_;
    const activeTaskInfoRow* task_ = nullptr;
    Sprite* icon_;
    Label *name_, *count_, *points_;
    UIButton* go_;
    Node* stamp_;
};
