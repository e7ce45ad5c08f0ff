#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// Dominator gear takes in spirit value; a full piece is promoted to the next tier.
class SubZhuLinView : public BaseLayer {
public:
    enum class Place { Tab, Alone };  // alone it counts and offers nothing but injection
    SubZhuLinView(Size room, int64_t preselected, Place place = Place::Tab);
    void onEnter() override;

protected:
    void refresh() override;

private:
    GoodsModel* getChosen() const;
    void showPiece(const GoodsModel& piece);
    void act();

    Layout layout_;
    std::vector<GoodsModel*> equipData_;
    int64_t chosen_;  // goods id
    const bool isAlone_;
    class TableView* list_ = nullptr;
    class GrowthStep* step_ = nullptr;
    class Label *name_ = nullptr, *targetName_ = nullptr, *level_ = nullptr;
    class CostLine* spirit_ = nullptr;
    class GoodsItem* target_ = nullptr;
    Node *detail_ = nullptr, *empty_ = nullptr, *stars_ = nullptr;
};
