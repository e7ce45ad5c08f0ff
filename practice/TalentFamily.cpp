// Talents: training gives crystals, crystals wake potential points, these pay for the tree.
#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/talent_attr.h"
#include "gameconfig/talent_point.h"
#include "gameconfig/talent_skill.h"
#include "gameconfig/talent_training.h"
#include "practice/Announce.h"
#include "practice/Giving.h"
#include "practice/Growth.h"
#include "practice/Refusals.h"
#include "practice/Talents.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/system.h"
#include "proto/talent.h"

namespace {

constexpr int kGrade = 8, kFirstTraining = 60;  // seconds: nobody waits for hours to see what it is
// tree is in the order of learning, and its last entry decides what may come next. trainings also
// holds those that are over but not yet fetched, and they keep their slot busy. points are those
// not yet spent.
struct Learnt {
    int points = 0;
    std::vector<int32_t> tree, awake, slots;
    std::vector<p_talent_train> trainings;
    bool isWelcome = false;
};
const Kept<Learnt> kept{"talents"};

/// Talents are numbered alike in all classes, 104 and 204: who joins another one keeps his way.
Learnt& talents(Player& p) {
    constexpr int kPerClass = 100;
    Learnt& all = kept(p);
    for (int32_t& id : all.tree) id = p.category * kPerClass + id % kPerClass;
    return all;
}

bool holds(const std::vector<int32_t>& ids, int id) { return std::ranges::find(ids, id) != ids.end(); }

/// One column further, at most one line aside.
bool isNext(const Learnt& t, const talent_skillRow& row) {
    const auto* head = t.tree.empty() ? nullptr : gameconfig::talent_skill[t.tree.back()];
    return head ? row.posY == head->posY + 1 && std::abs(row.posX - head->posX) <= 1 : row.posY == 1;
}

/// In percent, as the window words it. Whoever begins is not sent back to train for hours.
int chanceOf(const talent_pointRow& row) {
    constexpr std::pair<std::string_view, int> kWords[] = {{"高", 90}, {"较高", 70}, {"一般", 50}, {"较小", 30}};
    const auto* word = std::ranges::find(kWords, row.act_show, &std::pair<std::string_view, int>::first);
    // The first point cannot fail; a word that is not in the list counts as 10.
    return row.id == 1 ? 100 : word == std::end(kWords) ? 10 : word->second;
}

/// What went wrong, or 0; it is paid for also when it fails.
int wake(World& world, Player& p, const m_talent_point_active_tos& m) {
    Learnt& t = talents(p);
    const auto* row = gameconfig::talent_point[m.id];
    // Points wake in the order of their ids, each one once: 3 needs 2 to be awake.
    if (!row || holds(t.awake, m.id) || (m.id > 1 && !holds(t.awake, m.id - 1))) return Refusal::Failed;
    const auto& crystals = row->item_num[0];
    // If 5 are needed and he has 3, held is 3 and missing is 2, which cost 2 * row->gold. As held
    // is capped at the need, missing does not go below 0.
    const int64_t held = std::min(crystals.count, world.countItems(p, crystals.id)), missing = crystals.count - held;
    if (missing && !m.auto_use_gold) return Refusal::Failed;
    // Silver is looked at before gold is charged, so who is short of it loses no gold; what pay
    // returns goes back as the error code.
    if (p.account->role.attr.silver + p.account->role.attr.silver_bind < row->coin)
        return world.pay(p, Money::BoundSilver, row->coin);
    if (const int why = missing ? world.pay(p, Money::AnyGold, missing * row->gold) : 0) return why;
    world.pay(p, Money::BoundSilver, row->coin);
    world.takeItems(p, crystals.id, held);
    // The roll comes after all is paid, and awake and points change only when it succeeds.
    if (!succeeds(world, p, chanceOf(*row))) return Refusal::Failed;
    t.awake.push_back(m.id);
    ++t.points;
    announce(world, p, row->show_id, {std::to_string(row->id)});
    return 0;
}

}  // namespace

/// The last number of its value; the first ones say from when it counts.
static double valueOf(Player& p, std::string_view name) {
    if (!p.account) return 0;
    for (const int id : talents(p).tree)
        if (const auto* row = gameconfig::talent_attr[id]; row && row->name == name)
            return std::atof(std::string(row->value.substr(row->value.rfind('|') + 1)).c_str());
    return 0;
}
// Cuts off the fraction, so 0.5 becomes 0; talents with small fractions have to go through
// valueOf, as in hurries.
int Talents::of(Player& p, std::string_view name) { return int(valueOf(p, name)); }

