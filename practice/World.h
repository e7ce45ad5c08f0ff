#pragma once
#include <map>
#include <memory>
#include <random>
#include <string>
#include <unordered_map>
#include <vector>

#include "gameconfig/monsterVO.h"
#include "practice/Account.h"
#include "practice/Server.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "proto/role.h"
#include "vuzivu/MCAstar.h"
#include "vuzivu/VuzivuMcm.h"

using vuzivu::Tile;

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

struct Beast : Body {
    const monsterVORow* row = nullptr;
    Tile home;
    int64_t angryAt = 0;  // a player's id
    double nextThought = 0, nextBlow = 0, backAt = 0;
    bool isThing() const { return row->type == 9; }  // to be gathered
};

class Map;

class Player : public Body {
public:
    Session* session = nullptr;  // nobody: one of the wanderers
    Account* account = nullptr;
    Map* map = nullptr;
    std::string name;
    int sex = 1, category = 1, level = 1;
    p_skin skin;
    int attack = 0, defence = 0;
    std::unordered_map<int, double> cooling;  // skill → ready at
    double nextHeal = 0, nextThought = 0, enteredAt = 0;

    p_map_role seen() const;  // as others see it
    template <class M>
    void send(const M& message) const {
        if (session) session->send(message);
    }
    void tellFight();  // its own bars
};

/// One map with everybody on it.
class Map {
public:
    Map(int id, vuzivu::VuzivuMcm data);
    template <class M>
    void tell(const M& message, const Player* but = nullptr) {
        const std::string body = encodeBody(message);
        for (Player* p : players)
            if (p->session && p != but) p->session->write(M::kKey, body);
    }
    Beast* beast(int64_t id);
    Player* player(int64_t id);

    int id;
    vuzivu::VuzivuMcm data;
    vuzivu::MCAstar way;
    std::vector<Player*> players;
    std::vector<Beast> beasts;
    std::vector<p_map_drop> drops;
    std::unordered_map<int64_t, double> dropEnds;
};

class World {
public:
    explicit World(const Options& options);
    ~World();
    void listen(Requests& requests);
    void leave(Session& session);
    void step();

    // the families, one file each
    void listenLogin(Requests& requests);
    void listenMap(Requests& requests);
    void listenFight(Requests& requests);
    void listenGoods(Requests& requests);
    void listenRole(Requests& requests);
    void listenChat(Requests& requests);
    void listenMission(Requests& requests);
    void listenGather(Requests& requests);
    void listenSkill(Requests& requests);
    void listenLook(Requests& requests);

    Map* map(int id);
    void enter(Player& player, int mapId, Tile at);   // silently: the client asks for what is there
    void moveTo(Player& player, int mapId, Tile at);  // and tells the client to follow
    void think(Map& map, Beast& beast, double time);
    void wander(Player& player, double time);
    void say(const Player& player, const std::string& channel, const std::string& text);
    void chatter(const Player& player);
    void greet(const Player& player);

    void strike(Player& player, int skill, Body* target, Tile at, int dir);
    void hurt(Player& player, int64_t damage, const std::string& byWhom);
    void kill(Player& killer, Map& map, Beast& beast);
    void drop(Map& map, Tile at, int typeId, int count, bool money, int64_t owner);
    void revive(Player& player, bool onTheSpot);

    // the role's affairs
    void chooseRole(Session& session, Account& account);
    void sendFirstLists(Player& player);  // icons, settings, skills, bag: before the map's answer
    void calculate(Player& player);       // attributes from level and equipment
    void gainExp(Player& player, int64_t exp);
    void gainMoney(Player& player, int64_t silver);
    p_goods* gainItem(Player& player, int typeId, int count);  // nothing when the bag is full
    void learnSkills(Player& player);
    void offerMissions(Player& player);  // those that he may have by now
    void countKill(Player& player, int typeId);
    void sendSkills(const Player& player);
    void gainSkillExp(Player& player, int skillId, int exp);
    bool readBook(Player& player, int itemType);  // false: it has nothing to teach him
    void keep(Player& player);  // into the account

    int random(int from, int to) { return std::uniform_int_distribution(from, to)(dice_); }
    int64_t newId() { return accounts_.newId(); }
    Accounts& accounts() { return accounts_; }

private:
    void addWanderers(int count);

    Options options_;
    Accounts accounts_;
    std::map<int, std::unique_ptr<Map>> maps_;
    std::vector<std::unique_ptr<Player>> players_;
    std::mt19937 dice_;
    double saved_ = 0;
};

int64_t unixTime();
