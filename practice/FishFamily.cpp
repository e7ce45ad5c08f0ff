// The fish pond. A fish bites after some seconds; every third one fights. A cut line lets it go.
#include <algorithm>
#include <map>

#include "gameconfig/hefuFishEtc.h"
#include "gameconfig/hefuFishTimesReward.h"
#include "practice/Campaign.h"
#include "practice/Events.h"
#include "practice/Gifts.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/World.h"
#include "proto/fish.h"

namespace {

constexpr char kSeason[] = "pond";
constexpr int kIcon = 2095, kType = 1;
// Ordered from the commonest to the rarest, since luckyFish and the struggle both pick by index.
constexpr int kWeed = 20501115, kFish[] = {20501111, 20501112, 20501113, 20501114};
constexpr size_t kRemembered = 40;

const KeptToday<int> casts{"casts"};
const Kept<std::vector<p_fish_record>> caught{"catches"};  // of the world

// One cast that hasn't been landed yet. A fight keeps the line in the map after the bite, with
// isFighting set, until the player answers with a struggle; a plain bite removes it at once.
struct Line {
    int64_t bitesAt = 0;
    int times = 1;
    bool fights = false, isFighting = false;
};
std::map<int64_t, Line> lines;  // by player
// Counts the single casts of all players together: the third, sixth and ninth of them fight,
// whoever makes them.
int fishes = 0;

// The shares are 50, 30, 16 and 4 percent: a luck of 80 still gives the second fish, 97 the
// fourth.
int luckyFish(World& world) {
    const int luck = world.random(1, 100);
    return kFish[luck <= 50 ? 0 : luck <= 80 ? 1 : luck <= 96 ? 2 : 3];
}

void land(World& world, Player& p, int gift, int times) {
    giveGift(world, p, gift, times);
    auto& log = caught(world);
    // The newest catch stands first, so the cut below drops the oldest ones.
    log.insert(log.begin(), {p.name, unixTime(), gift, times});
    if (log.size() > kRemembered) log.resize(kRemembered);
}

// The line is passed by value because the erase below would destroy an entry passed by reference
// while its times are still needed.
void bite(World& world, Player& p, const Line line) {
    if (line.fights) {
        lines[p.id].isFighting = true;
        return p.send(m_hefu_fish_event_toc{.type = 2});
    }
    const int parts = line.times > 1 ? 2 : 1;  // ten casts bring two kinds of fish
    lines.erase(p.id);
    // Ten casts give two lots of five, each drawn for itself; one cast gives one lot of one.
    const int each = std::max(1, line.times / parts);
    for (int part = 0; part < parts; ++part) {
        const int fish = luckyFish(world);
        land(world, p, fish, each);
        p.send(m_hefu_fish_event_toc{.type = part ? 3 : 1, .item_id = fish, .item_num = each});
    }
}

// Pays the rows whose condition was crossed by this cast. Going from 5 casts to 15 pays those at
// 10 and 15 but not one at 5, which was paid before.
void reward(World& world, Player& p, int before) {
    for (const auto& row : gameconfig::hefuFishTimesReward.rows())
        if (row.type != kType && row.condition > before && row.condition <= casts(p))
            writeLetter(world, p.name, "垂钓奖励",
                        "你今日已垂钓" + std::to_string(row.condition) + "次，这是给你的奖励。", row.reward);
}

void cast(World& world, Player& p, int type) {
    const auto refuse = [&](int code, const char* why) {
        p.send(m_hefu_fish_do_toc{.err_code = code, .reason = why, .type = type});
    };
    const auto* price = gameconfig::hefuFishEtc[1];
    if (!Calendar::now(world, kSeason)) return refuse(Refusal::Failed, "活动已结束");
    const auto line = lines.find(p.id);  // who casts anew has given up the fish that fought
    if (line != lines.end() && !line->second.isFighting) return refuse(Refusal::Failed, "正在钓鱼中");
    // Paying comes after the other checks, so that a refused cast costs nothing. What pay returns,
    // if not zero, is the error code for the client.
    if (const int missing = world.pay(p, Money::Gold, type == 1 ? price->value2 : price->value4))
        return refuse(missing, "");
    const int times = type == 1 ? 1 : 10, before = casts(p);
    casts(p) += times;
    // Replaces a line whose fish was still fighting. The test of times stands before the
    // increment, so casts of ten neither fight nor move the shared counter.
    lines[p.id] = {
        .bitesAt = unixTime() + world.random(2, 4), .times = times, .fights = times == 1 && ++fishes % 3 == 0};
    p.send(m_hefu_fish_do_toc{.type = type});
    reward(world, p, before);
}

void step(World& world) {
    const int64_t time = unixTime();
    // Goes over a copy, because bite and the erase below take entries out of the real map.
    for (const auto& [id, line] : std::map(lines)) {
        Player* p = world.player(id);
        if (!p) lines.erase(id);
        else if (!line.isFighting && time >= line.bitesAt) bite(world, *p, lines[id]);
    }
}

}  // namespace

FAMILY(fish) {
    Campaign::start(world, {.season = kSeason, .icon = kIcon});
    Event::everySecond().push_back(step);
    world.onQuit.push_back([&world](Player& p) {  // what is on the hook is paid for
        const auto line = lines.find(p.id);
        if (line == lines.end()) return;
        // Without this, bite would begin a fight that nobody is left to answer. A fish that
        // already fights is lost unpaid.
        line->second.fights = false;
        if (!line->second.isFighting) bite(world, p, line->second);
        // Erased by key and not by iterator: bite may have removed the entry already.
        lines.erase(p.id);
    });
    world.onEnter.push_back([](Player& p) { lines.erase(p.id); });
    requests.on<m_hefu_fish_info_tos>([&world](Player& p, const m_hefu_fish_info_tos&) {
        p.send(m_hefu_fish_info_toc{
            .daily_times = casts(p), .type = kType, .end_time = Calendar::now(world, kSeason).end()});
    });
    requests.on<m_hefu_fish_do_tos>([&world](Player& p, const m_hefu_fish_do_tos& m) { cast(world, p, m.type); });
    requests.on<m_hefu_fish_struggle_tos>([&world](Player& p, const m_hefu_fish_struggle_tos& m) {
        const auto line = lines.find(p.id);
        if (line == lines.end() || !line->second.isFighting) return;
        // Removed before the gift is given, so a second struggle message finds nothing to win.
        lines.erase(line);
        // A won fight brings one of the two rarest fish, with even chances.
        const int gift = m.succ ? kFish[world.random(2, 3)] : kWeed;
        land(world, p, gift, 1);
        p.send(m_hefu_fish_struggle_toc{.succ = m.succ, .item_id = gift, .item_num = 1});
    });
    requests.on<m_hefu_fish_record_tos>(
        [&world](Player& p, const m_hefu_fish_record_tos&) { p.send(m_hefu_fish_record_toc{.logs = caught(world)}); });
}
COMMAND(fish) {  // fish 124: so often he has cast today; the next fish fights
    casts(p) = int(words.number(0, casts(p)));
    // The next single cast raises this to 3, which divides by three. The counter is shared, so
    // another player who casts first gets the fight.
    fishes = 2;
}