// Sums what his talents add to a blow. beast and rival may each be null, and their part is then
// left out.
int Talents::harm(World& world, Player& p, int skill, const Beast* beast, const Player* rival) {
    constexpr std::pair<int, std::string_view> kOfSkills[] = {
        {101, "锐杀"}, {103, "勇武"}, {201, "法门"}, {204, "烈焰"}, {301, "天尊"}};
    constexpr std::string_view kAgainst[] = {"灭战", "灭法", "灭道"};
    constexpr int kOnScreen = 12;
    // Below a fifth of his health one talent counts, from there on the other: with maxHp 1000, 199
    // gives 995 < 1000 and 200 does not.
    int more = of(p, p.hp * 5 < p.maxHp ? "燃魂" : "狂战");
    for (const auto& [id, name] : kOfSkills)
        if (skill % kProfound == id) more += of(p, name);
    // Category 1 to 3 becomes index 0 to 2; the clamp keeps other values inside the array.
    if (rival) more += of(p, kAgainst[std::clamp(rival->category, 1, 3) - 1]);
    if (beast) more += of(p, "驱魔") + (beast->sickUntil > now() ? of(p, "毒引") : 0);
    // He himself does not count as company; a mate must be on the same map and within 12 tiles.
    const bool hasMate = std::ranges::any_of(Teams::of(world, p), [&](const Player* mate) {
        return mate != &p && mate->map == p.map && distance(mate->tile, p.tile) <= kOnScreen;
    });
    return more + (hasMate ? of(p, "羁绊") : 0);
}

int Talents::pierces(Player& p, int skill) {
    return skill % kProfound == 102 ? of(p, "目空") : skill % kProfound == 301 ? of(p, "破空") : 0;
}

// Without a striker the skill plays no part: only the number of beasts angry at him counts, and it
// takes two.
int Talents::spares(Player& p, const Player* striker, int skill) {
    constexpr std::string_view kAgainst[] = {"抗战", "抗法", "抗道"};
    constexpr int kMany = 2, kWall = 204;
    const int ofWall = skill % kProfound == kWall ? of(p, "蹈火") + of(p, "避火") : 0;
    if (striker) return ofWall + of(p, kAgainst[std::clamp(striker->category, 1, 3) - 1]) + of(p, "玉帛");
    const auto hunters = p.map ? std::ranges::count(p.map->beasts, p.id, &Beast::angryAt) : 0;
    return hunters >= kMany ? of(p, "护佑") : 0;
}

// Counts only while a buff of type 100 is on him.
int Talents::returns(Player& p) {
    constexpr int kShield = 100;
    return p.buffed([](const buffVORow& b) { return int(b.buff_type == kShield); }) ? of(p, "反震") : 0;
}

int Talents::hurries(Player& p, int skill) {
    constexpr std::pair<int, std::string_view> kOfSkills[] = {{104, "狂狷"}, {205, "神诀"}, {304, "道衍"}};
    const auto* own = std::ranges::find(kOfSkills, skill % kProfound, &std::pair<int, std::string_view>::first);
    // In thousandths, so that a value such as 0.5 survives as 500 in an int.
    return own == std::end(kOfSkills) ? 0 : int(1000 * valueOf(p, own->second));
}

