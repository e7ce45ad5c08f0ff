/*
 * Shows the purity gathered on the crystal map and what it earns, and lets the player take that
 * once or doubled. Totals from the model and changes in the missions both lead to refresh(),
 * because an open quest decides whether the claim button is pointed at. A timer calls tick() each
 * second, which claims or leaves by itself when the countdown ends. The buttons go through
 * claim(), which asks first unless a single reward can be taken with no quest item missing. Both
 * ways end in a DungeonController request.
 */
#include "gamecore/modules/silverFb/SilverFbMsgView.h"

#include "gameconfig/everyDayFBVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/dungeon/DungeonController.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/silverFb/SilverFbModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

// From a total purity of 30 the guide may point at the claim button; at 29 it does not.
static constexpr int kHelp = 94, kWorthTaking = 30;

/// What a quest has sent him here for and he has not got yet; nothing when there is no such thing.
static std::string getMissing() {
    // Only targets within these ids count. A running quest that wants 3 and has 1 gives "2块" and
    // the name. The first unmet target ends the search, so a second one is not named.
    constexpr int kFirst = 53000101, kLast = 53000105;
    for (const missionVO* quest : MissionModel::getInstance().getMissionSortArr())
        for (const auto& [type, kind, done, wanted] : quest->listener_list)
            if (quest->current_status == MissionConstant::STATUS_INDO && kind >= kFirst && kind <= kLast &&
                done < wanted)
                return std::to_string(wanted - done) + "块" + GameUtil::getMonsterName(kind);
    return "";
}

// The second entry of muti_gold, or 0 when the row or that entry is not there. The label under the
// button and the question in claim() both take it from here, so they name the same sum.
static int priceOfDouble() {
    const auto* row = gameconfig::everyDayFBVO[SilverFbModel::kMap];
    return row && row->muti_gold.size() > 1 ? row->muti_gold[1] : 0;
}

SilverFbMsgView::SilverFbMsgView() : BossBaseView({.pad = -35, .width = kWide}) {
    Layout layout("SilverFbMsgView");
    const auto line = [&](const std::string& place, Color color, const char* text = "", float size = 17) {
        return layout.add(getLayer(), ui::newLabel(text, {.size = size, .color = color, .stroke = 1.5f}), place,
                          Vec2{0, 0.5f});
    };
    // Each line has two parts, which refresh() fills by number: 1 is the name, 2 the value. The
    // colour numbers run from 2 for the first line to 6 for the fifth.
    for (int i = 0; i < int(std::size(crystals_)); ++i)
        crystals_[i] =
            layout.add(getLayer(),
                       make<MultiLabel>(MultiLabel::Parts{{"", ui::goodsColor(i + 2)}, {""}},  // from green to red
                                        MultiLabel::Options{.fontSize = 20, .color = ui::color::white, .stroke = 1.5f}),
                       "crystal" + std::to_string(i + 1), Vec2{0, 0.5f});
    layout.add(getLayer(), ui::newLightBand({130, 130}), "earned", Vec2{0.5f, 0.5f});
    line("totalName", ui::color::white, "当前总纯度：", 19);
    total_ = line("total", ui::color::white, "0", 24);
    line("rewardName", ui::color::white, "当前奖励：", 19);
    reward_ = line("reward", ui::color::gold, "无", 31);
    line("hint", ui::color::plain, "(总纯度越高，奖励金砖越多)");
    constexpr Size kButton{124, 44};
    const auto button = [&](const char* face, const char* text, const char* place) {
        return layout.add(getLayer(), ui::newCustomButton(ui::facesOf(face), text, 20, kButton), place);
    };
    fetchBtn_ = button("greenBtn", "领取奖励", "fetchBtn");
    fetchBtn_->onClick([this] { claim(1); });
    button("yellowBtn", "双倍奖励", "fetchBtnDouble")->onClick([this] { claim(2); });
    layout.add(getLayer(),
               ui::newLabel("消耗" + std::to_string(priceOfDouble()) + "元宝",
                            {.size = 17, .color = ui::color::gold, .stroke = 1.5f}),
               "price");
    layout.add(getLayer(), ui::newHelpButton(kHelp), "helpBtn")->setScale(0.7f);
}

void SilverFbMsgView::onEnter() {
    BossBaseView::onEnter();
    SilverFbModel::getInstance().registerModelChanged(scope, &SilverFbModel::fbInfo, [this] { refresh(); });
    Dispatcher::addEventListener(scope, EventType::MISSION_LIST_UPDATE, [this] { refresh(); });
    Dispatcher::addEventListener(scope, EventType::MISSION_ROW_UPDATE, [this] { refresh(); });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    // a broken line took nothing with it; a moment later another panel stands here
    Dispatcher::addEventListener(scope, EventType::GAME_ENTER, [this] {
        // If the end has already been handled, this arms runs_ again, and the tick() below sends
        // the request once more. If it has not, runs_ stays as it was.
        runs_ |= isOver_;
        if (GameGlobal().map.mapId == SilverFbModel::kMap) tick();
    });
    // Draws totals that the model may already hold. With none yet, refresh() returns at once and
    // the texts from the constructor stay.
    refresh();
}

