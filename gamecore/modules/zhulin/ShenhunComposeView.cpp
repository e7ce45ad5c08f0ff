/*
 * Composes a god soul of the own class out of four materials. The list of souls is fixed when the
 * panel is built; selecting a row sets index_ and calls refresh(), which draws the recipe around
 * the soul and notes in isEnough_ whether the materials are there. compose() relies on that note,
 * so it is only as fresh as the last refresh, which bag changes and a finished composition ask
 * for.
 */
#include "gamecore/modules/zhulin/ShenhunComposeView.h"
#include "gamecore/config/Materials.h"

#include "gameconfig/compose.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/CountTag.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/zhulin/SoulAttributes.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

// Number of places around the soul, and also the number of satisfied materials that composing
// requires.
constexpr size_t kMaterials = 4;

class SoulCell : public Node {
public:
    static constexpr Size kSize{262, 90};
    SoulCell() : Node(kSize) {
        item_ = addChild(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true, .scale = 0.9f}), {46, 45});
        name_ = addChild(ui::newLabel("", {.size = 24, .stroke = 1}), {100, 45});
        name_->setAnchorPoint({0, 0.5f});
    }
    void show(int typeId) {
        const auto* item = gameconfig::itemVO[typeId];
        item_->setGoods({.typeid_ = typeId, .num = 1});
        name_->setString(std::string(item->name));
        name_->setColor(ui::goodsColor(item->color));
    }

private:
    GoodsItem* item_;
    Label* name_;
};

}  // namespace

ShenhunComposeView::ShenhunComposeView()
    : BasePanel({.title = "合成神魂"}),
      layout_("ShenhunComposeView"),
      souls_(ZhuLinModel::getShenhunTypeListByCate(myRole().attr.category)) {
    constexpr int kHelp = 148;
    const Rect inner = getInner();
    page_ = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    layout_.add(page_, ui::newPage({280, inner.height}), "listBack", -2);
    // The row count is taken here once, from souls_, which the initializer list has already
    // filled. Rows count from 1, hence the - 1 in the cell's index.
    list_ = layout_.add(
        page_,
        ui::newSimpleTableview(
            {.count = int(souls_.size()),
             .viewSize = {SoulCell::kSize.width, inner.height - 20},
             .cellSize = SoulCell::kSize,
             .gap = 4,
             .off = "#common/celBg1_1.png",
             .on = "#common/celBg1_2.png"},
            [] { return make<SoulCell>(); }, [this](SoulCell& cell, int i) { cell.show(souls_[size_t(i) - 1]); }),
        "list");
    list_->setSelectItemHandler([this](int row) { index_ = row, refresh(); });
    layout_.add(page_, ui::newHall({352, inner.height}), "stage", -2);
    layout_.add(page_, ui::newTrigrams(346), "recipe", -1);
    layout_.add(page_, ui::newPage({240, inner.height}), "right", -2);
    layout_.add(page_, ui::newCaption("神魂属性", 26), "caption");
    layout_.add(page_, ui::newHelpButton(kHelp), "help");
    gains_ = layout_.add(page_, make<SoulAttributes>(), "gains");
    cost_ = layout_.add(page_, make<CostLine>(), "cost", {0.5f, 0.5f});
    compose_ = layout_.add(page_, ui::newRedButton("合成神魂"), "compose");
    compose_->onClick([this] { compose(); });
    compose_->setCoolingTime(1);  // nobody wears a second one
}

void ShenhunComposeView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::ITEM_COMPOSE_SUCC, [this] { refreshSoon(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
}

void ShenhunComposeView::refresh() {
    if (souls_.empty()) return;  // a class that nobody knows has none
    // Everything of the recipe hangs under one node, so removing it clears the cells, counts and
    // arrows of the soul shown before.
    if (recipe_) recipe_->removeSelf();
    recipe_ = layout_.add(page_, ui::newNode({}), "recipe");
    const int soul = souls_[size_t(std::clamp(index_, 1, int(souls_.size()))) - 1];
    const auto* row = gameconfig::compose4[soul];
    // Attributes need only the item, so they are shown even where no recipe exists.
    gains_->show({gameconfig::itemVO[soul]});
    if (!row) return;
    // Both kinds of silver in the row are added into one price: 200 and 300 show as 500.
    cost_->setCost(Money::Silver, row->needSilver + row->needBindSilver);
    GoodsItem* middle = recipe_->addChild(make<GoodsItem>(p_goods{.typeid_ = soul, .num = 1, .bind = row->isBind > 0},
                                                          GoodsItem::Options{.clickEnable = true, .scale = 1.3f}));
    middle->setAnchorPoint({0.5f, 0.5f});
    constexpr Vec2 kPlaces[kMaterials] = {{-112, 142}, {112, 142}, {-112, -126}, {112, -126}};
    size_t shown = 0, satisfied = 0;
    for (const auto& [material, need] : gameconfig::materialsOf(*row)) {
        // There are only four places; a fifth material would read past the end of kPlaces.
        if (shown == kMaterials) break;
        const Vec2 at = kPlaces[shown++];
        const int64_t have = ZhuLinModel::countMaterial(material);
        const bool isEnough = have >= need;
        // A bool counts as 0 or 1, so this is the number of materials present in full.
        satisfied += isEnough;
        GoodsItem* cell =
            recipe_->addChild(make<GoodsItem>(p_goods{.typeid_ = material, .num = 1},
                                              GoodsItem::Options{.clickEnable = true, .notShowEff = !isEnough}),
                              at);
        cell->setAnchorPoint({0.5f, 0.5f});
        cell->setGrey(!isEnough);
        // Starts at the lower left corner of the cell, half a cell from its centre each way, and
        // lies above it.
        Node* corner = recipe_->addChild(ui::newNode({}), at - Vec2{GoodsItem::kSize, GoodsItem::kSize} / 2, 1);
        CountTag* count = corner->addChild(make<CountTag>());
        count->setCount(std::to_string(have) + "/" + std::to_string(need));
        count->setColor(isEnough ? ui::color::green : ui::color::red);
        // a material that is there points to the middle
        if (!isEnough) continue;
        auto arrow = ui::newSpr("#common/xinshou_next_arrow.png");
        arrow->setAnchorPoint({0.5f, 0.5f});
        arrow->setScale(0.6f);
        // The sign follows the upper or lower half, the size the side: (-112, 142) turns by 55,
        // (112, -126) by -125.
        arrow->setRotation(at.y > 0 ? (at.x < 0 ? 55 : 125) : (at.x < 0 ? -55 : -125));
        // Puts it a little over halfway out: (-112, 142) becomes about (-63, 80).
        recipe_->addChild(std::move(arrow), at * 0.56f);
    }
    // Exactly four must be satisfied, so a recipe with three materials would stay grey even with
    // all of them there.
    isEnough_ = satisfied == kMaterials;
    compose_->setGrey(!isEnough_);
}

void ShenhunComposeView::compose() {
    if (!isEnough_) return NotifyOnScreen::add("材料不足");
    // The soul is copied when the alert opens, so a later change of row does not alter what is
    // requested.
    ui::createAlertView(
        {.btns = {{"取消"},
                  {"确定", [soul = souls_[size_t(index_) - 1]] { ForgeController::sendCastingRequest(soul, 1); }}},
         .text = "神魂合成时将随机选取背包中所需材料装备，是否确认进行合成？",
         .alertTag = "shenhunTip",
         .silence = AlertView::Silence::Offer});
}
