#pragma once
#include <memory>
#include <vector>

#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsItem;
class Label;
class PieceGrid;

/// Puts new attributes into a worn piece, by the hero's own skill or that of a contract's maker.
class AlchemistRinseView : public BaseLayer {
public:
    explicit AlchemistRinseView(Size room);
    void onEnter() override;

private:
    void addSlots();
    void addWork();
    void refresh() override;
    void show(GoodsModel* piece);
    const p_goods* getContract() const;
    int getEnhancer() const;  // the wished one, else what the bag has
    std::vector<GoodsModel*> getMaterials();
    bool isInUse(const GoodsModel& material) const;

    void choosePiece(GoodsModel& piece);
    void tapMaterial(GoodsModel& material);
    void tapContract();
    void rinse();

    Layout layout_;
    int64_t contract_ = 0;  // goods id
    int enhancer_ = 0;
    std::vector<std::unique_ptr<GoodsModel>> materials_;
    GoodsItem *piece_ = nullptr, *strengthens_ = nullptr, *signed_ = nullptr;
    Label *name_ = nullptr, *master_ = nullptr, *range_ = nullptr;
    class DigitLabel* achievement_ = nullptr;
    class ProgressBar* exp_ = nullptr;
    class UIButton* rinse_ = nullptr;
    PieceGrid *pieces_ = nullptr, *stock_ = nullptr;
};
