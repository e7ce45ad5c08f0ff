/*
 * Shows the player's figure beside a list of garments, with a tab for each kind. The tab and the
 * garment to be put first decide what refresh asks of the model, and the cells are drawn from the
 * types it returns. A click on a row opens the garment's card. Observers registered on entry bring
 * changes of the model and of his skin back to the screen, and a stone used meanwhile moves the
 * list to its garment.
 */
#include "gamecore/modules/wardrobe/WardrobeDetailView.h"

#include "gameconfig/fashions_activate.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/modules/wardrobe/FashionTabs.h"
#include "gamecore/modules/wardrobe/WardrobeController.h"
#include "gamecore/modules/wardrobe/WardrobeEvents.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kCell{428, 92};

WardrobeModel& model() { return WardrobeModel::getInstance(); }

/// One garment: a star for each piece that he has activated.
class FashionCell : public Node {
public:
    // Builds the parts once and leaves them blank. A cell may be given another garment later, so
    // show must set each part that can differ.
    FashionCell() : Node(kCell) {
        icon_ = addChild(make<GoodsItem>(nullptr, GoodsItem::Options{.scale = 0.9f}), {52, kCell.height / 2});
        name_ = addChild(ui::newLabel("", {.size = 22}), {106, 62});
        name_->setAnchorPoint({0, 0.5f});
        addChild(ui::newLabel("激活件数：", {.size = 18}), {106, 30})->setAnchorPoint({0, 0.5f});
        for (int i = 0; i < WardrobeModel::kMost; ++i)
            stars_[size_t(i)] = addChild(ui::newSpr("#common/star_0_0.png"), {210 + 34.f * float(i), 30});
        state_ = addChild(ui::newLabel("", {.size = 20}), {kCell.width - 24, 46});
        state_->setAnchorPoint({1, 0.5f});
    }
    void show(int type) {
        const int has = model().getOneClothesState(type);
        const auto* item = gameconfig::itemVO[type];
        icon_->setGoods({.id = type, .typeid_ = type, .num = 1});
        icon_->setOwned(has);
        name_->setString(item ? std::string(item->name) : "");
        name_->setColor(item ? ui::goodsColor(item->color) : ui::color::plain);
        // With two pieces the first two stars are lit and the third is dark.
        for (int i = 0; i < WardrobeModel::kMost; ++i)
            ui::changeSpr(stars_[size_t(i)], i < has ? "#common/star_0_1.png" : "#common/star_0_0.png");
        const bool isWorn = model().isWorn(type);
        // Worn is asked first, because a worn garment is also owned and would otherwise read as
        // ready to wear.
        state_->setString(isWorn ? "已穿戴" : has ? "可穿戴" : "未激活");
        state_->setColor(isWorn ? ui::color::green : has ? ui::color::yellow : ui::color::grey);
    }

private:
    GoodsItem* icon_;
    Label *name_, *state_;
    std::array<Sprite*, WardrobeModel::kMost> stars_;
};

// A stone without a row gives 0, and then no garment is put first.
int garmentOf(int stone) {
    const auto* row = gameconfig::fashions_stone[stone];
    return row ? row->fashions : 0;
}

}  // namespace

WardrobeDetailView::WardrobeDetailView(const ItemWindow& how) : BasePanel({.title = "时 装"}) {
    // An index below 1 opens the first tab, one above 5 the last.
    tab_ = std::clamp<int>(how.index, 1, FashionTabs::kKinds.size());
    // The tab comes from the index, not from the stone; a garment of another kind than the tab's
    // leaves the order as it is.
    first_ = garmentOf(how.typeid_);
    stage_ = layout_.add(this, make<HeroStage>(Size{440, 500}, 0.95f, Vec2{178, -40}), "stage", -2);
    layout_.add(this, ui::newPage({452, 500}), "page", -2);
    tabs_ = layout_.add(this, FashionTabs::newBar(tab_), "tabs");
    layout_.add(this, ui::newLabel("点击可查看时装属性或进行穿戴操作", {.size = 18}), "hint");
    // The list counts its rows from 1, hence the step down by one into types_ here and in choose.
    list_ = layout_.add(
        this,
        ui::newSimpleTableview(
            {.viewSize = {kCell.width, 388},
             .cellSize = kCell,
             .gap = 5,
             .selected = 0,
             .off = "#common/celBg1_1.png",
             .scrollBar = true},
            [] { return make<FashionCell>(); }, [this](FashionCell& cell, int i) { cell.show(types_[size_t(i) - 1]); }),
        "list");
    list_->setSelectItemHandler([this](int i) { choose(i); });
    tabs_->onButtonSelectChanged([this](int tab) {
        // exchange stores the new tab and returns the old one, so the garment put first is
        // forgotten only when the tab really changes.
        if (std::exchange(tab_, tab) != tab) first_ = 0;
        refresh();
        list_->scrollToIndex(1);
    });
}

void WardrobeDetailView::onEnter() {
    BasePanel::onEnter();
    // One update from the server can change both what he has and what he wears, and so call this
    // twice in a row.
    const auto again = [this] { refreshSoon(); };
    model().registerModelChanged(scope, &WardrobeModel::clothes, again);
    model().registerModelChanged(scope, &WardrobeModel::worn, again);
    Dispatcher::addEventListener(scope, EventType::MAY_UPDATE_MY_SKIN, [this] { showHero(); });
    // another stone was used while it is open
    Dispatcher::addEventListener(scope, EventType::OPEN_CLOSE_WARDROBEDETAIL_VIEW, [this](const ItemWindow& how) {
        // A request to close, or one without a stone, leaves the list alone.
        if (!how.close && how.typeid_) showStone(how.typeid_);
    });
    // If the list of garments has not come yet, its arrival fills the window through the observers
    // above.
    WardrobeController::askOnce();
    showHero();
}

void WardrobeDetailView::showIndex(int index) {
    // The tab that is already open is not selected again.
    if (index != tab_) tabs_->onSetButtonSelected(index);
}

void WardrobeDetailView::showStone(int stone) {
    const auto* row = gameconfig::fashions_stone[stone];
    if (!row) return refresh();
    // The position in the order of tabs plus one: Mount is third there, so it gives tab 3.
    showIndex(int(std::ranges::find(FashionTabs::kKinds, row->type) - FashionTabs::kKinds.begin()) + 1);
    // Set after the tab, whose handler clears it on a change; the other way round the garment
    // could lose its place at the top.
    first_ = row->fashions;
    refresh();
    list_->scrollToIndex(1);
}

void WardrobeDetailView::showHero() {
    p_skin skin = ShownRole().skin();
    // Only this copy loses the mount; he stays in the saddle elsewhere.
    skin.mounts = 0;
    stage_->show(myRole().base.sex, skin);
}

void WardrobeDetailView::refresh() {
    // The types must be new before the list is flushed, since the cells look them up by row.
    types_ = model().getOneKindFashion(FashionTabs::kindOf(tab_), first_);
    list_->flushView(int(types_.size()));
}

void WardrobeDetailView::choose(int index) { WardrobeController::showCard(types_[size_t(index) - 1]); }
