/*
 * Lets the player try garments on his own figure, whether he has them or not. A tab fills the grid
 * with one kind, and a chosen garment goes into the trial, which remembers one thing of each kind
 * across the tabs. The trial laid over his present skin gives what the stage shows. The model is
 * only read here, so trying on changes nothing that he wears.
 */
#include "gamecore/modules/wardrobe/WardrobePreviewView.h"

#include "gamecore/common/HeroStage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/modules/wardrobe/FashionTabs.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static constexpr float kCell = 92;
static WardrobeModel& model() { return WardrobeModel::getInstance(); }

WardrobePreviewView::WardrobePreviewView() : BasePanel({.title = "时装预览"}), trial_(myRole().base.sex) {
    stage_ = layout_.add(this, make<HeroStage>(Size{440, 500}, 0.86f, Vec2{178, -40}), "stage", -2);
    // The trial is still empty, so this is his present look without a mount.
    stage_->show(myRole().base.sex, trial_.on(ShownRole().skin()));
    layout_.add(this, ui::new9Spr("#common/nameband.png", {260, 38}), "nameBack", -1);
    name_ = layout_.add(this, ui::newLabel("", {.size = 22, .stroke = 1}), "name");
    layout_.add(this, ui::newPage({452, 500}), "page", -2);
    tabs_ = layout_.add(this, FashionTabs::newBar(1), "tabs");
    layout_.add(this, ui::newLabel("点击时装可预览时装效果", {.size = 18}), "hint");
    grid_ =
        layout_.add(this,
                    ui::newSimpleTableview(
                        {.viewSize = {416, 322}, .cellSize = {kCell, kCell}, .gap = 10, .columns = 4, .selected = 0},
                        [] {
                            return make<GoodsItem>(
                                nullptr, GoodsItem::Options{.notShowEff = true, .scale = kCell / GoodsItem::kSize});
                        },
                        [this](GoodsItem& cell, int i) {
                            const int type = types_[size_t(i) - 1];
                            cell.setGoods({.id = type, .typeid_ = type, .num = 1});
                            cell.setOwned(model().getOneClothesState(type));
                        },
                        [](GoodsItem& cell, bool on) { cell.setChosen(on); }),
                    "grid");
    grid_->setSelectItemHandler([this](int i) { tryOn(types_[size_t(i) - 1]); });
    tabs_->onButtonSelectChanged([this](int tab) { showTab(tab); });
    // Two parts, addressed as 1 and 2 in tryOn: whether he has the garment, and where it is to be
    // had.
    owned_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{""}, {""}}), "owned", {0.5f, 0.5f});
    layout_.add(this, ui::newBlueButton("查看属性"), "attributes")->onClick([this] {
        // Nothing is chosen at first, nor after a change of tab.
        if (!chosen_) return NotifyOnScreen::add("请选择时装");
        GoodsModel garment({.id = chosen_, .typeid_ = chosen_, .num = 1});
        GoodsTip::showGoodsTip(&garment, {.hideButtons = true, .noCompare = true});
    });
}

void WardrobePreviewView::choose(int tab, int index) {
    // The tab goes first, because the index counts within the list that showTab fills for it.
    tabs_->onSetButtonSelected(tab);
    grid_->setItemSelected(index);
}

void WardrobePreviewView::showTab(int tab) {
    kind_ = FashionTabs::kindOf(tab);
    chosen_ = 0;
    types_ = model().getOneKindFashion(kind_);
    // Matches the cleared choice; otherwise a cell of the new list could look chosen.
    grid_->removeCurHighlight();
    grid_->flushView(int(types_.size()));
    grid_->scrollToIndex(1);
    // What was tried in other tabs is still in the trial and stays on him.
    const p_skin skin = trial_.on(ShownRole().skin());
    stage_->show(myRole().base.sex, skin);  // without the trail of another tab
    stage_->setTurning(kind_ != WardrobeModel::Trail);
    // Forgets the last direction, so that turnFor turns him anew even if he was turned by hand.
    side_ = -1;
    turnFor(skin);
}

/// From ahead a mount's head hides most of it; aslant its rider's far wing would grow out of his head. Whoever was
/// turned by hand stays so until that changes.
void WardrobePreviewView::turnFor(const p_skin& skin) {
    constexpr int kFromTheSide = 2, kAslant = 3;
    // A mount tried together with wings is seen from the side. If the mount hides the wings, the
    // trial has set them to 0, and he stands aslant.
    const int side = kind_ != WardrobeModel::Mount ? Doll::kFacing : skin.fashion_wing ? kFromTheSide : kAslant;
    if (std::exchange(side_, side) != side) stage_->getDoll()->turn(side);
}

void WardrobePreviewView::tryOn(int type) {
    chosen_ = type;
    // May also drop a mount tried earlier: after a weapon is chosen he stands on his feet again.
    trial_.choose(kind_, type);
    const auto* item = gameconfig::itemVO[type];
    name_->setString(item ? std::string(item->name) : "");
    name_->setColor(item ? ui::goodsColor(item->color) : ui::color::plain);
    const bool isOwned = model().getOneClothesState(type);
    owned_->setString(isOwned ? "已拥有" : "未拥有", 1);
    owned_->setColor(isOwned ? ui::color::green : ui::color::red, 1);
    owned_->setString(isOwned ? "" : "，在限时活动与特惠中获得", 2);
    p_skin skin = trial_.on(ShownRole().skin());
    // Only this copy loses the wings; the trial keeps them, and they are back with the next tab.
    if (kind_ == WardrobeModel::Trail) skin.fashion_wing = 0;  // they would hide it
    stage_->show(myRole().base.sex, skin);
    // Takes the skin as it was shown, since the wings in it decide the direction.
    turnFor(skin);
    // The trail is started after the figure has been set, as a new call of show is meant to leave
    // none behind.
    if (kind_ == WardrobeModel::Trail) stage_->showTrail(type);
}
