// The altar: guards shoot at waves that march past them from the east to the west; what they fell is paid afterwards.
#include <algorithm>
#include <cmath>

#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterWave.h"
#include "gameconfig/tdFb.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Feasts.h"
#include "practice/Instance.h"
#include "practice/Quests.h"
#include "proto/dungeon.h"
#include "proto/td.h"

namespace {

// Runs a defence dungeon for one player: foes walk in waves to an exit while guards he has planted
// shoot them. enter() opens the instance and a Run, the start request calls the first wave, and
// everySecond() then drives shooting, escapes and further waves. What the guards earn gathers in
// the Run and passes to the kept Store through bank() or settle(), from where claim() pays it out,
// multiplied if he pays. An open Run thus decides what is allowed: it is needed for planting and
// starting, and it bars claiming.
constexpr int kAltar = 52102, kWaves = 6, kRange = 9, kReach = 2, kMostRebirths = 9;
// kNever is a time too far off to come; as nextThought it stops a beast from acting by itself.
constexpr double kWaveTime = 20, kNever = 1e18;
constexpr Tile kExit{6, 21};
constexpr Tile kPlaces[] = {{12, 16}, {17, 16}, {20, 16}, {24, 17}, {26, 20},
                            {26, 24}, {23, 28}, {20, 29}, {17, 28}, {12, 29}};

struct Store {
    int64_t exp = 0;  // not yet claimed
    int visits = 0;
};
const Kept<Store> stores{"altar"};

// `wave` is 0 until the player gives the start. `got` is what has been earned but not yet moved to
// the Store, `lost` the worth of those who escaped.
struct Run {
    int grade = 0, wave = 0, escaped = 0;
    int64_t got = 0, lost = 0;
    double nextWave = 0;
    std::vector<int> fallen;  // to his guards, in this second
};
// An entry lives from enter() to settle(). References into the map stay good while others are
// added, but end when settle() erases their entry.
std::map<int64_t, Run>& runs() {  // by player
    static std::map<int64_t, Run> all;
    return all;
}

void tell(Player& p) {
    const auto it = runs().find(p.id);
    // Without a run, zeros are shown beside the stored experience, so this can be called outside
    // the altar too.
    const Run run = it == runs().end() ? Run{} : it->second;
    p.send(m_td_info_toc{kAltar, stores(p).exp + run.got, run.lost, run.escaped, run.wave});
}

const tdFbRow& rule() { return *gameconfig::tdFb[kAltar]; }
bool isGuard(const Beast& b) { return b.row->typeid_ == rule().help_npc1 || b.row->typeid_ == rule().help_npc2; }
bool isFoe(const Beast& b) { return !b.isDead() && !isGuard(b); }

/// It minds nobody on its way, until somebody strikes it.
void march(Map& map, Beast& foe) {
    foe.nextThought = kNever;
    foe.path = pathOf(map.way.findPath(foe.tile.x, foe.tile.y, kExit.x, kExit.y));
    // A step time long past is moved up to now, so the foe doesn't make up for the time it stood
    // still; a later one is kept.
    foe.nextStep = std::max(foe.nextStep, now());
    map.tell(m_move_walk_path_toc{.is_monster = true,
                                  .id = foe.id,
                                  .tx = int16_t(foe.tile.x),
                                  .ty = int16_t(foe.tile.y),
                                  .path = foe.pathBytes()});
}

void nextWave(World& world, Map& map, Run& run) {
    ++run.wave;
    run.nextWave = now() + kWaveTime;
    // Rows are chosen by the rebirths fixed at entry and by the wave, and list their monsters in
    // threes: type, x, y. An incomplete triple at the end is skipped.
    for (const auto& row : gameconfig::monsterWave.rows())
        if (row.mapid == kAltar && row.grade == run.grade && row.wave_num == run.wave)
            for (size_t i = 0; i + 2 < row.monsters.size(); i += 3)
                if (Beast* foe = world.place(map, row.monsters[i], {row.monsters[i + 1], row.monsters[i + 2]}))
                    march(map, *foe);
}

void shoot(World& world, Map& map, Beast& guard, Run& run) {
    Beast* foe = nullptr;
    // Looks for the nearest living foe within range; at equal distance the one earlier in the list
    // stays the target.
    for (Beast& b : map.beasts)
        if (isFoe(b) && distance(b.tile, guard.tile) <= kRange &&
            (!foe || distance(b.tile, guard.tile) < distance(foe->tile, guard.tile)))
            foe = &b;
    if (!foe) return;
    constexpr double kGrows = 1.62;  // with each rebirth, as the waves do
    // With 2 rebirths the first guard has 2 * 1.62 * 1.62 = 5.2488, so a roll of 100 does 524
    // damage. The second guard does twice that, 1049.
    const double force = (guard.row->typeid_ == rule().help_npc2 ? 4 : 2) * std::pow(kGrows, run.grade);
    const auto damage = int64_t(world.random(guard.row->minAttack, guard.row->maxAttack) * force);
    foe->hp = std::max<int64_t>(0, foe->hp - damage);
    guard.dir = foe->tile.x > guard.tile.x ? 2 : 6;
    map.tell(m_fight_attack_toc{
        .src_monster = true,
        .src_id = guard.id,
        .tx = int16_t(guard.tile.x),
        .ty = int16_t(guard.tile.y),
        .dir = int8_t(guard.dir),
        .hits = {{.is_monster = true, .id = foe->id, .damage = int32_t(damage), .multiple = 1, .hp = foe->hp}}});
    // From here the foe is dead to isFoe(), so guards that shoot later in the same second pass it
    // over and it is paid once.
    if (!foe->isDead()) return;
    foe->path.clear();
    foe->backAt = now() + 3;
    run.got += foe->row->exp;
    // Quests are told after the loop over the beasts, not from within it; the list is emptied as
    // it is read.
    run.fallen.push_back(foe->row->typeid_);
}

void escape(Map& map, Beast& foe, Run& run) {
    // Without life it is no longer a foe: it can't be shot or escape again, and it doesn't hold up
    // the next wave.
    foe.hp = 0;
    foe.backAt = 0;
    ++run.escaped;
    run.lost += foe.row->exp;
    map.tell(m_map_quit_toc{.monsters = {foe.id}});
}

void everySecond(World& world, Instance& altar) {
    // The altar must have a player in it; the hook in FAMILY checks that before calling.
    Player& p = *altar.players().front();
    const auto it = runs().find(p.id);
    if (altar.isOver() || it == runs().end() || it->second.wave == 0) return;
    Run& run = it->second;
    Map& map = altar.map();
    for (Beast& b : map.beasts) {
        if (b.isDead()) continue;
        // Foes within 2 tiles of the exit are through. One that stands without a path and is angry
        // at nobody is sent on its way again.
        if (isGuard(b)) shoot(world, map, b, run);
        else if (distance(b.tile, kExit) <= 2) escape(map, b, run);
        else if (!b.angryAt && b.path.empty()) march(map, b);
    }
    // whom his guards fell, he has felled
    for (const int typeId : std::exchange(run.fallen, {})) Quests::felled(p, typeId);
    // Counted after the loop, so those felled or escaped in this second are already out.
    const bool isQuiet = std::none_of(map.beasts.begin(), map.beasts.end(), isFoe);
    // The next wave comes once the field is clear or after 20 seconds, so waves can overlap. After
    // the sixth no clock runs and the altar ends when no foe is left. `run` must not be used after
    // that, since the end settles and erases it.
    if (run.wave < kWaves && (isQuiet || now() >= run.nextWave)) nextWave(world, map, run);
    else if (isQuiet && run.wave == kWaves) return altar.end(true);
    tell(p);
}

/// Whose line is cut may come back to them; what they have earned is his already.
void bank(Player& p) {
    // The earnings are set to 0 as they are moved, so settle() won't pay them again: 500 banked
    // and 200 earned after the return make 700, not 1200.
    if (const auto it = runs().find(p.id); it != runs().end()) stores(p).exp += std::exchange(it->second.got, 0);
}
/// What the guards have earned waits for him.
void settle(Player& p) {
    // The end of the instance, leaving the map and entering elsewhere can all lead here. The first
    // call removes the run, and later ones do nothing.
    const auto it = runs().find(p.id);
    if (it == runs().end()) return;
    stores(p).exp += it->second.got;
    runs().erase(it);
    p.send(m_td_end_toc{.map_id = kAltar, .exp = stores(p).exp});
}

std::string enter(World& world, Player& p) {
    const auto& rules = *gameconfig::mapServerVO[kAltar];
    if (p.level < rules.enter_level) return "等级不足，需要达到" + std::to_string(rules.enter_level) + "级";
    // The last reward has to be claimed before a new run, so the Store doesn't pile up over
    // several visits.
    if (stores(p).exp > 0) return "你当前还有未领取的奖励，请先领取！";
    if (Dungeons::left(p, kAltar) <= 0) return "你今天不能再进入这个地图了";
    Instance::Plan plan{.name = "altar", .map = kAltar, .seconds = rules.countdown};
    plan.onEnd = [](Instance&, Player& hero, bool) { settle(hero); };
    plan.onArrive = [](Instance& altar, Player& hero) {
        hero.send(m_copy_enter_toc{.map_id = kAltar, .remain_time = altar.secondsLeft()});
        Dungeons::tellEnd(hero, altar.secondsLeft());
        hero.send(m_td_enter_toc{.first_enter = stores(hero).visits == 1});
        tell(hero);
    };
    // The visit is counted and the guards' items are given after the instance has opened; a
    // failure here costs no entry.
    if (!Instance::open(world, {&p}, plan)) return "现在不能进入副本";
    // Rebirths are held within 0 to 9; they choose the waves and the guards' force for the whole
    // run.
    runs()[p.id] = {.grade = std::clamp<int>(p.account->role.attr.grade, 0, kMostRebirths)};
    ++stores(p).visits;
    Dungeons::use(p, kAltar);
    world.give(p, rule().give_itemid, rule().give_num, true);
    world.give(p, rule().give_advance_itemid, rule().give_advance_num, true);
    return {};
}

std::string plant(World& world, Player& p, int guard) {
    if (!runs().contains(p.id) || p.map->id != kAltar) return "这里不能放置守卫";
    const auto stands = [&](Tile at) {
        return std::any_of(p.map->beasts.begin(), p.map->beasts.end(),
                           [&](auto& b) { return isGuard(b) && distance(b.tile, at) == 0; });
    };
    const Tile* place = nullptr;
    // Takes the nearest free place within 2 tiles of the player. A place counts as taken when a
    // guard stands on that very tile.
    for (const Tile& at : kPlaces)
        if (distance(at, p.tile) <= kReach && !stands(at) &&
            (!place || distance(at, p.tile) < distance(*place, p.tile)))
            place = &at;
    if (!place) return "请移动到守卫位置再放置";
    // The type comes from the client. One that is neither guard maps to item 0 and is refused, so
    // nothing else can be placed.
    const int item = guard == rule().help_npc1 ? rule().itemid1 : guard == rule().help_npc2 ? rule().itemid2 : 0;
    if (!item || !world.takeItems(p, item, 1)) return "守卫符不足";
    // The guard doesn't think for itself; shoot() fires for it once a second.
    if (Beast* b = world.place(*p.map, guard, *place)) b->nextThought = kNever;
    return {};
}

std::string claim(World& world, Player& p, int times) {
    int64_t& exp = stores(p).exp;
    if (exp <= 0 || runs().contains(p.id)) return "当前没有可领取的经验";
    constexpr int kEightfold = 8, kItsPrice = 500;
    const bool isHundred = bool(Calendar::now(world, "hundred"));
    // He may ask for the single reward or for the multiple that holds just now, which is 8 during
    // "hundred" and otherwise comes from Feasts.
    if (times != 1 && times != (isHundred ? kEightfold : Feasts::times(world))) return "无法领取多倍奖励";
    if (times > 1 && p.account->role.attr.super_vip_level <= 0) return "VIP1可领取多倍";
    const int price = isHundred ? kItsPrice : Feasts::isFivefold(world) ? rule().mult3 : rule().mult2;
    // A single claim is free. Payment stands after the other checks, so a refused claim costs
    // nothing.
    if (times > 1 && world.pay(p, Money::AnyGold, price)) return "元宝不足";
    // The Store is emptied as it is read, so a repeated request finds 0. With 3000 stored, the
    // eightfold claim pays 24000.
    const int64_t all = std::exchange(exp, 0) * times;
    world.gainExp(p, all);
    p.send(m_td_exp_toc{.map_id = kAltar, .exp = all});
    return {};
}

}  // namespace

