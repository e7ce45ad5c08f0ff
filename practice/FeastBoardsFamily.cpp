// Leaderboards of feasts: whoever stood on one finds his prize in a letter, once it is closed.
#include <algorithm>

#include "gameconfig/baifu_recharge_rank.h"
#include "gameconfig/jieri_xiaofei_rank.h"
#include "gameconfig/yuan_dan_chong_zhi_pai_hang_reward.h"
#include "gameconfig/zhongfu_xiaofei_rank.h"
#include "practice/Feasts.h"
#include "practice/Post.h"
#include "practice/World.h"

namespace {

struct Board {
    const char *season, *counter, *title;
    int64_t least;  // to stand on it
    bool isDaily;
    std::vector<Reward> (*prize)(int place);
};
const Board kBoards[] = {{"hundred", "recharge", "百服充值排行", 10000, true,
                          [](int place) {
                              const auto* row = gameconfig::baifu_recharge_rank[place];
                              return row ? std::vector<Reward>{{row->reward_id, 1}} : std::vector<Reward>();
                          }},
                         {"celebration", "spend", "庆典消费排行", 300000, false,
                          [](int place) {
                              for (const auto* row : gameconfig::jieri_xiaofei_rank[1])
                                  if (row->target == place) return std::vector<Reward>{{row->reward_id, 1}};
                              return std::vector<Reward>();
                          }},
                         {"midserver", "spend", "消费排行", 300000, false,
                          [](int place) {
                              const auto* row = gameconfig::zhongfu_xiaofei_rank[place];
                              return row ? std::vector<Reward>{{row->reward_id, 1}} : std::vector<Reward>();
                          }},
                         {"newyear", "recharge", "元旦充值排行", 30000, false, [](int place) {
                              const auto* row = gameconfig::yuan_dan_chong_zhi_pai_hang_reward[place];
                              return row ? row->reward : std::vector<Reward>();
                          }}};

struct Days {
    int64_t first = 0, last = 0;
};
const Kept<std::map<std::string, Days>> open{"feast boards"};  // on which he has a number, by season

/// In the new year others pay, too.
int placeOf(const Board& board, int64_t amount) {
    if (std::string_view(board.season) != "newyear") return 1;
    return 1 + int(std::ranges::count_if(Feasts::kPayers, [&](auto& payer) { return payer.first > amount; }));
}

void close(World& world, Player& p) {
    for (const Board& board : kBoards) {
        const auto entry = open(p).find(board.season);
        if (entry == open(p).end() || entry->second.last >= today()) continue;
        const Days days = entry->second;
        open(p).erase(entry);
        const int64_t amount =
            world.counted(p, board.counter, days.first) - world.counted(p, board.counter, days.last + 1);
        const int place = placeOf(board, amount);
        if (const auto prize = board.prize(place); amount >= board.least && !prize.empty())
            writeLetter(world, p.name, board.title,
                        "恭喜您在" + std::string(board.title) + "中名列第" + std::to_string(place) +
                            "名，奖励已随信附上，请查收。",
                        prize);
    }
}

}  // namespace

FAMILY(feastBoards) {
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        for (const Board& board : kBoards)
            if (const auto run = what == board.counter ? Calendar::now(world, board.season) : Calendar::Run())
                open(p)[board.season] = board.isDaily ? Days{today(), today()} : Days{run.first, run.last};
    });
    world.onDay.push_back([&world](Player& p) { close(world, p); });
}
