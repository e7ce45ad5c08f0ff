/*
 * Keeps the world's guilds and decides who belongs to them, with their titles, contribution, money
 * and log. Membership is held on two sides: as a record among the guild's members and as a guild
 * id on the player, where of() looks. Joining therefore runs from leaving the former guild through
 * add, which writes the record, to belong, which writes the player; leaving removes both and then
 * finds a new leader or ends the guild. Changes go out to the members present, and listeners in
 * onOffices hear by id when the leadership may have changed. At the start the list is filled up
 * first, and only then are the wanderers settled in it.
 */
#include "practice/Guilds.h"

#include <algorithm>

#include "gameconfig/family.h"
#include "gameconfig/itemVO.h"
#include "practice/Dungeons.h"
#include "practice/Growth.h"
#include "practice/Proud.h"
#include "proto/chat.h"
#include "proto/map.h"
#include "proto/role.h"

namespace {

// Leaders have the ids 1 to 100 and strangers 1001 to 1200, so the two do not meet within one
// member list.
constexpr int kGuilds = 40, kLeaders = 100, kFirstStranger = 1001, kStrangers = 200;
// The id of the guild that addLeaders fills up to its limit with unnamed members.
constexpr int64_t kFull = 2;
constexpr int kLand = 67001;  // of the guilds
constexpr Tile kBeforeLand{86, 94};

// A list, so that a Guild& stays valid while other guilds come and go. present compares guilds by
// address and relies on this.
const Kept<std::list<Guild>> guilds{"guilds"};
const Kept<int64_t> joined{"joined his guild"};

// Past the first three, the number picks a first part by i % 8 and a last part by i / 8 % 5: 12
// gives 烈火 and 阁. That makes 40 different names, just enough for kGuilds; number 43 would be
// called like number 3, and a search by name finds only the first.
std::string nameOf(int i) {
    static constexpr const char* kKnown[] = {"江湖夜雨", "听雪楼", "风云阁"};
    static constexpr const char *kFirst[] = {"天涯", "沧海", "明月", "苍穹", "烈火", "青龙", "白虎", "紫霄"},
                                *kLast[] = {"盟", "阁", "山庄", "会", "宫"};
    if (i < 3) return kKnown[i];
    return std::string(kFirst[i % 8]) + kLast[i / 8 % 5];
}

/// Swords and armour that members have given: of each class three that most can use and one for later.
std::vector<p_goods> someGoods(World& world) {
    // Each piece gets an id of its own, since the depot is searched by id. The type is the listed
    // number plus a thousand for each category, so 1010105 becomes 1012105 for the second; types
    // without a row are left out.
    std::vector<p_goods> all;
    for (int category = 1; category <= 3; ++category)
        for (const int typeId : {1010005, 1020005, 1010105, 1010009})
            if (const auto* item = gameconfig::itemVO[typeId + category * 1000])
                all.push_back({.id = world.newId(),
                               .typeid_ = item->typeid_,
                               .num = 1,
                               .name = std::string(item->name),
                               .level = item->levelNeed,
                               .current_endurance = item->naijiudu,
                               .endurance = item->naijiudu});
    return all;
}

/// Of the guilds that hunt demons one takes whoever asks.
void openGreatOne(std::list<Guild>& all) {
    constexpr int64_t kOpen = 7;
    constexpr int kRoom = 12;
    const auto guild = std::ranges::find(all, kOpen, &Guild::id);
    if (guild == all.end() || guild->unnamed == 0) return;
    guild->takesAll = true;
    // Keeps at least kRoom places free. With 50 places and one member, 49 unnamed become 37, and
    // 12 can still join. As the smaller number wins, a later start does not fill it up again.
    guild->unnamed = std::min(guild->unnamed, Guilds::places(*guild) - int(guild->members.size()) - kRoom);
}

// Takes those of the hundred leaders whose guild bears this name, in the order of their ids. The
// place in the list decides the rest: the first leads, then come two, five and eight of the next
// titles, and all others are plain members. Place 3 was last seen 3 * 3 * 700 = 6300 seconds ago.
void addLeaders(Guild& guild, bool isFull) {
    for (int id = 1; id <= kLeaders; ++id) {
        m_role2_getroleattr_toc who;
        if (!describeLeader(id, who) || who.role_base.family_name != guild.name) continue;
        const int place = int(guild.members.size());
        guild.members.push_back({.role_id = id,
                                 .role_name = who.role_base.role_name,
                                 .role_level = who.role_info.level,
                                 .category = who.role_info.category,
                                 .title = place == 0   ? 1
                                          : place < 3  ? 2
                                          : place < 8  ? 3
                                          : place < 16 ? 4
                                                       : 5,
                                 .online = place % 3 == 0,
                                 .last_login_time = unixTime() - place * place * 700,
                                 .family_contribution = (100 - id) * 3170});
    }
    // Unnamed members fill what is left up to the limit, and none if the leaders alone already
    // exceed it.
    guild.unnamed = isFull ? std::max(0, Guilds::places(guild) - int(guild.members.size())) : 0;
}

Guild fresh(World& world, int i) {
    // From number 7 on the level falls by one every nine guilds: 7 to 15 have 4, 16 to 24 have 3,
    // and the last, 34 to 39, have 1. More than 43 guilds would bring level 0.
    Guild g{.id = i + 1, .name = nameOf(i), .level = i == 0 || i == 2 ? 5 : i < 7 ? 6 : 4 - (i - 7) / 9};
    g.money = int64_t(g.level) * 7'300'000;
    if (i == 1 || i == 2) {
        addLeaders(g, g.id == kFull);
        return g;
    }
    // The first guild has the strangers 0 to 53 by name; each later one has a single stranger from
    // 103 on as its leader. The ranges do not touch, so nobody stands in two guilds.
    constexpr int kKnown = 54, kLeader = 100;
    for (int k = 0; k < (i == 0 ? kKnown : 1); ++k) {
        g.members.push_back(Guilds::stranger(i == 0 ? k : kLeader + i));
        g.members.back().title = k == 0 ? 1 : k < 3 ? 2 : k < 7 ? 3 : k < 14 ? 4 : 5;
    }
    // Only the first guild starts with goods. The others get unnamed members up to their limit,
    // and from number 7 on a few places stay free: number 10 leaves 70 % 12 = 10 of them.
    if (i == 0) g.depot = someGoods(world);
    else g.unnamed = Guilds::places(g) - 1 - (i < 7 ? 0 : i * 7 % 12);  // the great ones are full
    return g;
}

/// Those who wander about come anew with each start of the world; their guilds know them by name.
void settle(std::list<Guild>& all, const World& world) {
    constexpr int kFree = 4;  // every fourth has none yet
    int i = 0;
    for (auto& p : world.players) {
        ++i;
        p_family_member* known = nullptr;
        Guild* guild = nullptr;
        // Looked up by name, because the ids in the records are from an earlier start.
        for (Guild& g : all)
            for (auto& m : g.members)
                if (m.role_name == p->name) known = &m, guild = &g;
        if (!known) {
            // Of wanderers not yet known, the fourth, eighth and so on stay without a guild,
            // except for kProud. The others are spread over the first three guilds, so the list
            // must have at least three by now.
            if (i % kFree == 0 && p->name != kProud) continue;
            guild = &*std::next(all.begin(), i % 3);
            // He takes the place of an unnamed member where there is one, so the guild does not
            // grow by him.
            guild->unnamed = std::max(0, guild->unnamed - 1);
            known = &guild->members.emplace_back(p_family_member{.role_name = p->name, .title = Guilds::Member});
        }
        // Old and new records alike get this start's id; without it member() would not find him.
        known->role_id = p->id, known->role_level = p->level, known->category = p->category;
        known->online = true, known->last_login_time = unixTime();
        p->familyId = guild->id, p->familyName = guild->name;
    }
}

// His own client gets the base data, the others on his map his new look. It must come after the
// fields have been written.
void show(const Player& p) {
    if (p.account) p.send(m_role2_base_reload_toc{.role_base = p.account->role.base});
    if (p.map) p.map->tell(m_map_sight_toc{.roles = {p.seen()}}, &p);
}

// Writes the player's side only; the guild's list is the business of add and part. Without a guild
// the id becomes 0, the name empty, and his contribution is lost.
void belong(World& world, Player& p, const Guild* guild) {
    const int64_t id = guild ? guild->id : 0;
    const std::string name = guild ? guild->name : "";
    if (p.account) {
        auto& base = p.account->role.base;
        base.family_name = name, base.anti_family_id = guild ? guild->enemy : 0;
        world.set(p, "family_id", id);
        if (!guild && p.account->role.attr.family_contribute) world.set(p, "family_contribute", 0);
    }
    p.familyId = id, p.familyName = name;
    show(p);
    if (p.account && p.map) world.showStrength(p);  // a guardian protects members alone
    // Guild land is closed to whoever has no guild, so who loses his while standing there is put
    // out in front of it.
    if (!guild && p.map && p.map->id == kLand) world.moveTo(p, kCity, kBeforeLand);
}

p_family_member recordOf(const Player& p, int title) {
    return {.role_id = p.id,
            .role_name = p.name,
            .role_level = p.level,
            .category = p.category,
            .title = title,
            .online = true,
            .last_login_time = unixTime(),
            .family_contribution = p.account ? p.account->role.attr.family_contribute : 0};
}

// Writes the record anew from the player and keeps only the title, which the player does not
// carry. Nothing happens if he has no guild or no record in it.
void tellMember(World& world, Player& p, bool online) {
    Guild* guild = Guilds::of(world, p);
    p_family_member* m = guild ? Guilds::member(*guild, p.id) : nullptr;
    if (!m) return;
    *m = recordOf(p, m->title);
    // recordOf says that he is online, so this has to come after it. On quitting, the time of last
    // login written there is thus the time he left.
    m->online = online;
    Guilds::tell(world, *guild, m_family_update_member_toc{.member = *m});
}

}  // namespace