FAMILY(altar) {
    Dungeons::enter(kAltar, kAltar, [&world](Player& p, int) { return enter(world, p); });
    // A sweep adds its experience to the Store without a run, to be claimed like the rest.
    Dungeons::sweeps(kAltar, [](Player& p) { stores(p).exp += rule().sweepExp; });
    Event::everySecond().push_back([](World& w) {
        for (auto& instance : w.instances)
            if (instance->plan().map == kAltar && !instance->players().empty()) everySecond(w, *instance);
    });
    world.onLeaveMap.push_back([&world](Player& p, Map& from) {
        // While the instance still awaits him, his run stays open and the earnings are banked;
        // otherwise the run is closed.
        if (from.id == kAltar) Instance::isAwaited(world, p) ? bank(p) : settle(p);
    });
    world.onEnter.push_back([](Player& p) {  // too late
        if (p.map->id != kAltar) settle(p);
    });
    requests.on<m_td_info_tos>([](Player& p, const m_td_info_tos&) { tell(p); });
    requests.on<m_td_start_tos>([&world](Player& p, const m_td_start_tos&) {
        // The start works once in a run: nextWave() raises the wave to 1, and a second request is
        // refused.
        const auto it = runs().find(p.id);
        if (it == runs().end() || it->second.wave > 0)
            return p.send(m_td_start_toc{.err_code = 1, .reason = "妖魔已经来袭"});
        nextWave(world, *p.map, it->second);
        p.send(m_td_start_toc{});
    });
    requests.on<m_td_plant_tos>([&world](Player& p, const m_td_plant_tos& m) {
        const std::string why = plant(world, p, m.type);
        p.send(m_td_plant_toc{.err_code = !why.empty(), .reason = why});
    });
    requests.on<m_td_exp_tos>([&world](Player& p, const m_td_exp_tos& m) {
        const std::string why = claim(world, p, m.mult);
        if (!why.empty()) p.send(m_td_exp_toc{.err_code = 1, .reason = why, .map_id = kAltar});
    });
}
