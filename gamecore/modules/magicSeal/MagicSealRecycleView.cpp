/*
 * Trades seals of the first grade from the bag for stones. Two members carry the state: seals_,
 * what the bag offered last, and listed_, the ids the player has picked. Tapping the grid adds an
 * id and tapping the list on the left removes one; both then refresh the grid, whose callbacks
 * refill seals_ and redraw the left side through showListed(). The confirmed ids go out through
 * MagicSealController.
 */
#include "gamecore/modules/magicSeal/MagicSealRecycleView.h"

#include "gameconfig/itemVO.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/PieceChoice.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/modules/magicSeal/MagicSealController.h"
#include "gamecore/modules/magicSeal/MagicSealModel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/moyin.h"

namespace {

constexpr Size kCard{202, 78};

// One card of the picked list. It is made empty and keeps no seal; show() overwrites everything
// that depends on one, so a card can serve another row later.
class SealCard : public Node {
public:
    SealCard() : Node(kCard) {
        addChild(ui::new9Spr("#common/celBg1_1.png", kCard), getBox().center(), -1);
        item_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.scale = 0.75f}), {40, kCard.height / 2});
        name_ = addChild(ui::newLabel("", {.size = 18, .stroke = 1}), {76, kCard.height / 2});
        name_->setAnchorPoint({0, 0.5f});
    }
    void show(const GoodsModel& seal) {
        item_->setGoods(seal.p_goods);
        name_->setString(std::string(seal.itemConfig->name));
        name_->setColor(ui::goodsColor(seal.itemConfig->color));
    }

private:
    GoodsItem* item_;
    Label* name_;
};

}  // namespace

MagicSealRecycleView::MagicSealRecycleView(Size room) : BaseLayer({.enabled = false}), layout_("MagicSealRecycleView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({444, room.height}), "left", -2);
    layout_.add(this, ui::newTrigrams(300), "circle", -1);
    title_ = layout_.add(this, ui::newLabel("点击魔印取消回收", {.size = 20, .color = ui::color::gold}), "title");
    // Two cards of 202 and a gap of 8 make 412 in width; three rows of 78 and two gaps make 250 in
    // height.
    list_ = layout_.add(this,
                        ui::newSimpleTableview(
                            {.viewSize = {kCard.width * 2 + 8, kCard.height * 3 + 16},
                             .cellSize = kCard,
                             .gap = 8,
                             .columns = 2,
                             .selected = 0,
                             .scrollBar = true},
                            [] { return make<SealCard>(); },
                            [this](SealCard& card, int i) {
                                // The table counts from 1, listed_ from 0. The lookup goes by id
                                // and may find nothing, in which case the card is left as it was.
                                if (const auto* seal = PieceChoice::find(seals_, listed_[size_t(i) - 1]))
                                    card.show(*seal);
                            }),
                        "list");
    hint_ = layout_.add(this, ui::newLabel("点击右侧的魔印放入", {.size = 20, .color = ui::color::plain}), "hint");
    example_ =
        layout_.add(this, make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .scale = 1.25f}), "example");
    PieceGrid::setFaint(*example_, true);
    gain_ = layout_.add(this, ui::newLightBand({412, 70}), "gain");
    const float middle = gain_->getContentSize().height / 2;
    gain_->addChild(ui::newLabel("回收可获得", {.size = 20, .color = ui::color::def}), {70, middle});
    stones_ = gain_->addChild(
        make<GoodsItem>(nullptr, GoodsItem::Options{.clickEnable = true, .isShowNum = true, .scale = 0.8f}),
        {164, middle});
    stonesName_ = gain_->addChild(ui::newLabel("", {.size = 22, .stroke = 1}), {206, middle});
    stonesName_->setAnchorPoint({0, 0.5f});
    list_->setSelectItemHandler([this](int i) { takeBack(i); });
    layout_.add(this,
                ui::newLabel("注意：仅一阶魔印可以回收，\n回收可获得一阶魔印石", {.size = 18, .color = ui::color::red}),
                "note", {0, 0.5f});
    recycle_ = layout_.add(this, ui::newGreenButton("确 定"), "recycle");
    recycle_->onClick([this] { recycle(); });
    // Comes after the other parts, as its callbacks reach showListed(), which uses nearly all of
    // them.
    grid_ = layout_.add(
        this,
        make<PieceGrid>(PieceGrid::Options{
            .size = {room.width - 450, room.height},
            .title = "一阶魔印",
            .pieces =
                [this] {
                    // Keeps the same list that the grid shows, so that ids are looked up among
                    // what is on the screen. Worn seals are not offered. The pointers are replaced
                    // with each refill, which is why the picks are remembered as ids.
                    seals_ = MagicSealModel::getSealsInBag([](const moyinVORow& row) { return row.grade == 1; });
                    return seals_;
                },
            .show = [this](GoodsModel*) { showListed(); },
            .tap = [this](GoodsModel& seal) { put(seal); },
            .isMarked = [this](GoodsModel& seal) { return std::ranges::count(listed_, seal.p_goods.id) > 0; },
            .empty = "背包暂无魔印",
            .wanted = MagicSealModel::getWanted()}),
        "seals");
}

