#include <algorithm>

#include "gameconfig/aiVO.h"
#include "gameconfig/bossInfo.h"
#include "gameconfig/buffVO.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/skillVO.h"
#include "practice/Artifacts.h"
#include "practice/Buffs.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Fighters.h"
#include "practice/Growth.h"
#include "practice/Instance.h"
#include "practice/Quests.h"
#include "practice/Rage.h"
#include "practice/Rings.h"
#include "practice/Rivals.h"
#include "practice/Talents.h"
#include "practice/Teams.h"
#include "practice/WorldLevel.h"
#include "proto/chat.h"
#include "proto/role.h"
#include "proto/system.h"

static constexpr int kNoChoice = 99;   // what becomes of the fallen is settled
static constexpr int kRoar = 105;      // 狂狮吟
static constexpr int kRushes = 7;      // kind of skill: takes its caster to the enemy
static constexpr int kCompanion = 16;  // kind of monster: nobody's prey

static const KeptToday<int> revivals{"revivals"};  // on the spot
static int freeRevivals(Player& p) {
    return std::max(0, (p.account && p.account->role.attr.super_vip_level >= 5 ? 5 : 1) - revivals(p));
}

/// With a pill for it beasts teach him twice as much, and more when he is behind the others.
static int64_t lesson(World& world, Player& killer, const Beast& b) {
    const int alone = Feasts::isQuiet(killer.map->id) ? Artifacts::of(killer, Artifacts::Lessons) : 0;
    const int64_t exp =
        int64_t(b.row->exp) * Feasts::lessons(world, killer.map->id) * (100 + catchUp(killer) + alone) / 100;
    return exp * (10000 + killer.buffed([](const buffVORow& buff) { return buff.exp_rate; })) / 10000;
}

/// Whoever of his team fights at his side, and he himself.
static std::vector<Player*> teamAt(World& world, Player& killer, const Beast& b) {
    constexpr int kNear = 15;
    std::vector<Player*> team = Teams::of(world, killer);
    std::erase_if(team, [&](const Player* p) {
        return p != &killer && (p->map != killer.map || p->isDead() || distance(p->tile, b.tile) > kNear);
    });
    return team.empty() ? std::vector{&killer} : team;
}

/// Each of them learns as much, and all of them more than alone.
static void teach(World& world, Player& killer, const Beast& b) {
    constexpr int kPercent[] = {100, 100, 120, 150, 160, 180};  // by how many they are
    const std::vector<Player*> team = teamAt(world, killer, b);
    const int percent = kPercent[std::min(team.size(), std::size(kPercent) - 1)];
    for (Player* p : team)
        if (p->account) world.gainExp(*p, lesson(world, *p, b) * percent / 100);
}

static void kill(World& world, Player& killer, Map& map, Beast& b) {
    b.path.clear();
    b.hasRallied = false;
    b.backAt = now() + std::max<int>(b.row->rebirthTime, 8);
    // the first one always leaves something
    if (killer.account && killer.level == 1 && killer.account->role.attr.exp == 0)
        world.drop(map, b.tile, 601011, 1, false, killer.id);
    if (b.row->maxMoneyDrop > 0 && world.random(1, 10000) <= b.row->MoneyRate)
        world.drop(map, b.tile, 0, world.random(b.row->minMoneyDrop, b.row->maxMoneyDrop), true, killer.id);
    const auto item = [&](int typeId, int chance) {
        constexpr int kBestCard = 3,
                      kRare = 5;  // whose holder finds rare things more often, in the card's words by 30%
        const auto* row = gameconfig::itemVO[typeId];
        if (row && row->color >= kRare && killer.account && killer.account->monthCard == kBestCard)
            chance = chance * 13 / 10;
        if (row && world.random(1, 10000) <= chance) world.drop(map, b.tile, typeId, 1, false, killer.id);
    };
    item(b.row->item1, b.row->probability1);
    item(b.row->item2, b.row->probability2);
    item(b.row->item3, b.row->probability3);
    item(b.row->item4, b.row->probability4);
    item(b.row->item5, b.row->probability5);
    item(b.row->item6, b.row->probability6);
    item(b.row->item7, b.row->probability7);
    item(b.row->item8, b.row->probability8);
    const int typeId = b.row->typeid_;  // whoever hears of it may bring others
    teach(world, killer, b);
    world.count(killer, "kill");
    if (constexpr int kBoss = 6; b.row->displayColor >= kBoss)  // all of them have beaten it, whoever struck last
        for (Player* p : teamAt(world, killer, b)) {
            if (!p->account) continue;
            world.countKind(*p, "boss", b.row->level);
            if (p != &killer) Quests::felled(*p, typeId);
        }
    for (auto& told : world.onKill) told(killer, typeId);
}

