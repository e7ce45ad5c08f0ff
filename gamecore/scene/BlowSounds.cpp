#include "gamecore/scene/BlowSounds.h"

#include <string>

#include "gameconfig/beastCry.h"
#include "gameconfig/footing.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/AudioManager.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/scene/elements/Player.h"

namespace {

constexpr const char* kFlesh = "flesh";
constexpr const char* kIron = "metal";

const beastCryRow* rowOf(const Monster& beast) {
    return beast.mtype ? gameconfig::beastCry[beast.mtype->npcPicId] : nullptr;
}

/// Who has no row is a man, or looks like a hero.
std::string cryOf(const Monster& beast) {
    if (const auto* row = rowOf(beast)) return std::string(row->cry);
    const auto hero = getHeroLook(beast.mtype ? beast.mtype->npcPicId : "");
    return hero && hero->sex == 2 ? "woman" : "man";
}

std::string hitOn(const Element& struck) {
    constexpr int kWarrior = 1;
    const auto* player = dynamic_cast<const Player*>(&struck);
    const auto* beast = dynamic_cast<const Monster*>(&struck);
    const auto* row = beast ? rowOf(*beast) : nullptr;
    const std::string_view body = row ? row->body : player && player->mdata.category == kWarrior ? kIron : kFlesh;
    return "hit_" + std::string(body);
}

/// By what most of a land is covered with; its light (`hunt-dusk`) makes no difference.
std::string stepOn(int mapId) {
    const auto* map = gameconfig::mapClientVO[mapId];
    const std::string_view land = map ? map->mapUrl : std::string_view();
    const auto* row = gameconfig::footing[land.substr(0, land.rfind('-'))];
    return row ? "step_" + std::string(row->ground) : "roleRun";
}

}  // namespace

void BlowSounds::play(std::string_view name) {
    if (name.size() > 1) GameMusicManager::playEffect("sounds/" + std::string(name) + ".mp3");
}
void BlowSounds::cry(const Monster& beast, const char* when) {
    if (beast.mtype) play(cryOf(beast) + when);
}
void BlowSounds::meet(const Element& struck) { play(hitOn(struck)); }

void BlowSounds::step(bool rides) { play(rides ? "horsemove" : stepOn(GameGlobal().map.mapId)); }

void BlowSounds::expect(const Monster& beast) {
    if (!beast.mtype || beast.isCollect) return;
    for (const char* when : {"_attack", "_hit", "_die"}) AudioManager::preload(cryOf(beast) + when);
    AudioManager::preload(hitOn(beast));
}
