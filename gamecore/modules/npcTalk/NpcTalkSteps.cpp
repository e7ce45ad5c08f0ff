#include "engine/drive/Drive.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/TalkLayer.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/scene/SceneEvents.h"

// A step of driven runs:
//     answered       whoever was tapped opens his window, talks or says why not; then the player goes on

using Drive::Answer;

static bool isHeard() {
    for (const char* answer : {"NpcTalkView", "MissionView", "AlertView"})
        if (Drive::find(answer)) return true;
    return PanelManager::hasView();
}

/// Leaves whatever he has opened; a quest is taken along.
static void goOn() {
    if (auto* quest = dynamic_cast<TalkLayer*>(Drive::find("MissionView"))) quest->onCloseClickedHandler();
    if (Node* question = Drive::find("AlertView")) question->removeSelf();
    PanelManager::clearView();
    NpcTalk leave;
    leave.close = true;
    Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, leave);
}

static Answer answered(Drive::Step& step) {
    enum { Listens, IsRefused, Looks };
    constexpr float kWindows = 2;  // they come later than a word in passing
    if (step.stage < Looks) {
        if (Drive::find("notice")) step.stage = IsRefused;
        if (isHeard() || (step.stage == IsRefused && step.age() > kWindows)) step.stage = Looks;
        step.why = "he neither opens a window nor says a word";
        return step.stage == Looks ? Answer::NotYet : step.waitFor(8);
    }
    constexpr int kFrames = 15;
    if (++step.stage < kFrames) return Answer::NotYet;
    goOn();
    step.why = "the main screen does not come back";
    const bool isBack = !PanelManager::hasView() && !Drive::find("MissionView") && Drive::find("MainUIView");
    return isBack && step.stage > 2 * kFrames ? Answer::Done : step.waitFor(15);
}

MODULE(npcTalkSteps) { Drive::add("answered", answered); }
