#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// Pieces of reborn heroes grow grade by grade, and give back all material when they are restored.
class TiPinView : public BaseLayer {
public:
    explicit TiPinView(Size room);
    void onEnter() override;
    void updateData(bool isUp);  // the server granted a step or a restoration

protected:
    void refresh() override;

private:
    GoodsModel* getChosen() const;
    void showPiece(const GoodsModel& piece);
    void showSuit();
    void askRestore();

    Layout layout_;
    std::vector<GoodsModel*> equips_;
    int64_t chosen_ = 0;  // goods id
    class TableView* list_ = nullptr;
    class GrowthStep* step_ = nullptr;
    class PieceHead* head_ = nullptr;
    class SetPage* suit_ = nullptr;
    class Label* topHint_ = nullptr;
    Node *detail_ = nullptr, *empty_ = nullptr;
};