/// Outside nobody is asked any more whether to leave.
void SilverFbMsgView::onExit() {
    if (question_) question_->removeSelf();
    BossBaseView::onExit();
}

void SilverFbMsgView::refresh() {
    const auto& info = SilverFbModel::getInstance().fbInfo;
    if (!info) return;
    // Bounded on both sides, by the lines built here and by the entries received. A line without
    // an entry keeps its text.
    for (size_t i = 0; i < std::size(crystals_) && i < info->info.size(); ++i) {
        const auto& crystal = info->info[i];
        const auto* kind = gameconfig::monsterVO[crystal.monster_id];
        crystals_[i]->setString((kind ? std::string(kind->displayName) : "") + "纯度：", 1);
        crystals_[i]->setString(crystal.intergal > 0 ? std::to_string(crystal.intergal) : "未采集", 2);
        crystals_[i]->setColor(crystal.intergal > 0 ? ui::color::white : ui::color::grey, 2);
    }
    total_->setString(std::to_string(info->total_purity));
    // Names and counts are joined by blanks, as in "金砖x2". A reward whose item has no config row
    // is left out, and an empty result reads "无".
    std::string rewards;
    for (const Reward& reward : SilverFbModel::getRewardByPurity(info->total_purity))
        if (const auto* item = gameconfig::itemVO[reward.id])
            rewards += (rewards.empty() ? "" : " ") + std::string(item->name) + "x" + std::to_string(reward.count);
    reward_->setString(rewards.empty() ? "无" : rewards);
    // no hand sends him home without what he came for
    if (info->total_purity < kWorthTaking || !getMissing().empty())
        return SystemGuideModule::removeGuideOnViewChild(fetchBtn_);
    // refresh() runs again and again, so the child is looked up by name to keep a second pointer
    // from being added.
    if (!fetchBtn_->getChildByName("guideTip"))
        SystemGuideModule::addGuideOnViewChild(fetchBtn_, {.text = "点击领取奖励",
                                                           .dir = GuideTip::Dir::Right,
                                                           .levelCheck = false,
                                                           .waits = PlayerGuideModule::hasLoot});
}

/// When the time is over nobody loses what he has.
void SilverFbMsgView::tick() {
    // With time left the flag is only set. The exchange clears it at the first tick after the end,
    // so readings of 2, 1, 0, 0 lead to one request. A clock at 0 that was never seen running
    // leads to none, so the panel does not send the player out as soon as it opens.
    if (MapTime::left() > 0) return void(runs_ = true);
    if (!std::exchange(runs_, false)) return;
    isOver_ = true;
    // The end of time takes the single reward, so no double price is spent without a question.
    // With nothing earned it quits instead.
    if (SilverFbModel::getRewardByPurity(SilverFbModel::getInstance().getPurity()).empty())
        DungeonController::requestQuitFB();
    else DungeonController::requestReward(1);
}

// The order of the cases matters. Doubling without VIP leads to the recharge question before the
// purity is looked at; then comes an empty reward, for either button. Of the rest only a single
// claim with nothing missing is sent at once: purity 31 with the quest done goes straight out, but
// with 2 crystals missing it asks first. Doubling asks in any case, since it costs.
void SilverFbMsgView::claim(int times) {
    const std::string missing = getMissing(), warning = missing.empty() ? "" : "任务还差" + missing + "。\n";
    // The first button keeps its defaults and the second carries the action. The alert is held in
    // question_ so that onExit() can take it down.
    const auto ask = [this](const std::string& text, const char* tag, AlertView::Button yes) {
        question_ = ui::createAlertView(
            {.btns = {{}, std::move(yes)}, .text = text, .alertTag = tag, .silence = AlertView::Silence::Ignore});
    };
    if (times > 1 && myRole().attr.super_vip_level <= 0)
        return ask("充值6元即可成为VIP1，可以领取多倍奖励！是否升级VIP？", "goToBeVIP1",
                   {"成为VIP", [] { openRecharge(); }});
    if (SilverFbModel::getRewardByPurity(SilverFbModel::getInstance().getPurity()).empty())
        return ask(warning + "当前总纯度过低，没有奖励可领取。\n是否确认离开副本？", "sureBtn",
                   {"确定", [] { DungeonController::requestQuitFB(); }});
    // times is captured by value, because the button is pressed after claim() has returned.
    const AlertView::Button takes{"确定", [times] { DungeonController::requestReward(times); }};
    if (times == 1 && !missing.empty()) return ask(warning + "领取奖励后将离开副本，是否领取？", "sureBtn", takes);
    if (times == 1) return DungeonController::requestReward(1);
    ask(warning + "是否确定消耗" + std::to_string(priceOfDouble()) + "元宝领取双倍奖励？(优先绑定元宝)", "sureBtn",
        takes);
}
