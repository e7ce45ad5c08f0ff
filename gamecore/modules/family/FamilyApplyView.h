#pragma once
#include <set>

#include "gamecore/modules/family/FamilyDialogs.h"

class CheckBoxButton;
class EditBox;
class TableView;

/// Applicants to be ticked and answered together.
class FamilyApplyView : public FamilyDialog {
public:
    FamilyApplyView();
    void onEnter() override;

private:
    void refresh() override;
    void answer(bool agrees);
    TableView* list_;
    CheckBoxButton *all_, *automatic_;
    std::set<int64_t> chosen_;
};

/// The least that somebody needs to ask for admission.
class FamilyApplySettingView : public FamilyDialog {
public:
    FamilyApplySettingView();

private:
    void confirm();
    EditBox *level_, *power_;
};
