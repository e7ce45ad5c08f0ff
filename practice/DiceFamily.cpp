// Loot is diced for when somebody else stood beside the fallen boss.
#include <algorithm>

#include "practice/Dice.h"
#include "practice/Events.h"
#include "practice/World.h"
#include "proto/bossfb.h"
#include "proto/system.h"

namespace {

constexpr int kSecondsEach = 40, kNear = 10, kRolls = 1;

struct Piece {
    int id = 0, typeId = 0;
    int64_t hero = 0, end = 0;
    std::string rival;
};
std::vector<Piece> pieces;

void offer(Player& p, const std::string& rival, const std::vector<int>& goods) {
    static int lastId = 0;
    m_team_boss_roll_info_toc info{.end_time = unixTime() + kSecondsEach * int64_t(goods.size())};
    for (const int typeId : goods) pieces.push_back({++lastId, typeId, p.id, info.end_time, rival});
    for (Piece& piece : pieces)  // what is still open goes on with the new ones
        if (piece.hero == p.id) piece.end = info.end_time, info.roll_info.push_back({piece.id, piece.typeId});
    p.send(info);
}

void roll(World& world, Player& p, const Piece& piece) {
    const int mine = world.random(1, 100), theirs = world.random(1, 100);
    const bool won = mine >= theirs;
    if (won) world.give(p, piece.typeId, 1);
    p.send(m_common_error_toc{.error_str = "你摇出" + std::to_string(mine) + "点，" + piece.rival + "摇出" +
                                           std::to_string(theirs) + "点，" +
                                           (won ? "物品归你所有" : "物品归对方所有")});
}

}  // namespace

bool Dice::begin(World&, Player& p, const std::vector<int>& goods) {
    const auto& all = p.map->players;
    const auto rival = std::find_if(
        all.begin(), all.end(), [&](auto* other) { return !other->session && distance(other->tile, p.tile) <= kNear; });
    if (rival == all.end()) return false;
    offer(p, (*rival)->name, goods);
    return true;
}

FAMILY(dice) {
    requests.on<m_team_boss_roll_tos>([&world](Player& p, const m_team_boss_roll_tos& m) {
        const auto it = std::find_if(pieces.begin(), pieces.end(),
                                     [&](auto& piece) { return piece.id == m.id && piece.hero == p.id; });
        if (it == pieces.end()) return;
        const Piece piece = *it;
        pieces.erase(it);
        p.send(m_team_boss_roll_toc{.type = m.type, .id = m.id});
        if (m.type == kRolls) roll(world, p, piece);
        p.send(m_team_boss_roll_finish_toc{.id = m.id});
    });
    Event::everySecond().push_back([](World& w) {
        std::erase_if(pieces, [&](auto& piece) {
            if (unixTime() < piece.end) return false;
            if (Player* p = w.player(piece.hero)) p->send(m_team_boss_roll_finish_toc{.id = piece.id});
            return true;
        });
    });
}
COMMAND(dice) {  // as if a boss had fallen beside somebody: so many pieces
    constexpr int kScroll = 25100403, kStones = 20000639;
    std::vector<int> goods;
    for (int i = 0; i < std::clamp<int64_t>(words.number(0, 3), 1, 9); ++i) goods.push_back(i % 2 ? kStones : kScroll);
    offer(p, "一笑倾城", goods);
}
COMMAND(beside) {  // one of those who wander about the city stands beside him for a while
    for (auto& other : world.players)
        if (!other->session && other->map != p.map) {
            other->path.clear();
            other->nextThought = now() + 30;
            return world.enter(*other, *p.map, p.tile);
        }
    words.refuse("附近没有其他玩家");
}