std::list<Guild>& Guilds::all(World& world) { return guilds(world); }

Guild* Guilds::find(World& world, int64_t id) {
    auto& all = guilds(world);
    const auto it = std::ranges::find(all, id, &Guild::id);
    // 0 stands for "no guild" on a player and must not find one.
    return id && it != all.end() ? &*it : nullptr;
}
Guild* Guilds::find(World& world, const std::string& name) {
    auto& all = guilds(world);
    const auto it = std::ranges::find(all, name, &Guild::name);
    return it == all.end() ? nullptr : &*it;
}
Guild* Guilds::of(World& world, const Player& p) {
    // Who has an account is looked up by its data, wanderers by the field on the player; belong
    // sets both.
    return find(world, p.account ? p.account->role.base.family_id : p.familyId);
}
std::vector<Player*> Guilds::present(World& world, const Guild& guild) {
    std::vector<Player*> here;
    // Walks all players and looks up the guild of each, and every tell does so too. The result is
    // a list of its own, so the caller may change memberships while walking it.
    for (auto& p : world.players)
        if (of(world, *p) == &guild) here.push_back(p.get());
    return here;
}
std::vector<p_family_member> Guilds::idle(World& world, const Guild& guild, size_t most) {
    std::vector<p_family_member> all;
    // Takes them in the order of the list, leaving out wanderers in the world and whoever has an
    // account, even if he is away.
    for (const p_family_member& m : guild.members)
        if (all.size() < most && !world.player(m.role_id) && !world.accounts.ofRole(m.role_id)) all.push_back(m);
    return all;
}
// Points into the member vector: do not keep it across anything that adds or removes members.
p_family_member* Guilds::member(Guild& guild, int64_t role) {
    const auto it = std::ranges::find(guild.members, role, &p_family_member::role_id);
    return it == guild.members.end() ? nullptr : &*it;
}
const p_family_member* Guilds::leader(const Guild& guild) {
    const auto it = std::ranges::find(guild.members, int(Leader), &p_family_member::title);
    return it == guild.members.end() ? nullptr : &*it;
}
int Guilds::titleOf(World& world, const Player& p) {
    Guild* guild = of(world, p);
    const p_family_member* m = guild ? member(*guild, p.id) : nullptr;
    // Also 0 for somebody who carries the guild's id but has no record in it.
    return m ? m->title : 0;
}
// Counts the unnamed too, so it can be larger than the member list that describe sends beside it.
int Guilds::size(const Guild& guild) { return int(guild.members.size()) + guild.unnamed; }
// Needs a level that has a row in the table.
int Guilds::places(const Guild& guild) { return gameconfig::family[guild.level]->member_limit; }