static int valueOf(const buffVORow& buff) { return std::atoi(std::string(buff.buff_value).c_str()); }
enum Kinds {
    kRecovery = 1,
    kStun = 30,
    kWeakness,
    kSlowness,
    kMight,
    kSickness,
    kShield = 100,
    kPressure = 140020,
    kUnion = 13001
};  // of buffs

enum CastOnOneself { kSilverShield = 202, kPuppet = 302, kBloodShield = 304, kHealing = 306 };  // skills
/// Gear makes these stronger, too, and helps against those of others.
static int64_t withGear(int64_t value, int skill, const Player& caster, const Player* foe = nullptr) {
    constexpr int kWhole = 10000;
    if (!value) return 0;
    const int against = foe ? gearAgainst(*foe, skill) : 0;
    return value * std::max(0, kWhole + gearFor(caster, skill) - against) / kWhole;
}

/// With what he has drunk or called up.
static int64_t attackOf(World& world, Player& p, const Player* foe = nullptr) {
    constexpr int (*kDrunk[])(const buffVORow&) = {[](const buffVORow& b) { return b.duration ? b.attack : 0; },
                                                   [](const buffVORow& b) { return b.duration ? b.magic : 0; },
                                                   [](const buffVORow& b) { return b.duration ? b.daoshu : 0; }};
    const int64_t more = p.buffed(kDrunk[std::clamp(p.category, 1, 3) - 1]);
    const int64_t puppet = p.buffed([](const buffVORow&b) { return b.buff_type == kMight ? b.magic_rate : 0; }) *
                           (100 + Talents::of(p, "御兽")) / 100,
                  might = withGear(puppet, kPuppet, p, foe);
    const int64_t lent = p.buffed([](const buffVORow& b) { return b.attack_rate; });  // or taken, by what weakens him
    return (p.attack + world.random(0, int(more))) * std::max<int64_t>(0, 10000 + might + lent) / 10000;
}

/// Wanderers have nothing beyond their armour.
static const p_role_fight& fightOf(const Player& p) {
    static const p_role_fight none;
    return p.account ? p.account->role.fight : none;
}
/// Chances and shares of damage are told in hundredths of a percent.
constexpr int kPercent = 100, kWhole = 10000, kMostSpared = 8000;
/// He escapes so many blows in a hundred.
static int escapes(const Player& p, int hit) {
    constexpr int kMost = 30;
    return std::clamp((fightOf(p).dodge - hit) / kPercent, 0, kMost);
}
static bool hasPuppet(const Player& p) { return suffers<kMight>(p); }
/// What stands behind his armour with him, in percent.
static int withPuppet(Player& p) { return 100 + (hasPuppet(p) ? Talents::of(p, "协战") : 0); }
static int64_t armourAgainst(Player& from, Player& rival) {
    constexpr int kWarrior = 1;
    const bool isBlow = from.category == kWarrior;
    const int64_t own =
        isBlow || !rival.account
            ? rival.defence + rival.buffed([](const buffVORow& b) { return b.duration ? b.fangyu : 0; })
            : fightOf(rival).magic_defence + rival.buffed([](const buffVORow& b) { return b.duration ? b.mofang : 0; });
    const int blocks = Artifacts::of(rival, isBlow ? Artifacts::BlocksBlows : Artifacts::BlocksSpells);
    const bool isPressed = suffers<kPressure>(rival);
    return std::max<int64_t>(
        0, (own + blocks) * withPuppet(rival) / 100 / (isPressed ? 2 : 1) - Artifacts::of(from, Artifacts::Pierces));
}
/// Some artifacts are made against one class.
static int64_t attackAgainst(World& world, Player& p, Player& rival) {
    const int64_t plain = attackOf(world, p, &rival);
    const int more = Artifacts::of(p, Artifacts::HarmsClass + std::clamp(rival.category, 1, 3) - 1),
              less = Artifacts::of(rival, Artifacts::BearsClass + std::clamp(p.category, 1, 3) - 1);
    return std::max(plain / 5, plain + more - less);
}

/// What he has learnt beyond a skill breaks out of it now and then.
static const skillVORow& deepen(World& world, Player& p, const skillVORow& skill) {
    constexpr int kOften = 15, kOfClass = 7;
    const auto* deep = skill.sid < Talents::kProfound ? gameconfig::skillVO[skill.sid + Talents::kProfound] : nullptr;
    if (!deep || !Rage::knows(p, deep->sid)) return skill;
    const int more = Artifacts::of(p, Artifacts::Breaks + (p.category - 1) * kOfClass + skill.sid % 100 - 1);
    return succeeds(world, p, kOften + more) ? *deep : skill;
}

