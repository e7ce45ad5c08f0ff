#include "practice/Instance.h"

#include <algorithm>

#include "gameconfig/mapClientVO.h"
#include "practice/Fighters.h"
#include "practice/Post.h"
#include "proto/system.h"

static const KeptToday<std::map<std::string, int>> entries{"entries"};

static bool mayEnter(Player& p, const Instance::Plan& plan) {
    return p.map && !p.map->isCopy && !p.isDead() &&
           (!p.account || plan.entriesADay <= 0 || Instance::entriesToday(p, plan.name) < plan.entriesADay);
}
static void countEntry(World& world, Player& p, const Instance::Plan& plan) {
    if (!p.account) return;
    ++entries(p)[plan.name];
    world.keep(p);  // that is where he comes back to
}

Instance* Instance::open(World& world, const std::vector<Player*>& team, Plan plan) {
    if (!std::ranges::all_of(team, [&](Player* p) { return mayEnter(*p, plan); })) return nullptr;
    if (team.empty() || !world.map(plan.map)) return nullptr;
    for (Player* p : team) countEntry(world, *p, plan);
    auto& instance = world.instances.emplace_back(new Instance(world, std::move(plan)));
    instance->start(team);
    return instance.get();
}

bool Instance::join(World& world, Player& p, const std::string& name, int least) {
    for (auto& place : world.instances) {
        const Plan& plan = place->plan_;
        if (plan.name != name || place->isOver() || place->secondsLeft() < least || !mayEnter(p, plan)) continue;
        countEntry(world, p, plan);
        return place->receive(p, plan.at), true;
    }
    return false;
}

Instance* Instance::of(World& world, const Player& p) {
    for (auto& instance : world.instances)
        if (instance->map_.get() == p.map) return instance.get();
    return nullptr;
}
bool Instance::takeBack(World& world, Player& p) {
    for (auto& instance : world.instances)
        if (const auto place = instance->awaited_.extract(p.id); place && instance->isOpen())
            return instance->receive(p, place.mapped()), true;
    return false;
}
bool Instance::isAwaited(World& world, const Player& p) {
    return std::ranges::any_of(world.instances, [&](auto& i) { return i->awaited_.contains(p.id) && i->isOpen(); });
}
void Instance::await(const Player& p) {
    if (plan_.onArrive && plan_.seconds && isOpen() && !p.isDead()) awaited_[p.id] = p.tile;
}
std::vector<int64_t> Instance::heroes() const {
    std::vector<int64_t> all;
    for (const Player* p : players())
        if (p->account) all.push_back(p->id);
    for (const auto& [id, at] : awaited_) all.push_back(id);
    return all;
}
std::optional<std::vector<Reward>> Instance::refund(Account& hero) const {
    if (plan_.refund) return plan_.refund(hero);
    if (plan_.entriesADay <= 0) return {};
    int& used = entries(hero)[plan_.name];
    used = std::max(0, used - 1);
    return std::vector<Reward>();
}
bool Instance::isOpen() const { return !isOver() || (won_ && plan_.leadsOn && secondsToStay() > 0); }
bool Instance::isDeserted() const { return map_->players.empty() && (awaited_.empty() || !isOpen()); }
int Instance::entriesToday(Player& p, const std::string& name) { return entries(p)[name]; }

/// Takes the team from wherever it is to the map of the plan.
bool Instance::start(const std::vector<Player*>& team) {
    auto map = world_.emptyMap(plan_.map);
    if (!map) return false;
    map->isCopy = true;
    const auto before = std::exchange(map_, std::move(map));
    began_ = now(), over_ = comesAt_ = 0, wave_ = 0, won_ = false;
    const auto* row = gameconfig::mapClientVO[plan_.map];
    if (plan_.at == Tile{} && row) plan_.at = {row->liveMapX, row->liveMapY};
    for (Player* p : team) receive(*p, plan_.at);
    return true;
}
void Instance::receive(Player& p, Tile at) {
    world_.moveTo(p, *map_, at);
    if (!plan_.onArrive || !p.account) return;
    p.whenThere([&world = world_, &p] {
        Instance* here = of(world, p);
        if (here && here->plan_.onArrive) here->plan_.onArrive(*here, p);
    });
}

void Instance::place(const std::vector<Spawn>& wave) {
    comesAt_ = 0;
    for (const Spawn& s : wave) {
        const Tile near{plan_.at.x + world_.random(-7, 7), plan_.at.y + world_.random(-7, 7)};
        world_.place(*map_, s.typeId, s.at == Tile{} ? near : s.at, s.hp);
    }
}