p_family_info Guilds::describe(World&, const Guild& guild) {
    const p_family_member* first = leader(guild);
    return {.family_id = guild.id,
            .family_name = guild.name,
            .level = guild.level,
            .money = guild.money,
            .cur_members = size(guild),
            .owner_role_id = first ? first->role_id : 0,
            .owner_role_name = first ? first->role_name : "",
            .public_notice = guild.publicNotice,
            .private_notice = guild.privateNotice,
            .is_auto_agree = guild.takesAll,
            .join_level = guild.joinLevel,
            .join_combat_power = guild.joinPower,
            .request_list = guild.applicants,
            .members = guild.members};
}

Guild& Guilds::found(World& world, const std::string& name) {
    if (Guild* known = find(world, name)) return *known;
    auto& all = guilds(world);
    all.push_back({.id = world.newId(), .name = name});
    return all.back();
}

void Guilds::add(World& world, Guild& guild, p_family_member m) {
    // His application here is settled, however he came in.
    std::erase_if(guild.applicants, [&](auto& a) { return a.role_id == m.role_id; });
    // Told before he belongs: join calls belong only afterwards, so this and the note below reach
    // the others and not himself.
    tell(world, guild, m_family_member_join_toc{.member = m});
    note(world, guild, Joined, m.role_name);
    if (Account* hero = world.accounts.ofRole(m.role_id)) joined(*hero) = unixTime();  // also who is away
    // Moved last, since the lines above still read the record.
    guild.members.push_back(std::move(m));
}
/// He looks into his guild: as many as it counts stand in its list. Who leads another one is no member of this one.
static void nameMembers(std::list<Guild>& all, Guild& guild) {
    for (int i = 0; guild.unnamed > 0 && i < kStrangers; ++i) {
        const p_family_member known = Guilds::stranger(i);
        // Asks all guilds, since the same stranger may already stand in another one. If the
        // strangers run out, the rest remain unnamed.
        if (std::ranges::any_of(all, [&](Guild& g) { return Guilds::member(g, known.role_id); })) continue;
        guild.members.push_back(known);
        --guild.unnamed;
    }
}
void Guilds::join(World& world, Guild& guild, Player& p, int title) {
    // For somebody already in this guild nothing happens, not even a change of title; that is what
    // entitle is for.
    if (Guild* former = of(world, p); former == &guild) return;
    else if (former) part(world, *former, p.id);
    if (p.account) nameMembers(guilds(world), guild);
    add(world, guild, recordOf(p, title));
    belong(world, p, &guild);
    world.count(p, "join guild");
}
int64_t Guilds::joinedAt(Player& hero) { return joined(hero); }