static void afflict(Player& p, Beast& b, const buffVORow& buff, int seconds) {
    const double ends = now() + seconds;
    if (buff.buff_type == kStun) b.nextBlow = std::max(b.nextBlow, ends), b.path.clear();
    if (buff.buff_type == kWeakness) b.weakUntil = ends, b.weakness = -buff.attack_rate;
    if (buff.buff_type == kSlowness)
        b.slowUntil = ends, b.speed = Beast::kPace * (10000 + buff.move_speed_rate) / 10000;
    if (buff.buff_type == kSickness)
        b.sickUntil = ends, b.sickenedBy = p.id, b.sickness = int64_t(p.attack) * valueOf(buff) / 10000;
    p_map_monster seen = b.seen();
    seen.state_buffs = {{.buff_id = buff.buff_id, .end_time = unixTime() + seconds}};
    p.map->tell(m_map_sight_toc{.monsters = {seen}});
}

static void burn(Player& p, Beast& b, int seconds, int more) {
    b.sickUntil = now() + seconds, b.sickenedBy = p.id;
    b.sickness = p.attack * (100 + more) / 1000;
}

/// What burns on in players, by whom it burns.
struct Sickness {
    int64_t by = 0, harm = 0;
    double until = 0;
};
static std::map<int64_t, Sickness> sick;
/// Who has struck a player last, and until when he feels it: some wounds close slowly.
static std::map<int64_t, std::pair<int64_t, double>> wounds;
static void burn(Player& p, Player& rival, int seconds, int more) {
    sick[rival.id] = {p.id, p.attack * (100 + more) / 1000, now() + seconds};
}
static void afflict(Player& p, Player& rival, const buffVORow& buff, int seconds) {
    if (buff.buff_type == kStun && Rings::wakes(rival)) return;
    if (buff.buff_type == kSickness)
        sick[rival.id] = {p.id, int64_t(p.attack) * valueOf(buff) / 10000, now() + seconds};
    if (rival.account) rival.addBuff(buff, seconds);
    else if (buff.buff_type == kStun) rival.nextThought = std::max(rival.nextThought, now() + seconds);
}
static bool burns(const Beast& b) { return b.sickUntil > now(); }
static bool burns(const Player& p) {
    const auto it = sick.find(p.id);
    return it != sick.end() && it->second.until > now();
}

/// Now and then, and not again before they have rested.
template <class Struck>
static void leaveOfRings(World& world, Player& p, Struck& b) {
    constexpr int kOften = 20, kNumb = 3082, kSlow = 3083, kBurns = 3;
    const auto* numb = gameconfig::buffVO[kNumb];
    const auto* slow = gameconfig::buffVO[kSlow];
    if (world.random(1, 100) <= kOften && Rings::works(p, Rings::Stone)) afflict(p, b, *numb, numb->duration);
    if (world.random(1, 100) <= kOften && Rings::works(p, Rings::Frost)) afflict(p, b, *slow, slow->duration);
    if (!burns(b) && Rings::works(p, Rings::Fire)) burn(p, b, kBurns, 0);
}

/// A wall of fire burns on beneath them. Some talents leave now and then what the skill itself does not.
template <class Struck>
static void leaveMore(World& world, Player& p, int skill, Struck& b) {
    constexpr int kThunder = 203, kWall = 204, kPoison = 305, kBurns = 6, kStunned = 10400, kChilled = 20500;
    if (skill == kWall) burn(p, b, kBurns + Talents::of(p, "冥火"), Talents::of(p, "烈焰"));
    if (skill == kThunder && world.random(1, 100) <= Talents::of(p, "雷附"))
        afflict(p, b, *gameconfig::buffVO[kStunned], 1);
    const auto& chilled = *gameconfig::buffVO[kChilled];
    if (skill == kPoison && world.random(1, 100) <= Talents::of(p, "毒附")) afflict(p, b, chilled, chilled.duration);
}

