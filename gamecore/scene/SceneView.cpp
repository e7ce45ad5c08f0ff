/*
 * Turns touches on the map into orders for the own player and marks the map's gates. The touch
 * handlers note where the finger is and whom it came down on. While it is held, lead() runs on the
 * frame signal and sends the hero after it; a release without leading goes to tap() instead. led_
 * keeps the two apart, so a touch that has led does not end as a tap. Walking, approaching and
 * fighting are handed on to SkillModule and Fight.
 */
#include "gamecore/scene/SceneView.h"

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/node/Action.h"
#include "gameconfig/mapTransferVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/scene/BattleModule.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/scene/map/MapView.h"

static constexpr double kHold = 0.3;       // seconds after which a finger leads
static constexpr double kLeadPause = 0.2;  // between two ways it asks for

SceneView::SceneView(const vuzivu::VuzivuMcm& data) : Node(Screen::size()) {
    setName("scene");
    map = addChild(std::make_unique<MapView>(data));
    constexpr int kPale = 135;  // on light ground more would be a white spot
    for (const auto* gate : gameconfig::mapTransferVO2[data.mapId])
        AnimationManager::showEffect(map->getElements(),
                                     {.id = "transfer", .at = map->centreOf(gate->mapX, gate->mapY), .blend = true})
            ->setOpacity(kPale);
    setTouch({.began =
                  [this](const Touch& t) {
                      held_ = true;
                      led_ = false;
                      heldSince_ = Clock::seconds();
                      finger_ = landed_ = t.at;
                      // Converted at touch-down because the map may scroll before the release: a
                      // tap goes to the ground that was touched.
                      pressed_ = map->fromScreen(t.at);
                      chosen_ = elementAt(pressed_);
                      return true;
                  },
              .moved = [this](const Touch& t) { finger_ = t.at; },
              .ended =
                  [this](const Touch&) {
                      held_ = false;
                      // Also reached after a long press that rested on an enemy or a trader, as
                      // lead() leaves led_ unset there.
                      if (!led_) tap();  // however long the frame took
                  },
              .cancelled = [this](const Touch&) { held_ = false; }});
}

void SceneView::onEnter() {
    Clock::frames().connect(scope, [this](float) { lead(); });
}

/// One can only look at him.
static bool isBystander(const Element& e) {
    const auto* monster = dynamic_cast<const Monster*>(&e);
    const bool isSomebody = e.eletype == ElementsManager::TYPE_PLAYER || (monster && !monster->isCollect);
    return isSomebody && !ElementsManager::isEnemy(e);
}

void SceneView::lead() {
    // For a touch at 10.0 s the first way is asked for on the first frame from 10.3 on, the next
    // at least 0.2 s later.
    if (!held_ || Clock::seconds() - heldSince_ < kHold || Clock::seconds() - ledAt_ < kLeadPause) return;
    constexpr float kStill = 24;
    // it rests on somebody: he is meant, not the ground
    if (chosen_ && !isBystander(*chosen_) && (finger_ - landed_).length() < kStill) return;
    led_ = true;
    ledAt_ = Clock::seconds();
    // Converted anew each time, so a resting finger gives a new goal as the map scrolls beneath
    // it.
    const Tile to = pixelToGrid_22(map->fromScreen(finger_));
    SkillModule::mapMove(GameGlobal().map.mapId, to.x, to.y);
}

void SceneView::markGround(Vec2 at) {
    if (Node* ring = AnimationManager::showEffect(map->getElements(), {.id = "turn", .at = at, .blend = true}))
        ring->runAction(action::sequence(action::wait(0.35f), action::fadeOut(0.25f), action::removeSelf()));
}

Element* SceneView::elementAt(Vec2 onMap) {
    Element* hit = nullptr;
    bool isBetter = false;  // than a bystander
    ElementsManager::eachElement([&](Element& e) {
        constexpr int kSeen = 20;  // of 255
        if (!e.isVisible() || e.getOpacity() < kSeen || e.isDead || &e == ElementsManager::getMyPlayer() ||
            !e.getTouchBox().contains(onMap - e.getPosition()))
            return;
        // of those under the finger the one in front; the crowd around a trader hides nobody from it
        const bool isWanted = !isBystander(e);
        // Wanted beats bystander, then the lower y wins. A bystander at y 100 loses to a trader at
        // 140, but of two traders the one at 100 is taken. At equal y the first one visited stays.
        if (!hit || (isWanted != isBetter ? isWanted : e.getPosition().y < hit->getPosition().y))
            hit = &e, isBetter = isWanted;
    });
    return hit;
}

void SceneView::tap() {
    // Whoever died between touch and release counts as bare ground.
    Element* hit = chosen_ && !chosen_->isDead ? chosen_.get() : nullptr;
    BattleModule::setAutoFight(false);
    if (!hit) {
        const MyPlayer* me = ElementsManager::getMyPlayer();
        if (!me || me->isSteered()) return;  // the other thumb missed a button
        markGround(pressed_);
        const Tile to = pixelToGrid_22(pressed_);
        return SkillModule::mapMove(GameGlobal().map.mapId, to.x, to.y);
    }
    switch (hit->eletype) {
        case ElementsManager::TYPE_NPC:
            // The id is copied, since the callback may run many frames later and must not rely on
            // hit.
            return SkillModule::approach(*hit, 2, [npc = int(hit->id)] {
                NpcTalk talk;
                talk.npcid = npc;
                Dispatcher::dispatchEvent(EventType::OPEN_NPC_TALK_VIEW, talk);
            });
        case ElementsManager::TYPE_DROP:
            return Fight::fetch(*hit);
        case ElementsManager::TYPE_MONSTER:
            // Collect points share the monster type, so they are sorted out before anything is
            // locked or struck.
            if (static_cast<Monster*>(hit)->isCollect) return Fight::gather(*hit);
            ElementsManager::lockTarget(hit);
            if (static_cast<Monster*>(hit)->isRealMonster) SkillModule::attack(*hit);
            return;
        default:
            // Players are just locked; a blow waits for a skill to be cast.
            return ElementsManager::lockTarget(hit);
    }
}