void Guilds::part(World& world, Guild& guild, int64_t role, int by) {
    const p_family_member* m = member(guild, role);
    if (!m) return;
    // A copy, because the erase ends `m` while name and title are still needed below.
    const p_family_member gone = *m;
    std::erase_if(guild.members, [&](auto& other) { return other.role_id == role; });
    // who is out reads it himself, before his client knows of no guild any more
    if (by) tell(world, guild, m_family_fire_toc{.succ = true, .role_id = role});
    else tell(world, guild, m_family_leave_toc{.succ = true, .role_id = role});
    if (Player* p = world.player(role)) belong(world, *p, nullptr);
    // Unnamed members do not keep a guild alive. After this call `guild` no longer exists, so
    // nothing may follow, and a caller must not use it either.
    if (guild.members.empty()) return disband(world, guild);
    if (by) note(world, guild, Expelled, gone.role_name, {by});
    else note(world, guild, Left, gone.role_name);
    if (!leader(guild)) {
        // The smallest title is the highest rank; among equals the one who stands first in the
        // list wins.
        const int64_t next = std::ranges::min_element(guild.members, {}, &p_family_member::title)->role_id;
        entitle(world, guild, next, Leader);
        tell(world, guild, m_family_set_owner_toc{.succ = true, .role_id = next});
    } else if (gone.title <= Elder) {
        for (auto& told : onOffices()) told(world, guild.id);
    }
}
void Guilds::disband(World& world, Guild& guild) {
    // Copied, since the guild is destroyed before the listeners are called. They then find nothing
    // under this id and can tell by it that the guild is gone. Members who are away still carry
    // the id until they enter again.
    const int64_t id = guild.id;
    for (Player* p : present(world, guild)) belong(world, *p, nullptr);
    guilds(world).remove_if([&](auto& g) { return &g == &guild; });
    for (auto& told : onOffices()) told(world, id);
}
void Guilds::entitle(World& world, Guild& guild, int64_t role, int title) {
    // Whoever leads now steps down first, so there is one leader afterwards. For this title `role`
    // must be a member, or the guild would be left without any.
    if (title == Leader)
        for (auto& m : guild.members)
            if (m.title == Leader) m.title = Member;
    if (p_family_member* m = member(guild, role)) m->title = title;
    for (auto& told : onOffices()) told(world, guild.id);
}
std::vector<std::function<void(World&, int64_t)>>& Guilds::onOffices() {
    // Made on first use, so it does not matter which part of the program adds its listener first.
    static std::vector<std::function<void(World&, int64_t)>> all;
    return all;
}

