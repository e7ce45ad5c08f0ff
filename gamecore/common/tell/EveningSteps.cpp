#include <set>

#include "engine/app/Screen.h"
#include "engine/drive/Drive.h"
#include "engine/drive/Look.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/TalkLayer.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/ui/UIButton.h"

// Steps of driven runs that count what comes unasked:
//     undisturbed SECONDS    nobody touches the game meanwhile; what comes over the middle of the map is told in the
//                            log, read and closed
//     disturbed MOST         since the last such step; more often: a fault
//     covered                from here on the log tells which buttons of the main screen lie under something else for a
//                            second or more, each pair once

namespace {

using Drive::Answer;

int disturbed = 0;

Vec2 middle() { return {Screen::size().width / 2, Screen::size().height / 2}; }
/// The named one of those that lie over the map there.
const Node* whatCame() {
    const MapView* map = SceneModule::getMap();
    const Node* top = map ? Touches::topAt(middle()) : nullptr;
    if (!top || map->isInside(*top)) return nullptr;
    while (top->getParent() && top->getName().empty()) top = top->getParent();
    return top;
}

Answer undisturbed(Drive::Step& step) {
    constexpr double kReads = 2, kCloses = 1;
    static double since = 0;  // it came, or was closed
    const Node* came = whatCame();
    if (step.stage == 0) {
        if (!came) return step.age() < step.number(1) ? Answer::NotYet : Answer::Done;
        ++disturbed;
        gprint("unasked after " + std::to_string(int(step.age())) +
               " s: " + Drive::summary(Drive::nameOf(*came) + "/"));
        since = step.age(), step.stage = 1;
    } else if (!came) {
        step.stage = 0;
    } else if (step.age() > since + kReads) {
        if (step.stage == 1) Keys::release(kKeyC);
        else if (PanelManager::hasView()) PanelManager::popViewNormal();
        else if (step.stage % 2) Touches::up(0, middle());
        else Touches::down(0, middle());
        ++step.stage, since = step.age() - kReads + kCloses;
    }
    return Answer::NotYet;
}

/// Each button that a finger would look for, and what takes its tap instead.
void findCovered(const Node& around, std::set<std::string>& found) {
    for (const auto& child : around.getChildren()) {
        if (!child->isVisible()) continue;
        const auto* button = dynamic_cast<const UIButton*>(child.get());
        const Vec2 at = button ? button->toScreen()(button->getBox().center()) : Vec2();
        const bool isMeant = button && button->isEnabled() && button->hasHandler() &&
                             Rect{0, 0, Screen::size().width, Screen::size().height}.contains(at);
        const Node* cover = isMeant ? Drive::coverOf(*button, Touches::topAt(at)) : nullptr;
        if (cover) {
            while (cover->getParent() && cover->getName().empty()) cover = cover->getParent();
            found.insert(Drive::nameOf(*button) + " \"" + button->getText() + "\" under " + Drive::nameOf(*cover));
        }
        findCovered(*child, found);
    }
}

/// What slides or fades is given its time.
void tellCovered() {
    static std::set<std::string> before, told;
    std::set<std::string> now;
    if (!PanelManager::hasView() && !PanelManager::isAsked() && !TalkLayer::isCovered())
        for (const Node* layer : {LayerManager().uiLayer, LayerManager().windowLayer}) findCovered(*layer, now);
    for (const std::string& pair : now)
        if (before.contains(pair) && told.insert(pair).second)
            gprint("covered on " + std::to_string(GameGlobal().map.mapId) + ": " + pair);
    before = std::move(now);
}

[[maybe_unused]] const bool known = [] {
    Drive::add("covered", [](Drive::Step&) {
        TimerManager::addTimer(
            "covered", [](float) { tellCovered(); }, 0.7f);
        return Answer::Done;
    });
    Drive::add("undisturbed", undisturbed);
    Drive::add("disturbed", [](Drive::Step& step) {
        step.why = std::to_string(disturbed) + " times";
        return std::exchange(disturbed, 0) <= step.number(1) ? Answer::Done : Answer::Failed;
    });
    return true;
}();

}  // namespace
