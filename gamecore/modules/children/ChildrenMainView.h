#pragma once
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/ui/UITabBasePanel.h"

/// Where children are raised: at the left who they are, at the right what becomes of the chosen one.
class ChildrenMainView : public UITabBasePanel {
public:
    enum Tab { Property = 1, Talent, Skills, Gear };
    explicit ChildrenMainView(const ItemWindow& what);
    void onEnter() override;
    void onExit() override;

private:
    void choose(int index);
    void showList();
    class TableView* list_;
};
