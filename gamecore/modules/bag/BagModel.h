#pragma once
#include <functional>
#include <map>
#include <memory>
#include <set>
#include <unordered_map>
#include <vector>

#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/modules/bag/CellStore.h"
#include "proto/p_bag.h"
#include "proto/p_goods.h"

/// The own bag: what lies in which cell, and how many there are of each kind. The controller applies what the server
/// tells; everybody else reads. A goods model once handed out stays alive: after its item has left, its id is 0.
class BagModel : public BaseModel<BagModel>, public CellStore {
public:
    BagModel();
    static constexpr int kBag = 1;
    static constexpr int DEF_OPEN_NUM = 30, MAX_PAGE_NUM = 5, BAG_MAX_GRID_NUM = 150;
    static constexpr int EXTEND_ITEM_TYPE = 20000101;  // opens more cells

    int bagOpenNum = 0;  // cells that may be used
    bool isCurBagFull = false;
    bool bagViewOpened = false, equipRecyleViewOpened = false;  // nothing is offered while the player tidies up
    std::map<int, int> recyleLeft;                              // observed; by recycle id: how many may still go today
    int getCurGoodsNum() const { return int(goodsById_.size()); }

    // --- who observes what ---
    Signal<> goodsByBagPosition;  // once after every list of changes, or when something was put on or taken off
    struct KindChange {
        int typeid_;
        bool added;
    };
    Signal<const KindChange&> kindsChanged;  // something came or went; not when it only moved

    // --- cells ---
    void setBagGrid(const std::vector<p_bag>& bags);
    void bagGridChanged(int opened);
    /// The bag shows whole pages and one more locked page after them.
    static int shownCells(int opened);
    int getBagGridNum() const { return shownCells(bagOpenNum); }
    const std::vector<std::unique_ptr<GoodsModel>>& getAllBagGoodsByBagPosition() const { return cells_; }
    bool isFull() const { return getCurGoodsNum() >= bagOpenNum; }
    int getRemainingSpace() const { return bagOpenNum - getCurGoodsNum(); }

    int getOpenedCells() const override { return bagOpenNum; }
    void askToOpen(int cells) const override;

    // --- looking up ---
    /// What lies in the bag, or what of it is wanted, in the order of the cells.
    std::vector<GoodsModel*> goods(const std::function<bool(const GoodsModel&)>& wanted = {}) const;
    GoodsModel* getBagGoodsById(int64_t id) const;
    const std::vector<GoodsModel*>& getBagGoodsByTypeid(int typeid_) const;
    /// Its `num` is the count of all of that kind; observe it, also before the first one arrives.
    GoodsModel& getKindOfGoodsModelByTypeid(int typeid_);
    int getGoodsNumByTypeId(int typeid_) { return getKindOfGoodsModelByTypeid(typeid_).p_goods.num; }
    /// Uses left of things that are used up bit by bit.
    int getGoodsRemainTimesByTypeid(int typeid_) const;
    GoodsModel* getMinRemainTimesModel(int typeid_) const;
    bool isNotice() const;  // something in it is better than what the role wears
    /// Worth the question whether to use or to wear it now.
    static bool isOffered(const GoodsModel& goods);
    static bool isGreatGain(const GoodsModel& piece);  // worn, it makes him a tenth stronger than he is

    // --- applying what the server tells ---
    struct How {
        bool quiet = false;  // no offers to use it
        bool moved = false;  // it only lies elsewhere now
    };
    void addGoods(const p_goods& record, How how);
    bool updateGoods(const p_goods& record, How how);  // false: there is no such thing
    void removeGoods(int64_t id, bool moved = false);
    void removeInvalidGoodsByComp(const std::vector<p_goods>& all);
    void forget();

    /// While one lives, the observers of counts and of the whole bag wait: they hear of a list of changes once.
    class Changes {
    public:
        Changes() { ++getInstance().waiting_; }
        ~Changes();
        Changes(const Changes&) = delete;
    };

private:
    std::optional<Cost> priceOf(int cell) const override;
    bool isEmpty(int cell) const override;
    GoodsModel& borrow(int typeid_);
    void showCells(int number);
    void setCell(const p_goods& record);
    void emptyCell(int position, int64_t id);
    void count(int typeid_, int change);
    void tellCounts();
    void arrived(const GoodsModel& goods, How how);

    std::vector<std::unique_ptr<GoodsModel>> cells_;
    std::unordered_map<int64_t, GoodsModel*> goodsById_;
    std::unordered_map<int, std::vector<GoodsModel*>> goodsByTypeid_;
    std::unordered_map<int, std::unique_ptr<GoodsModel>> kinds_;
    std::set<int> counted_;  // kinds whose observers are still to be told
    int waiting_ = 0;
    std::vector<std::unique_ptr<GoodsModel>> models_;
    std::unordered_map<int, std::vector<GoodsModel*>> spare_;
};
