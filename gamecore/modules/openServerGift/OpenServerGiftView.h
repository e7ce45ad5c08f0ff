#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// Packs for the first days, each once, in the groups of their table.
class OpenServerGiftView : public UITabBasePanel {
public:
    OpenServerGiftView() : OpenServerGiftView(std::vector{4, 3, 2, 1}) {}
    explicit OpenServerGiftView(const std::vector<int>& groups);  // those without packs have no tab

private:
    void showOtherGifts();
};
