#pragma once
#include <memory>
#include <set>
#include <vector>

#include "gamecore/common/goods/GoodsModel.h"
#include "proto/p_fmlshop_item.h"

/// What lies in the guild's depot, as far as the player wants to see it, what he could give, and what its shop sells.
/// Whoever shows a cell observes its goods model.
class FamilyDepotModel : public BaseModel<FamilyDepotModel> {
public:
    static constexpr size_t kAtOnce = 10;  // to be destroyed

    int count = 0;                // observed: how many lie there in all
    bool ofMyClass = false;       // what every class may wear is of every class
    bool payable = false;         // only what the own contribution pays for
    std::set<int64_t> selection;  // to be destroyed
    bool isSelecting = false;
    std::vector<p_fmlshop_item> family_shop_goods;  // observed

    /// As many cells as the guild's level opens; those there are stay as they are.
    void open(int cells);
    std::vector<GoodsModel*> getCells() const;
    void setFamilyDepotGrid(const std::vector<p_goods>& all);
    void showWanted();  // the same goods through other filters
    void addFamilyDepotGood(const p_goods& goods);
    /// What it was; a `typeid_` of 0: it was gone already.
    p_goods removeFamilyDepotGood(int64_t id);
    /// False: ten are chosen already.
    bool toggle(int64_t id);
    void stopSelecting();
    void clear();

    /// What he could give, in a grid whose cells never move: a gift leaves its cell empty, a new one takes the first.
    static constexpr int kGiftColumns = 5, kGiftCells = 25;
    static void followBag(std::vector<p_goods>& gifts, const std::vector<p_goods>& givable);

    void setShopStock(int typeid_, int left);

private:
    bool isWanted(const p_goods& goods) const;
    std::vector<std::unique_ptr<GoodsModel>> cells_;  // never fewer: a closing window still shows them
    size_t open_ = 0;
    std::vector<p_goods> all_;
};
