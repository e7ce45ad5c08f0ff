/*
 * Shows the four slots for worn seals on the left and the seals of the bag in a grid beside them.
 * The constructor builds the nodes once; refresh then only switches signs, names and colours, on
 * entering and after changes in the bag. A tap on a filled slot shows the seal's card, one on an
 * empty slot marks the best fitting seal in the grid. Slot i belongs to
 * MagicSealModel::magicSealposition[i] in both loops, so the two must keep the same order and
 * length.
 */
#include "gamecore/modules/magicSeal/MagicSealWearView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/loadPosition.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/goods/PieceGrid.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/magicSeal/MagicSealModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/PacksButton.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr int kPacks = 17, kMap = 29400001;  // a plain one, and a finer one
static constexpr int kFaint = 75;                   // the sign of what a slot waits for

// A goods id of 0 stands for nothing there, and then no card opens.
static void showCard(GoodsModel& seal) {
    if (seal.p_goods.id) GoodsTip::showGoodsTip(&seal, {.noCompare = true});
}
/// The best one in the bag that a slot takes.
static const GoodsModel* fitting(int slot) {
    // A row's kind is the number of the slot it goes into, so slot 805 takes the rows of kind 805.
    const auto seals = MagicSealModel::getSealsInBag([slot](const moyinVORow& row) { return row.kind == slot; });
    // The type number decides what is best: 8051006 wins over 8051005. With no candidate
    // max_element returns the end, which becomes null for the callers.
    const auto best = std::ranges::max_element(seals, {}, [](const GoodsModel* seal) { return seal->p_goods.typeid_; });
    return best == seals.end() ? nullptr : *best;
}

MagicSealWearView::MagicSealWearView(Size room) : BaseLayer({.enabled = false}), layout_("MagicSealWearView") {
    setContentSize(room);
    layout_.add(this, ui::newHall({444, room.height}), "left", -3);
    layout_.add(this, ui::newTrigrams(380), "circle", -1);
    for (size_t i = 0; i < std::size(slots_); ++i) {
        const int position = MagicSealModel::magicSealposition[i];
        GoodsModel* worn = myRole().getEquipsByLoadPosition(position);
        // The callback captures only the position and gets the goods as its argument, so tapSlot
        // judges what the item holds when it is tapped.
        auto* item = layout_.add(
            this,
            make<GoodsItem>(
                worn,
                GoodsItem::Options{.clickEnable = true,
                                   .scale = 1.15f,
                                   .bgImgPath = "#common/goodsBj2.png",
                                   .clickCallback = [this, position](GoodsModel& worn) { tapSlot(position, worn); }}),
            "slot" + std::to_string(position));
        const Vec2 middle{GoodsItem::kSize / 2, GoodsItem::kSize / 2};
        // The slot's first seal lends its picture to the ghost: position 803 gives 803 * 10000 +
        // 1001 = 8031001.
        const auto* first = gameconfig::itemVO[position * 10000 + 1001];
        slots_[i].ghost =
            item->addChild(ui::newSpr("icon/goods/" + std::string(first->itemPicTempName) + ".png"), middle, 1);
        slots_[i].ghost->setOpacity(kFaint);
        slots_[i].plus = item->addChild(ui::newCaption("+", 56), middle, 2);
        // The name hangs on the page and not on the item, and takes its place from the item, so
        // the layout must have placed the item before this line.
        slots_[i].name = addChild(ui::newLabel("", {.size = 19, .stroke = 1}), item->getPosition() - Vec2{0, 62}, 1);
    }
    layout_.add(this, ui::newPacksButton(kPacks), "gift");
    seals_ = layout_.add(
        this,
        make<PieceGrid>(PieceGrid::Options{.size = {room.width - 450, room.height},
                                           .title = "背包中的魔印",
                                           .pieces = [] { return MagicSealModel::getSealsInBag(); },
                                           .tap = showCard,
                                           .empty = "魔印可通过“藏宝图”玩法获得",

                                           .wanted = {.goods = {kMap, kMap + 1}, .land = "#magicSeal/treasure.png"}}),
        "seals");
}

void MagicSealWearView::tapSlot(int position, GoodsModel& worn) {
    if (worn.p_goods.id) return showCard(worn);
    // If nothing in the bag fits, the grid keeps the choice it has.
    if (const GoodsModel* seal = fitting(position)) seals_->choose(seal->p_goods.id);
}

void MagicSealWearView::onEnter() {
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    // The constructor leaves the names empty, so the first refresh is made at once and not left to
    // a change in the bag.
    refresh();
}

void MagicSealWearView::refresh() {
    for (size_t i = 0; i < std::size(slots_); ++i) {
        const int position = MagicSealModel::magicSealposition[i];
        const GoodsModel* worn = myRole().getEquipsByLoadPosition(position);
        // Goods at the position are not enough: they must count as equipped and have an item
        // configuration, as name and colour are read from it below.
        const bool isWorn = worn && worn->isEquiped() && worn->itemConfig;
        slots_[i].ghost->setVisible(!isWorn);
        // The bag is searched only for an empty slot, because the test for a worn seal comes
        // first.
        slots_[i].plus->setVisible(!isWorn && fitting(position));
        slots_[i].name->setString(
            std::string(isWorn ? worn->itemConfig->name : gameconfig::loadPosition[position]->name));
        slots_[i].name->setColor(isWorn ? ui::goodsColor(worn->itemConfig->color) : ui::color::tabOff);
    }
}