/// What a skill leaves on its caster, or on those it hit.
static void leaveBuffs(World& world, Player& p, const skillVORow& skill, const std::vector<p_hit>& hits) {
    const auto eachStruck = [&](auto leave) {
        for (const p_hit& hit : hits) {
            if (hit.hp <= 0 || hit.kind) continue;
            if (Beast* b = hit.is_monster ? p.map->beast(hit.id) : nullptr) leave(*b);
            if (Player* rival = hit.is_monster ? nullptr : p.map->player(hit.id); rival && !rival->isDead())
                leave(*rival);
        }
    };
    eachStruck([&](auto& struck) {
        leaveMore(world, p, skill.sid % Talents::kProfound, struck);
        leaveOfRings(world, p, struck);
    });
    for (const auto& id : skill.target_buffid.list) {
        const auto* buff = gameconfig::buffVO[int(id.integer())];
        if (!buff) continue;
        if (skill.distance <= 0) {
            constexpr int kHeals = 3, kBeside = 5;  // a kind of skill, which is also for his team
            const int lasts = buff->duration + Talents::of(p, "余韵");
            p.addBuff(*buff, lasts);
            for (Player* mate : skill.effect_type == kHeals ? Teams::of(world, p) : std::vector<Player*>())
                if (mate != &p && mate->account && mate->map == p.map && !mate->isDead() &&
                    distance(mate->tile, p.tile) <= kBeside)
                    mate->addBuff(*buff, lasts);
            continue;
        }
        const int more = skill.sid % Talents::kProfound == kRoar ? Talents::of(p, "蛮力") : 0;
        eachStruck([&](auto& struck) { afflict(p, struck, *buff, buff->duration + more); });
    }
}

/// Two bosses of the first field don't give up when they are nearly beaten: one calls whoever stands around, the other
/// gets its second breath.
static void rally(Player& p, Beast& b) {
    constexpr int kChief = 51002201, kBull = 51002301, kCalls = 2, kRecovers = 3, kHears = 12;
    const bool calls = b.row->typeid_ == kChief;
    if (b.hasRallied || b.isDead() || (!calls && b.row->typeid_ != kBull)) return;
    const auto* ai = gameconfig::aiVO[calls ? kCalls : kRecovers];
    const int64_t whole = b.row->hp;
    if (!ai || b.hp * 100 >= whole * ai->consult) return;
    b.hasRallied = true;
    p.map->tell(
        m_broadcast_general_toc{.type = {2910},
                                .sub_type = 2915,
                                .content = std::string(b.row->displayName) + "：" + std::string(ai->monster1_say)});
    if (!calls) b.hp = whole / 2;
    for (Beast& other : p.map->beasts)
        if (calls && !other.isDead() && !other.isThing() && distance(other.tile, b.tile) <= kHears)
            other.angryAt = p.id;
}

/// What he does to beasts in a second, for each point of his attack: as his last fights have shown.
struct Pace {
    double perSecond = 2, harm = 0, seconds = 0, last = 0;
};
static const Kept<Pace> paces{"pace"};
static void measure(Player& p, int64_t damage) {
    constexpr double kRhythm = 1.2, kEnough = 8;  // seconds; on his way to the next one he does not fight
    auto& [perSecond, harm, seconds, last] = paces(p);
    seconds += std::clamp(now() - std::exchange(last, now()), 0., kRhythm);
    harm += double(damage) / std::max(p.attack, 1);
    if (seconds < kEnough) return;
    perSecond = (perSecond + harm / seconds) / 2;
    harm = seconds = 0;
}

/// Famous ones on the lands that all share, and whoever waits in a dungeon for one hero: where the clock leaves time.
static bool isChief(World& world, const Player& p, const Beast& b) {
    constexpr int kEach = 60;  // seconds
    if (gameconfig::bossInfo[b.row->typeid_]) return true;
    const Instance* den = p.map->isCopy && b.row->describe == "首领" ? Instance::of(world, p) : nullptr;
    if (!den || (den->plan().name != "dungeon" && den->plan().name != "godsWar")) return false;
    const auto chiefs = std::ranges::count_if(
        p.map->beasts, [&](const Beast& other) { return !other.isDead() && other.row->describe == b.row->describe; });
    return !den->plan().seconds || den->secondsLeft() >= kEach * chiefs;
}

static bool hasTimeFor(World& world, const Player& p) {
    constexpr int kFight = 90;  // seconds
    const Instance* den = p.map->isCopy ? Instance::of(world, p) : nullptr;
    return !den || !den->plan().seconds || den->secondsLeft() >= kFight;
}

/// How much life each of them showed him when they met first.
static const Kept<std::map<int, int64_t>> met{"chiefs met"};

/// It is a fight for whoever comes, of half a minute, and a longer one where his story has led him to a great one: the
/// stronger its hunter, the more life it shows him. Whoever comes back stronger feels it: then it has no more than the
/// first time, or what he takes from it in a quarter of a minute; in half of one where his story sends him now.
static void match(World& world, Player& p, Beast& b) {
    constexpr int kStands = 30, kNemesis = 55, kAgain = 15, kMost = 20, kOwnStrength = 10;
    constexpr double kFirstGreat = 6;
    if (b.hp < b.maxHp || b.isDead()) return;
    const bool isNemesis = p.account && Quests::isNemesis(p, *b.row) && hasTimeFor(world, p);
    if (!isNemesis && (b.row->level + kOwnStrength < p.level || !isChief(world, p, b))) return;
    b.nextGreat = std::max(b.nextGreat, now() + kFirstGreat);
    const double perSecond = p.attack * paces(p).perSecond;
    const int64_t own = b.row->hp, whole = std::min(int64_t(perSecond * (isNemesis ? kNemesis : kStands)), own * kMost);
    const int64_t first = met(p).try_emplace(b.row->typeid_, std::max(whole, own)).first->second;
    const int64_t wanted = std::min(whole, std::max(first, int64_t(perSecond * (isNemesis ? kStands : kAgain))));
    if (wanted <= b.maxHp) return;
    b.hp = b.maxHp = wanted;
    p.map->tell(m_map_sight_toc{.monsters = {b.seen()}});
}

