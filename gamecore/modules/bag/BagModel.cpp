#include "gamecore/modules/bag/BagModel.h"

#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/fashions_activate.h"
#include "gameconfig/packLattice.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"

static constexpr int kPotion = 203;  // kind: works for a while

// --- cells ---

int BagModel::shownCells(int opened) {
    if (opened <= 0) return 0;
    const int pages = (opened + DEF_OPEN_NUM - 1) / DEF_OPEN_NUM;
    return std::min(pages + 1, std::max(pages, MAX_PAGE_NUM)) * DEF_OPEN_NUM;
}

void BagModel::setBagGrid(const std::vector<p_bag>& bags) {
    const auto own = std::find_if(bags.begin(), bags.end(), [](auto& b) { return b.bag_id == kBag; });
    if (own != bags.end()) bagOpenNum = std::clamp(own->grid_number, 0, BAG_MAX_GRID_NUM);
    showCells(getBagGridNum());
}

void BagModel::showCells(int number) {
    while (int(cells_.size()) < std::min(number, BAG_MAX_GRID_NUM)) {
        cells_.push_back(std::make_unique<GoodsModel>());
        cells_.back()->p_goods.position = int(cells_.size());
    }
}

void BagModel::setCell(const p_goods& record) {
    showCells(record.position);
    if (record.position >= 1 && record.position <= int(cells_.size()))
        cells_[size_t(record.position) - 1]->setGoods(record);
}

void BagModel::emptyCell(int position, int64_t id) {
    // another item may have taken the cell already
    if (position >= 1 && position <= int(cells_.size()) && cells_[size_t(position) - 1]->p_goods.id == id)
        cells_[size_t(position) - 1]->setGoods({.position = position});
}

void BagModel::bagGridChanged(int opened) {
    opened = std::clamp(opened, 0, BAG_MAX_GRID_NUM);
    const int before = bagOpenNum;
    showCells(shownCells(opened));
    setModel(&BagModel::bagOpenNum, opened, true);
    for (int cell = before; cell < opened && cell < int(cells_.size()); ++cell)
        cells_[size_t(cell)]->modelChanged(&GoodsModel::p_goods);
    setModel(&BagModel::isCurBagFull, false);
}

bool BagModel::isEmpty(int cell) const {
    return cell <= int(cells_.size()) && cells_[size_t(cell) - 1]->p_goods.id == 0;
}

BagModel::BagModel() : CellStore({EXTEND_ITEM_TYPE, BAG_MAX_GRID_NUM, "背包扩展格", "背包扩展格"}) {}

void BagModel::askToOpen(int cells) const { BagController::sendOpenBagGridHandler(cells); }

std::optional<CellStore::Cost> BagModel::priceOf(int cell) const {
    constexpr int kGroup = 6;  // cells that cost the same
    const auto* row = gameconfig::packLattice[(cell + kGroup - 1) / kGroup];
    return row ? std::optional(Cost{row->need_gold, row->needItem}) : std::nullopt;
}

// --- looking up ---

std::vector<GoodsModel*> BagModel::goods(const std::function<bool(const GoodsModel&)>& wanted) const {
    std::vector<GoodsModel*> found;
    for (const auto& cell : cells_)
        if (GoodsModel* goods = cell->p_goods.id ? getBagGoodsById(cell->p_goods.id) : nullptr)
            if (!wanted || wanted(*goods)) found.push_back(goods);
    return found;
}

GoodsModel* BagModel::getBagGoodsById(int64_t id) const {
    const auto it = goodsById_.find(id);
    return it == goodsById_.end() ? nullptr : it->second;
}
const std::vector<GoodsModel*>& BagModel::getBagGoodsByTypeid(int type) const {
    static const std::vector<GoodsModel*> kNone;
    const auto it = goodsByTypeid_.find(type);
    return it == goodsByTypeid_.end() ? kNone : it->second;
}
GoodsModel& BagModel::getKindOfGoodsModelByTypeid(int type) {
    auto& kind = kinds_[type];
    if (!kind) kind = std::make_unique<GoodsModel>(type);
    return *kind;
}
int BagModel::getGoodsRemainTimesByTypeid(int type) const {
    int left = 0;
    for (const GoodsModel* goods : getBagGoodsByTypeid(type)) left += goods->p_goods.current_endurance.value_or(0);
    return left;
}
GoodsModel* BagModel::getMinRemainTimesModel(int type) const {
    const auto& all = getBagGoodsByTypeid(type);
    const auto least = std::min_element(all.begin(), all.end(), [](auto* a, auto* b) {
        return a->p_goods.current_endurance.value_or(0) < b->p_goods.current_endurance.value_or(0);
    });
    return least == all.end() ? nullptr : *least;
}

static bool suits(const itemVORow& row) {
    return row.category_limit == 0 || row.category_limit == DataGlobal().myCategory;
}
static int powerOf(const GoodsModel& goods) { return goods.itemConfig ? goods.itemConfig->combatPower : 0; }

bool BagModel::isNotice() const {
    return std::any_of(cells_.begin(), cells_.end(), [](auto& cell) {
        const GoodsModel* worn = myRole().getEquipModelOnSameLoadposition(*cell);
        return worn && suits(*cell->itemConfig) && powerOf(*worn) < powerOf(*cell);
    });
}

// --- applying ---

BagModel::Changes::~Changes() {
    BagModel& bag = getInstance();
    if (--bag.waiting_) return;
    bag.tellCounts();
    bag.goodsByBagPosition();
}

GoodsModel& BagModel::borrow(int type) {
    auto& waiting = spare_[type];
    if (waiting.empty()) return *models_.emplace_back(std::make_unique<GoodsModel>(type));
    GoodsModel* model = waiting.back();
    waiting.pop_back();
    return *model;
}

