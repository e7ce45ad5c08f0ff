// Leaderboards of feasts: whoever stood on one finds his prize in a letter, once it is closed.
#include <algorithm>

#include "gameconfig/baifu_recharge_rank.h"
#include "gameconfig/hefu_xiaofei_rank.h"
#include "gameconfig/jieri_xiaofei_rank.h"
#include "gameconfig/yuan_dan_chong_zhi_pai_hang_reward.h"
#include "gameconfig/zhongfu_xiaofei_rank.h"
#include "practice/Announce.h"
#include "practice/Boards.h"
#include "practice/Feasts.h"
#include "practice/Post.h"
#include "practice/World.h"
#include "proto/ranking.h"

namespace {

// One leaderboard: the season in which it is open, the counter that ranks, and what a place
// brings. open and reachedAt are kept under its key, so the keys must differ from each other and
// stay as they are.
struct Board {
    const char *season, *counter, *title;
    int64_t least;  // to stand on it
    bool isDaily;
    std::vector<Reward> (*prize)(int place);
    int (*ahead)(int64_t amount) = [](int64_t) { return 0; };  // who is no hero, but has more
    const char* key = season;                                  // where a season has several
};

// The table is a template argument so that each one yields a plain function that fits into prize.
// A place without a row brings nothing, and then close writes no letter.
template <const auto& table>
std::vector<Reward> prizeIn(int place) {
    const auto* row = table[place];
    return row ? std::vector<Reward>{{row->reward_id, 1}} : std::vector<Reward>();
}
template <size_t count>
std::vector<Reward> titleOf(const int (&titles)[count], int place) {
    return place <= int(count) && place > 0 ? std::vector<Reward>{{titles[place - 1], 1}} : std::vector<Reward>();
}
// Stops at the first lover who hasn't more, which is right only while their flowers fall from one
// to the next.
int loversAhead(int64_t flowers) {
    int ahead = 0;
    while (ahead < Feasts::kFlowerLovers && Feasts::flowersOfLover(ahead) > flowers) ++ahead;
    return ahead;
}
const Board kBoards[] = {
    {"hundred", "recharge", "百服充值排行", 10000, true, prizeIn<gameconfig::baifu_recharge_rank>},
    {"celebration", "spend", "庆典消费排行", 300000, false,
     [](int place) {
         for (const auto* row : gameconfig::jieri_xiaofei_rank[1])
             if (row->target == place) return std::vector<Reward>{{row->reward_id, 1}};
         return std::vector<Reward>();
     }},
    {"midserver", "spend", "消费排行", 300000, false, prizeIn<gameconfig::zhongfu_xiaofei_rank>},
    {"merged", "spend", "合服消费排行", 300000, false, prizeIn<gameconfig::hefu_xiaofei_rank>},
    {"newyear", "recharge", "元旦充值排行", 30000, false,
     [](int place) {
         const auto* row = gameconfig::yuan_dan_chong_zhi_pai_hang_reward[place];
         return row ? row->reward : std::vector<Reward>();
     },
     [](int64_t amount) {
         return int(std::ranges::count_if(Feasts::kPayers, [=](auto& payer) { return payer.first > amount; }));
     }},
    {"fair", "flowers", "魅力榜", 1, false, [](int place) { return titleOf(Feasts::kCharmTitles, place); }, loversAhead,
     "charm"},
    {"fair", "flowers given", "魄力榜", 1, false, [](int place) { return titleOf(Feasts::kBoldnessTitles, place); },
     loversAhead, "boldness"}};

struct Days {
    int64_t first = 0, last = 0;
};
const Kept<std::map<std::string, Days>> open{"feast boards"};  // on which he has a number, by board

// What it holds is the second of his latest count, not the count itself; placeOf puts the earlier
// of two equals first.
const Kept<std::map<std::string, int64_t>> reachedAt{"feast boards reached"};  // his number, by board

// What was counted since the first day less what was counted after the last: for days 5 to 7, all
// since 5 less all since 8.
int64_t amountOf(World& world, Player& p, const Board& board, Days days) {
    return world.counted(p, board.counter, days.first) - world.counted(p, board.counter, days.last + 1);
}
/// 0: nowhere. Of several with the same number the first to reach it stands highest.
int placeOf(World& world, Player& p, const Board& board, Days days) {
    const int64_t amount = amountOf(world, p, board, days);
    if (amount < board.least) return 0;
    // The amount is negated so that more sorts first; then comes the earlier time, then the lower
    // id, so no two heroes share a place.
    const auto standing = [&](Player& hero) {
        return std::tuple(-amountOf(world, hero, board, days), reachedAt(hero)[board.key], hero.id);
    };
    // One, and one more for each who stands before him, the invented ones included. Whoever is
    // below the least needs no filter, since he has less than p and sorts behind.
    int place = 1 + board.ahead(amount);
    for (Account* account : world.accounts.heroes()) {
        Player other = asLastSeen(*account);
        place += standing(other) < standing(p);
    }
    return place;
}
// A first day of 0 means that it isn't open, which callers test. A daily board is a new one each
// day, the others run as long as their season.
Days daysOf(World& world, const Board& board) {
    const auto run = Calendar::now(world, board.season);
    if (std::string_view(board.season) == "celebration" && !Feasts::ranksSpending(world)) return {};
    return !run ? Days{} : board.isDaily ? Days{today(), today()} : Days{run.first, run.last};
}

void close(World& world, Player& p) {
    for (const Board& board : kBoards) {
        const auto entry = open(p).find(board.key);
        if (entry == open(p).end() || entry->second.last >= today()) continue;
        // Copied and erased before the letter, so the prize goes once. The place is reckoned over
        // the old days, whatever has been counted since.
        const Days days = entry->second;
        open(p).erase(entry);
        const int place = placeOf(world, p, board, days);
        const auto prize = board.prize(place);
        if (prize.empty()) continue;
        if (board.counter == std::string_view("spend"))
            announce(world, p, gameconfig::jieri_xiaofei_rank[1].front()->showOff, {std::to_string(place)});
        writeLetter(
            world, p.name, board.title,
            "恭喜您在" + std::string(board.title) + "中名列第" + std::to_string(place) + "名，奖励已随信附上，请查收。",
            prize);
    }
}

}  // namespace