FAMILY(talent) {
    requests.on<m_talent_skill_info_tos>([](Player& p, const m_talent_skill_info_tos&) {
        p.send(m_talent_skill_info_toc{.total_point = talents(p).points, .active_skills = talents(p).tree});
    });
    requests.on<m_talent_skill_active_tos>([&world](Player& p, const m_talent_skill_active_tos& m) {
        Learnt& t = talents(p);
        const auto* row = gameconfig::talent_skill[m.skill_id];
        // prof keeps him from learning another class's talent; isNext looks only at the position.
        const bool may = row && row->prof == p.category && t.points >= row->cost && isNext(t, *row);
        if (may) {
            // The talent is in the tree before showStrength, since the strength hook below reads
            // the tree.
            t.points -= row->cost, t.tree.push_back(m.skill_id), world.showStrength(p);
            announce(world, p, row->show_id, {std::string(row->name)});
        }
        p.send(m_talent_skill_active_toc{
            .error_code = may ? 0 : Refusal::Failed, .total_points = t.points, .skill_id = m.skill_id});
    });
    // Shared by the request and the item; false means that there was nothing to forget. Both
    // handlers copy it, as this local is gone by the time they run.
    const auto forget = [&world](Player& p) {
        Learnt& t = talents(p);
        if (t.tree.empty()) return false;
        // Empties the tree and gives back what each talent cost: 1, 2 and 3 make 6 points. Each id
        // needs its row in talent_skill, also after talents() has fitted it to a new class.
        for (const int id : std::exchange(t.tree, {})) t.points += gameconfig::talent_skill[id]->cost;
        world.showStrength(p);
        p.send(m_talent_skill_reset_toc{});
        return true;
    };
    requests.on<m_talent_skill_reset_tos>([forget](Player& p, const m_talent_skill_reset_tos&) {
        if (!forget(p)) p.send(m_talent_skill_reset_toc{.error_code = Refusal::Failed});
    });
    constexpr int kRegret = 21700101;
    Giving::ways()[kRegret] = [forget](Player& p, const itemVORow&, const m_item_use_tos&) -> std::string {
        return forget(p) ? "" : "尚未学习天赋，无需重置";
    };
    requests.on<m_talent_point_info_tos>([](Player& p, const m_talent_point_info_tos&) {
        p.send(m_talent_point_info_toc{.active_ids = talents(p).awake});
    });
    requests.on<m_talent_point_active_tos>([&world](Player& p, const m_talent_point_active_tos& m) {
        const int why = wake(world, p, m);
        p.send(m_talent_point_active_toc{.error_code = why, .total_point = talents(p).points, .id = m.id});
    });
    requests.on<m_talent_train_info_tos>([](Player& p, const m_talent_train_info_tos&) {
        Learnt& t = talents(p);
        // The grade is asked first, so who looks in too early does not lose the gift; exchange
        // then sets the flag and lets it through a single time.
        if (p.account->role.attr.grade >= kGrade && !std::exchange(t.isWelcome, true)) {
            t.slots.push_back(1);
            // Listed as 4 hours, which picks the first reward, but over after a minute.
            t.trainings.push_back({1, 4, unixTime() + kFirstTraining});
        }
        p.send(m_talent_train_info_toc{.active_ids = t.slots, .train_info = t.trainings});
    });
    requests.on<m_talent_train_open_tos>([&world](Player& p, const m_talent_train_open_tos& m) {
        const auto* row = gameconfig::talent_training[m.id];
        int why = !row || holds(talents(p).slots, m.id) ? int(Refusal::Failed) : 0;
        // A slot without a price skips pay; the slot is added only when nothing went wrong.
        if (!why && row->open_gold) why = world.pay(p, Money::AnyGold, row->open_gold);
        if (!why) talents(p).slots.push_back(m.id);
        p.send(m_talent_train_open_toc{.error_code = why, .id = m.id});
    });
    requests.on<m_talent_train_start_tos>([](Player& p, const m_talent_train_start_tos& m) {
        Learnt& t = talents(p);
        const bool isBusy = std::ranges::find(t.trainings, m.id, &p_talent_train::id) != t.trainings.end();
        // Other hours would break the choice of reward, which takes hour / 4 - 1 as its index: 4,
        // 8 and 12 give 0, 1 and 2.
        const bool may = !isBusy && holds(t.slots, m.id) && (m.hour == 4 || m.hour == 8 || m.hour == 12);
        if (!may) return p.send(m_talent_train_start_toc{.error_code = Refusal::Failed});
        t.trainings.push_back({m.id, m.hour, unixTime() + m.hour * 3600});
        p.send(m_talent_train_start_toc{.id = m.id, .hour = m.hour, .end_time = t.trainings.back().end_time});
    });
    requests.on<m_talent_train_reward_tos>([&world](Player& p, const m_talent_train_reward_tos& m) {
        Learnt& t = talents(p);
        const auto run = std::ranges::find(t.trainings, m.id, &p_talent_train::id);
        if (run == t.trainings.end() || run->end_time > unixTime())
            return p.send(m_talent_train_reward_toc{.error_code = Refusal::NothingToFetch});
        // Taken before erase, which makes run invalid. The reward itself lies in the config table
        // and outlasts it.
        const auto& reward = gameconfig::talent_training[m.id]->rewards[size_t(run->hour / 4 - 1)];
        t.trainings.erase(run);
        world.give(p, reward.id, reward.count, true);
        p.send(m_talent_train_reward_toc{});
    });
    // Power is added for each learnt talent that has a row, health only from the one named here.
    world.strength.push_back([](Player& p, p_role_fight& f) {
        for (const int id : talents(p).tree)
            if (const auto* row = gameconfig::talent_attr[id]) f.combat_power += row->power;
        f.max_hp += Talents::of(p, "强身");
    });
}
COMMAND(talents) {  // so many talent points
    // Sets the number of free points and does not add to it; the tree stays.
    talents(p).points = int(words.number(0, 1));
    p.send(m_talent_skill_info_toc{.total_point = talents(p).points, .active_skills = talents(p).tree});
}
COMMAND(trained) {  // whatever he trains is over
    // An end at the present second is enough, since fetching is refused only while end_time is
    // later than now.
    for (auto& run : talents(p).trainings) run.end_time = unixTime();
    p.send(m_talent_train_info_toc{.active_ids = talents(p).slots, .train_info = talents(p).trainings});
}
