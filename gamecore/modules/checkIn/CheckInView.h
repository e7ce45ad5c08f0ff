#pragma once
#include "gamecore/modules/checkIn/CheckInModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class RewardRow;

/// The month as a calendar, with what several days of it bring.
class CheckInView : public BasePanel {
public:
    CheckInView();
    void onEnter() override;

protected:
    void refresh() override;

private:
    void addMonth();
    void addTiers();
    void showTier(int tier);

    Layout layout_;
    CheckInModel::Month month_;
    Node* page_ = nullptr;  // made anew with each answer
    RewardRow* rewards_ = nullptr;
};
