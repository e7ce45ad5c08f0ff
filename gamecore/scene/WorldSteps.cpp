#include <cstdlib>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/drive/Drive.h"
#include "engine/input/Touch.h"
#include "gameconfig/npcBaseVo.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SceneView.h"
#include "gamecore/scene/map/MapView.h"

// Steps of driven runs that play in the world:
//     tile TX TY · target monster|npc|drop|player [NAME] · reach TX TY SECONDS · map ID|any SECONDS
//     steer DX DY (the other thumb on the stick, until it comes down elsewhere; 0 0 lets go) · strikes SECONDS
//     hunts (fights by himself from now on, if he does not yet)
//     picks SECONDS (something up from the ground)

namespace {

using Drive::Answer;

/// Why a finger does not reach this point of the map. Empty: it does.
std::string whyNot(Vec2 onMap) {
    const MapView* map = SceneModule::getMap();
    const Vec2 at = map->toScreen()(onMap);
    if (!Rect{0, 0, Screen::size().width, Screen::size().height}.contains(at)) return "lies outside the screen";
    const Node* top = Touches::topAt(at);
    if (!top || map->isInside(*top)) return {};
    return "is covered by " + (top->getName().empty() ? top->getClassName() : top->getName());
}

/// A finger on a point of the map, unless something lies over it.
Answer tapMap(Drive::Step& step, Vec2 onMap) {
    if (step.stage > 0) return Drive::tapAt(step, {});
    step.why = whyNot(onMap);
    return step.why.empty() ? Drive::tapAt(step, SceneModule::getMap()->toScreen()(onMap), SceneModule::getMap())
                            : Answer::Failed;
}

std::string nameOf(const Element& element) {
    if (const auto* player = dynamic_cast<const Player*>(&element)) return player->mdata.role_name;
    if (const auto* npc = dynamic_cast<const Npc*>(&element)) return std::string(npc->ndata.name);
    if (const auto* monster = dynamic_cast<const Monster*>(&element)) return monster->mdata.monster_name;
    if (const auto* drop = dynamic_cast<const Drops*>(&element))
        return GameUtil::getItemName(drop->dropInfo.goodstypeid);
    return {};
}

Answer target(Drive::Step& step) {
    static constexpr std::pair<const char*, int> kKinds[] = {{"monster", ElementsManager::TYPE_MONSTER},
                                                             {"npc", ElementsManager::TYPE_NPC},
                                                             {"drop", ElementsManager::TYPE_DROP},
                                                             {"player", ElementsManager::TYPE_PLAYER}};
    if (step.stage > 0) return Drive::tapAt(step, {});
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me) return step.why = "there is no world yet", Answer::Failed;
    int kind = 0;
    for (const auto& [word, type] : kKinds)
        if (step.word(1) == word) kind = type;
    struct Found {
        bool isAlike;  // his name only holds the word: whoever has it for his whole name comes first
        float distance;
        const Element* element;
        auto operator<=>(const Found&) const = default;
    };
    std::vector<Found> found;
    // the middle of his body, or as much of it as no button covers
    const auto bodyOf = [](const Element& e) {
        for (const float share : {0.5f, 0.2f, 0.8f})
            if (const Vec2 at = e.getStand() + Vec2{0, share * e.getHeight()}; whyNot(at).empty()) return at;
        return e.getStand() + Vec2{0, e.getHeight() / 2};
    };
    ElementsManager::eachElement([&](Element& e) {
        const float off = (e.getPosition() - me->getPosition()).length();
        if (&e == me || e.isDead || e.eletype != kind) return;
        if (!step.word(2).empty() && nameOf(e).find(step.word(2)) == std::string::npos) return;
        // for a while: who walks may be gone before the finger is up, and who is hidden may come out
        constexpr double kPatience = 5;
        const bool isPlayer = kind == ElementsManager::TYPE_PLAYER, waits = step.age() < kPatience;
        const bool isHidden = SceneView::elementAt(bodyOf(e)) != &e;
        if (isHidden && (isPlayer || (waits && kind == ElementsManager::TYPE_MONSTER && !step.word(2).empty()))) return;
        if (const auto* walker = dynamic_cast<const Walker*>(&e); waits && isPlayer && walker && walker->isWalkOrRun())
            return;
        found.push_back({nameOf(e) != step.word(2), off, &e});
    });
    if (found.empty()) return step.why = "nobody of that kind is near", step.waitFor(10);
    std::ranges::sort(found);
    for (const auto& [isAlike, distance, element] : found) {
        step.why.clear();
        const Answer answer = tapMap(step, bodyOf(*element));
        if (step.stage > 0 || step.why.empty()) return answer;  // the finger is on him, or rests
    }
    return step.waitFor(10);  // all of them are covered
}