void Instance::nextWave() {
    if (comesAt_) return now() >= comesAt_ ? place(plan_.waves[size_t(wave_) - 1]) : void();
    if (wave_ >= int(plan_.waves.size())) return end(true);
    ++wave_;
    const bool isAnnounced = plan_.warning && wave_ > 1 && wave_ == int(plan_.waves.size());
    if (isAnnounced) comesAt_ = now() + plan_.warning;
    else place(plan_.waves[size_t(wave_) - 1]);
    if (plan_.onWave) plan_.onWave(*this, wave_);
}

int Instance::felled(int typeId) const {
    if (comesAt_ || wave_ == 0) return 0;
    const auto& wave = plan_.waves[size_t(wave_) - 1];
    const auto alive =
        std::ranges::count_if(map_->beasts, [=](const Beast& b) { return !b.isDead() && b.row->typeid_ == typeId; });
    return int(std::ranges::count(wave, typeId, &Spawn::typeId) - alive);
}

void Instance::end(bool won) {
    if (isOver()) return;
    over_ = now(), won_ = won;
    for (Player* p : std::vector(map_->players)) {
        if (p->account && won) world_.countKind(*p, "dungeon", map_->id);
        if (p->account && plan_.onEnd) plan_.onEnd(*this, *p, won);
    }
    if (!plan_.share || players().empty()) return;
    for (const auto& [id, at] : awaited_)
        if (const Account* hero = (plan_.hasWon ? plan_.hasWon(*this, id) : won) ? world_.accounts.ofRole(id) : nullptr)
            writeLetter(world_, hero->role.base.role_name, "副本奖励", "您离线期间，队友赢得了胜利，这是您应得的一份。",
                        plan_.share());
}

void Instance::leave(Player& p) {
    if (p.map != map_.get()) return;
    if (Fighters::of(p) && !p.account) return Fighters::dismiss(p);
    if (!p.account) return world_.enter(p, *world_.map(kCity), {95, 104});
    const p_role_pos& back = p.account->role.pos;
    world_.moveTo(p, back.map_id, {back.pos.tx, back.pos.ty});
}

int Instance::secondsLeft() const { return plan_.seconds ? std::max(0, plan_.seconds - secondsUsed()) : 0; }
int Instance::secondsToStay() const { return std::max(0, plan_.stay - int(now() - over_)); }
int Instance::secondsUsed() const { return int((isOver() ? over_ : now()) - began_); }

void Instance::step() {
    if (next_) {
        plan_ = std::move(*next_);
        next_.reset();
        if (!start(std::vector(map_->players))) end(false);
    }
    if (awaited_.empty() && std::none_of(players().begin(), players().end(), [](auto* p) { return p->account; }))
        for (Player* p : std::vector(map_->players)) leave(*p);  // nobody stays for himself
    const bool isEmpty = std::all_of(map_->beasts.begin(), map_->beasts.end(), [](auto& b) { return b.isDead(); });
    const bool isAwaited = std::any_of(players().begin(), players().end(), [](auto* p) { return p->isThere; });
    if (!isOver() && plan_.seconds && secondsLeft() == 0) end(false);
    else if (!isOver() && isEmpty && isAwaited && !plan_.waves.empty() && secondsUsed() >= plan_.wait) nextWave();
    if (isOver() && !next_ && now() - over_ >= plan_.stay)
        for (Player* p : std::vector(map_->players)) leave(*p);
}

FAMILY(instance) {
    world.onQuit.push_back([&world](Player& p) {
        if (Instance* instance = p.map ? Instance::of(world, p) : nullptr) instance->await(p);
    });
    world.onKill.push_back([&world](Player& p, int typeId) {
        Instance* instance = Instance::of(world, p);
        if (instance && instance->plan().onKill) instance->plan().onKill(*instance, p, typeId);
    });
    world.onBlow.push_back([&world](Player& p, bool given) {
        Instance* instance = !given && p.isDead() ? Instance::of(world, p) : nullptr;
        if (!instance || !instance->plan().endsWithDeath) return;
        instance->end(false);
        p.foughtAt = now() + instance->plan().stay;  // nobody takes him home meanwhile
    });
}

COMMAND(instance) {  // a map of one's own with one monster: instance 51002 51002103
    Instance::Plan plan{.name = "gm", .map = int(words.number(0)), .seconds = 300, .stay = 3};
    if (words.number(1)) plan.waves = {{{int(words.number(1))}}};
    plan.onEnd = [](Instance& instance, Player& hero, bool won) {
        hero.send(m_common_error_toc{.error_str = (won ? "胜利，用时" : "失败，用时") +
                                                  std::to_string(instance.secondsUsed()) + "秒"});
    };
    if (!Instance::open(world, {&p}, plan)) words.refuse("无法进入副本");
}
