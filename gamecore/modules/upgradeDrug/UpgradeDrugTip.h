#pragma once
#include "gamecore/ui/BaseLayer.h"

/// The card of one pill, above all windows, until something beside it is touched.
class UpgradeDrugTip : public BaseLayer {
public:
    explicit UpgradeDrugTip(int pill);
    void onEnter() override;

private:
    void refresh() override;
    int pill_;
    Node* facts_ = nullptr;
};
