/*
 * Pieces together the names of sound files from what a body looks like, its sex and its id, and
 * decides which of them are played. loudnessOf rates a striker for cry, strike and meet, which
 * take less than 1 as the mark of somebody else's fight. cry and strike keep their times in one
 * shared State, so that sounds of a kind are spaced out, and all playing ends in play. Names
 * depend on the body alone and not on chance, so expect can preload what cry and meet ask for
 * later.
 */
#include "gamecore/scene/BlowSounds.h"

#include <algorithm>
#include <random>
#include <string>
#include <utility>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gameconfig/beastCry.h"
#include "gameconfig/footing.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/AudioManager.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Monster.h"
#include "gamecore/scene/elements/Player.h"

namespace {

constexpr int kWarrior = 1, kMage = 2, kTaoist = 3;
constexpr const char* kFlesh = "flesh";
constexpr const char* kIron = "metal";
/// A pack of robbers is no single man: "man", "man2", "man3" …
constexpr std::pair<std::string_view, int> kVoices[] = {
    {"man", 4}, {"woman", 2}, {"lord", 3}, {"dragon", 2}, {"spirit", 2}};

// The times start at -9, further back than the longest wait of half a second, so the first sound
// passes even if the clock begins at zero.
struct State {
    std::minstd_rand chance;
    double criedAt = -9;                                  // in the own fight
    double heroAt = -9, beastsAt = -9, farVoicesAt = -9;  // when it was last decided whether one of them cries
    double farBlowsAt = -9;
};
State& state() { return singleton<State>(); }

/// A third of the blows draws a cry, and no two come within half a second. Who falls before the own hero is heard.
bool isHeard(const Element& who, bool falls, bool isFar) {
    constexpr double kApart = 0.5, kFallApart = 0.15;
    constexpr int kOneOf = 3;
    // From afar a death counts as an ordinary cry: it waits the full gap and has to win the draw.
    falls = falls && !isFar;
    State& s = state();
    double& decided = isFar ? s.farVoicesAt : &who == ElementsManager::getMyPlayer() ? s.heroAt : s.beastsAt;
    const double now = Clock::seconds(), apart = falls ? kFallApart : kApart;
    // With a near cry at 10.0, a blow at 10.3 stays silent and one at 10.5 may draw, while a near
    // death is heard from 10.15 on.
    if (now < std::max(decided, s.criedAt) + apart) return false;
    // Set before the draw, so a lost draw also closes this group for the gap; otherwise a flurry
    // of blows would draw until one wins.
    decided = now;
    if (!falls && s.chance() % kOneOf != 0) return false;
    // Far cries leave this time alone and so never silence the own fight, though a near cry holds
    // them back.
    if (!isFar) s.criedAt = now;
    return true;
}

const beastCryRow* rowOf(const Monster& beast) {
    return beast.mtype ? gameconfig::beastCry[beast.mtype->npcPicId] : nullptr;
}

// The same id gets the same voice each time: for "man", id 6 gives 6 % 4 = 2 and so "man3", id 8
// gives plain "man". A cry that kVoices doesn't list stays as it is.
std::string voiceOf(std::string_view cry, int64_t who) {
    const auto voices = std::ranges::find(kVoices, cry, &std::pair<std::string_view, int>::first);
    const int64_t which = voices == std::end(kVoices) ? 0 : who % voices->second;
    return std::string(cry) + (which ? std::to_string(which + 1) : "");
}
/// Who has no row is a man, or looks like a hero. A lord keeps his voice.
std::string voiceOf(const Monster& beast) {
    const int64_t who = beast.isBoss() ? beast.mdata.typeid_ : beast.id;
    if (const auto* row = rowOf(beast)) return voiceOf(row->cry, who);
    const auto hero = getHeroLook(beast.mtype ? beast.mtype->npcPicId : "");
    return voiceOf(hero && hero->sex == 2 ? "woman" : "man", who);
}
// A monster without a type yields an empty name, which play drops. The own hero has one cry for
// all occasions, so `when` changes nothing for him.
std::string cryOf(const Element& who, std::string_view when) {
    if (const auto* beast = dynamic_cast<const Monster*>(&who))
        return beast->mtype ? voiceOf(*beast) + std::string(when) : "";
    const auto* player = dynamic_cast<const Player*>(&who);
    const bool isWoman = player && player->mdata.sex == 2;
    if (player == ElementsManager::getMyPlayer()) return isWoman ? "j2_gongsha_nv" : "j2_gongsha_nan";
    return voiceOf(isWoman ? "woman" : "man", who.id) + std::string(when);
}

std::string hitOn(const Element& struck) {
    const auto* player = dynamic_cast<const Player*>(&struck);
    const auto* beast = dynamic_cast<const Monster*>(&struck);
    const auto* row = beast ? rowOf(*beast) : nullptr;
    const std::string_view body = row ? row->body : player && player->mdata.category == kWarrior ? kIron : kFlesh;
    // dull, or he would take the blows that he gets for his own
    return (player && player == ElementsManager::getMyPlayer() ? "struck_" : "hit_") + std::string(body);
}

/// By what most of a land is covered with; its light (`hunt-dusk`) makes no difference.
std::string stepOn(int mapId) {
    const auto* map = gameconfig::mapClientVO[mapId];
    const std::string_view land = map ? map->mapUrl : std::string_view();
    // Without a hyphen rfind gives npos, and substr then keeps the whole name.
    const auto* row = gameconfig::footing[land.substr(0, land.rfind('-'))];
    return row ? "step_" + std::string(row->ground) : "roleRun";
}

}  // namespace