// The key must be one of those above, as the search is taken to succeed.
std::vector<Feasts::Placed> Feasts::board(World& world, std::string_view key) {
    const auto& board = *std::ranges::find(kBoards, key, &Board::key);
    const Days days = daysOf(world, board);
    std::vector<Placed> all;
    for (Account* account : days.first ? world.accounts.heroes() : std::vector<Account*>()) {
        Player hero = asLastSeen(*account);
        if (const int place = placeOf(world, hero, board, days)) all.push_back({place, hero.id, hero.name});
    }
    std::ranges::stable_sort(all, {}, &Placed::place);
    return all;
}

FAMILY(feastBoards) {
    constexpr int kOfHundred = 113;
    boards()[kOfHundred] = [&world](Player& p, m_ranking_list_toc& reply) {
        for (const auto& [place, id, name] : Feasts::board(world, "hundred")) {
            reply.ranking_list.push_back(std::to_string(place) + "|" + name);
            if (id == p.id) reply.self_ranking = place;
        }
    };
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        for (const Board& board : kBoards) {
            const Days days = what == board.counter ? daysOf(world, board) : Days();
            if (!days.first) continue;
            // Must come before the next line, which would overwrite the days of the former run
            // while its prize is still owed.
            close(world, p);  // what he paid while he was away counts before his day begins
            open(p)[board.key] = days;
            // Each further count renews it, so between equals the one who paid last stands lower.
            reachedAt(p)[board.key] = unixTime();
        }
    });
    world.onDay.push_back([&world](Player& p) { close(world, p); });
}
