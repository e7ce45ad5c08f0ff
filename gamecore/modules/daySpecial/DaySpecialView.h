#pragma once
#include <vector>

#include "gamecore/modules/daySpecial/DaySpecialModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class PriceTag;
class Sprite;
class TableView;
class UITabBar;

/// Four shops with few pieces of each thing, bought one by one or all at once.
class DaySpecialView : public BasePanel {
public:
    DaySpecialView();
    void onEnter() override;
    void updateData(int shopId);

private:
    void addMenu();
    void showOpen();  // whom his level lets in
    void addFoot();
    void choose(int entry);
    void buyAll();
    int shopId() const;

    Layout layout_;
    int current_ = 1;
    std::vector<DaySpecialModel::Goods> goods_;
    UITabBar* menu_ = nullptr;
    Sprite* desc_ = nullptr;
    PriceTag* total_ = nullptr;
    Node* empty_ = nullptr;
    TableView* list_ = nullptr;
};