static void strike(World& world, Player& p, int skillId, Body* target, Player* rival, Tile at, int dir) {
    const auto* plain = gameconfig::skillVO[skillId];
    const auto refuse = [&](int code) {
        p.send(m_fight_attack_toc{.err_code = code, .src_id = p.id, .skill_id = skillId});
    };
    const double time = now();
    auto& fight = p.account->role.fight;
    const bool isOwn = plain && (plain->nuqi ? Rage::knows(p, skillId) : skillId / 100 % 10 == p.category);
    if (!isOwn) return refuse(1301);
    if (time < p.cooling[skillId]) return refuse(1302);
    if (fight.mp < plain->cut_mp || fight.nuqi < plain->nuqi) return refuse(1303);
    if (target && distance(p.tile, target->tile) > plain->distance + 3) return refuse(1304);
    if (const int why = rival ? Rivals::refusal(world, p, *rival) : 0) return refuse(why);
    if (Rivals::isHindered(p, skillId)) return refuse(1300);  // it isn't used up
    const int sooner = Talents::hurries(p, skillId);
    p.cooling[skillId] =
        time + std::max<int>(plain->cd_time - sooner, 600) / 1000.0 - 0.25;  // the line is not always even
    if (const int64_t millis = unixTime() * 1000; sooner)
        p.send(m_skill_use_time_toc{.server_time = millis, .skill_time = {{skillId, millis - sooner}}});
    p.foughtAt = time;
    p.path.clear();
    p.dir = dir & 7;
    fight.mp -= plain->cut_mp;
    const skillVORow* skill = &deepen(world, p, *plain);
    if (skill->nuqi) Rage::change(p, -skill->nuqi);
    if (skill->effect_type == kRushes && target) {
        // ends before the enemy's feet
        const auto way = pathOf(p.map->way.findPath(p.tile.x, p.tile.y, target->tile.x, target->tile.y));
        if (way.size() > 1) p.tile = way[1];
    }

    m_fight_attack_toc reply{
        .src_id = p.id, .skill_id = skill->sid, .tx = int16_t(p.tile.x), .ty = int16_t(p.tile.y), .dir = int8_t(p.dir)};
    std::vector<int64_t> fallen;
    constexpr int kOfRing = 10;
    const int twice = Rings::isWorn(p, Rings::Twice) ? kOfRing : 0;
    const int critically = 10 + twice + Talents::of(p, "神凝") + Talents::of(p, "强袭") + fight.crit / kPercent,
              pierces = Talents::pierces(p, skillId) + (Rings::isWorn(p, Rings::Piercing) ? kOfRing : 0);
    const int area = skill->target_effect_area / 2, ofRage = skill->nuqi ? Artifacts::of(p, Artifacts::OfRage) : 0,
              opens = Artifacts::of(p, Artifacts::Pierces), amplified = fight.amplify + gearFor(p, skillId);
    const auto swing = [&] { return world.random(1, 100) <= fight.luck / kPercent ? 112 : world.random(90, 112); };
    const auto deepBlow = [&] { return world.random(1, hammerTimes(p)); };
    const Tile middle = target ? target->tile : at;
    for (Beast& b : p.map->beasts) {
        const bool hit = &b == target || (area > 0 && distance(b.tile, middle) <= area);
        const bool isOurs = b.banner.camp && b.banner.camp == Fighters::campOf(p);
        if (!hit || isOurs || b.isDead() || b.isThing() || b.row->type == kCompanion) continue;
        match(world, p, b);
        const int level = std::max(1, p.level);
        const bool critical = world.random(1, 100) <= critically,
                   miss = world.random(1, 100) <= std::clamp(b.row->level - level, 2, 30) - fight.hit / kPercent;
        int64_t damage = attackOf(world, p) * std::max<int>(skill->atk_rate, 50) / 100 * swing() / 100 -
                         std::max<int64_t>(0, b.row->defense - opens) * (100 - pierces) / 200;
        damage = damage * (100 + ofRage + Talents::harm(world, p, skillId, &b, nullptr)) / 100 * (kWhole + amplified) /
                 kWhole;
        const int deep = critical ? deepBlow() : 0;
        damage = miss ? 0 : std::max<int64_t>(damage, 1) * (critical ? 2 : 1) + int64_t(fight.crit_damage) * deep;
        if (time < b.gaspsUntil) damage = damage * 3 / 2;
        b.hp = std::max<int64_t>(0, b.hp - damage);
        b.strikers.insert(p.id);
        rally(p, b);
        b.angryAt = p.id;
        b.nextThought = std::min(b.nextThought, time + 0.3);
        reply.hits.push_back({.is_monster = true,
                              .id = b.id,
                              .damage = int32_t(damage),
                              .kind = int8_t(miss),
                              .multiple = int8_t(critical && !miss ? std::max(2, deep) : 1),
                              .hp = b.hp});
        if (b.isDead()) fallen.push_back(b.id);
    }
    int64_t deepest = 0;
    for (const p_hit& hit : reply.hits) deepest = std::max<int64_t>(deepest, hit.damage);
    if (deepest) measure(p, deepest);
    std::vector<Player*> rivals;
    if (rival) rivals.push_back(rival);
    if (area > 0 && Fighters::campOf(p))  // elsewhere nobody strikes who happens to stand there
        for (Player* other : p.map->players)
            if (other != rival && distance(other->tile, middle) <= area && !Rivals::refusal(world, p, *other))
                rivals.push_back(other);
    for (Player* other : rivals) {
        const int percent = 100 + ofRage + Talents::harm(world, p, skillId, nullptr, other) -
                            Talents::spares(*other, &p, skillId) + Rivals::awe(p, *other) - Rivals::awe(*other, p);
        int damage = int(attackAgainst(world, p, *other)) * std::max<int>(skill->atk_rate, 50) / 100 -
                     int(armourAgainst(p, *other) * (100 - pierces) / 200) +
                     int(p.buffed([](const buffVORow& b) { return b.buff_type == kUnion ? valueOf(b) : 0; }));
        const p_role_fight& his = fightOf(*other);
        const int times = 1 + (world.random(1, 100) <= twice + std::max(0, fight.crit - his.tough) / kPercent);
        const int less = his.immune + gearAgainst(*other, skillId);
        const int64_t share = kWhole + std::max(amplified - less, -kMostSpared);
        damage = int(std::max<int64_t>(1, int64_t(damage) * times * percent / 100 * share / kWhole));
        const int deep = times > 1 ? deepBlow() : 0;
        damage += fight.crit_damage * deep;
        damage = int(Rivals::behindShield(*other, damage, &p));
        const bool misses = world.random(1, 100) <= escapes(*other, fight.hit);
        if (misses) damage = 0;
        reply.hits.push_back({.id = other->id,
                              .damage = damage,
                              .kind = int8_t(misses),
                              .multiple = int8_t(misses ? 1 : std::max(times, deep)),
                              .hp = std::max<int64_t>(0, other->hp - damage)});
    }
    p.map->tell(reply);
    const Map* here = p.map;
    for (const p_hit& hit : reply.hits) {
        Player* struck = hit.is_monster || !hit.damage || p.map != here ? nullptr : p.map->player(hit.id);
        if (!struck) continue;
        constexpr double kFelt = 5;
        wounds[struck->id] = {p.id, now() + kFelt};
        Artifacts::spoil(world, p, *struck);
        Rivals::wound(world, p, *struck, hit.damage);
        Rivals::hinder(world, p, *struck);
        if (const int part = struck->isDead() || p.map != here ? 0 : Talents::returns(*struck)) {
            const int back = std::max(1, hit.damage * part / 100);
            p.map->tell(m_fight_attack_toc{
                .src_id = struck->id,
                .dir = int8_t(struck->dir),
                .hits = {{.id = p.id, .damage = back, .multiple = 1, .hp = std::max<int64_t>(0, p.hp - back)}}});
            if (Fighters::campOf(p)) Rivals::wound(world, *struck, p, back);
            else world.hurt(p, back, struck->name);  // his own blow: nobody is a murderer for it
        }
    }
    if (p.map != here) return;  // that has ended his contest
    if (!reply.hits.empty())
        for (const auto& told : world.onBlow) told(p, true);
    leaveBuffs(world, p, *skill, reply.hits);
    if (plain->cut_mp > 0) p.tellFight();
    for (const int64_t id : fallen)
        if (Beast* b = p.map->beast(id)) kill(world, p, *p.map, *b);
}

