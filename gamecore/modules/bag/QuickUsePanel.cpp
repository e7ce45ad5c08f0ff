#include "gamecore/modules/bag/QuickUsePanel.h"

#include "gameconfig/systemOpenLevel.h"
#include "gamecore/common/NewsLane.h"
#include "gamecore/common/TalkLayer.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeModel.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RoleStatus.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

static constexpr int kNoCountdownFrom = 43;  // row of the level from which nothing is used by itself

/// Something else in the bag is offered for the same place and will do more there.
static bool hasBetterOne(const itemVORow& piece) {
    return !BagModel::getInstance()
                .goods([&](const GoodsModel& other) {
                    return other.isEquipGoods() && other.getKind() == piece.kind && BagModel::isOffered(other) &&
                           other.itemConfig->combatPower > piece.combatPower &&
                           other.itemConfig->levelNeed <= myRole().attr.level;
                })
                .empty();
}

/// What has grown stands where the card comes: it is read first.
static bool hidesGrowth() { return NewsLane::isTaken(NewsLane::kStrength) || NewsLane::isTaken(NewsLane::kAttributes); }

void QuickUsePanel::show(int64_t goodsId) {
    Node* layer = LayerManager().windowLayer;
    const std::string name = "QuickUsePanel" + std::to_string(goodsId);
    if (Node* former = layer->getChildByName(name)) former->removeSelf();
    auto panel = make<QuickUsePanel>(goodsId);
    panel->setName(name);
    layer->addChild(std::move(panel), PanelManager::getNextOrder());
}

/// While one plays it hides neither skills nor companion nor hero, only chat; in a window the corner is free, and above
/// the function menu. Where a dialog covers the game, the result of a fight, it leaves the buttons free.
void QuickUsePanel::place() {
    const Vec2 besideSkills{VisibleRect::isNarrow() ? 393.f : 450.f, 22};
    constexpr Vec2 kInCorner{220, 110}, kBesideDialog{8, 8};
    const MainUIView* hud = MainUIController::getMainUIView();
    const bool hidesSkills = PanelManager::hasView() || (hud && hud->getUIState() == HudState::Menu);
    const Vec2 corner = PanelManager::hasDialog() ? kBesideDialog : hidesSkills ? kInCorner : besideSkills;
    setPosition(
        getParent()->fromScreen({VisibleRect::getVisibleRect().width - VisibleRect::side() - corner.x, corner.y}));
}

QuickUsePanel::QuickUsePanel(int64_t goodsId) : id_(goodsId), layout_("QuickUsePanel") {
    setContentSize({235, 215});
    setAnchorPoint({1, 0});
    bindCloseKey();
}

void QuickUsePanel::onEnter() {
    if (GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_))
        goods->registerModelChanged(scope, &GoodsModel::p_goods, [this] { refreshSoon(); });
    // of two pieces the better one may have been put on first, and of two potions one may be at work
    for (const auto& moment : {EventType::ROLE_EQUIP_CHANGED, EventType::ROLE_ACTOR_BUFFS_CHANGE})
        Dispatcher::addEventListener(scope, moment, [this] {
            const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_);
            if (goods && !BagModel::isOffered(*goods)) removeSelf();
        });
    place();
    setVisible(!hidesGrowth());
    TimerManager::every(scope, 0.2f, [this](float) {
        place();  // windows come and go
        // behind somebody's words or a treasure nobody would see it: it comes again, with all its seconds
        const bool covered = TalkLayer::isOpen() || TalkLayer::pause() > 0 || (!isVisible() && hidesGrowth());
        if (isVisible() != covered) return;
        setVisible(!covered);
        refresh();
    });
    refresh();
    PlateCrowd::keepOff(*this);
    ui::popIn(*this);
}

void QuickUsePanel::refresh() {
    if (content_) std::exchange(content_, nullptr)->removeSelf();
    amount_ = nullptr;
    if (!isVisible()) return;
    GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_);
    if (!goods || !goods->itemConfig) return removeSelf();  // it left the bag
    const itemVORow& row = *goods->itemConfig;
    const Size size = getContentSize();
    content_ = addChild(ui::newNode(size));
    content_->addChild(ui::new9Spr("#common/new_alertbg.png", size), {size.width / 2, size.height / 2}, -1);
    layout_.add(content_, ui::newCloseButton(), "closeBtn")->onClick([this] { removeSelf(); });
    auto* item = layout_.add(
        content_, make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = true, .isShowNum = true}), "item");
    auto* name = layout_.add(content_, ui::newLabelViaGoodsColor(goods->getNamePrefixed(), 20, row.color), "name");
    name->setScale(std::min(1.f, (size.width - 20) / name->getContentSize().width));
    const bool equip = goods->isEquipGoods();
    if (equip) item->addUpRocketSpr();
    if (equip)
        layout_.add(content_,
                    ui::newLabel("战斗力：" + std::to_string(row.combatPower + ForgeModel::getSmeltPower(*goods)),
                                 {.size = 18, .color = ui::color::gold}),
                    "power");
    else if (row.batchUse == 1 && goods->p_goods.num > 1)
        amount_ = layout_.add(content_,
                              make<NumberSelect>(NumberSelect::Options{
                                  .max = goods->p_goods.num, .start = goods->p_goods.num, .width = 170}),
                              "power");
    if (amount_) {  // taller than a line of text: all of it closes up
        amount_->setScale(0.85f);
        amount_->setPosition(amount_->getPosition() + Vec2{0, 3});
        name->setPosition(name->getPosition() + Vec2{0, 9});
        item->setPosition(item->getPosition() + Vec2{0, 6});
    }
    UIButton* button = layout_.add(content_, ui::newGreenButton(equip ? "立即装备" : "使 用", {130, 46}), "useBtn");
    button->onClick([this] { use(); });
    const auto* limit = gameconfig::systemOpenLevel[kNoCountdownFrom];
    if (row.isAutoUsetime > 0 && limit && myRole().attr.level < limit->openLevel) {
        constexpr float kForSeconds = 16;  // both stand in the middle
        button->setPosition(button->getPosition() - Vec2{kForSeconds, 0});
        ui::createCountDown(
            *layout_.add(content_, ui::newLabel("", {.size = 18, .color = ui::color::green}), "seconds"),
            row.isAutoUsetime, [this, &row](Label& label, int left) {
                if (left > 0) label.setString("(" + std::to_string(left) + ")");
                // nobody asked for a refusal, nor for two swords one after the other
                else if (row.levelNeed > myRole().attr.level || hasBetterOne(row)) removeSelf();
                else if (myRole().base.status == RoleStatus::kDead) label.setString("");  // he takes it when he is back
                else use();
            });
    }
}

void QuickUsePanel::use() {
    const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_);
    const int amount = amount_ ? int(amount_->getNum()) : 1;
    removeSelf();
    if (goods) BagController::useGoods(*goods, {.count = amount});
}