void Guilds::contribute(World& world, Player& p, int64_t amount) {
    // Needs an account, so it is for heroes only. It stops at zero: 5 less 8 leaves 0. Who sells
    // something for contribution has to compare beforehand.
    world.set(p, "family_contribute", std::max<int64_t>(0, p.account->role.attr.family_contribute + amount));
    // Copies the new sum into the guild's record as well, or the member list would show the old
    // one.
    tellMember(world, p, true);
}
void Guilds::earn(World& world, Guild& guild, int64_t money) {
    guild.money = std::max<int64_t>(0, guild.money + money);
    tell(world, guild, m_family_money_toc{.new_money = guild.money});
}
/// What its members read in the chat as well; nothing: the log alone tells of it.
static std::string newsOf(Guilds::Deed deed, const std::string& who, const std::vector<int64_t>& args) {
    if (deed == Guilds::Joined) return "欢迎" + who + "加入行会！";
    if (deed == Guilds::Left) return who + "离开了行会。";
    // A donation must bring at least two numbers, the second being the silver: 30000 reads as 3万.
    return deed == Guilds::Donated ? who + "向行会捐献了" + std::to_string(args[1] / 10000) + "万金币！" : "";
}
void Guilds::say(World& world, const Guild& guild, const std::string& news, Player* to) {
    const m_chat_in_channel_toc said{
        .succ = true, .channel_sign = "channel_family_" + std::to_string(guild.id), .msg = news, .system_flag = true};
    if (to) to->send(said);
    else tell(world, guild, said);
}
void Guilds::note(World& world, Guild& guild, Deed deed, const std::string& who, std::vector<int64_t> args,
                  const p_goods* goods) {
    constexpr size_t kRemembered = 60;
    // Before the next line, which replaces the numbers: with goods, only their type goes into the
    // log.
    if (const std::string news = newsOf(deed, who, args); !news.empty()) say(world, guild, news);
    if (goods) args = {goods->typeid_};
    guild.log.push_back({.time = unixTime(),
                         .type = deed,
                         .role_name = who,
                         .args = std::move(args),
                         .ronglian = goods ? goods->ronglian : 0,
                         .shenhua_level = goods ? goods->shenhua_level : 0});
    // One entry comes with each call, so dropping the oldest one is enough to stay at 60. The
    // newest remains at the back for the message.
    if (guild.log.size() > kRemembered) guild.log.erase(guild.log.begin());
    tell(world, guild, m_family_update_note_toc{.log = guild.log.back()});
}

