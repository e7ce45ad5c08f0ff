/*
 * Lays out the page on the reward for a full collection: a scrolling grid of the whole catalogue
 * on the left, the bonus values and the progress on the right. Everything is read from the model,
 * the rules and the role once, in the constructor, and nothing here listens for later changes. The
 * right column is placed from top to bottom by one running height, so the order of its calls is
 * the order on screen.
 */
#include "gamecore/modules/horcrux/HunCeBonus.h"

#include <algorithm>

#include "gameconfig/hunqiBasic.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

/// An artifact and its name.
class Cell : public Node {
public:
    static constexpr Size kSize{108, 121};
    Cell() : Node(kSize) {
        item_ = addChild(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .scale = 0.95f}),
                         {kSize.width / 2, 78});
        name_ = addChild(ui::newLabel("", {.size = 17}), {kSize.width / 2, 24});
        name_->setAnchorPoint({0.5f, 0.5f});
    }
    // Cells are filled again for other artifacts, so each property is set on every call, in both
    // cases.
    void show(int type) {
        const bool isOwn = HorcruxModel::getInstance().find(type);
        item_->setGoods({.typeid_ = type, .num = 1});
        item_->setOwned(isOwn);
        // A type without a row in the item table gets an empty name and the plain colour.
        const auto* item = gameconfig::itemVO[type];
        std::string name = item ? std::string(item->name) : "";
        constexpr std::string_view kBook = "秘籍";  // which the picture shows
        if (name.ends_with(kBook)) name.resize(name.size() - kBook.size());
        name_->setString(name);
        name_->setColor(isOwn && item ? ui::goodsColor(item->color) : ui::color::plain);
        // Shrinks a long name to the 102 points available but never enlarges a short one: a width
        // of 136 gives 0.75. The inner max avoids dividing by zero for an empty name.
        name_->setScale(std::min(1.f, (kSize.width - 6) / std::max(1.f, name_->getContentSize().width)));
    }

private:
    GoodsItem* item_;
    Label* name_;
};

}  // namespace

/// Every artifact there is, in colour once it was collected; those come first.
static Owned<Node> newCollection(Size room) {
    // Works on its own list, because the partition below reorders it and the catalogue is shared.
    auto all = HorcruxModel::getCatalogue();
    // Has to be stable, so that the catalogue's order survives within both groups.
    std::ranges::stable_partition(all, [](int type) { return HorcruxModel::getInstance().find(type); });
    constexpr int kColumns = 4;
    // The list hands out indices from 1, hence the - 1 on access. The cell filler holds its own
    // copy of the types, as it is still called after this function has returned.
    return ui::newSimpleTableview(
        {.count = int(all.size()),
         .viewSize = {Cell::kSize.width * kColumns, room.height},
         .cellSize = Cell::kSize,
         .columns = kColumns,
         .selected = 0,
         .scrollBar = true},
        [] { return make<Cell>(); }, [all](Cell& cell, int i) { cell.show(all[size_t(i) - 1]); });
}

HunCeBonus::HunCeBonus(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -1);
    constexpr float kBeside = 28;  // the bar has its place there
    // The margin, four columns and the bar give 10 + 432 + 28 = 470.
    const float half = 10 + 4 * Cell::kSize.width + kBeside;
    addChild(newCollection({half, 4 * Cell::kSize.height}), {10, 8});
    const auto& rules = HorcruxModel::getRules();
    const int category = myRole().attr.category;
    const float wide = room.width - half - 14, middle = half + wide / 2;
    float y = room.height - 212;
    const Vec2 book{middle, room.height - 98};
    addChild(ui::newTrigrams(176), book);
    addChild(ui::newSpr("#horcrux/book.png"), book)->setScale(0.85f);
    addChild(ui::newLabel("集齐所有魂器，可激活以下属性:", {.size = 18, .color = ui::color::red}), {middle, y});
    // Moves down by 45 before drawing, so the first row lies 45 below the red line of text.
    const auto row = [&](const char* name, const std::string& value) {
        y -= 45;
        addChild(ui::new9Spr("#common/smalltitlebg.png", {wide, 38}), {middle, y}, -1);
        addChild(ui::newLabel(name, {.size = 21, .color = ui::color::def}), {middle - wide / 2 + 18, y})
            ->setAnchorPoint({0, 0.5f});
        addChild(ui::newLabel(value, {.size = 21, .color = ui::color::green}), {middle + wide / 2 - 18, y})
            ->setAnchorPoint({1, 0.5f});
    };
    row("攻击:", "+" + std::to_string(rules.attack));
    // Only the life bonus depends on the class; class 3, like any other value, falls to hp3.
    row("生命上限:", "+" + std::to_string(category == 1 ? rules.hp : category == 2 ? rules.hp2 : rules.hp3));
    row("防御:", "+" + std::to_string(rules.defence));
    row("魔防:", "+" + std::to_string(rules.magic_defence));
    const int own = HorcruxModel::getInstance().getCount(), all = int(HorcruxModel::getCatalogue().size());
    y -= 44;
    addChild(ui::newLabel("魂器激活:", {.size = 20, .color = ui::color::def}), {middle - wide / 2, y})
        ->setAnchorPoint({0, 0.5f});
    constexpr float kName = 100;
    // The bar is narrower by the caption's width and its centre moves right by half of that, which
    // keeps its right end flush with the rows above.
    addChild(make<ProgressBar>(ProgressBar::Options{.size = {wide - kName, 24}}), {middle + kName / 2, y})
        ->setProgress(own, all);
    addChild(ui::newSpr(own == all ? "#horcrux/yjh.png" : "#horcrux/wjh.png"), book + Vec2{88, -52}, 1);
}
