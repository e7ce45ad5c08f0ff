#include "practice/Fighters.h"

#include <algorithm>

#include "gameconfig/skillVO.h"
#include "practice/Events.h"
#include "practice/Growth.h"
#include "practice/Guilds.h"
#include "practice/Rivals.h"
#include "practice/Talents.h"
#include "proto/role.h"

namespace {

constexpr int kBlows = 10;  // a hero bears so many of his equal's
constexpr int kCampMode = 5;
struct Fighter : Fighters::Post {
    int formerMode = 0;  // whom a hero fought before
    int64_t power = 0;   // of a stranger
    bool isGone = false;
};
std::map<int64_t, Fighter>& fighters() {
    static std::map<int64_t, Fighter> all;
    return all;
}
Fighter* fighterOf(const Player& p) {
    const auto it = fighters().find(p.id);
    return it == fighters().end() ? nullptr : &it->second;
}

void setMode(Player& hero, int mode) {
    hero.account->role.base.pk_mode = mode;
    hero.send(m_role2_pkmodemodify_toc{.succ = true, .pk_mode = mode});
}

/// The strongest that has cooled down.
const skillVORow* skillOf(const Player& p) {
    const skillVORow* best = nullptr;
    for (const auto& skill : gameconfig::skillVO.rows()) {
        const auto it = p.cooling.find(skill.sid);
        const bool isReady = it == p.cooling.end() || it->second <= now();
        if (skill.sid / 100 == p.category && skill.effect_type == 1 && isReady &&
            (!best || skill.atk_rate > best->atk_rate))
            best = &skill;
    }
    return best;
}

void strike(World& world, Player& p, Player& foe, const skillVORow& skill) {
    const Fighter *own = fighterOf(p), *other = fighterOf(foe);
    const int64_t share = own->strength * 100 / std::max(1, foe.account ? 100 : other->strength);
    const int spared = std::min(80, Talents::spares(foe, &p, skill.sid) + gearAgainst(foe, skill.sid) / 100);
    const int64_t blow =
        foe.maxHp * share / 100 * skill.atk_rate / 100 / kBlows * world.random(80, 120) / 100 * (100 - spared) / 100;
    const int damage = std::max(1, int(Rivals::behindShield(foe, blow)));
    p.cooling[skill.sid] = now() + std::max(1000, int(skill.cd_time)) / 1000.0;
    p.dir = directionTo(p.tile, foe.tile);
    p.foughtAt = now();
    p.map->tell(m_fight_attack_toc{
        .src_id = p.id,
        .skill_id = skill.sid,
        .tx = int16_t(p.tile.x),
        .ty = int16_t(p.tile.y),
        .dir = int8_t(p.dir),
        .hits = {{.id = foe.id, .damage = damage, .multiple = 1, .hp = std::max<int64_t>(0, foe.hp - damage)}}});
    if (foe.account) world.hurt(foe, damage, p.name);
    else if ((foe.hp = std::max<int64_t>(0, foe.hp - damage)); foe.isDead())
        p.map->tell(m_role2_dead_other_toc{.roleid = foe.id});
    foe.foughtAt = now();
    if (foe.isDead()) Fighters::fell(foe, &p);
}

double fight(World& world, Player& p) {
    const Fighter* own = fighterOf(p);
    if (!own || own->isGone || p.isDead()) return 1;
    if (const double busy = own->duty ? own->duty(p) : 0) return busy;
    Player* foe = nullptr;
    for (Player* other : p.map->players)
        if (const int camp = Fighters::campOf(*other);
            camp && camp != own->camp && !other->isDead() && (other->isThere || !other->session) &&
            (!foe || distance(other->tile, p.tile) < distance(foe->tile, p.tile)))
            foe = other;
    const skillVORow* skill = skillOf(p);
    if (!foe || !skill) return 0.5;
    if (distance(foe->tile, p.tile) <= std::max<int>(1, skill->distance)) return strike(world, p, *foe, *skill), 1;
    Fighters::walk(p, foe->tile, 3);
    return 0.1;
}

void everySecond(World& world) {
    for (size_t i = 0; i < world.players.size(); ++i) {
        Player& p = *world.players[i];
        const Fighter* f = fighterOf(p);
        if (f && !f->isGone && f->rises && p.isDead() && now() - p.foughtAt >= f->rises) Fighters::rise(p);
    }
    std::erase_if(world.players, [](auto& p) {
        const Fighter* f = fighterOf(*p);
        if (!f || !f->isGone) return false;
        if (p->map) std::erase(p->map->players, p.get());  // somebody took him along meanwhile
        fighters().erase(p->id);
        return true;
    });
}

}  // namespace