void World::wound(Player& p, Beast& b, int64_t damage, m_fight_attack_toc blow) {
    if (blow.src_monster && p.account) match(*this, p, b), measure(p, damage);  // his companion's
    b.hp = std::max<int64_t>(0, b.hp - damage);
    b.strikers.insert(blow.src_monster || !blow.src_id ? p.id : blow.src_id);
    rally(p, b);
    blow.hits = {{.is_monster = true, .id = b.id, .damage = int32_t(damage), .multiple = 1, .hp = b.hp}};
    p.map->tell(blow);
    if (b.isDead()) kill(*this, p, *p.map, b);
}

int64_t Rivals::behindShield(Player& p, int64_t damage, const Player* striker) {
    constexpr int kMage = 2;
    int64_t shield = p.buffed([](const buffVORow& b) { return b.buff_type == kShield ? valueOf(b) : 0; });
    shield = withGear(shield, p.category == kMage ? kSilverShield : kBloodShield, p, striker);
    if (shield) shield += kPercent * (Talents::of(p, "聚魂") + Talents::of(p, "天佑"));
    const int ofPuppet = hasPuppet(p) ? Talents::of(p, "同心") : 0, ofRing = Rings::isWorn(p, Rings::Dragon) ? 10 : 0;
    const int64_t through = damage * (100 - ofPuppet) / 100 * (100 - ofRing) / 100;
    return std::min(damage, std::max<int64_t>(1, through * (kWhole - std::min<int64_t>(shield, kMostSpared)) / kWhole));
}

