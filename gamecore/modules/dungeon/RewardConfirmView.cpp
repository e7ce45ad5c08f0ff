/*
 * Shows what a dungeon gave and lets the player choose how to claim it. The constructor looks the
 * dungeon up by its map, turns experience and item into goods, and adds a second offer if the
 * rules grant a multiple. A tapped button comes back to claim, which stops at a full bag and
 * otherwise sends the request for a sweep or for a normal run. The close button only reminds the
 * player of the reward, except for a sweep in doubt.
 */
#include "gamecore/modules/dungeon/RewardConfirmView.h"

#include "gameconfig/everyDayFBVO.h"
#include "gamecore/common/ClaimButtons.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

RewardConfirmView::RewardConfirmView(const DungeonReward& reward)
    : BasePanel({.style = 4, .size = {520, 360}, .title = "领奖提示"}), reward_(reward) {
    constexpr int kExperience = 22800100;
    std::vector<p_goods> goods;
    std::vector<ClaimButtons::Offer> offers{{.text = "领取奖励"}};
    if (const auto* row = gameconfig::everyDayFBVO[reward.mapId]) {
        // An amount of 0 adds no cell. A map without a row leaves the goods empty and only the
        // plain offer.
        if (row->award_exp) goods.push_back({.typeid_ = kExperience, .num = row->award_exp});
        if (row->award_itemNum) goods.push_back({.typeid_ = row->award_item, .num = row->award_itemNum, .bind = true});
        const auto multiple = DungeonRules::multipleOf(*row);
        if (multiple.times)
            offers.push_back(
                {.times = multiple.times, .gold = multiple.gold, .text = std::to_string(multiple.times) + "倍领取"});
    }
    Layout layout("RewardConfirmView");
    layout.add(this,
               ui::newLabel(reward.isSweep ? "扫荡完成，请选择领取方式" : "恭喜通关，请选择领取方式",
                            {.size = 20, .color = ui::color::def}),
               "text");
    // The rays share the place of the goods and are added at -1 to lie behind them.
    layout.add(this, ui::newRays(), "rewards", -1);
    layout.add(this, make<RewardRow>(goods, RewardRow::Options{.width = 420, .centered = true}), "rewards");
    buttons_ = layout.add(this,
                          make<ClaimButtons>(ClaimButtons::Options{
                              .offers = offers, .claim = [this](int times) { claim(times); }, .step = 230}),
                          "claim");
}

void RewardConfirmView::onEnter() {
    BasePanel::onEnter();
    // A sweep's reward isn't tied to the map the player stands on, so its window stays open
    // through a change of map.
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] {
        if (!reward_.isSweep) PanelManager::popView(this);
    });
}

/// Who lost his line may have taken the reward already, and must get out.
void RewardConfirmView::onCloseClickedHandler() {
    if (reward_.isSweep && DungeonController::isSweepInDoubt()) return DungeonController::endSweep(reward_.mapId);
    NotifyOnScreen::add("您还未领取奖励！");
}

void RewardConfirmView::setGuideObject() {
    // The best offer is given as its multiple, so 1 means the plain claim and 3 would read 点击3倍领取.
    const int best = buttons_->getBest();
    const bool plain = best == 1;
    SystemGuideModule::addGuideOnViewChild(buttons_->getButton(best),
                                           {.text = plain ? "免费领取" : "点击" + std::to_string(best) + "倍领取",
                                            .dir = plain ? GuideTip::Dir::BelowLeft : GuideTip::Dir::Right,
                                            .levelCheck = false});
}

void RewardConfirmView::claim(int times) {
    if (BagModel::getInstance().isFull()) {
        ui::createAlertView(
            {.btns = {{}, {"", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen); }}},
             .text = "背包已满，是否打开背包界面清理背包？",
             .alertTag = "surbtn"});
        // No request goes out and the panel stays, so the player can claim again after making
        // room.
        return;
    }
    // A sweep is claimed for its map and only tells plain from multiple: 1 sends false, 3 sends
    // true. A normal run sends the number itself.
    if (reward_.isSweep) DungeonController::requestSweepReward(reward_.mapId, times > 1);
    else DungeonController::requestReward(times);
}
