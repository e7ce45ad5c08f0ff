#pragma once
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "practice/World.h"

/// A map of one's own for a player or a team, with monsters, a clock, an end and the way back. See README.md.
class Instance {
public:
    struct Spawn {
        int typeId = 0;
        Tile at;         // none: near the arrival
        int64_t hp = 0;  // 0: its own
    };
    struct Plan {
        std::string name;  // entries are counted under it
        int map = 0;
        Tile at;                                          // of arrival; none: as mapClientVO says
        int seconds = 0;                                  // to win; 0: no clock
        int wait = 0;                                     // of these, before the first wave comes
        int warning = 0;                                  // and before the last of several
        std::vector<std::vector<Spawn>> waves;            // the next comes when one has fallen; after the last: won
        int entriesADay = 0;                              // 0: as many as one likes
        int stay = 10;                                    // seconds between the end and the way back
        bool endsWithDeath = false;                       // lost when a hero falls; he lies there to read the result
        bool leadsOn = false;                             // another floor follows: who won comes back for it, too
        std::function<void(Instance&, int wave)> onWave;  // from 1
        std::function<void(Instance&, Player&, int typeId)> onKill;
        std::function<void(Instance&, Player&, bool won)> onEnd;  // the result, for each who is still inside
        /// What his client has to know there. With it, whoever lost his line goes on where he was until the clock ends.
        std::function<void(Instance&, Player&)> onArrive;
        /// By letter for whoever has lost his line when the others win.
        std::function<std::vector<Reward>()> share;
        std::function<bool(Instance&, int64_t hero)> hasWon;  // where heroes fight heroes; none: all of them, or none
        /// The server stops before its end: gives him back the entry that its family counts, and tells what it cost.
        std::function<std::vector<Reward>(Account&)> refund;
    };

    /// Takes them in, also wanderers. Nothing when one of them has no entry left, is dead or in an instance, or there is no such map.
    static Instance* open(World& world, const std::vector<Player*>& team, Plan plan);
    /// Where others are already, as long as it goes on for so many seconds: false when there is no such place for him.
    static bool join(World& world, Player& player, const std::string& name, int least);
    static Instance* of(World& world, const Player& player);    // where he is now, or nothing
    static bool takeBack(World& world, Player& player);         // whose line was cut in one
    static bool isAwaited(World& world, const Player& player);  // he may still be taken back
    static int entriesToday(Player& player, const std::string& name);

    void end(bool won);
    void leave(Player& player);                        // to where he came from; his entry is used
    void goOn(Plan next) { next_ = std::move(next); }  // to another floor, at once; it takes no entry
    int secondsLeft() const;                           // 0 without a clock
    int secondsToStay() const;                         // after the end
    int secondsUsed() const;
    int wave() const { return wave_; }
    int felled(int typeId) const;  // of the wave
    bool isOver() const { return over_ > 0; }
    const Plan& plan() const { return plan_; }
    const std::vector<Player*>& players() const { return map_->players; }
    std::vector<int64_t> heroes() const;  // also whose line is cut
    /// His entry is his again; what it cost, or nothing where none was counted.
    std::optional<std::vector<Reward>> refund(Account& hero) const;
    Map& map() { return *map_; }

    void step();
    void await(const Player& player);  // his line is cut
    void forget(const Player& player) { awaited_.erase(player.id); }
    bool isDeserted() const;  // nobody is left, nor comes back

private:
    Instance(World& world, Plan plan) : world_(world), plan_(std::move(plan)) {}
    bool start(const std::vector<Player*>& team);
    void receive(Player& player, Tile at);
    bool isOpen() const;  // for whoever has lost his line
    void nextWave();
    void place(const std::vector<Spawn>& wave);

    World& world_;
    Plan plan_;
    std::unique_ptr<Map> map_;
    std::optional<Plan> next_;
    std::map<int64_t, Tile> awaited_;            // where they stood
    double began_ = 0, over_ = 0, comesAt_ = 0;  // a wave that was announced
    int wave_ = 0;
    bool won_ = false;
};