// A second tap on a picked seal changes nothing; taking it back is done in the list on the left.
// Without this check an id would be sent, and its stones counted, twice.
void MagicSealRecycleView::put(const GoodsModel& seal) {
    if (std::ranges::count(listed_, seal.p_goods.id)) return;
    listed_.push_back(seal.p_goods.id);
    grid_->refresh();
}
// `index` counts from 1, so 1 removes the first. Anything outside the list, such as 0 for no
// selection, is ignored.
void MagicSealRecycleView::takeBack(int index) {
    if (index < 1 || index > int(listed_.size())) return;
    listed_.erase(listed_.begin() + index - 1);
    grid_->refresh();
}

/// What has left the bag meanwhile is not given back.
void MagicSealRecycleView::showListed() {
    // Has to come first: the list length, the grey button and the gain all follow from listed_,
    // and getGain() relies on finding its first id in seals_.
    std::erase_if(listed_, [this](int64_t id) { return !PieceChoice::find(seals_, id); });
    list_->flushView(int(listed_.size()));
    // Put back each time, because showExample() writes another title into the same label.
    title_->setString("点击魔印取消回收");
    title_->setVisible(!listed_.empty());
    // From here on three states are told apart. With picks, the list and the gain show; with seals
    // but no picks, the hint shows; with no seals, a faint example and its gain show. The reason
    // on the grey button follows the same distinction.
    ui::setWhyGrey(*recycle_, listed_.empty(), seals_.empty() ? "暂无可回收的魔印" : "请先选择魔印");
    hint_->setVisible(listed_.empty() && !seals_.empty());
    example_->setVisible(seals_.empty());
    gain_->setVisible(!listed_.empty() || seals_.empty());
    PieceGrid::setFaint(*stones_, listed_.empty());
    layout_.place(*gain_, seals_.empty() ? "gainOfExample" : "gain");  // above the reason why nothing can be done
    if (!listed_.empty()) showGain(getGain());
    else if (seals_.empty()) showExample();
}

// For a bag without such seals: takes the first seal of the first slot and shows what recycling it
// would give. If the tables name no gain for it, neither goods nor title are set.
void MagicSealRecycleView::showExample() {
    const int seal = MagicSealModel::getFirst(MagicSealModel::magicSealposition[0]);
    const auto* row = gameconfig::moyinVO[seal];
    if (!row || row->recycle.empty()) return;
    example_->setGoods({.typeid_ = seal, .num = 1});
    title_->setString("以" + GameUtil::getItemName(seal) + "为例");
    title_->setVisible(true);
    showGain(row->recycle.front());
}

// The goods must be set before the colour is read, since the colour comes from the model that
// stones_ then holds.
void MagicSealRecycleView::showGain(Reward stones) {
    stones_->setGoods({.typeid_ = stones.id, .num = int(stones.count)});
    stonesName_->setString(GameUtil::getItemName(stones.id) + "×" + std::to_string(stones.count));
    stonesName_->setColor(ui::goodsColor(stones_->getModel()->itemConfig->color));
}

/// Each gives the same.
Reward MagicSealRecycleView::getGain() const {
    // Needs at least one pick, and one that is still in seals_; showListed() sees to that by
    // dropping lost ids before it calls. The gain of the first is multiplied by the number of
    // picks: 2 stones each for 3 seals make 6.
    const GoodsModel& first = *PieceChoice::find(seals_, listed_.front());
    Reward stones = gameconfig::moyinVO[first.p_goods.typeid_]->recycle.front();
    stones.count *= int64_t(listed_.size());
    return stones;
}

void MagicSealRecycleView::recycle() {
    if (listed_.empty()) return NotifyOnScreen::add("请先选择要回收的魔印！");
    const Reward stones = getGain();
    // The ids are copied when the dialog opens, so what is sent matches the amount named in its
    // text, even if listed_ changes before the player confirms. The picks are not cleared here;
    // showListed() drops them once the seals are gone from the bag.
    const auto send = [ids = listed_] {
        MagicSealController::asking().send(m_moyin_recycle_tos{.goods_id_list = ids});
    };
    ui::createAlertView({.btns = {{}, {.action = send}},
                         .text = "回收成功可获得" + GameUtil::getItemName(stones.id) + "*" +
                                 std::to_string(stones.count) + "，确认回收选中装备？",
                         .alertTag = "recycleSpiritEquip",
                         .silence = AlertView::Silence::Offer});
}
