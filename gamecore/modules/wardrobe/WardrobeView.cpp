/*
 * Shows the hero on foot among the slots of his garments, with the wardrobe's level and the
 * attributes that garments and level give. The constructor sets up the fixed parts; onEnter
 * subscribes, asks for the data and draws. From then on a change of clothes or growth leads to
 * refresh, which rebuilds both attribute lists, while a change of his skin leads only to showHero.
 */
#include "gamecore/modules/wardrobe/WardrobeView.h"

#include "gameconfig/fashions_wardrobe.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/common/goods/GoodsTip.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleEquipItem.h"
#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/modules/wardrobe/FashionAttr.h"
#include "gamecore/modules/wardrobe/SelectHiddenView.h"
#include "gamecore/modules/wardrobe/WardrobeController.h"
#include "gamecore/modules/wardrobe/WardrobeEvents.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"

static constexpr float kColumn = 270;

static WardrobeModel& model() { return WardrobeModel::getInstance(); }

/// A slot of the role panel, whose card also offers to show again what is hidden.
class FashionSlot : public RoleEquipItem {
public:
    explicit FashionSlot(GoodsModel& slot) : RoleEquipItem(slot, true) { options_.dragEnable = false; }

private:
    // An empty slot has id 0 and opens no card. The extra button keeps its own copy of kind,
    // because it is pressed after this handler has returned.
    void clickedHandler() override {
        const int kind = getModel()->p_goods.loadposition;
        if (!getModel()->p_goods.id) return;
        GoodsTip::Options card{.noCompare = true};
        if (model().hidden.contains(kind))
            card.extraButtons = {{"显 示", [kind](GoodsModel&) { WardrobeController::sendShown(kind, true); }}};
        GoodsTip::showGoodsTip(getModel(), std::move(card));
    }
};

WardrobeView::WardrobeView() : BasePanel({.title = "衣 橱"}) {
    constexpr int kHelp = 7;
    stage_ = layout_.add(this, make<HeroStage>(Size{572, 500}, 0.95f, Vec2{196, -10}), "stage", -2);
    for (const int kind : WardrobeModel::kKinds)
        layout_.add(this, make<FashionSlot>(model().getSlot(kind)), "item" + std::to_string(kind));
    UIButton* hide =
        layout_.add(this, ui::newCustomButton(ui::facesOf("blueSmallBtn"), "隐藏形象", 17, {96, 42}), "hide");
    // The window is made anew on each click and lies above the rest at 20. WardrobeShow finds this
    // button by its name "hide", so the two must change together.
    hide->onClick([this] { layout_.add(this, make<SelectHiddenView>(), "page", 20); });
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    addWays();

    layout_.add(this, ui::newPage({316, 500}), "page", -2);
    level_ = layout_.add(this, ui::newLabel("", {.size = 22, .color = ui::color::def}), "level");
    exp_ = layout_.add(this, make<ProgressBar>(ProgressBar::Options{.size = {kColumn, 24}}), "exp");
    layout_.add(this, ui::newCaption("时装总属性", 24), "garmentsName");
    layout_.add(this, ui::newCaption("衣橱加成", 24), "bonusName");
}

void WardrobeView::addWays() {
    const struct {
        const char *name, *picture;
        std::string_view event;
    } ways[] = {{"list", "#wardrobe/list.png", EventType::OPEN_CLOSE_WARDROBEDETAIL_VIEW.name},
                {"try", "#wardrobe/try.png", EventType::OPEN_CLOSE_WARDROBE_PREVIEW_VIEW.name},
                {"split", "#wardrobe/split.png", EventType::OPEN_CLOSE_WARDROBESPLIT_VIEW.name},
                {"beasts", "#wardrobe/beasts.png", "OPEN_CLOSE_SHENSHOU_VIEW"}};
    // Listeners are looked for once, while the view is built: a window whose listener comes later
    // gets no button here. The click handler copies the event's name, since ways is gone by then;
    // the name is only a view, so its text has to outlive the button.
    for (const auto& way : ways)
        if (Dispatcher::hasListener(way.event))
            layout_.add(this, ui::newCustomButton({way.picture}), way.name)->onClick([event = way.event] {
                Dispatcher::openByName(event);
            });
}

void WardrobeView::onEnter() {
    BasePanel::onEnter();
    const auto again = [this] { refreshSoon(); };
    model().registerModelChanged(scope, &WardrobeModel::clothes, again);
    model().registerModelChanged(scope, &WardrobeModel::growth, again);
    Dispatcher::addEventListener(scope, EventType::MAY_UPDATE_MY_SKIN, [this] { showHero(); });
    WardrobeController::askOnce();
    showHero();
    refresh();
}

void WardrobeView::showHero() {
    p_skin skin = ShownRole().skin();
    // skin is a local copy, so the mount disappears from this picture alone.
    skin.mounts = 0;
    stage_->show(myRole().base.sex, skin);
}

void WardrobeView::refresh() {
    const auto& growth = model().growth;
    level_->setString("衣橱等级  Lv." + std::to_string(growth.level));
    // Without a next level the bar keeps its last reading.
    if (const auto* next = model().getNextLevel()) exp_->setProgress(growth.exp, next->exp);
    // The pointers are emptied as the nodes go. A level without a row builds no bonus, and bonus_
    // must then be null, or the next refresh would remove a node that is gone.
    for (Node** old : {&garments_, &bonus_})
        if (*old) std::exchange(*old, nullptr)->removeSelf();
    garments_ = layout_.add(this, ui::newFashionAttr(FashionAttr::ofGarments(), kColumn), "garments");
    if (const auto* row = gameconfig::fashions_wardrobe[growth.level])
        bonus_ = layout_.add(this, ui::newFashionAttr(FashionAttr::ofLevel(*row), kColumn), "bonus");
}
