/*
 * Declares a tabbed window whose title picture may differ by tab and whose refresh redraws only
 * the tab bar.
 */
#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Soul artifacts: hunted, worn, trained, collected, shared.
class HorcruxView : public UITabBasePanel {
public:
    explicit HorcruxView(const OpenClose& asked);
    void onEnter() override;

private:
    void refresh() override { getTabBar()->flushView(); }
    template <class Page>
    Tab tab(const char* label, const char* title = "#horcrux/bag_title.png");
};