void BagModel::count(int type, int change) {
    if (type == 0 || change == 0) return;
    GoodsModel& kind = getKindOfGoodsModelByTypeid(type);
    kind.p_goods.num += change;
    counted_.insert(type);
    if (!waiting_) tellCounts();
}
void BagModel::tellCounts() {
    for (const int type : std::exchange(counted_, {})) kinds_[type]->modelChanged(&GoodsModel::p_goods);
}

void BagModel::addGoods(const p_goods& record, How how) {
    if (!record.id || updateGoods(record, how)) return;  // empty, or two messages told of it
    setCell(record);
    GoodsModel& goods = borrow(record.typeid_);
    goods.setGoods(record, true);
    goodsById_[record.id] = &goods;
    if (isFull()) setModel(&BagModel::isCurBagFull, true);
    goodsByTypeid_[record.typeid_].push_back(&goods);
    count(record.typeid_, record.num);
    arrived(goods, how);
    Dispatcher::dispatchEvent(EventType::BAG_GOODS_ADD, &goods);
    if (!how.moved) kindsChanged({record.typeid_, true});
}

bool BagModel::updateGoods(const p_goods& record, How how) {
    GoodsModel* goods = getBagGoodsById(record.id);
    if (!goods) return false;
    const int oldType = goods->p_goods.typeid_, oldNum = goods->p_goods.num, oldPosition = goods->p_goods.position;
    goods->setGoods(record, true);
    if (oldPosition != record.position) emptyCell(oldPosition, record.id);
    setCell(record);
    if (oldType != record.typeid_) {
        std::erase(goodsByTypeid_[oldType], goods);
        goodsByTypeid_[record.typeid_].push_back(goods);
        count(oldType, -oldNum);
        count(record.typeid_, record.num);
    } else {
        count(record.typeid_, record.num - oldNum);
    }
    how.quiet = how.quiet || record.num <= oldNum || bagViewOpened || equipRecyleViewOpened;
    arrived(*goods, how);
    return true;
}

void BagModel::removeGoods(int64_t id, bool moved) {
    GoodsModel* goods = getBagGoodsById(id);
    if (!goods) return;
    const p_goods gone = goods->p_goods;
    if (goods->itemConfig && goods->itemConfig->family_cont > 0 && !gone.bind)
        Dispatcher::dispatchEvent(EventType::GOODS_FOR_FAMILY_REMOVE, gone);
    goodsById_.erase(id);
    setModel(&BagModel::isCurBagFull, false);
    std::erase(goodsByTypeid_[gone.typeid_], goods);
    emptyCell(gone.position, id);
    goods->setGoods({.position = gone.position});
    spare_[gone.typeid_].push_back(goods);
    count(gone.typeid_, -gone.num);
    if (!moved) kindsChanged({gone.typeid_, false});
}

void BagModel::removeInvalidGoodsByComp(const std::vector<p_goods>& all) {
    auto gone = goodsById_;
    for (const p_goods& there : all) gone.erase(there.id);
    for (const auto& [id, goods] : gone) {
        debugprint("the server no longer has " + goods->getNamePrefixed());
        removeGoods(id);
    }
}

void BagModel::forget() {
    recyleLeft.clear();
    removeInvalidGoodsByComp({});
}

/// What comes may be used at once, or the player is asked whether to use or wear it.
void BagModel::arrived(const GoodsModel& goods, How how) {
    const itemVORow* row = goods.itemConfig;
    if (!row) return;
    if (row->isAutoUse && suits(*row)) return BagController::useGoods(goods, {.wholeStack = true});
    if (!how.quiet && !how.moved && isOffered(goods))
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUICK_USE_PANEL, QuickUse{.goods = goods.p_goods});
}

/// What he drank before still helps him: the next one can wait.
static bool isAtWork(const itemVORow& potion) {
    const auto* buff = potion.kind == kPotion ? gameconfig::buffVO[potion.attack] : nullptr;
    return buff && std::ranges::any_of(myRole().fight.buffs, [buff](const p_buff& held) {
               return held.buff_type == buff->buff_type && held.end_time > GameGlobal().serverTime;
           });
}

/// A stone of a garment helps as long as that has stars left.
static bool isUsedUp(const itemVORow& row) {
    const auto* garment = gameconfig::fashions_stone[row.typeid_];
    return garment && WardrobeModel::getInstance().getOneClothesState(garment->fashions) >= WardrobeModel::kMost;
}

bool BagModel::isOffered(const GoodsModel& goods) {
    const itemVORow* row = goods.itemConfig;
    if (!row) return false;
    if (row->kind == 211) return suits(*row) && !SkillModel::hasSkill(SkillModel::getSidByBookid(row->typeid_));
    if (!row->isOpenFrame || isAtWork(*row) || isUsedUp(*row)) return false;
    if (!goods.isEquipGoods()) return !goods.isSkillBook() || suits(*row);
    const GoodsModel* worn = myRole().getEquipModelOnSameLoadposition(goods);
    const bool better = !worn || worn->p_goods.id == 0 || powerOf(*worn) < powerOf(goods);
    return better && suits(*row) && myRole().attr.grade >= row->gradeNeed && myRole().attr.level >= row->levelNeed;
}

bool BagModel::isGreatGain(const GoodsModel& piece) {
    constexpr int64_t kTenth = 10;
    const GoodsModel* worn = myRole().getEquipModelOnSameLoadposition(piece);
    const int before = worn && worn->p_goods.id ? powerOf(*worn) : 0;
    return kTenth * (powerOf(piece) - before) >= myRole().fight.combat_power;
}
