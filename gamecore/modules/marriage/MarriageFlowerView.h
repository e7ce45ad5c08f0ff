#pragma once
#include <string>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class TableView;
struct ItemWindow;

/// Roses for the other one: a few, or very many.
class MarriageFlowerView : public BasePanel {
public:
    explicit MarriageFlowerView(const ItemWindow& chosen);
    void onEnter() override;

private:
    void refresh() override;
    void give();
    Layout layout_{"MarriageFlowerView"};
    TableView* list_;
};
