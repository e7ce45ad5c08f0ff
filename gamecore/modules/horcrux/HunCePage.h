#pragma once
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class TableView;
class UIButton;

/// All artifacts of one kind as cards, and everything about the chosen one.
class HunCePage : public BaseLayer {
public:
    HunCePage(Size room, HorcruxModel::Kind kind);
    void onEnter() override;

private:
    void show(int index);
    void refresh() override;  // the cards stay where they are, whatever becomes of them

    Layout layout_;
    HorcruxModel::Artifacts entries_;
    TableView* list_;
    Node *info_, *facts_ = nullptr;
    int chosen_ = 0;
};
