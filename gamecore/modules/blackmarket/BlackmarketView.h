#pragma once
#include <string>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class TableView;

/// The merchant's offers, two in a row, how long he stays and by which rules he sells.
class BlackmarketView : public BasePanel {
public:
    BlackmarketView();
    void onEnter() override;

protected:
    void refresh() override;

private:
    void showRules(const std::string& markup);

    Layout layout_;
    Label *remaining_, *period_, *empty_;
    Node* rules_ = nullptr;
    std::string shownRules_;
    TableView* list_;
};
