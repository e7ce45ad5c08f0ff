/*
 * Shows the seal bead with its level, attributes and price, and sends the request to raise it.
 * refresh reads the role's record and the configuration tables afresh and hands the result to
 * step_; the view stores no level of its own. Changes in the role's upgrade records, in the gear
 * and in the shop's offers lead to a redraw. upgrade repeats the lookups before it sends, so it
 * does not depend on what was last drawn.
 */
#include "gamecore/modules/forge/SealBeadView.h"

#include <algorithm>

#include "engine/node/Shapes.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mount2.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/godStoneSys/GodStoneModel.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenqi/DiscountOffers.h"
#include "gamecore/modules/shenqi/PacksButton.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr int kBead = GodStoneModel::kSealBead, kShop = 8014, kPacks = 14, kGuideBelow = 200;

SealBeadView::SealBeadView(Size room) : BaseLayer({.enabled = false}), layout_("SealBeadView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({436, room.height}), "stage", -2);
    name_ = layout_.add(
        this, ui::newLabel("", {.size = 30, .color = ui::color::gold, .face = Face::Title, .stroke = 1}), "name");
    // it hovers before the furnace's mouth, whose fire it wakes, and shines on the plinth below
    layout_.add(this, ui::newGlow({410, 360}, {255, 116, 36}, 230), "fire", -1);
    layout_.add(this, ui::newGlow({330, 84}, {170, 255, 190}, 110), "floor", -1);
    const Size around{376, 254};  // its sparks end below the name
    Node* light = layout_.add(this, make<ClipNode>(around), "light", Vec2{0.5f, 0.5f}, -1);
    // Scaled by 1.15 the clip area of 376 covers about 432, just within the page's width of 436.
    light->setScale(1.15f);
    AnimationManager::showEffect(light, {.id = "shenlibao", .at = light->getBox().center(), .blend = true});
    bead_ = layout_.add(
        this,
        make<GoodsItem>(p_goods{},
                        GoodsItem::Options{.clickEnable = true, .notShowEff = true, .ishidebg = true, .scale = 3.1f}),
        "bead");
    layout_.add(this, ui::newLabel("魂值通过回收装备获得", {.size = 20, .color = ui::color::def}), "way1");
    layout_.add(this, ui::newLabel("魂值通过每日累充获得", {.size = 20, .color = ui::color::def}), "way2");
    packs_ = layout_.add(this, ui::newPacksButton(kPacks), "packs");
    step_ = layout_.add(
        this,
        make<GrowthStep>(GrowthStep::Options{
            .size = {444, room.height}, .buttons = {{"升  级", [this] { upgrade(); }}}, .price = "所需消耗:"}),
        "step");
    step_->getButton()->setCoolingTime(1);  // a second tap would pay for one more level, unseen
}

void SealBeadView::onEnter() {
    // The argument of the signal is ignored, so a change to another entry redraws the bead too.
    myRole().equip_upgrade_infos.connect(scope, [this](int) { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_EQUIP_CHANGED, [this] { refreshSoon(); });
    DiscountOffers::getInstance().registerModelChanged(scope, &DiscountOffers::byShop, [this] { refreshSoon(); });
    askAnew(scope, [] { ShopController::requestShopItems(kShop); });
    refresh();
}

// The soul value collected so far; a role without a record for the bead counts as 0.
static int64_t gathered() {
    const p_equip_upgrade* record = myRole().getEquipUpgradeInfos(kBead);
    return record ? record->exp : 0;
}

void SealBeadView::refresh() {
    const auto step = GodStoneModel::getInstance().getCurLevelAndNextConfig(kBead);
    const auto* level = GodStoneModel::getLevel(kBead, step.level);
    const auto *now = gameconfig::itemVO[step.item], *next = gameconfig::itemVO[step.nextItem];
    // All three rows are needed below. If one is missing, the view keeps what it showed before.
    if (!level || !now || !next) return;
    bead_->setGoods({.typeid_ = step.item, .level = step.level});
    // Level 0 means that the bead is not active yet: it is drawn grey, and the name gives way to a
    // notice.
    bead_->setGrey(step.level == 0);
    name_->setString(step.level ? std::string(now->name) : "尚未激活");

    // The top is recognised by the next level being the same as the current one; upgrade uses the
    // same test.
    const bool isTop = step.nextLevel == step.level;
    GrowthStep::Content content{.now = std::to_string(step.level) + "级",
                                .next = isTop ? "" : std::to_string(step.nextLevel) + "级",
                                .isTop = isTop};
    // Pointers to members pick the column of the role's class, so one loop can read both the
    // current and the next row.
    const std::pair<const char*, int32_t itemVORow::*> ofClass[] = {
        {"攻击：", &itemVORow::attack}, {"魔法：", &itemVORow::magic}, {"道术：", &itemVORow::daoshu}};
    // The first line depends on the class, the other four are the same for all. The clamp keeps
    // the index valid for a category outside 1 to 3: 0 takes the first entry, 5 the third.
    for (const auto& [name, column] : {ofClass[std::clamp(myRole().attr.category, 1, 3) - 1],
                                       {"防御：", &itemVORow::defense},
                                       {"魔防：", &itemVORow::mofang},
                                       {"暴击：", &itemVORow::crit},
                                       {"暴击值：", &itemVORow::crit_damage}}) {
        // Before activation nothing is owned, so 0 is shown whatever the current row holds. The
        // second value is the next level's full amount and not the difference: 120 now and 150
        // next appear as "+120" and "+150".
        const int had = step.level ? now->*column : 0;
        if (isTop) content.attributes.push_back({name, "+" + std::to_string(had), ""});
        else content.attributes.push_back({name, "+" + std::to_string(had), "+" + std::to_string(next->*column)});
    }
    // At the top there is nothing left to collect or to pay, so progress and costs stay unset.
    if (!isTop) {
        content.progress = GrowthStep::Progress{gathered(), level->needExp, "魂值"};
        content.costs = {{Money::Silver, level->gold}};
    }
    step_->show(content);

    const auto& offers = DiscountOffers::getInstance().of(kShop);
    // One offer with a count other than 0 is enough.
    const bool left = std::any_of(offers.begin(), offers.end(), [](auto& offer) { return offer.count != 0; });
    // Taken away on each refresh and added again only if the conditions still hold, so a hint that
    // no longer applies disappears. offer_.isDue() stands last and is asked only when all the
    // others are met.
    SystemGuideModule::removeGuideOnViewChild(packs_);
    if (left && !isTop && gathered() < level->needExp && step.level < kGuideBelow && offer_.isDue())
        SystemGuideModule::addGuideOnViewChild(
            packs_, {.text = offer_.getText(), .dir = GuideTip::Dir::AboveLeft, .levelCheck = false});
}

void SealBeadView::upgrade() {
    const auto step = GodStoneModel::getInstance().getCurLevelAndNextConfig(kBead);
    const auto* level = GodStoneModel::getLevel(kBead, step.level);
    // Tested before the soul value, so that a bead at its top is reported as such and not as short
    // of soul value.
    if (step.nextLevel == step.level) return NotifyOnScreen::add("已达到最高等级");
    if (!level || gathered() < level->needExp) return NotifyOnScreen::add("魂值不足");
    // Called before the request goes out, so that what it sets up is in place when the answer
    // comes.
    RoleController::waitForGodStone();
    RoleController::sendDoEquipUpgrade(kBead, RoleController::AdvanceBy::Experience);
}
