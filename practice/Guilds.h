#pragma once
#include <list>
#include <string>
#include <vector>

#include "practice/World.h"
#include "proto/family.h"
#include "proto/p_goods.h"

/// A guild of this server. Heroes and wanderers belong to it alike; the rest of its members are only names.
struct Guild {
    int64_t id = 0;
    std::string name;
    int level = 1;
    int64_t money = 0;
    int64_t enemy = 0;  // the guild with which it is at war
    std::string publicNotice, privateNotice;
    bool takesAll = false;  // whoever asks is a member at once
    int joinLevel = 1;
    int64_t joinPower = 0;
    std::vector<p_family_member> members;
    int unnamed = 0;  // further members, until a hero joins who looks at them
    std::vector<p_family_applicant> applicants;
    std::vector<p_family_log> log;  // the newest last
    std::vector<p_goods> depot;
    int64_t peaceAt = 0;  // when the war is over
};

/// Who belongs to which guild: for everything that guilds do together.
///     if (Guild* guild = Guilds::of(world, p)) for (Player* mate : Guilds::present(world, *guild)) …
/// `gm guild NAME 6 1` puts the hero into that guild, which is at level 6 then, as its leader.
namespace Guilds {
enum Title { Leader = 1, ViceLeader, Elder, Elite, Member };
/// What the log tells; each has its own numbers.
enum Deed { Joined = 1, Left, Expelled, Named, Donated, GaveGoods = 7, TookGoods, DestroyedGoods, Exchanged, Bought };

std::list<Guild>& all(World& world);
Guild* find(World& world, int64_t id);  // nothing when there is none
Guild* find(World& world, const std::string& name);
Guild* of(World& world, const Player& player);                   // nothing without one; wanderers have theirs
std::vector<Player*> present(World& world, const Guild& guild);  // heroes and wanderers who play now
/// Whom nobody plays: they stand by their guild where it needs them.
std::vector<p_family_member> idle(World& world, const Guild& guild, size_t most);
p_family_member* member(Guild& guild, int64_t role);
const p_family_member* leader(const Guild& guild);
int titleOf(World& world, const Player& player);  // 0 without a guild
int size(const Guild& guild);
int places(const Guild& guild);
p_family_info describe(World& world, const Guild& guild);

Guild& found(World& world, const std::string& name);  // the one of that name, or a new one without members
void join(World& world, Guild& guild, Player& player, int title = Member);  // and leaves his former one
int64_t joinedAt(Player& hero);                                             // 0: long ago
void add(World& world, Guild& guild, p_family_member member);
void entitle(World& world, Guild& guild, int64_t role, int title);  // a new leader's predecessor is a plain member then
/// Who leads it or decides for it may be another one now: by its id, since it may be gone.
std::vector<std::function<void(World& world, int64_t guild)>>& onOffices();
/// He is out and so is what he had there; the last to leave ends it. `by`: the title of who expelled him.
void part(World& world, Guild& guild, int64_t role, int by = 0);
void disband(World& world, Guild& guild);

void contribute(World& world, Player& player, int64_t amount);  // more of his contribution, or less
void earn(World& world, Guild& guild, int64_t money);           // or spend; its members are told
void say(World& world, const Guild& guild, const std::string& news, Player* to = nullptr);  // in its channel
void note(World& world, Guild& guild, Deed deed, const std::string& who, std::vector<int64_t> args = {},
          const p_goods* goods = nullptr);

/// Somebody of this server whom nobody plays, by a number from 0 on; always the same.
p_family_member stranger(int number);
bool describeStranger(int64_t role, Player& who);  // false: nobody of them has this id

template <class M>
void tell(World& world, const Guild& guild, const M& message, const Player* but = nullptr) {
    for (Player* p : present(world, guild))
        if (p != but) p->send(message);
}
}  // namespace Guilds
