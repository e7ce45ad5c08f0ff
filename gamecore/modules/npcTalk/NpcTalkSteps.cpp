/*
 * Registers steps that bring the player to a townsperson, wait for something to open and close it
 * again. A step function is called repeatedly with the same Step, whose stage and started carry
 * its progress, and why holds the reason for a failure. beside records in met whom it has found,
 * and greeted compares that set with the people of the current map, so greeted belongs after the
 * greetings.
 */
#include <algorithm>
#include <set>

#include "engine/app/Clock.h"
#include "engine/drive/Drive.h"
#include "gameconfig/elementpos.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/gm.h"

// Steps of driven runs that talk to people:
//     beside NAME · answers (he opens a window or speaks) · parts (as the player closes it: the main screen is back)
//     greet NAME (all three) · greeted (nobody of this map was left out)

namespace {

using Drive::Answer;

// An id is entered as soon as the name is found, before the player arrives. Nothing here empties
// the set, so it grows over the whole run.
std::set<int> met;

Answer beside(Drive::Step& step) {
    const int map = GameGlobal().map.mapId;
    for (const auto* place : gameconfig::elementmapnpc[map]) {
        const auto* npc = gameconfig::npcBaseVo[place->id];
        if (!npc || npc->name != step.word(1)) continue;
        met.insert(place->id);
        // The place is sought two rows on from his own: for someone at row 50, around row 52.
        const auto free = astar().getValidNodeByPos(place->tx, place->ty + 2, 5);
        const MyPlayer* me = ElementsManager::getMyPlayer();
        if (!free || !me) return step.why = "there is no room beside him", Answer::Failed;
        // The stage makes sure that the command goes out once, although the function runs again
        // until the player arrives.
        if (step.stage == 0) {
            SkillModule::forceWay();  // a quest may have sent him elsewhere
            ProtoManager::send(m_gm_command_tos{.text = "go " + std::to_string(map) + " " + std::to_string(free->x) +
                                                        " " + std::to_string(free->y)});
            step.stage = 1;
        }
        // Set ahead of time, so that the reason is there if the wait below runs out.
        step.why = "does not arrive";
        const bool isThere = getGridDistance(me->gridPosition(), {free->x, free->y}) <= 1 && !me->isWalkOrRun();
        // The half second keeps a player who already stood nearby from counting as arrived before
        // the command has had time to work.
        return isThere && step.age() > 0.5f ? Answer::Done : step.waitFor(10);
    }
    return step.why = "nobody of that name lives here", Answer::Failed;
}

BaseLayer* whatIsOpen() {
    // The named views are tried in this order, so a question is found before the talk or quest
    // beneath it. Only then do the stacked windows count, and of those the last one visited.
    for (const char* name : {"AlertView", "NpcTalkView", "MissionView", "MissionAcceptView"})
        if (auto* view = dynamic_cast<BaseLayer*>(Drive::find(name))) return view;
    StackedWindow* top = nullptr;
    PanelManager::eachView([&](StackedWindow& window) { top = &window; });
    return top;
}

Answer answers(Drive::Step& step) {
    step.why = "he says nothing";
    return whatIsOpen() ? Answer::Done : step.waitFor(10);
}

/// One quest may follow on another: he is gone when nothing more comes.
Answer parts(Drive::Step& step) {
    constexpr float kLook = 0.5f;
    if (BaseLayer* view = whatIsOpen()) {
        if (step.age() < kLook) return Answer::NotYet;
        // The stage counts the windows closed in this step. Eight may follow on one another; the
        // ninth is a failure.
        if (++step.stage > 8) return step.why = view->getClassName() + " stays open", Answer::Failed;
        // Starting the clock anew gives the next window its own half second, and makes the quiet
        // time count from the last closing.
        step.started = Clock::seconds();
        if (auto* dialog = dynamic_cast<AlertView*>(view)) dialog->closeHandler();
        else view->onCloseClickedHandler();
        SkillModule::forceWay();  // he stays in town
        return Answer::NotYet;
    }
    if (step.age() < kLook) return Answer::NotYet;
    step.why = "the main screen is hidden";
    return Drive::find("MainUISkillView") ? Answer::Done : step.waitFor(5);
}

Answer greeted(Drive::Step& step) {
    for (const auto* place : gameconfig::elementmapnpc[GameGlobal().map.mapId])
        if (const auto* npc = gameconfig::npcBaseVo[place->id]; npc && !met.contains(place->id))
            step.why += std::string(npc->name) + " ";
    // An empty why is the success result here, so the sentence is finished only when at least one
    // name was added.
    if (!step.why.empty()) step.why += "was left out";
    return step.why.empty() ? Answer::Done : Answer::Failed;
}

// The constant exists only so that its initialiser registers the steps during static
// initialisation.
[[maybe_unused]] const bool known = [] {
    Drive::add("beside", beside);
    Drive::add("answers", answers);
    Drive::add("parts", parts);
    Drive::add("greeted", greeted);
    // The first parts clears away whatever is still open before he is addressed; the second closes
    // what he opened.
    Drive::add("greet", {"beside $1", "parts", "target npc $1", "answers", "parts"});
    return true;
}();

}  // namespace