p_family_member Guilds::stranger(int i) {
    static constexpr const char *kFirst[] = {"流云", "青衫", "落梅", "寒江", "清风",
                                             "残阳", "孤鸿", "紫电", "碧海", "长河"},
                                *kLast[] = {"客",   "剑影", "如故", "照影", "一叶",
                                            "小筑", "千里", "未央", "知秋", "归人"};
    // Everything but the login time follows from the number alone. Number 23 is called 青衫小筑, as 23
    // * 7 % 10 = 1 and (2 + 23) % 10 = 5, and has level 45 + 253 % 40 = 58. The first hundred
    // names all differ; the second hundred repeats them and needs the "_2", because settle looks
    // people up by name.
    i %= kStrangers;
    return {.role_id = kFirstStranger + i,
            .role_name = std::string(kFirst[i * 7 % 10]) + kLast[(i / 10 + i) % 10] + (i < 100 ? "" : "_2"),
            .role_level = 45 + i * 11 % 40,
            .category = i % 3 + 1,
            .title = Member,
            .online = i % 2 == 0,
            .last_login_time = unixTime() - i % 9 * i * 3300,
            .family_contribution = i * 37 % 90 * 120};
}
bool Guilds::describeStranger(int64_t role, Player& who) {
    // Outside 1001 to 1200 `who` stays as it was. Role 1024 is number 23, the same person that
    // stands in the member lists.
    if (role < kFirstStranger || role >= kFirstStranger + kStrangers) return false;
    const p_family_member known = stranger(int(role - kFirstStranger));
    who.id = role, who.name = known.role_name, who.level = known.role_level, who.category = known.category;
    who.sex = who.category == 1 ? 1 : 2;
    who.skin.weapon = 1010006 + who.category * 1000, who.skin.clothes = 1020006 + who.category * 1000;
    who.hp = who.maxHp = who.level * 60;
    return true;
}

FAMILY(guilds) {
    // An empty answer lets him in; any other is the reason why not.
    Dungeons::closes(kLand, [](World& w, const Player& p) -> std::string {
        return Guilds::of(w, p) ? "" : "加入行会后方可进入行会领地";
    });
    auto& all = guilds(world);
    // Starts behind the guilds that are kept already, so it only fills the list up. openGreatOne
    // and settle need it filled.
    for (int i = int(all.size()); i < kGuilds; ++i) all.push_back(fresh(world, i));
    openGreatOne(all);
    settle(all, world);
    world.onEnter.push_back([&world](Player& p) {
        // who was expelled while he was away, or whose guild is gone
        Guild* guild = Guilds::of(world, p);
        // part and disband reach only players who are in the world; for the others it is made good
        // here, before the record is told.
        if (p.account->role.base.family_id && (!guild || !Guilds::member(*guild, p.id))) belong(world, p, nullptr);
        tellMember(world, p, true);
    });
    world.onQuit.push_back([&world](Player& p) { tellMember(world, p, false); });
    for (auto* moment : {&world.onRise, &world.onRename})
        moment->push_back([&world](Player& p) { tellMember(world, p, true); });
}

COMMAND(guild) {  // guild [NAME [LEVEL [TITLE]]]
    // The guild of the same name is not left, so the command can also change level and title in
    // place.
    if (Guild* former = Guilds::of(world, p); former && former->name != words.text(0))
        Guilds::part(world, *former, p.id);
    if (words.text(0).empty()) return;
    const bool isNew = !Guilds::find(world, words.text(0));
    Guild& guild = Guilds::found(world, words.text(0));
    if (isNew) guild.depot = someGoods(world);
    if (const auto* row = gameconfig::family[int(words.number(1))]) guild.level = row->level;
    // Without a title he leads a new guild and is a plain member of one that was there.
    const int title = int(std::clamp<int64_t>(words.number(2, isNew ? 1 : 5), 1, 5));
    Guilds::join(world, guild, p, title);
    // join ignores who is already in, and it does not depose the present leader; entitle does both
    // parts.
    Guilds::entitle(world, guild, p.id, title);
    // After join, which has just set the time to now.
    joined(p) = 0;  // as if he had been there for long
    guild.money = std::max<int64_t>(guild.money, gameconfig::family[guild.level]->levelup_money);
    p.send(m_family_set_title_toc{.succ = true, .role_id = p.id, .title = title});
}
