// The twelve temples: a guardian a floor, and on to the next one from there. The three fastest of a day are named.
#include <algorithm>

#include "gameconfig/mapServerVO.h"
#include "gameconfig/monsterVO.h"
#include "gameconfig/shendian.h"
#include "gameconfig/shendian_rank_reward.h"
#include "practice/Dungeons.h"
#include "practice/Events.h"
#include "practice/Instance.h"
#include "practice/Post.h"
#include "practice/Quests.h"
#include "proto/temple.h"

namespace {

const std::string kName = "temples";
constexpr int kADay = 2, kFirst = 520001, kLast = 520212, kTop = 12, kNamed = 3;

const KeptToday<std::map<int, int>> begun{"temples"};  // by difficulty
struct Run {
    int seconds = 0, cleared = 0;  // of all floors together; the map of the last one
};
std::map<int64_t, Run> runs;  // by player

struct Board {
    int64_t day = 0;
    std::vector<p_temple_rank> fastest;
};
const Kept<Board> board{"templesBoard"};
/// Today's. Yesterday's three have their rewards by letter; two have been here already.
std::vector<p_temple_rank>& ranking(World& world) {
    Board& b = board(world);
    if (b.day == today()) return b.fastest;
    const Board past = std::exchange(b, {today(), {{"踏雪无痕", 754}, {"醉卧沙场", 1325}}});
    for (size_t i = 0; i < past.fastest.size(); ++i) {
        const std::string place = std::to_string(i + 1);
        if (const auto* reward = gameconfig::shendian_rank_reward[int(i) + 1])
            writeLetter(world, past.fastest[i].rolename, "十二神殿排名奖励",
                        "恭喜您在十二神殿的排行中获得第" + place + "名，请收下随信附上的奖励。", reward->reward_item);
    }
    return b.fastest;
}
void enterName(World& world, const std::string& name, int seconds) {
    auto& list = ranking(world);
    const auto mine = std::find_if(list.begin(), list.end(), [&](auto& r) { return r.rolename == name; });
    if (mine == list.end()) list.push_back({name, seconds});
    else mine->used_time = std::min(mine->used_time, seconds);
    std::stable_sort(list.begin(), list.end(), [](auto& a, auto& b) { return a.used_time < b.used_time; });
    list.resize(std::min<size_t>(list.size(), kNamed));
}

const std::vector<int32_t>& guardianOf(const shendianRow& floor, int category) {
    return category == 1 ? floor.monster1 : category == 2 ? floor.monster2 : floor.monster3;
}

void tellGuardian(Player& p, int typeId, int alive) {
    const auto* row = gameconfig::monsterVO[typeId];
    p.send(
        m_common_fb_boss_list_toc{.monster_statistic = {{typeId, std::string(row ? row->displayName : ""), alive, 1}}});
}

void finish(World& world, Player& p, const shendianRow& floor, Instance& instance, bool won) {
    enum { Cleared = 1, Lost = 3 };
    if (!won) return p.send(m_shendian_result_toc{.result = Lost});
    Run& run = runs[p.id];
    run = {run.seconds + instance.secondsUsed(), floor.map};
    tellGuardian(p, guardianOf(floor, p.category)[0], 0);
    p.send(m_shendian_result_toc{.result = Cleared});
    Dungeons::tellEnd(p, instance.plan().stay);
    world.gainExp(p, floor.reward_exp);
    world.give(p, floor.reward_item);
    if (floor.section_id == kTop) enterName(world, p.name, run.seconds);
}

Instance::Plan planOf(World& world, const shendianRow& floor, int category) {
    const auto* rules = gameconfig::mapServerVO[floor.map];
    const auto& guardian = guardianOf(floor, category);
    Instance::Plan plan{.name = kName,
                        .map = floor.map,
                        .seconds = rules ? rules->countdown : 300,
                        .waves = {{{guardian[0], {guardian[1], guardian[2]}}}},
                        .stay = 60,
                        .endsWithDeath = true,
                        .leadsOn = floor.section_id < kTop};
    plan.onArrive = [type = guardian[0]](Instance& here, Player& p) {
        tellGuardian(p, type, !here.isOver());
        Dungeons::tellEnd(p, here.isOver() ? here.secondsToStay() : here.secondsLeft());
    };
    plan.onEnd = [&world, &floor](Instance& i, Player& hero, bool won) { finish(world, hero, floor, i, won); };
    plan.refund = [&floor](Account& hero) {  // of the whole way: it begins at the first floor again
        int& used = begun(hero)[floor.hard_lv];
        used = std::max(0, used - 1);
        return gameconfig::shendian[floor.map - floor.section_id + 1]->enter_item;
    };
    return plan;
}

std::string begin(World& world, Player& p, const shendianRow& floor) {
    if (p.level < floor.enter_lv) return std::to_string(floor.enter_lv) + "级开启";
    const bool isSent = Quests::sendsTo(p, floor.map);  // whatever he has done today, and with a full bag, too
    if (begun(p)[floor.hard_lv] >= kADay && !isSent) return "今日挑战次数已用完";
    const Reward cost = floor.enter_item.empty() ? Reward{} : floor.enter_item[0];
    if (cost.id && world.countItems(p, cost.id) < cost.count && !isSent) return "挑战所需的卷轴不足";
    if (!Instance::open(world, {&p}, planOf(world, floor, p.category))) return "现在不能进入副本";
    if (cost.id) world.takeItems(p, cost.id, cost.count);
    ++begun(p)[floor.hard_lv];
    runs[p.id] = {};
    return {};
}

std::string enter(World& world, Player& p, int map) {
    const auto* floor = gameconfig::shendian[map];
    if (!floor) return "副本尚未开放";
    Instance* here = Instance::of(world, p);
    if (!here || here->plan().name != kName)
        return floor->section_id == 1 ? begin(world, p, *floor) : "请先通过前面的神殿";
    if (runs[p.id].cleared != here->plan().map) return "击杀本关BOSS后方可前往下一关";
    if (map != here->plan().map + 1) return "请先通过前面的神殿";
    here->goOn(planOf(world, *floor, p.category));
    return {};
}

}  // namespace

FAMILY(temples) {
    Quests::early().push_back([](World&, Player& p) { begun(p) = {{1, kADay}, {2, kADay}, {3, kADay}}; });
    Event::everySecond().push_back([](World& w) { ranking(w); });  // midnight brings letters
    world.onRename.push_back([&world](Player& p) {
        for (auto& run : ranking(world))
            if (formerlyCalled(world, run.rolename) == p.account) run.rolename = p.name;
    });
    Dungeons::enter(kFirst, kLast, [&world](Player& p, int map) { return enter(world, p, map); });
    requests.on<m_shendian_rank_tos>(
        [&world](Player& p, const m_shendian_rank_tos&) { p.send(m_shendian_rank_toc{.list = ranking(world)}); });
    requests.on<m_shendian_info_tos>([&world](Player& p, const m_shendian_info_tos&) {
        Quests::equip(world, p);
        m_shendian_info_toc reply;
        for (int difficulty = 1; difficulty <= 3; ++difficulty)
            reply.fighted_list.push_back({std::max(0, kADay - begun(p)[difficulty])});
        p.send(reply);
    });
}
COMMAND(temples) {  // today's challenges are back; temples 600: he was through all of them in ten minutes
    begun(p) = {};
    if (const int seconds = int(words.number(0, 0))) enterName(world, p.name, seconds);
    p.send(m_shendian_info_toc{.fighted_list = {{kADay}, {kADay}, {kADay}}});
}
