#include <memory>

#include "engine/app/Clock.h"
#include "engine/drive/Parts.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/dominate/ZhuShenZhanModel.h"
#include "gamecore/modules/mission/MainUIMissionView.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/SkillModule.h"

// A step of driven runs: `story QUEST|end [early|alone]` plays the main line until that quest is the next one, or to its end.
// The finger does only what the screen tells it: it lets people finish, follows the hand, puts on what is offered, and
// else taps the quest's row in the tracker. What he would have to hunt or wait for is given to him as soon as that row
// has led him to something to do: levels, the gear that one finds on the way to them, the stages of the war god below
// the one that is asked for, the rest after each of them and the server's days. `early` gives with each level what he
// could have done ahead of his story, `alone` gives nothing. Where nothing changes for a minute, or one quest takes ten
// (alone: an hour), the step fails.

using Drive::Answer;
using namespace MissionConstant;

namespace {

constexpr double kThinks = 0.4, kLooks = 0.2, kIdle = 1.5, kStandsStill = 60, kGetsNowhere = 600, kAlone = 3600;

/// What he sees change: his quest, his place, his experience, and the life of those around him.
struct Sight {
    int quest = 0, status = 0, count = 0, level = 0, map = 0;
    int64_t exp = 0, foes = 0;
    Tile at{};
    bool operator==(const Sight&) const = default;
};

struct Story {
    std::shared_ptr<Drive::Step> act;
    std::vector<std::string> wishes;
    double thinksUntil = 0, idleSince = 0, changedAt = 0, questSince = 0;
    Sight seen;
    Vec2 hand;  // where it has pointed last, and how often
    int taps = 0;
};
Story story;

Sight look(const missionVO* quest) {
    Sight now;
    if (quest) now.quest = quest->id, now.status = quest->current_status;
    if (quest && !quest->listener_list.empty()) now.count = quest->listener_list[0].current_num;
    now.level = myRole().attr.level, now.exp = myRole().attr.exp, now.map = GameGlobal().map.mapId;
    if (const MyPlayer* me = ElementsManager::getMyPlayer()) now.at = me->gridPosition();
    for (const auto& [id, beast] : ElementsManager::getAllMonsterCache()) now.foes += beast->mdata.hp;
    return now;
}

bool isIdle() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    return me && !me->isDead && me->isStand() && !Fight::isOn() && !BattleModule::isAutoFight() &&
           !SkillModule::isTravelling() && !SkillModule::isOnTheWay();
}

/// Its row in the tracker, as a finger reaches it: where others hide it he moves them.
std::string tapRowOf(const missionVO& quest) {
    const auto* tracker = dynamic_cast<const MainUIMissionView*>(Drive::find("MainUIMissionView"));
    bool isBelow = false;
    for (int i = 1; const TrackerRow* row = tracker ? tracker->getRow(i) : nullptr; ++i) {
        const std::string cell = "MainUIMissionView/cell" + std::to_string(i);
        const bool isShown = Drive::find(cell);
        if (row->id == quest.id)
            return isShown ? "tap " + cell : "drag MainUIMissionView/list 0 " + std::string(isBelow ? "100" : "-100");
        isBelow |= isShown;
    }
    return {};
}

std::string whatToDo(const missionVO& quest) {
    if (Drive::find("AlertView/重连")) return "tap AlertView/重连";
    for (const char* speaks : {"PlotTalkView", "MissionView", "NpcTalkView"})
        if (Drive::find(speaks)) return std::string("tap ") + speaks;
    // the server's new day has opened something, over whatever he was about to tap
    if (Drive::find("SystemOpenAlertView/cover")) return "tap SystemOpenAlertView/cover";
    if (Drive::find("BossRebornView/safeBtn")) return "tap BossRebornView/safeBtn";
    if (Drive::find("TeamBossDropView/diceBtn")) return "tap TeamBossDropView/diceBtn";  // others stood beside him
    // a tap too many has asked him something that now lies over the hand
    constexpr int kCovered = 3;
    if (story.taps > kCovered && Drive::find("AlertView/closeBtn")) return "tap AlertView/closeBtn";
    if (GuideTip::getHand()) return "hand";
    if (Drive::find("点击任意处继续")) return "tap 点击任意处继续";  // it also goes on where the hand points
    if (Drive::find("missionTips/UIButton")) return "tap missionTips/UIButton";
    if (Drive::find("QuickUsePanel/立即装备") && !PanelManager::hasView()) return "tap QuickUsePanel/立即装备";
    if (!isIdle()) story.idleSince = Clock::seconds();
    if (Clock::seconds() - story.idleSince < kIdle) return {};
    for (const char* card : {"GoodsTip", "IntroduceView"})  // what he has opened himself
        if (Drive::find(card)) return "key c";
    if (Drive::find("AlertView/closeBtn")) return "tap AlertView/closeBtn";
    std::string window;
    PanelManager::eachView([&](StackedWindow& top) { window = top.getWindowTag(); });
    return window.empty() ? tapRowOf(quest) : "tap " + window + "/closeBtn";
}

