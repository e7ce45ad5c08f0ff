/*
 * Shows the hero within a ring of five souls, once with those he really wears and once, in the
 * preview, with all souls of his class. refresh() fills the slots and hands the worn items to
 * SoulAttributes for the sums; it runs on entering and is asked for when the role's gear changes.
 * The preview is drawn once in its constructor and does not follow later changes.
 */
#include "gamecore/modules/zhulin/ShenhunView.h"

#include "engine/node/Shapes.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/zhulin/SoulAttributes.h"
#include "gamecore/modules/zhulin/ZhuLinController.h"
#include "gamecore/modules/zhulin/ZhuLinEvents.h"
#include "gamecore/modules/zhulin/ZhuLinModel.h"
#include "gamecore/ui/ui.h"

// Works on a copy, so taking the mount away affects the figure shown here and not the role.
static p_skin onFoot() {
    p_skin skin = myRole().attr.skin;
    skin.mounts = 0;
    return skin;
}

ShenhunView::ShenhunView(Size room) : BaseLayer({.enabled = false}), layout_("ShenhunView") {
    constexpr int kHelp = 148;
    setContentSize(room);
    layout_.add(this, make<Stage>(Size{584, room.height}), "stage", -2);
    Node* hero = layout_.add(this, ui::createPlayerManager(myRole().base.sex, onFoot(), 0.82f), "hero");
    // Offsets from a point 122 above the hero's position: the first slot sits 296 above it, the
    // two lowest 19 below.
    constexpr Vec2 kPlaces[ZhuLinModel::kSouls] = {{0, 174}, {236, 54}, {168, -141}, {-168, -141}, {-236, 54}};
    for (int i = 0; i < ZhuLinModel::kSouls; ++i) {  // a ring, but for the tip of his weapon
        slots_.push_back(addChild(make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}),
                                  hero->getPosition() + Vec2{0, 122} + kPlaces[i], 1));
        slots_.back()->setAnchorPoint({0.5f, 0.5f});
    }
    layout_.add(this, ui::newPage({292, room.height}), "right", -2);
    layout_.add(this, ui::newCaption("神魂属性", 26), "caption");
    sums_ = layout_.add(this, make<SoulAttributes>(), "sums");
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    layout_.add(this, ui::newBlueButton("预 览", {130, 50}), "preview")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENHUN_PREVIEW, kOpen);
    });
    layout_.add(this, ui::newRedButton("合成神魂", {132, 50}), "compose")->onClick([] {
        // The zhulin window is told to close before the compose view is told to open; both go
        // through events, so neither window is known here.
        ItemWindow closing;
        closing.close = true;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ZHULIN_VIEW, closing);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENHUN_COMPOSE_VIEW, kOpen);
    });
}

void ShenhunView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] { refreshSoon(); });
    refresh();
}

// Slot i shows position kFirstSoul + i. A worn soul appears as it is; an empty place shows, greyed
// and without effect, the soul of the same index in the class list.
void ShenhunView::refresh() {
    const auto souls = ZhuLinModel::getShenhunTypeListByCate(myRole().attr.category);
    std::vector<const itemVORow*> worn;
    for (size_t i = 0; i < slots_.size(); ++i) {
        const GoodsModel* slot = myRole().getEquipsByLoadPosition(ZhuLinModel::kFirstSoul + int(i));
        // A record with type id 0 counts as an empty slot, just like a null one.
        const bool isWorn = slot && slot->p_goods.typeid_;
        if (isWorn) slots_[i]->setGoods(slot->p_goods);
        else if (i < souls.size()) slots_[i]->setGoods({.typeid_ = souls[i], .num = 1});
        slots_[i]->setGrey(!isWorn);
        slots_[i]->setNotShowEff(!isWorn);
        // Only worn souls are summed, so the grey samples add nothing and an empty ring gives
        // zeros.
        if (isWorn && slot->itemConfig) worn.push_back(slot->itemConfig);
    }
    sums_->show(worn);
}

ShenhunPreview::ShenhunPreview() : BasePanel({.style = 2, .size = {760, 520}, .title = "神魂预览"}) {
    constexpr float kSums = 260;
    const Rect inner = getInner();
    const float wide = inner.width - kSums - 6;
    const Vec2 middle{inner.x + wide / 2, inner.center().y};
    auto* stage = addChild(make<Stage>(Size{wide, inner.height}), middle);
    addChild(ui::createPlayerManager(myRole().base.sex, onFoot(), 0.84f), {middle.x, inner.y + stage->getFeet()}, 1);
    const Vec2 side{inner.x + inner.width - kSums / 2, middle.y};
    addChild(ui::newPage({kSums, inner.height}), side, -1);
    addChild(ui::newCaption("五魂齐聚", 30), side + Vec2{0, 172});
    auto* sums = addChild(make<SoulAttributes>(62.f), side - Vec2{0, 32});
    sums->setAnchorPoint({0.5f, 0.5f});
    std::vector<const itemVORow*> all;
    // Lower left corner of the stage. The lights live in the clip node, which is placed there,
    // hence at - corner below.
    const Vec2 corner{middle.x - wide / 2, inner.y};
    Node* lights = addChild(make<ClipNode>(Size{wide, inner.height}), corner, 1);  // sparks end with the hall
    constexpr Vec2 kPlaces[ZhuLinModel::kSouls] = {{0, 158}, {180, 48}, {156, -134}, {-156, -134}, {-180, 48}};
    for (const int soul : ZhuLinModel::getShenhunTypeListByCate(myRole().attr.category)) {
        // The size of the list before the push serves as the index of the place: the first soul
        // takes place 0, at the top.
        const Vec2 at = middle + kPlaces[all.size()];
        all.push_back(gameconfig::itemVO[soul]);
        Node* light = lights->addChild(ui::newNode({}), at - corner);
        light->setScale(0.65f);
        AnimationManager::showEffect(light, {.id = "shenlibao", .blend = true});
        // A child of the panel, not of the clip node, so the icon is not cut at the edge and lies
        // above the light.
        addChild(make<GoodsItem>(p_goods{.typeid_ = soul, .num = 1},
                                 GoodsItem::Options{.notShowEff = true, .ishidebg = true, .scale = 1.3f}),
                 at, 2)
            ->setAnchorPoint({0.5f, 0.5f});
    }
    sums->show(all);
}
