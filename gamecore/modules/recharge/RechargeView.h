#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The window where money becomes gold, and gold a membership: a tab for each page that the server has open.
class RechargeView : public UITabBasePanel {
public:
    RechargeView();
    void onEnter() override;
    void showIndex(int page) override;  // of RechargePage; one that is closed leads to the last tab

    static std::vector<int> getPages();  // that are open, in the order of their tabs

private:
    const std::vector<int> pages_;  // as it was opened
};
