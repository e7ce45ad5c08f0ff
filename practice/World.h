#pragma once
#include <functional>
#include <map>
#include <memory>
#include <random>
#include <vector>

#include "practice/Account.h"
#include "practice/Map.h"
#include "practice/Options.h"

inline constexpr int kCity = 100002;

/// The maps with all who are on them, and what several families of messages share.
class World {
public:
    explicit World(const Options& options);
    ~World();
    void step();
    void leave(Session& session);

    template <class M>
    void tell(const M& message) const {
        for (auto& p : players) p->send(message);
    }
    Map* map(int id);
    void enter(Player& player, int mapId, Tile at);   // silently: the client asks for what is there
    void moveTo(Player& player, int mapId, Tile at);  // and tells the client to follow
    void drop(Map& map, Tile at, int typeId, int count, bool money, int64_t owner);
    void hurt(Player& player, int64_t damage, const std::string& byWhom);
    void chatter(const Player& player);

    // the role's affairs
    void sendFirstLists(Player& player);  // icons, settings, skills, bag: before the map's answer
    void calculate(Player& player);       // attributes from level and equipment
    void gainExp(Player& player, int64_t exp);
    void gainMoney(Player& player, int64_t silver);
    p_goods* gainItem(Player& player, int typeId, int count);  // nothing when the bag is full
    void learnSkills(Player& player);
    void sendSkills(const Player& player);
    bool readBook(Player& player, int itemType);  // false: it has nothing to teach him
    void keep(Player& player);                    // into the account

    /// Moments that other families join in: world.onKill.push_back([](Player& player, int typeId) { … }).
    std::vector<std::function<void(Player& player)>> onEnter;             // the first map is before him
    std::vector<std::function<void(Player& player)>> onRise;              // by one level or more
    std::vector<std::function<void(Player& player, int typeId)>> onKill;  // or gathered

    int random(int from, int to) { return std::uniform_int_distribution(from, to)(dice_); }
    int64_t newId() { return accounts.newId(); }

    const Options options;
    Accounts accounts;
    std::vector<std::unique_ptr<Player>> players;

private:
    void think(Map& map, Beast& beast, double time);
    void addWanderers(int count);
    void wander(Player& player, double time);

    std::map<int, std::unique_ptr<Map>> maps_;
    std::mt19937 dice_;
    double saved_ = 0;
};

int64_t unixTime();

/// What the world answers to one family of messages. Each is a file of its own, which nobody else has to know:
///     FAMILY(mail) {
///         requests.on<m_mail_list_tos>([&world](Player& p, const m_mail_list_tos& m) { … });
///     }
struct Family {
    using Listen = void (*)(World& world, Requests& requests);
    explicit Family(Listen listen) { all().push_back(listen); }
    static std::vector<Listen>& all();
};
#define FAMILY(name)                                             \
    static void listen_##name(World& world, Requests& requests); \
    static const Family family_##name(listen_##name);            \
    static void listen_##name([[maybe_unused]] World& world, Requests& requests)
