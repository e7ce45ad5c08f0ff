#pragma once
#include <vector>

#include "gamecore/modules/shenqi/DiscountOffers.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class TableView;

/// What a growing system offers for less today, a few times each.
class ShenQiZheKouView : public BasePanel {
public:
    explicit ShenQiZheKouView(const DiscountWindow& what);
    void onEnter() override;

private:
    void refresh() override;

    Layout layout_;
    int shop_;
    std::vector<DiscountOffers::Offer> offers_;
    TableView* list_;
};
