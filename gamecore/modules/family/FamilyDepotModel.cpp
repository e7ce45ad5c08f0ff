/*
 * Keeps the full list of stored goods in all_ and shows the wanted part of it through a fixed set
 * of cell models. Filters and the number of open cells decide what gets a cell, while count covers
 * everything stored. open() has to run before a list arrives, or no goods find a cell.
 */
#include "gamecore/modules/family/FamilyDepotModel.h"

#include <algorithm>

#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/role/RoleModel.h"

void FamilyDepotModel::open(int cells) {
    // Clamped before the cast, since a negative number would become a huge size_t.
    open_ = size_t(std::max(0, cells));
    while (cells_.size() < open_) cells_.push_back(std::make_unique<GoodsModel>());
}
std::vector<GoodsModel*> FamilyDepotModel::getCells() const {
    std::vector<GoodsModel*> cells;
    for (size_t i = 0; i < open_; ++i) cells.push_back(cells_[i].get());
    return cells;
}

// Goods without a config are hidden even with both filters off. A category_limit of 0 suits every
// class, and a contribution equal to the price is enough.
bool FamilyDepotModel::isWanted(const p_goods& goods) const {
    const auto* item = gameconfig::itemVO[goods.typeid_];
    if (!item) return false;
    if (ofMyClass && item->category_limit && item->category_limit != myRole().attr.category) return false;
    return !payable || FamilyModel::getMySelfFamilyContribution() >= item->family_cont;
}

void FamilyDepotModel::setFamilyDepotGrid(const std::vector<p_goods>& all) {
    all_ = all;
    showWanted();
    // Set after the cells are filled, so observers of count find them ready.
    setModel(&FamilyDepotModel::count, int(all_.size()), true);
}
void FamilyDepotModel::showWanted() {
    // Wanted goods move up without gaps: with A, B, C stored and B unwanted, the cells hold A, C.
    // Goods beyond the open cells stay in all_ alone.
    size_t cell = 0;
    for (const auto& goods : all_)
        if (cell < open_ && isWanted(goods)) cells_[cell++]->setGoods(goods);
    for (; cell < cells_.size(); ++cell) cells_[cell]->setGoods({});
    // what is not on show cannot be meant
    std::erase_if(selection, [&](int64_t id) {
        return std::ranges::none_of(cells_, [&](auto& c) { return c->p_goods.id == id; });
    });
}

void FamilyDepotModel::addFamilyDepotGood(const p_goods& goods) {
    all_.push_back(goods);
    const auto cells = getCells();
    const auto free = std::ranges::find_if(cells, [](auto* c) { return c->p_goods.id == 0; });
    if (free != cells.end() && isWanted(goods)) (*free)->setGoods(goods);
    setModel(&FamilyDepotModel::count, int(all_.size()));
}

p_goods FamilyDepotModel::removeFamilyDepotGood(int64_t id) {
    const auto it = std::ranges::find(all_, id, &p_goods::id);
    if (it == all_.end()) return {};
    const p_goods gone = *it;
    all_.erase(it);
    selection.erase(id);
    // The cell is emptied in place and the others do not move; the next wanted arrival fills the
    // first gap.
    for (auto& cell : cells_)
        if (cell->p_goods.id == id) cell->setGoods({});
    setModel(&FamilyDepotModel::count, int(all_.size()));
    return gone;
}

bool FamilyDepotModel::toggle(int64_t id) {
    // Deselecting comes first, so it works even when ten are chosen.
    if (selection.erase(id)) return true;
    if (selection.size() >= kAtOnce) return false;
    selection.insert(id);
    return true;
}
void FamilyDepotModel::stopSelecting() {
    selection.clear();
    isSelecting = false;
}
void FamilyDepotModel::clear() {
    stopSelecting();
    setFamilyDepotGrid({});
    open_ = 0;
}

// Updates or empties the known cells first, then places new goods, then fills up the last row: 26
// gifts give 6 rows and 30 cells, 3 give 25. The grid does not shrink again.
void FamilyDepotModel::followBag(std::vector<p_goods>& gifts, const std::vector<p_goods>& givable) {
    for (auto& gift : gifts) {
        const auto it = std::ranges::find(givable, gift.id, &p_goods::id);
        gift = gift.id && it != givable.end() ? *it : p_goods();
    }
    for (const auto& goods : givable) {
        if (std::ranges::count(gifts, goods.id, &p_goods::id)) continue;
        const auto free = std::ranges::find(gifts, int64_t(0), &p_goods::id);
        if (free != gifts.end()) *free = goods;
        else gifts.push_back(goods);
    }
    const size_t rows = (gifts.size() + kGiftColumns - 1) / kGiftColumns;
    gifts.resize(std::max(size_t(kGiftCells), rows * kGiftColumns));
}

// Stock of 0 or less removes the entry; an unknown id changes nothing and notifies nobody.
void FamilyDepotModel::setShopStock(int typeid_, int left) {
    const auto it = std::ranges::find(family_shop_goods, typeid_, &p_fmlshop_item::id);
    if (it == family_shop_goods.end()) return;
    if (left > 0) it->num = left;
    else family_shop_goods.erase(it);
    modelChanged(&FamilyDepotModel::family_shop_goods);
}
