#include "gamecore/modules/godStoneSys/GodStonePanel.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "gameconfig/shop2.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/modules/bag/BagController.h"
#include "gamecore/modules/godStoneSys/GodStoneEvents.h"
#include "gamecore/modules/godStoneSys/GodStoneModel.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr int kStone = GodStoneModel::kGodStone, kOffer = 20010058;

GodStonePanel::GodStonePanel() : BasePanel({.title = "神 石"}), layout_("GodStonePanel") {
    constexpr float kFoot = 84;
    const Rect inner = getInner();
    Node* page = addChild(ui::newNode({inner.width, inner.height}), {inner.x, inner.y});
    layout_.add(page, ui::newHall({436, inner.height - kFoot}), "stage", -3);
    layout_.add(page, ui::newPage({436, kFoot - 4}), "foot", -3);
    name_ = layout_.add(
        page, ui::newLabel("", {.size = 30, .color = ui::color::gold, .face = Face::Title, .stroke = 1}), "name");
    AnimationManager::showEffect(layout_.add(page, ui::newNode({}), "light", -1), {.id = "shenlibao", .blend = true});
    layout_.add(page, ui::newTrigrams(250), "stone", {0.5f, 0.5f}, -2);
    rays_ = layout_.add(page, ui::newRays(), "stone", -1);
    rays_->setScale(1.2f);
    stone_ = layout_.add(
        page,
        make<GoodsItem>(p_goods{},
                        GoodsItem::Options{.clickEnable = true, .notShowEff = true, .ishidebg = true, .scale = 2.4f}),
        "stone");
    layout_.add(page, ui::newLabel("击败怪物可获得玉石精华", {.size = 20, .color = ui::color::def}), "way", {0, 0.5f});
    layout_.add(page, ui::newBlueButton("神石兑换"), "ladder")->onClick([] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_EXCHANGE_STONE_VIEW, kOpen);
    });
    step_ = layout_.add(page,
                        make<GrowthStep>(GrowthStep::Options{
                            .size = {444, inner.height},
                            .buttons = {{"升 级", [this] { upgrade(); }}, {"一键购买", [this] { buy(); }}},
                            .price = "升级消耗金币：",
                            .progress = "当前精华："}),
                        "step");
    for (const int i : {1, 2}) step_->getButton(i)->setCoolingTime(1);  // a second tap would pay once more, unseen
    refresh();
}

void GodStonePanel::onEnter() {
    BasePanel::onEnter();
    myRole().equip_upgrade_infos.connect(scope, [this](int) {
        GameMusicManager::playEffect("sounds/shengji.mp3");
        refreshSoon();
    });
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::NEW_DAY, [this] { refreshSoon(); });  // the discount has its days
}

int64_t GodStonePanel::getExp() const {
    const p_equip_upgrade* record = myRole().getEquipUpgradeInfos(kStone);
    return record ? record->exp : 0;
}

void GodStonePanel::refresh() {
    const auto step = GodStoneModel::getInstance().getCurLevelAndNextConfig(kStone);
    const auto* level = GodStoneModel::getLevel(kStone, step.level);
    const auto *now = gameconfig::itemVO[step.item], *next = gameconfig::itemVO[step.nextItem];
    if (!level || !now || !next) return;
    const bool isTop = step.nextLevel == step.level;
    stone_->setGoods({.typeid_ = step.item, .level = step.level});
    stone_->setGrey(!step.level);
    rays_->setVisible(isTop);
    name_->setString(step.level ? std::string(now->name) : "尚未激活");

    GrowthStep::Content content{.now = std::to_string(step.level) + "级",
                                .next = isTop ? "" : std::to_string(step.nextLevel) + "级",
                                .isTop = isTop};
    for (const auto& [name, column] : {std::pair{"攻击：", &itemVORow::attack},
                                       {"魔法：", &itemVORow::magic},
                                       {"道术：", &itemVORow::daoshu},
                                       {"防御：", &itemVORow::defense},
                                       {"魔防：", &itemVORow::mofang}})
        content.attributes.push_back({name, "+" + std::to_string(step.level ? now->*column : 0),
                                      isTop ? "" : "+" + std::to_string(next->*column)});
    if (!isTop) {
        content.progress = GrowthStep::Progress{getExp(), level->needExp, "精华"};
        content.costs = {{Money::Silver, step.cost}};
    }
    step_->show(content);
    const auto& days = level->oneKey_day;
    isAdvancedDiscount_ =
        !GameGlobal().isMerge.value_or(false) && std::ranges::count(days, GameUtil::getFewDaysAfterOpenSever()) > 0;
    step_->getButton(2)->setString(isAdvancedDiscount_ ? "8折进阶" : "一键购买");
}

/// Grey buttons answer, too: nobody pays for essence that leads nowhere.
static bool isAtTop(const GodStoneModel::Step& step) {
    const bool isTop = step.nextLevel == step.level;
    if (isTop) NotifyOnScreen::add("已达到最高等级");
    return isTop;
}

void GodStonePanel::upgrade() {
    if (isAtTop(GodStoneModel::getInstance().getCurLevelAndNextConfig(kStone))) return;
    RoleController::waitForGodStone();
    RoleController::sendDoEquipUpgrade(kStone, RoleController::AdvanceBy::Experience);
}

void GodStonePanel::buy() {
    const auto step = GodStoneModel::getInstance().getCurLevelAndNextConfig(kStone);
    if (isAtTop(step)) return;
    const auto* level = GodStoneModel::getLevel(kStone, step.level);
    const int64_t missing = level ? std::max<int64_t>(0, level->needExp - getExp()) : 0;
    constexpr int kBottles = 258;
    if (missing > 0 && BagController::useFor(missing, [](const itemVORow& item) -> int64_t {
            return item.kind == kBottles ? item.reserveField : 0;
        }))
        return;
    if (!isAdvancedDiscount_) {
        if (const auto* offer = gameconfig::shop3[kOffer])
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                      OpenGoodsBuy{.data = *offer, .isBind = true});
        return;
    }
    const int64_t price = level ? (missing + 99) / 100 * level->gold_exp : 0;
    ui::createAlertView({.btns = {{"取消"},
                                  {"确定",
                                   [] {
                                       RoleController::waitForGodStone();
                                       RoleController::sendDoEquipUpgrade(kStone, RoleController::AdvanceBy::Gold);
                                   }}},
                         .text = "是否花费" + std::to_string(price) +
                                 "元宝8折一键进阶？<br/><font color='#ff7562'>（开服活动内有效）</font>",
                         .alertTag = "godStonePanelBuyBtn",
                         .silence = AlertView::Silence::Ignore});
}
