/*
 * Shows the hero trial panel, worded and rewarded by the quest that leads to the keeper, or by
 * fixed texts when there is none. findQuest chooses the quest, rewardsOf adds up what he gets, and
 * goOn either hands the quest in or asks to enter. The constructor and goOn each look the quest up
 * anew, so a tap goes by its present state and not by the one drawn.
 */
#include "gamecore/modules/boss/HeroTrialView.h"

#include "gameconfig/everyDayFBVO.h"
#include "gamecore/common/AskOnceOf.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/modules/dungeon/DungeonRules.h"
#include "gamecore/modules/mission/MissionController.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"
#include "proto/boss.h"

using namespace MissionConstant;

// kTerrace supplies the monster and the rewards; kHall only steers which quests findQuest accepts.
static constexpr int kKeeper = 10000243, kTerrace = 640010, kHall = 640018, kExperience = 22800100;

/// That sends him here; nothing while he is too young for it. A new one would lead him away from the story that does.
static const missionVO* findQuest() {
    // Statuses are compared as numbers, so their order in MissionConstant matters here. While he
    // is sent to the hall, a quest must have reached STATUS_INDO to count; otherwise STATUS_ACCEPT
    // is enough.
    const int least = DungeonRules::isSentTo(kHall) ? STATUS_INDO : STATUS_ACCEPT;
    for (const missionVO* quest : MissionModel::getInstance().getMissionSortArr())
        if (quest->config->model == MODEL_31 && quest->config->targetNpcId == kKeeper && quest->current_status >= least)
            return quest;
    return nullptr;
}

static std::vector<IdCount> rewardsOf(const missionVO* quest) {
    std::vector<IdCount> all;
    int64_t experience = 0;
    if (quest) {
        for (const auto& item : quest->rewardData.rewardArray) all.push_back({item.typeid_, item.count});
        experience = quest->rewardData.expReward;
    }
    const auto* place = gameconfig::everyDayFBVO[kTerrace];
    // The terrace pays for the fight itself, so its share is left out once the quest is finished
    // and only the quest's reward remains to be collected.
    if (place && !(quest && quest->isFinished())) {
        // The same item is merged into one entry: 3 from the quest and 2 from the terrace show as
        // 5.
        const auto same = std::ranges::find(all, place->award_item, &IdCount::id);
        if (same != all.end()) same->count += place->award_itemNum;
        else all.push_back({place->award_item, place->award_itemNum});
        experience += place->award_exp;
    }
    // Experience from both sources is summed first and shown as a single item at the end, for
    // example 1000 + 500 as 1500.
    all.push_back({kExperience, int(experience)});
    return all;
}

HeroTrialView::HeroTrialView() : BasePanel({.style = 2, .size = {660, 430}, .title = "英雄试炼"}) {
    Layout layout("HeroTrialView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
    const missionVO* quest = findQuest();
    // Fixed while the panel is built: it chooses the goal's ending, the keeper's words, the button
    // and whether the guide points at it.
    const bool isDone = quest && quest->isFinished();
    Stage* stage = layout.add(this, make<Stage>(Size{236, 300}), "stage", -2);
    if (const auto* place = gameconfig::everyDayFBVO[kTerrace]) stage->show(place->monster1);
    layout.add(this, ui::newCaption(quest ? std::string(quest->config->displayName) : "登台应战", 28), "name",
               {0, 0.5f});
    layout.add(this, ui::newLabel("通关条件:", {.size = 20, .color = ui::color::def}), "goalTitle", {0, 0.5f});
    layout.add(this,
               ui::newLabel((quest ? std::string(quest->config->depict) : "击败守关人") + (isDone ? "（完成）" : ""),
                            {.size = 20, .color = ui::color::green}),
               "goal", {0, 0.5f});
    const std::string words = !quest   ? "守关人只与你一人交手，倒下便算落败。"
                              : isDone ? std::string(quest->config->completeNpcWorlds)
                                       : std::string(quest->config->targetNpcWorlds);
    layout.add(this, make<HtmlLabel>(words, HtmlLabel::Options{.width = 344, .fontSize = 18}), "about", {0, 1});
    layout.add(this, ui::newLabel("挑战奖励:", {.size = 20, .color = ui::color::def}), "rewardsTitle", {0, 0.5f});
    layout.add(this, make<RewardRow>(rewardsOf(quest), RewardRow::Options{.width = 344}), "rewards", {0, 0.5f});
    UIButton* button =
        layout.add(this, isDone ? ui::newGreenButton("领取奖励") : ui::newRedButton("上台挑战"), "enter");
    button->onClick([this] { goOn(); });
    if (isDone) SystemGuideModule::addGuideOnViewChild(button, {.text = "", .levelCheck = false});
}

/// The quest is taken on as he climbs the stage, and handed in here.
void HeroTrialView::goOn() {
    const missionVO* quest = findQuest();
    const bool isDone = quest && quest->isFinished();
    // One message serves both ends of the quest: it takes on a new one and hands in a finished
    // one. A quest already at STATUS_INDO needs neither.
    if (quest && quest->current_status != STATUS_INDO) MissionController::sendMissionDo(quest->id);
    // After handing in, the panel closes by itself. On the way to the fight it stays open until
    // the server's m_exam_enter_toc closes it.
    if (isDone) onCloseClickedHandler();
    else askOnceOf<HeroTrialView>().send(m_exam_enter_tos{});
}
