#pragma once
#include "gamecore/common/goods/RankTable.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class UIButton;

/// All guilds, in pages. Who has none asks for admission here, or founds one; who leads one declares war.
class FamilyListView : public BasePanel {
public:
    FamilyListView();
    void onEnter() override;

private:
    void turn(int by);
    void refresh() override;
    void act(const FamilyModel::Listed& guild);
    void guide();

    Layout layout_;
    RankTable<FamilyModel::Listed>* table_;
    Label *page_, *hint_;
    UIButton *previous_, *next_, *create_;
    int curPage_ = 1;
    bool isGuided_ = false;
};

/// Founds a guild: its name, and whether friends are asked to come along.
class FamilyCreateView : public BasePanel {
public:
    FamilyCreateView();

private:
    void confirm();
    class EditBox* name_;
    class CheckBoxButton* invites_;
};
