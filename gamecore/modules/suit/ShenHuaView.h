#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// Worn pieces of reborn heroes become divine level by level; restoring gives all material back.
class ShenHuaView : public BaseLayer {
public:
    explicit ShenHuaView(Size room);
    void onEnter() override;
    void updateData(bool isUp);  // the server granted a level or a restoration

protected:
    void refresh() override;

private:
    GoodsModel* getChosen() const;
    void showPiece(const GoodsModel& piece);
    void showSuit();
    void showSuitDesc() const;
    void upgradeAtOnce();
    void askRestore();

    Layout layout_;
    std::vector<GoodsModel*> equipList_;
    int64_t chosen_ = 0;  // goods id
    class TableView* list_ = nullptr;
    class GrowthStep* step_ = nullptr;
    class PieceHead* head_ = nullptr;
    class SetPage* suit_ = nullptr;
    class Label* topHint_ = nullptr;
    class UIButton* restore_ = nullptr;
    Node *detail_ = nullptr, *empty_ = nullptr;
};