void BlowSounds::play(std::string_view name, float loudness) {
    // Names shorter than two characters mean silence, which covers both "" and "0".
    if (name.size() > 1 && loudness > 0) GameMusicManager::playEffect("sounds/" + std::string(name) + ".mp3", loudness);
}
// For others it stays at 0.4 or below: 0.3 at a distance of 200, nothing from 800 on. Of the
// monsters only own companions count.
float BlowSounds::loudnessOf(const Element* striker) {
    constexpr float kBeside = 0.4f, kEarshot = 800;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (!me || !striker || striker->isDying()) return 0;
    if (striker == me) return 1;
    const auto* beast = dynamic_cast<const Monster*>(striker);
    if (!striker->isVisible() || (beast && !beast->isOwnCompanion())) return 0;
    return kBeside * std::max(0.f, 1 - (striker->getStand() - me->getStand()).length() / kEarshot);
}
void BlowSounds::strike(std::string_view name, float loudness) {
    constexpr double kFarApart = 0.25;  // a siege would drown the own fight
    const bool isFar = loudness < 1;
    if (loudness <= 0 || (isFar && Clock::seconds() < state().farBlowsAt + kFarApart)) return;
    if (isFar) state().farBlowsAt = Clock::seconds();
    play(name, loudness);
}
void BlowSounds::cry(const Element& who, const char* when, float loudness) {
    const bool falls = std::string_view(when) == "_die";
    // Loudness is tested first because isHeard notes the time; a silent cry must not use up a
    // turn.
    if (loudness > 0 && isHeard(who, falls, loudness < 1)) play(cryOf(who, when), loudness);
}
void BlowSounds::meet(const Element& struck, int weapon, float loudness) {
    if (weapon == kMage) strike("hit_spark", loudness);
    if (weapon == kTaoist) strike("hit_fire", loudness);
    // stone, wood and iron ring under spells, too
    const std::string body = hitOn(struck);
    // The body's name ends in its material, whichever prefix hitOn chose. From afar, the spell's
    // sound above has just started the gap in strike, so this one is dropped.
    if (weapon == kWarrior || !body.ends_with(kFlesh)) strike(body, loudness);
}

void BlowSounds::step(bool rides) { play(rides ? "horsemove" : stepOn(GameGlobal().map.mapId)); }

void BlowSounds::expect(const Monster& beast) {
    if (!beast.mtype || beast.isCollect) return;
    for (const char* when : {"_attack", "_hit", "_die"}) AudioManager::preload(cryOf(beast, when));
    AudioManager::preload(hitOn(beast));
    if (const MyPlayer* me = ElementsManager::getMyPlayer()) AudioManager::preload(hitOn(*me));
}