int64_t Player::bears(int64_t blow) {
    const int64_t drunk = buffed([](const buffVORow& b) { return b.duration ? b.fangyu : 0; });
    const int64_t least = blow / 5;  // no armour stops all of it
    const int64_t armour = (defence + drunk + Artifacts::of(*this, Artifacts::BlocksBlows)) * withPuppet(*this) / 100;
    const int64_t through = std::max(least, blow - armour / 2);
    const int immune = std::min<int>(fightOf(*this).immune, kMostSpared);
    return std::max<int64_t>(1, Rivals::behindShield(*this, through * (kWhole - immune) / kWhole));
}

/// Where he is in danger his rings come to his help: he rises on the spot, is shielded, or leaps away from his foes.
static void rescue(World& world, Player& p) {
    constexpr int kGuard = 6011, kFar = 6;
    const auto tell = [&p](const char* what) { p.send(m_common_error_toc{.error_str = what}); };
    constexpr int kTrialOfRealm = 6;  // where nobody may rise again
    const auto* rules = gameconfig::mapServerVO[p.map->id];
    if (p.isDead() && (!rules || rules->is_copy != kTrialOfRealm) && Rings::works(p, Rings::Rebirth)) {
        p.hp = p.maxHp * 3 / 10;
        p.map->tell(m_role2_relive_toc{.map_role = {p.id, p.hp}}, &p);  // who saw him fall
        tell("重生戒指发动，您原地复活了！");
    }
    if (p.isDead()) return;
    if (const auto* guard = gameconfig::buffVO[kGuard]; p.hp * 3 < p.maxHp && Rings::works(p, Rings::Shield))
        p.addBuff(*guard, guard->duration), tell("守护戒指发动，您获得了护盾！");
    if (p.hp * 5 >= p.maxHp || !Rings::works(p, Rings::Leap)) return;
    const Tile away{p.tile.x + (world.random(0, 1) ? kFar : -kFar), p.tile.y + (world.random(0, 1) ? kFar : -kFar)};
    p.path.clear();
    p.tile = p.map->way.getValidNodeByPos(away.x, away.y, kFar).value_or(p.tile);
    p.map->tell(m_map_pos_toc{.id = p.id, .pos = p.seen().pos});
    tell("瞬移戒指发动，您脱离了险境！");
}

/// What skills left, once a second: he recovers, and whom he sickened suffers.
static void goOn(World& world, Player& p) {
    const auto wound = wounds.find(p.id);
    const bool isFelt = wound != wounds.end() && wound->second.second > now();
    const Player* foe = isFelt ? world.player(wound->second.first) : nullptr;
    const int64_t heals =
        withGear(p.buffed([](const buffVORow& b) { return b.buff_type == kRecovery && b.arith_type ? valueOf(b) : 0; }),
                 kHealing, p, foe);
    if (heals && p.hp < p.maxHp) {
        const int64_t percent = 100 + Talents::of(p, "圣灵");
        p.hp = std::min(p.maxHp, p.hp + p.maxHp * heals * percent / 1000000);
        p.tellFight();
    }
    std::vector<int64_t> suffer;  // who falls may bring others
    for (const Beast& b : p.map->beasts)
        if (b.sickenedBy == p.id && !b.isDead() && b.sickUntil > now()) suffer.push_back(b.id);
    for (const int64_t id : suffer)
        if (Beast* b = p.map->beast(id)) world.wound(p, *b, b->sickness, {.src_id = p.id, .dir = int8_t(p.dir)});
    const Map* here = p.map;
    for (Player* rival : std::vector(p.map->players)) {
        if (!burns(*rival) || sick[rival->id].by != p.id || Rivals::refusal(world, p, *rival)) continue;
        const int harm = int(std::max<int64_t>(1, sick[rival->id].harm));
        p.map->tell(m_fight_attack_toc{
            .src_id = p.id,
            .dir = int8_t(p.dir),
            .hits = {{.id = rival->id, .damage = harm, .multiple = 1, .hp = std::max<int64_t>(0, rival->hp - harm)}}});
        Rivals::wound(world, p, *rival, harm);
        if (p.map != here) return;
    }
}

