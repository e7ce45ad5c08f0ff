/*
 * Offers the reward of the daily dungeon that belongs to the current map. The constructor lays out
 * the goods and then the buttons, whose choice goes to DungeonController::requestReward. An
 * attempt to close the panel only brings a notice; a change of map removes it, and the controller
 * sends a close event once the server has answered the claim.
 */
#include "gamecore/modules/dungeon/ActivityRewardView.h"

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/itemVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/ui/ui.h"

ActivityRewardView::ActivityRewardView()
    : BasePanel({.style = 2, .size = {446, 366}, .title = "#common/fontTips.png", .needCloseBtn = false}) {
    Layout layout("ActivityRewardView");
    layout.add(this, ui::newLabel("恭喜通过，请选择奖励！", {.size = 22, .color = ui::color::def}), "l0");
    const auto* row = gameconfig::everyDayFBVO[GameGlobal().map.mapId];
    // On a map that is no daily dungeon the panel keeps only its headline. claim_ then stays null,
    // which onEnter() has to respect.
    if (!row) return;
    addRewards(*row);
    // The list begins with one offer of default values, the plain claim. A second one with its
    // price in gold is added only if the table gives a multiple, so there are one or two buttons.
    std::vector<ClaimButtons::Offer> offers{{}};
    if (const auto multiple = DungeonRules::multipleOf(*row); multiple.times)
        offers.push_back({.times = multiple.times, .gold = multiple.gold});
    claim_ = layout.add(this,
                        make<ClaimButtons>(ClaimButtons::Options{.offers = offers,
                                                                 .claim = DungeonController::requestReward,
                                                                 .onlyMembers = false,
                                                                 .tooPoor = "元宝不足!",
                                                                 .step = 214}),
                        "claim");
}

// Experience is always shown. If the item of the row is known, both stand side by side with a plus
// between them; otherwise experience takes the layout places meant for a single reward.
void ActivityRewardView::addRewards(const everyDayFBVORow& row) {
    constexpr int kExperience = 604004;
    Layout layout("ActivityRewardView");
    const auto add = [&](const p_goods& goods, const std::string& text, const char* icon, const char* name) {
        // Goods without a count cannot be clicked. Experience is given the count 1 for this
        // reason, and its true amount stands only in the text.
        layout.add(this, make<GoodsItem>(goods, GoodsItem::Options{.clickEnable = goods.num > 0}), icon, {0.5f, 0.5f});
        layout.add(this, ui::newLabel(text, {.size = 18, .color = ui::color::green}), name);
    };
    const auto* item = gameconfig::itemVO[row.award_item];
    layout.add(this, ui::new9Spr("#common/smallBj.png", {406, 134}), "all", -1);  // either button brings both
    if (item) layout.add(this, ui::newLabel("+", {.size = 34, .color = ui::color::gold}), "plus");
    add({.typeid_ = kExperience, .num = 1}, "经验：" + std::to_string(row.award_exp), item ? "gimg1" : "alone",
        item ? "l1" : "aloneText");
    if (item)
        add({.typeid_ = row.award_item, .num = row.award_itemNum},
            std::string(item->name) + "x" + std::to_string(row.award_itemNum), "gimg2", "l2");
}

void ActivityRewardView::onEnter() {
    BasePanel::onEnter();
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { removeSelf(); });
    // The guide points at a button and therefore needs the buttons to exist. It is handed a check
    // for loot to wait for.
    if (claim_)
        SystemGuideModule::addGuideOnViewChild(
            claim_->getButton(1), {.touchDismiss = false, .levelCheck = false, .waits = PlayerGuideModule::hasLoot});
}
void ActivityRewardView::onCloseClickedHandler() { NotifyOnScreen::add("您还未领取奖励！"); }
