#pragma once
#include <array>
#include <optional>
#include <vector>

#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/modules/bag/CellStore.h"

/// What the keeper in the city minds for the player. It follows the server's answers; whoever shows a cell observes its
/// goods model, which is there from the start.
class DepotModel : public BaseModel<DepotModel>, public CellStore {
public:
    DepotModel();
    static constexpr int kDepot = 6, DEPOT_MAX_GRID_NUM = 105;
    static constexpr int EXTEND_ITEM_TYPE = 20000201;  // opens more cells

    int openedNum = 0;                                 // observed
    bool isNeedGetInfo() const { return needsInfo_; }  // the server has not told yet what is in it
    GoodsModel& getCell(int position) { return cells_[size_t(position) - 1]; }

    int getOpenedCells() const override { return openedNum; }
    void askToOpen(int cells) const override;

    void setAll(int opened, const std::vector<p_goods>& goods);
    void setOpened(int opened);
    void updateDepotModel(const p_goods& goods);      // in its cell; a `num` of 0 leaves that empty
    void rearrange(const std::vector<p_goods>& all);  // as they lie now
    void doubt() { needsInfo_ = true; }               // a lost line may have swallowed answers
    void forget();

private:
    std::optional<Cost> priceOf(int cell) const override;
    bool isEmpty(int cell) const override { return cells_[size_t(cell) - 1].p_goods.id == 0; }

    std::array<GoodsModel, DEPOT_MAX_GRID_NUM> cells_;
    bool needsInfo_ = true;
};
