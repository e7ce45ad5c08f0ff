/*
 * Declares the panel that lists worn gear and raises the inscription of the chosen piece.
 */
#pragma once
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// Worn dominator gear is inscribed level by level.
class MingKeView : public BasePanel {
public:
    MingKeView();
    void onEnter() override;

protected:
    void refresh() override;

private:
    void showPiece();
    void inscribe();

    Layout layout_;
    // Not owned; fetched again on refresh.
    std::vector<GoodsModel*> equipData_;
    // Row of the list, counted from 1.
    int index_ = 1;
    class TableView* list_ = nullptr;
    class GrowthStep* step_ = nullptr;
    class PieceHead* head_ = nullptr;
    class MultiLabel* material_ = nullptr;
    Node *detail_ = nullptr, *empty_ = nullptr;
};