static void revive(World& world, Player& p, bool onTheSpot) {
    if (const auto* post = Fighters::of(p)) {  // his contest says when
        if (post->rises) Fighters::rise(p);
        return;
    }
    p.hp = onTheSpot ? p.maxHp : p.maxHp / 2;
    p.account->role.fight.mp = p.account->role.fight.max_mp;
    m_role2_relive_toc reply{.return_self = true, .map_role = {p.id, p.hp}};
    p.send(reply);
    reply.return_self = false;
    p.map->tell(reply, &p);
    p.tellFight();
    p.enteredAt = now();  // they leave him alone until he moves or strikes
    p.nextStep = 0;
    if (onTheSpot) return;
    const auto* row = gameconfig::mapClientVO[p.map->id];
    if (row && row->reLiveMapId == p.map->id) {
        p.tile = {row->reLiveMapX, row->reLiveMapY};  // his team fights on, as does his guild
        return p.map->tell(m_map_pos_toc{.id = p.id, .pos = p.seen().pos});
    }
    if (Instance* instance = Instance::of(world, p)) return instance->leave(p);
    if (row && row->reLiveMapId) world.moveTo(p, row->reLiveMapId, {row->reLiveMapX, row->reLiveMapY});
}

void World::hurt(Player& p, int64_t damage, const std::string& byWhom) {
    if (p.isDead()) return;
    p.foughtAt = now();
    const bool isSpared = damage >= p.hp && p.hp > 1 && random(1, 100) <= Talents::of(p, "神眷");
    p.hp = isSpared ? 1 : std::max<int64_t>(0, p.hp - damage);
    rescue(*this, p);
    p.tellFight();
    if (p.account)
        for (const auto& told : onBlow) told(p, false);
    if (!p.isDead()) return;
    p.path.clear();
    sick.erase(p.id);
    p.send(m_role2_dead_toc{
        .killer = byWhom, .relive_type = Fighters::of(p) ? kNoChoice : 1, .free_times = freeRevivals(p)});
    if (const auto* post = Fighters::of(p); post && post->rises)
        p.send(m_common_error_toc{.error_str = std::to_string(post->rises) + "秒后在营地复活"});
    p.map->tell(m_role2_dead_other_toc{.roleid = p.id}, &p);
}

FAMILY(fight) {
    requests.on<m_fight_attack_tos>([&world](Player& p, const m_fight_attack_tos& m) {
        if (!p.map || !p.isThere || p.isDead()) return;
        // shields and the like are cast on oneself
        Player* rival = m.is_monster || m.target_id == p.id ? nullptr : p.map->player(m.target_id);
        Body* target = m.is_monster ? static_cast<Body*>(p.map->beast(m.target_id)) : rival;
        strike(world, p, m.skill_id, target, rival, {m.tx, m.ty}, m.dir);
    });
    requests.on<m_role2_relive_tos>([&world](Player& p, const m_role2_relive_tos& m) {
        if (!p.isDead()) return;
        if (m.type == 1 && freeRevivals(p) == 0)
            if (const int missing = world.pay(p, Money::AnyGold, 100))
                return p.send(m_role2_relive_toc{.err_code = missing, .return_self = true});
        if (m.type == 1) ++revivals(p);
        revive(world, p, m.type == 1);
    });
    // where nothing is offered to them, the dead are taken home
    Event::everySecond().push_back([](World& w) {
        for (size_t i = 0; i < w.players.size(); ++i) {
            Player& p = *w.players[i];
            const auto* rules = p.map ? gameconfig::mapServerVO[p.map->id] : nullptr;
            if (p.session && p.map && !p.isDead() && p.isThere) goOn(w, p);
            if (p.session && p.isDead() && !Fighters::of(p) && rules && !rules->relive_in_situ &&
                now() - p.foughtAt > 5)
                revive(w, p, false);
        }
    });
}

COMMAND(die) { world.hurt(p, p.hp, "自己"); }