/// The other thumb: it stays where it is while the steps go on.
Answer steer(Drive::Step& step) {
    constexpr int kThumb = 9;
    const Node* stick = Drive::find("SceneControlView");
    if (!stick) return step.why = "there is no stick", step.waitFor(5);
    const Vec2 middle = stick->toScreen()(stick->getBox().center()), to{step.number(1), step.number(2)};
    if (Touches::holder(kThumb)) Touches::up(kThumb, middle);
    if (to == Vec2{}) return Answer::Done;
    Touches::down(kThumb, middle);
    Touches::move(kThumb, middle + to);
    return Answer::Done;
}

}  // namespace

/// Some maps begin it by themselves.
static Answer hunts(Drive::Step& step) {
    if (step.stage > 0) return Drive::tapAt(step, {});
    if (BattleModule::isAutoFight()) return Answer::Done;
    const Node* button = Drive::find("MainUISkillView/guajiBtn");
    if (!button) return step.why = "there is no button for it", step.waitFor(5);
    return Drive::tapAt(step, button->toScreen()(button->getBox().center()));
}

MODULE(worldSteps) {
    Drive::add("hunts", hunts);
    Drive::add("steer", steer);
    Drive::add("strikes", [](Drive::Step& step) {
        const MyPlayer* me = ElementsManager::getMyPlayer();
        const std::string& action = me ? me->mc->getAction() : step.why;
        step.why = "he does not";
        return action == "attack" || action == "magic" ? Answer::Done : step.waitFor(step.number(1, 10));
    });
    Drive::add("picks", [](Drive::Step& step) {
        const int picked = Fight::pickedUp() + 1;
        if (step.stage == 0) step.stage = picked;
        step.why = "he picks up nothing";
        return picked > step.stage ? Answer::Done : step.waitFor(step.number(1, 10));
    });
    Drive::add("tile", [](Drive::Step& step) {
        const Vec2 at = gridToPixel_22(int(step.number(1)), int(step.number(2)));
        if (step.stage == 0 && SceneView::elementAt(at)) return step.why = "somebody stands there", step.waitFor(8);
        return tapMap(step, at);
    });
    Drive::add("target", target);
    Drive::add("reach", [](Drive::Step& step) {
        const MyPlayer* me = ElementsManager::getMyPlayer();
        const Tile at = me ? me->gridPosition() : Tile{};
        const bool there =
            me && !me->isWalkOrRun() && getGridDistance(at, {int(step.number(1)), int(step.number(2))}) <= 1;
        step.why = "stands at " + std::to_string(at.x) + " " + std::to_string(at.y);
        return there ? Answer::Done : step.waitFor(step.number(3, 20));
    });
    Drive::add("map", [](Drive::Step& step) {
        step.why = "is on map " + std::to_string(GameGlobal().map.mapId);
        const bool there =
            GameGlobal().alreadyEnterGame && (step.word(1) == "any" || GameGlobal().map.mapId == int(step.number(1)));
        if (!there) return step.waitFor(step.number(2, 20));
        step.why += ", and somebody cannot be seen";
        return SceneModule::isEverybodyReady() ? Answer::Done : step.waitFor(step.number(2, 20));
    });
}
