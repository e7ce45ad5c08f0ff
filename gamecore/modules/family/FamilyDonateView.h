#pragma once
#include "gamecore/modules/family/FamilyDialogs.h"

class Label;

/// Silver for the guild; it thanks with contribution.
class FamilyDonateView : public FamilyDialog {
public:
    FamilyDonateView();
    void onEnter() override;

private:
    void refresh() override;
    void openChoice();
    void donate();
    Label* chosen_;
    UIButton* donate_;
    int row_ = 0;
};

/// Contribution for bound silver.
class FamilyExchangeView : public FamilyDialog {
public:
    FamilyExchangeView();
    void onEnter() override;

private:
    void exchange();
    void refresh() override;
    class EditBox* box_;
    Label* have_;
};
