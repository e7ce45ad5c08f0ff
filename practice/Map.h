#pragma once
#include <deque>
#include <functional>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "gameconfig/monsterVO.h"
#include "practice/Server.h"
#include "proto/map.h"
#include "vuzivu/MCAstar.h"
#include "vuzivu/VuzivuMcm.h"

using vuzivu::Tile;
struct Account;
class Map;
struct buffVORow;

int distance(Tile a, Tile b);                      // steps on open ground
int directionTo(Tile from, Tile to);               // 0 to 7, clockwise from the top
std::vector<Tile> pathOf(std::string_view bytes);  // as messages and the path search write it

/// What stands and walks on a map.
struct Body {
    int64_t id = 0;
    Tile tile;
    int dir = 4, speed = 200;
    std::vector<Tile> path;  // still to go, the next step last
    double nextStep = 0;
    int64_t hp = 1, maxHp = 1;
    bool isDead() const { return hp <= 0; }
    std::string pathBytes() const;
    /// Goes on along its path; true when it stepped onto another tile.
    bool step(double time);
};

/// Whose something is that camps fight for: they have named it, and spare it.
struct Banner {
    std::string name;
    int camp = 0;
    int64_t owner = 0;  // whose own it is: a player's id
};

struct Beast : Body {
    static constexpr int kPace = 110;
    const monsterVORow* row = nullptr;
    Banner banner;
    Tile home;
    int64_t angryAt = 0;  // a player's id
    double nextThought = 0, nextBlow = 0, backAt = 0;
    bool once = false;                                   // it doesn't come back
    double leavesAt = 0;                                 // 0: it stays
    bool hasRallied = false;                             // its second breath is spent
    Tile aim;                                            // its great blow is about to fall there,
    double strikesAt = 0, nextGreat = 0;                 // then; 0: none is under way
    double gaspsUntil = 0;                               // it hit nobody, and blows go deeper
    double weakUntil = 0, sickUntil = 0, slowUntil = 0;  // what skills left on it
    int64_t sickness = 0, sickenedBy = 0;                // a second; a player's id
    int weakness = 0;                                    // how much less it strikes, in hundredths of a percent
    std::set<int64_t> strikers;                          // players, since it came
    bool isThing() const { return row->type == 9; }      // to be gathered
    p_map_monster seen() const;
};

class Player : public Body {
public:
    Session* session = nullptr;  // nobody: one of the wanderers
    Account* account = nullptr;
    Map* map = nullptr;
    std::string name;
    int sex = 1, category = 1, level = 1;
    p_skin skin;
    int64_t familyId = 0;  // of a wanderer; a hero's account has his
    std::string familyName;
    int64_t teamId = 0;  // as others see it: who is alone in his team is as free as who has none
    int attack = 0, defence = 0;
    std::unordered_map<int, double> cooling;  // skill → ready at
    double nextHeal = 0, nextThought = 0, enteredAt = 0, foughtAt = -99, nextApproach = 0;
    std::function<double()> work;  // a wanderer's, in place of strolling; answers for how many seconds he rests
    bool isThere = false;          // his client has arrived on the map
    bool hasCome = false;          // and on the first of them
    bool isKing = false;           // lord of the city

    /// Answers about a map wait until he is there.
    void whenThere(std::function<void()> then);
    void arrive();

    p_map_role seen() const;  // as others see it
    template <class M>
    void send(const M& message) const {
        if (session) session->send(message);
    }
    void tellFight();                                  // its own bars, and what others see of them
    void addBuff(const buffVORow& buff, int seconds);  // in place of the one of its kind; 0: that one ends
    void endBuffs();                                   // whose time is over, or that end with his life
    /// What the buffs that still last add up to: buffed([](const buffVORow& b) { return b.exp_rate; }).
    int64_t buffed(int (*what)(const buffVORow& buff)) const;
    int64_t bears(int64_t blow);  // what gets through to him

private:
    std::vector<std::function<void()>> waiting_;
};

/// One map with everybody on it.
class Map {
public:
    Map(int id, const vuzivu::VuzivuMcm& data);
    template <class M>
    void tell(const M& message, const Player* but = nullptr) {
        const std::string body = encodeBody(message);
        for (Player* p : players)
            if (p->session && p->isThere && p != but) p->session->write(M::kKey, body);
    }
    Beast* beast(int64_t id);
    Player* player(int64_t id);

    int id;
    bool isCopy = false;  // an instance's
    vuzivu::MCAstar way;
    std::vector<vuzivu::MapThing> tall;  // trees and roofs, behind which nobody finds a thing
    std::vector<Player*> players;
    std::deque<Beast> beasts;  // none moves when others come
    std::vector<p_map_drop> drops;
    std::unordered_map<int64_t, double> dropEnds;
};
