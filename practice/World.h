#pragma once
#include <functional>
#include <map>
#include <memory>
#include <random>
#include <vector>

#include "gamecore/config/Cells.h"
#include "practice/Account.h"
#include "practice/Approach.h"
#include "practice/Command.h"
#include "practice/Map.h"
#include "practice/Options.h"

class Instance;
struct itemVORow;

inline constexpr int kCity = 100002;

/// `AnyGold` is only paid: bound gold goes first.
enum class Money { Silver = 6, BoundSilver = 7, Gold = 8, BoundGold = 9, AnyGold };

/// The maps with all who are on them, and what several families of messages share. README.md has an example of each.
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
    Map* map(int id, int twin = 0);                   // twin: the same land once more, for those who don't share it
    std::unique_ptr<Map> emptyMap(int id);            // for an instance; nothing when there is no such map
    void enter(Player& player, Map& to, Tile at);     // silently: the client asks for what is there
    void moveTo(Player& player, int mapId, Tile at);  // and tells the client to follow
    void moveTo(Player& player, Map& to, Tile at);
    /// A monster that falls once; hp 0: its own.
    Beast* place(Map& map, int typeId, Tile at, int64_t hp = 0, const Banner& banner = {});
    void drop(Map& map, Tile at, int typeId, int count, bool money, int64_t owner);
    void hurt(Player& player, int64_t damage, const std::string& byWhom);
    /// A blow for him by somebody at his side; whatever it fells is his.
    void wound(Player& player, Beast& beast, int64_t damage, m_fight_attack_toc blow);
    void chatter(const Player& player);
    Player* player(int64_t id);                       // who plays now
    bool isNameTaken(const std::string& name) const;  // by a hero, or by one of those who wander about

    // the role's affairs
    void sendFirstLists(Player& player);  // icons, settings, skills, bag: before the map's answer
    void calculate(Player& player);       // what he can do, from all that makes him strong
    void showStrength(Player& player);    // the same, and tells his client and those around him
    void gainExp(Player& player, int64_t exp);
    void setLevel(Player& player, int level, int64_t exp = 0);
    void learnSkills(Player& player);
    void sendSkills(const Player& player);
    bool readBook(Player& player, int itemType, int count);  // false: it has nothing to teach him
    void keep(Player& player);                               // into the account

    // Paying and giving
    /// Bound money first where both will do. What the client calls the missing one, or 0.
    int pay(Player& player, Money money, int64_t price);
    void gain(Player& player, Money money, int64_t amount);
    void gainMoney(Player& player, int64_t silver) { gain(player, Money::BoundSilver, silver); }
    /// Any amount; what has no room in the bag comes as soon as there is some.
    void give(Player& player, int typeId, int64_t count, bool bound = false);
    void give(Player& player, const std::vector<Reward>& rewards);
    bool cash(Player& player, const itemVORow& item, int64_t count);  // coins go to the purse; false: it is no coin
    p_goods* gainItem(Player& player, int typeId, int count, bool bound = false);  // nothing when the bag is full
    int64_t countItems(const Player& player, int typeId) const;                    // in the bag
    bool takeItems(Player& player, int typeId, int64_t count);  // bound ones first; false, and nothing gone: too few
    /// A number of the role that its client shows, by the name of its field: "grade", "charm", "war_soul" …
    void set(Player& player, std::string_view field, int64_t value);

    // What he did, by day and in all: "recharge" "spend" "kill" "draw" "login" "quest", and any other name
    void count(Player& player, const std::string& what, int64_t amount = 1);
    /// "boss" and "boss 70"
    void countKind(Player& player, const std::string& what, int64_t kind, int64_t amount = 1);
    int64_t counted(Player& player, const std::string& what, int64_t sinceDay = 0);  // today(): only today's

    /// What makes a hero strong: world.strength.push_back([](Player& p, p_role_fight& f) { f.max_attack += … });
    std::vector<std::function<void(Player& player, p_role_fight& fight)>> strength;

    /// Moments that other families join in: world.onKill.push_back([](Player& player, int typeId) { … }).
    std::vector<std::function<void(Player& player)>> onEnter;   // the first map is before him
    std::vector<std::function<void(Player& player)>> onArrive;  // any map is before him
    std::vector<std::function<void(Player& player, Map& from)>> onLeaveMap;
    std::vector<std::function<void(Player& player)>> onQuit;                  // he logs out
    std::vector<std::function<void(Player& player)>> onRise;                  // by one level or more
    std::vector<std::function<void(Player& player)>> onRename;                // he has another name
    std::vector<std::function<void(Player& player, int typeId)>> onKill;      // or gathered
    std::vector<std::function<void(Player& player, int mission)>> onMission;  // is done
    /// He uses something from the bag. True: it did something for him; what does nothing for anybody stays in the bag.
    std::vector<std::function<bool(Player& player, const itemVORow& item, int count)>> onUse;
    std::vector<std::function<void(Player& player, bool given)>> onBlow;  // he struck, or was struck
    std::vector<std::function<void(Player& player)>> onDay;               // once a day: at midnight, or when he comes
    std::vector<std::function<void(Player& player, const std::string& what, int64_t amount)>> onCount;

    // The server's age and its events
    int64_t openedTime();
    void setAge(int day);  // the first day is 1
    int serverDay();
    bool isMerged();
    void setMerged(bool merged);
    /// Activities that are on, by their rows of `activityIcons2`: whose button the server switches adds its own.
    std::set<int32_t> icons{8, 13, 2079, 2091, 2096};
    std::vector<std::function<void(Player&, std::set<int32_t>& icons)>> ownIcons;  // those of a single player
    /// Events have a day of their own, which lasts a quarter of an hour: its time in seconds since its midnight, and
    /// when such a time comes next, in unixTime().
    int eventTime() const;
    int64_t nextEventTime(int secondOfDay) const;

    int random(int from, int to) { return std::uniform_int_distribution(from, to)(dice_); }
    int64_t newId() { return accounts.newId(); }

    const Options options;
    Accounts accounts;
    std::vector<std::unique_ptr<Player>> players;
    std::vector<std::unique_ptr<Instance>> instances;

private:
    void step(Map& map, double time);
    void think(Map& map, Beast& beast, double time);
    void strikeGreat(Map& map, Beast& beast, Player& prey, double time);
    void addWanderers(int count);
    void wander(Player& player, double time);
    Tile strollFrom(const Map& map, const Player& player, int wide, int high);
    void noticeDay(Player& player);
    void giveWaiting(Player& player);
    void approach(Player& player, double time);

    std::map<std::pair<int, int>, std::unique_ptr<Map>> maps_;
    std::mt19937 dice_;
    double saved_ = 0;
};

int64_t unixTime();               // of this world
void shiftTime(int64_t seconds);  // it goes on from a later moment
int64_t nextMidnight();           // in the same seconds

/// What the world answers to one family of messages. Each is a file of its own, which nobody else has to know:
///     FAMILY(mail) {
///         requests.on<m_mail_list_tos>([&world](Player& p, const m_mail_list_tos& m) { … });
///     }
struct Family {
    using Listen = void (*)(World& world, Requests& requests);
    explicit Family(Listen listen) { all().push_back(listen); }
    static std::vector<Listen>& all();
    static inline std::string_view starting;  // its name, while it joins a world
};
#define FAMILY(name)                                              \
    static void listen_##name(World& world, Requests& requests);  \
    static const Family family_##name([](World& w, Requests& r) { \
        Family::starting = #name;                                 \
        listen_##name(w, r);                                      \
    });                                                           \
    static void listen_##name([[maybe_unused]] World& world, [[maybe_unused]] Requests& requests)