void Fighters::enlist(Player& hero, const Post& post) {
    const Fighter* former = fighterOf(hero);
    const int mode = former ? former->formerMode : hero.account->role.base.pk_mode;
    fighters()[hero.id] = {post, mode};
    setMode(hero, kCampMode);
    hero.map->tell(m_map_sight_toc{.roles = {hero.seen()}});
    if (hero.isDead()) rise(hero);
}

Player& Fighters::call(World& world, Map& map, const Post& post, const Player& measure) {
    static constexpr const char *kFirst[] = {"凌", "萧", "叶", "楚", "沈", "慕容", "上官", "独孤"},
                                *kLast[] = {"无涯", "残雪", "惊鸿", "长歌", "孤烟", "断水", "听潮", "望舒", "破军"};
    static int count = 0;
    const int i = count++;
    auto made = std::make_unique<Player>();
    Player& p = *made;
    p.id = world.newId();
    p.name = !post.name.empty() ? post.name
                                : std::string(kFirst[i % int(std::size(kFirst))]) + kLast[i % int(std::size(kLast))];
    p.category = post.category ? post.category : i % 3 + 1;
    p.sex = p.category == 1 ? 1 : 2;
    p.level = std::max(1, measure.level + world.random(-2, 2));
    const int step = std::clamp(p.level / 10 + 1, 1, 9);
    p.skin.clothes = 1020000 + p.category * 1000 + step;
    p.skin.weapon = 1010000 + p.category * 1000 + step;
    p.hp = p.maxHp = std::max<int64_t>(1, int64_t(measure.attack) * kBlows * post.strength / 100);
    p.attack = measure.attack * post.strength / 100;
    if (post.guild) p.familyId = post.guild->id, p.familyName = post.guild->name;
    p.nextThought = now() + world.random(5, 15) / 10.0;
    p.work = [&world, &p] { return fight(world, p); };
    fighters()[p.id] = {post, 0, powerOf(measure) * post.strength / 100};
    world.players.push_back(std::move(made));
    world.enter(p, map, post.home);
    return p;
}

void Fighters::deal(Player& p, int camp, Tile home) {
    Fighter* f = fighterOf(p);
    if (!f || f->isGone) return;
    f->camp = camp, f->home = home;
    p.map->tell(m_map_sight_toc{.roles = {p.seen()}});
}

void Fighters::dismiss(Player& p) {
    Fighter* f = fighterOf(p);
    if (!f || p.session || f->isGone) return;
    f->isGone = true;
    std::erase(p.map->players, &p);
    p.map->tell(m_map_quit_toc{.roles = {p.id}});
    p.map = nullptr;
}
void Fighters::dismissAll(Map& map) {
    for (Player* p : std::vector(map.players)) dismiss(*p);
}

const Fighters::Post* Fighters::of(const Player& p) { return fighterOf(p); }
int Fighters::campOf(const Player& p) {
    const Fighter* f = fighterOf(p);
    return f ? f->camp : 0;
}
int64_t Fighters::powerOf(const Player& p) {
    const Fighter* f = fighterOf(p);
    return p.account ? p.account->role.fight.combat_power : f ? f->power : 0;
}
std::vector<Player*> Fighters::standing(const Map& map, int camp) {
    std::vector<Player*> all;
    std::ranges::copy_if(map.players, std::back_inserter(all),
                         [&](const Player* p) { return campOf(*p) == camp && !p->isDead(); });
    return all;
}