/// What he would hunt or wait for: he is led somewhere meanwhile.
void wish(const missionVO& quest, bool isEarly) {
    const bool isAtStages = quest.config->model == MODEL_42 && PanelManager::getViewByViewName("DominateView");
    if (isAtStages && !story.act && !ZhuShenZhanModel::getInstance().mayFight())
        story.wishes.push_back("gm godswar_cd");
    const bool isLed = BattleModule::isAutoFight() || SkillModule::isTravelling() || PanelManager::hasView();
    if (!isLed || story.act || quest.current_status != STATUS_CANNOT_ACCEPT) return;
    if (quest.isOpenDayLimit()) story.wishes.push_back("gm day " + std::to_string(quest.config->opendayLimit));
    if (myRole().attr.level < quest.accept_level)
        for (const std::string& wish : {"gm lv " + std::to_string(quest.accept_level), std::string("gm gear")})
            story.wishes.push_back(wish);
    const int before = quest.config->taskTarget - 1;
    if (isEarly) story.wishes.push_back("gm early");
    else if (quest.config->model == MODEL_42 && ZhuShenZhanModel::getInstance().getChallengeMapId() < before)
        story.wishes.push_back("gm godswar_cd " + std::to_string(before));
}

Answer follow(Drive::Step& step) {
    const double now = Clock::seconds();
    if (step.stage == 0) story = {.idleSince = now, .changedAt = now, .questSince = now}, step.stage = 1;
    const missionVO* quest = MissionModel::getInstance().getMainMission();
    if (quest && quest->id == int(step.number(1))) return Answer::Done;

    const Sight sight = look(quest);
    const std::string name = quest ? std::string(quest->config->displayName) : "the opening";
    if (sight.quest != story.seen.quest || sight.status != story.seen.status) {
        story.questSince = now;
        gprint("story " + std::to_string(int(now)) + ": " + std::to_string(sight.quest) + name + " " +
               std::to_string(sight.status) + " at level " + std::to_string(sight.level));
    }
    if (sight != story.seen) story.seen = sight, story.changedAt = now;
    constexpr double kNothingFollows = 3;
    if (!quest && sight.level > 1 && now - story.questSince > kNothingFollows) return Answer::Done;
    if (now - story.changedAt > kStandsStill) return step.why = name + " stands still", Answer::Failed;
    const bool isAlone = step.word(2) == "alone";
    if (now - story.questSince > (isAlone ? kAlone : kGetsNowhere))
        return step.why = name + " gets nowhere", Answer::Failed;

    if (quest && story.wishes.empty() && !isAlone) wish(*quest, step.word(2) == "early");
    if (!story.act && !story.wishes.empty()) {
        story.act = std::make_shared<Drive::Step>(story.wishes.front());
        story.wishes.erase(story.wishes.begin());
    }
    if (story.act) {
        constexpr double kGivesUp = 10;
        if (Drive::ask(*story.act) == Answer::NotYet && story.act->age() < kGivesUp) return Answer::NotYet;
        story.act.reset();  // what went away before the finger came is no fault
        story.thinksUntil = now + kThinks, story.idleSince = now;
    }
    if (now < story.thinksUntil) return Answer::NotYet;
    constexpr int kMostTaps = 15;
    if (story.taps > kMostTaps)
        return step.why = name + ": the hand at " + std::to_string(int(story.hand.x)) + " " +
                          std::to_string(int(story.hand.y)) + " leads nowhere",
               Answer::Failed;
    const std::string line = quest ? whatToDo(*quest) : Drive::find("PlotTalkView") ? "tap PlotTalkView" : "";
    if (!line.empty()) story.act = std::make_shared<Drive::Step>(line);
    else story.thinksUntil = now + kLooks;
    return Answer::NotYet;
}

/// A finger where the hand points.
Answer tapHand(Drive::Step& step) {
    const auto hand = GuideTip::getHand();
    if (step.stage == 0 && !hand) return Answer::Done;
    if (step.stage == 0 && !step.at.x) {
        const bool isSame = (*hand - story.hand).length() < 5;
        story.taps = isSame ? story.taps + 1 : 0, story.hand = *hand;
    }
    return Drive::tapAt(step, step.stage == 0 ? *hand : step.at);
}

[[maybe_unused]] const bool known = [] {
    Drive::add("story", follow);
    Drive::add("hand", tapHand);
    return true;
}();

}  // namespace
