#pragma once
#include <vector>

#include "gamecore/modules/findBack/FindBackModel.h"
#include "gamecore/ui/BaseLayer.h"

class TableView;
class UIButton;
class UITabBar;

/// The last seven weekdays, and what was missed on the chosen one.
class FindBackView : public BaseLayer {
public:
    explicit FindBackView(Size room);
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    void show(int week);
    int64_t priceOfAll(FindBackModel::Choice choice) const;
    void askForAll(FindBackModel::Choice choice);

    int week_ = 0;
    std::vector<FindBackModel::Entry> shown_;
    UITabBar* days_;
    TableView* list_;
    Node* empty_;
    struct All {
        FindBackModel::Choice choice;
        UIButton* button;
        class CostLine* price;
    };
    std::vector<All> all_;  // one tap for the whole day
    Ref<Node> question_;
};