void Fighters::walk(Player& p, Tile to, size_t steps) {
    to = p.map->way.getValidNodeByPos(to.x, to.y, 8).value_or(to);
    p.path = pathOf(p.map->way.findPath(p.tile.x, p.tile.y, to.x, to.y));
    if (!p.path.empty() && p.path.front().x == to.x && p.path.front().y == to.y && p.path.size() > 1)
        p.path.erase(p.path.begin());  // before his feet
    if (p.path.size() > steps) p.path.erase(p.path.begin(), p.path.end() - long(steps));
    p.nextStep = now();
    if (!p.path.empty())
        p.map->tell(
            m_move_walk_path_toc{.id = p.id, .tx = int16_t(p.tile.x), .ty = int16_t(p.tile.y), .path = p.pathBytes()});
}

double Fighters::assail(Player& p, Beast& at, int64_t damage, int64_t spares) {
    constexpr int kReach = 5;
    if (distance(at.tile, p.tile) > kReach) return walk(p, at.tile), 0.6;
    damage = std::min(damage, at.hp - spares);
    if (damage <= 0) return 1;
    at.hp -= damage;
    p.dir = directionTo(p.tile, at.tile);
    p.map->tell(m_fight_attack_toc{
        .src_id = p.id,
        .skill_id = p.category * 100 + 1,
        .tx = int16_t(p.tile.x),
        .ty = int16_t(p.tile.y),
        .dir = int8_t(p.dir),
        .hits = {{.is_monster = true, .id = at.id, .damage = int32_t(damage), .multiple = 1, .hp = at.hp}}});
    if (at.isDead()) p.map->tell(m_map_quit_toc{.monsters = {at.id}});
    return 1;
}

bool Fighters::rise(Player& p) {
    const Fighter* f = fighterOf(p);
    if (!f) return false;
    p.hp = p.maxHp;
    p.path.clear();
    p.tile = p.map->way.getValidNodeByPos(f->home.x, f->home.y, 8).value_or(f->home);
    m_role2_relive_toc risen{.return_self = true, .map_role = {p.id, p.hp}};
    p.send(risen);
    risen.return_self = false;
    p.map->tell(risen, &p);
    p.map->tell(m_map_pos_toc{.id = p.id, .pos = p.seen().pos});
    if (p.account) p.account->role.fight.mp = p.account->role.fight.max_mp;
    p.tellFight();
    p.enteredAt = now(), p.nextStep = 0;
    return true;
}

std::vector<std::function<void(Player&, Player*)>>& Fighters::onFall() {
    static std::vector<std::function<void(Player&, Player*)>> all;
    return all;
}
void Fighters::fell(Player& fallen, Player* by) {
    if (campOf(fallen))
        for (auto& told : onFall()) told(fallen, by);
}

std::vector<int>& contests() {
    static std::vector<int> all;
    return all;
}

FAMILY(fighters) {
    fighters().clear();  // those of a world that is gone
    Event::everySecond().push_back(everySecond);
    world.onLeaveMap.push_back([](Player& p, Map&) {
        const Fighter* f = p.account ? fighterOf(p) : nullptr;
        if (!f) return;
        setMode(p, f->formerMode);
        fighters().erase(p.id);
    });
}

COMMAND(foes) {  // foes 3 80: so many strangers of another camp, with 80 hundredths of his strength
    if (!Fighters::campOf(p)) Fighters::enlist(p, {.camp = 1, .home = p.tile});
    for (int64_t i = words.number(0, 1); i > 0; --i)
        Fighters::call(world, *p.map,
                       {.camp = 2, .home = {p.tile.x + 4, p.tile.y}, .strength = int(words.number(1, 60))}, p);
}
