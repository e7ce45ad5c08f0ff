// Loot is diced for when several have felled the boss.
#include <algorithm>

#include "practice/Dice.h"
#include "practice/Events.h"
#include "practice/Post.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/bossfb.h"
#include "proto/system.h"

namespace {

constexpr int kSecondsEach = 40, kNear = 10, kRolls = 1;

struct Dicer {
    int64_t id = 0;
    std::string name;
    int points = 0;  // 0: he has not decided yet, or gave it up
    bool hasDecided = false;
};
struct Piece {
    int id = 0, typeId = 0;
    int64_t end = 0;
    std::vector<Dicer> dicers;  // one of those who wander about has thrown already
    Dicer* of(int64_t hero) {
        const auto it = std::ranges::find(dicers, hero, &Dicer::id);
        return it == dicers.end() ? nullptr : &*it;
    }
};
std::vector<Piece> pieces;

/// What he has not decided about yet, from the first one on.
void tell(const Player& p) {
    m_team_boss_roll_info_toc info;
    for (Piece& piece : pieces)
        if (const Dicer* own = piece.of(p.id); own && !own->hasDecided)
            info.end_time = piece.end, info.roll_info.push_back({piece.id, piece.typeId});
    if (!info.roll_info.empty()) p.send(info);
}

void offer(World& world, const std::vector<Player*>& heroes, const std::string& wanderer,
           const std::vector<int>& goods) {
    static int lastId = 0;
    const int64_t end = unixTime() + kSecondsEach * int64_t(goods.size());
    for (const int typeId : goods) {
        Piece& piece = pieces.emplace_back(++lastId, typeId);
        for (const Player* p : heroes) piece.dicers.push_back({p->id, p->name});
        if (!wanderer.empty()) piece.dicers.push_back({0, wanderer, world.random(1, 100), true});
    }
    for (const Player* p : heroes) {
        for (Piece& piece : pieces)  // what is still open goes on with the new ones
            if (const Dicer* own = piece.of(p->id); own && !own->hasDecided) piece.end = end;
        tell(*p);
    }
}

/// The most points get it; each reads his own and the best of the others'.
void settle(World& world, const Piece& piece) {
    const Dicer& best = *std::ranges::max_element(piece.dicers, {}, &Dicer::points);
    for (const Dicer& own : piece.dicers) {
        Player* p = world.player(own.id);
        const bool isHis = &own == &best && own.points;
        if (const Account* hero = p ? nullptr : world.accounts.ofRole(own.id); hero && isHis)
            writeLetter(world, hero->role.base.role_name, "战利品",
                        "您摇出" + std::to_string(own.points) + "点，物品归您所有，已随信送达。", {{piece.typeId, 1}});
        if (!p) continue;
        if (isHis) world.give(*p, piece.typeId, 1);
        if (own.points) {
            std::string told = "你摇出" + std::to_string(own.points) + "点，";
            const Dicer* other = nullptr;
            for (const Dicer& d : piece.dicers)
                if (&d != &own && d.points && (!other || d.points > other->points)) other = &d;
            if (other) told += other->name + "摇出" + std::to_string(other->points) + "点，";
            p->send(m_common_error_toc{.error_str = told + (&own == &best ? "物品归你所有" : "物品归对方所有")});
        }
        if (!own.hasDecided) p->send(m_team_boss_roll_finish_toc{.id = piece.id});
    }
}

}  // namespace

bool Dice::begin(World& world, Player& p, const std::vector<int>& goods, const std::set<int64_t>& strikers) {
    const auto team = Teams::of(world, p);
    std::vector<Player*> heroes{&p};
    std::string wanderer;
    for (Player* other : p.map->players) {
        if (other == &p || other->isDead() || distance(other->tile, p.tile) > kNear) continue;
        if (!strikers.contains(other->id) && !std::ranges::count(team, other)) continue;
        if (other->session) heroes.push_back(other);
        else if (wanderer.empty()) wanderer = other->name;
    }
    if (heroes.size() < 2 && wanderer.empty()) return false;
    offer(world, heroes, heroes.size() < 2 ? wanderer : "", goods);
    return true;
}

FAMILY(dice) {
    pieces.clear();
    world.onEnter.push_back([](Player& p) { tell(p); });  // his line was cut
    requests.on<m_team_boss_roll_tos>([&world](Player& p, const m_team_boss_roll_tos& m) {
        const auto piece = std::ranges::find(pieces, m.id, &Piece::id);
        Dicer* own = piece == pieces.end() ? nullptr : piece->of(p.id);
        if (!own || std::exchange(own->hasDecided, true)) return;
        if (m.type == kRolls) own->points = world.random(1, 100);
        p.send(m_team_boss_roll_toc{.type = m.type, .id = m.id});
        p.send(m_team_boss_roll_finish_toc{.id = m.id});  // the next piece, while others still think about this one
        if (std::ranges::all_of(piece->dicers, &Dicer::hasDecided)) {
            settle(world, *piece);
            pieces.erase(piece);
        } else if (own->points) {
            p.send(m_common_error_toc{.error_str = "你摇出" + std::to_string(own->points) + "点，请等待其他玩家"});
        }
    });
    Event::everySecond().push_back([](World& w) {
        std::erase_if(pieces, [&](auto& piece) {
            const bool isOver = unixTime() >= piece.end;
            if (isOver) settle(w, piece);
            return isOver;
        });
    });
}
COMMAND(dice) {  // as if a boss had fallen beside somebody: so many pieces
    constexpr int kScroll = 25100403, kStones = 20000639;
    std::vector<int> goods;
    for (int i = 0; i < std::clamp<int64_t>(words.number(0, 3), 1, 9); ++i) goods.push_back(i % 2 ? kStones : kScroll);
    offer(world, {&p}, "一笑倾城", goods);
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
