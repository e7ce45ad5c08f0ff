#include "gamecore/modules/bag/QuickUsePanel.h"

#include "gameconfig/systemOpenLevel.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/forge/ForgeModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RoleStatus.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/Inputs.h"
#include "gamecore/ui/ui.h"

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

static std::string nameOf(int64_t goodsId) { return "QuickUsePanel" + std::to_string(goodsId); }
void QuickUsePanel::show(int64_t goodsId, bool again) {
    OfferCard::show(make<QuickUsePanel>(goodsId, again), nameOf(goodsId));
}
bool QuickUsePanel::isThere(int64_t goodsId) { return LayerManager().windowLayer->getChildByName(nameOf(goodsId)); }

QuickUsePanel::QuickUsePanel(int64_t goodsId, bool again) : id_(goodsId), again_(again), layout_("QuickUsePanel") {
    setContentSize({262, 150});  // low: what stands below a hero's feet stays free
}

void QuickUsePanel::onEnter() {
    if (GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_))
        goods->registerModelChanged(scope, &GoodsModel::p_goods, [this] {
            left_ = 0, chosen_ = 0;
            refreshSoon();
        });
    // of two pieces the better one may have been put on first, and of two potions one may be at work
    for (const auto& moment : {EventType::ROLE_EQUIP_CHANGED, EventType::ROLE_ACTOR_BUFFS_CHANGE})
        Dispatcher::addEventListener(scope, moment, [this] {
            const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_);
            if (goods && !BagModel::isOffered(*goods)) removeSelf();
        });
    OfferCard::onEnter();
}

bool QuickUsePanel::goesByItself() const {
    const GoodsModel* goods = BagModel::getInstance().getBagGoodsById(id_);
    const auto* limit = gameconfig::systemOpenLevel[kNoCountdownFrom];
    return !again_ && goods && goods->itemConfig && goods->itemConfig->isAutoUsetime > 0 && limit &&
           myRole().attr.level < limit->openLevel;
}

void QuickUsePanel::refresh() {
    if (content_) std::exchange(content_, nullptr)->removeSelf();
    amount_ = nullptr;
    isDue_ = false;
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
    auto* name =
        layout_.add(content_, ui::newLabelViaGoodsColor(goods->getNamePrefixed(), 20, row.color), "name", {0, 0.5f});
    constexpr float kToCross = 42;
    name->setScale(std::min(1.f, (size.width - kToCross - name->getPosition().x) / name->getContentSize().width));
    const bool equip = goods->isEquipGoods();
    if (equip) item->addUpRocketSpr();
    if (equip)
        layout_.add(content_,
                    ui::newLabel("战斗力：" + std::to_string(row.combatPower + ForgeModel::getSmeltPower(*goods)),
                                 {.size = 18, .color = ui::color::gold}),
                    "power", {0, 0.5f});
    else if (row.batchUse == 1 && goods->p_goods.num > 1)
        amount_ =
            layout_.add(content_,
                        make<NumberSelect>(NumberSelect::Options{.max = goods->p_goods.num,
                                                                 .start = chosen_ ? chosen_ : goods->p_goods.num,
                                                                 .onChange = [this](int64_t now) { chosen_ = now; },
                                                                 .onTyped =
                                                                     [this] {
                                                                         if (isDue_) use();
                                                                     },
                                                                 .width = 170}),
                        "amount");
    if (amount_) amount_->setScale(0.85f);
    if (!equip && !amount_)  // nothing stands below the name
        name->setPosition(name->getPosition().x, item->getPosition().y);
    const float wide = goesByItself() ? 184 : 130;  // the seconds stand at its end
    UIButton* button = layout_.add(content_, ui::newGreenButton(equip ? "立即装备" : "使 用", {wide, 46}), "useBtn");
    button->onClick([this] { use(); });
    if (goesByItself()) {
        Label* seconds =
            layout_.add(content_, ui::newLabel("", {.size = 18, .color = ui::color::white, .stroke = 1.5f}), "seconds",
                        {0, 0.5f}, 1);
        constexpr float kHalf = 14;  // of the seconds: words and number stand in the middle together
        Label* words = button->getLabel();
        words->setPosition(words->getPosition() - Vec2{kHalf, 0});
        seconds->setPosition(seconds->getPosition() + Vec2{words->getContentSize().width / 2 - kHalf + 4, 0});
        ui::createCountDown(*seconds, left_ ? left_ : row.isAutoUsetime, [this, &row](Label& label, int left) {
            left_ = left;
            if (left > 0) label.setString("(" + std::to_string(left) + ")");
            // nobody asked for a refusal, nor for two swords one after the other
            else if (row.levelNeed > myRole().attr.level || hasBetterOne(row)) removeSelf();
            else if (myRole().base.status == RoleStatus::kDead) label.setString("");     // he takes it when he is back
            else if (amount_ && amount_->isTyped()) isDue_ = true, label.setString("");  // as many as he writes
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
