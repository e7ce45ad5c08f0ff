// Guilds: founding, asking for admission, members and their positions, war, the log.
#include <algorithm>
#include <regex>

#include "gameconfig/family.h"
#include "practice/Announce.h"
#include "practice/Events.h"
#include "practice/Friends.h"
#include "practice/Guilds.h"
#include "practice/Teams.h"
#include "proto/role.h"

namespace {

using namespace Guilds;
// Answers the players' guild requests and moves the guilds on once a second. The handlers
// registered at the end check rank, places and price, then either refuse with a reason or change
// the guild and tell those concerned. An application starts in ask as a Thought kept with the
// player; answer counts its seconds and then admits him, files him among guild.applicants or
// declines, and agree or turnAway settle what was filed. Whoever gets in or founds a guild passes
// through withdraw, so that no application of his is left elsewhere. Ranks count downwards: a
// smaller title stands higher, hence tests such as titleOf(...) <= ViceLeader.
constexpr int kLevel = 45, kFoundingCost = 500, kDay = 86400;
constexpr int64_t kHelpful = 1;  // takes whoever asks

/// Somebody who is thinking, and whom about.
struct Thought {
    // Kept as an id and looked up again on use, since the guild may be disbanded while he waits.
    int64_t guild = 0;
    // Counts the calls of answer, not clock time, so it stands still while the player is away.
    int seconds = 0;
};
// Reached through a Player as well as through an Account, which lets withdraw and turnAway change
// it for somebody who is offline.
const Kept<std::vector<Thought>> asked{"admissions"};
const Kept<std::map<int64_t, int>> coming{"applicants"};  // guild → how many will apply there
// Set by agree for an account whose player is not in the world; the onEnter hook reads and clears
// it.
const Kept<bool> admittedAway{"admitted"};                // and he has not heard of it yet

// Fits reply types that have a reason field; the other fields, succ among them, keep their
// defaults. Returning void lets callers write "return refuse<...>(...)".
template <class Reply>
void refuse(const Player& p, const std::string& why) {
    Reply reply{};
    reply.reason = why;
    p.send(reply);
}

p_family_row rowOf(const Guild& g) {
    // leader may give null; the row then goes out with an empty owner name.
    const p_family_member* first = leader(g);
    return {.id = g.id,
            .name = g.name,
            .level = g.level,
            .owner_role_name = first ? first->role_name : "",
            .cur_members = size(g)};
}

void tellList(World& world, Player& p, const m_family_list_tos& m) {
    // Pages count from 1. Clamping the page size to 1..100 also keeps the division below from
    // dividing by zero.
    const int page = std::max(1, m.page_id), each = std::clamp(m.num_per_page, 1, 100);
    std::vector<const Guild*> sorted;
    for (const Guild& g : all(world)) sorted.push_back(&g);
    // Highest level first, then the most members; the sort is stable, so equal guilds keep their
    // order and do not jump between pages.
    std::ranges::stable_sort(
        sorted, [](auto* a, auto* b) { return std::pair(a->level, size(*a)) > std::pair(b->level, size(*b)); });
    // Rounds up: 45 guilds at 20 a page give (45 + 19) / 20 = 3 pages.
    m_family_list_toc reply{.page_id = page, .total_page = (int(sorted.size()) + each - 1) / each};
    // Page 3 at 20 runs from index 40 up to the end of the list. The products are taken in size_t
    // because a huge page number would overflow an int; a page past the end gives an empty list,
    // still answered.
    for (size_t i = size_t(page - 1) * size_t(each); i < sorted.size() && i < size_t(page) * size_t(each); ++i) {
        reply.family_list.push_back(rowOf(*sorted[i]));
        // Runs parallel to family_list, one entry per row. Both places are searched, as an
        // application may be still under thought, already filed with the guild, or both.
        reply.has_request.push_back(std::ranges::count(asked(p), sorted[i]->id, &Thought::guild) ||
                                    std::ranges::count(sorted[i]->applicants, p.id, &p_family_applicant::role_id));
    }
    p.send(reply);
}

/// Who has a guild waits for no other one's answer.
void withdraw(World& world, int64_t role) {
    // Goes by role id and account, so it works for somebody offline; one without an account has
    // just the applicant lists to be cleared.
    if (Account* hero = world.accounts.ofRole(role)) asked(*hero).clear();
    for (Guild& other : all(world)) std::erase_if(other.applicants, [&](auto& a) { return a.role_id == role; });
}
// Withdraws first, which empties asked(p): a caller that holds a reference or an index into that
// list must stop using it. The guild is described after join, so that the reply shows the state
// with him in it.
void admit(World& world, Guild& guild, Player& p) {
    withdraw(world, p.id);
    join(world, guild, p);
    p.send(m_family_agree_toc{.succ = true, .return_self = true, .family_info = describe(world, guild)});
}

// Declared ahead because inviteFriends calls it, while its body stands with the other actions of
// members.
void invite(World& world, Player& p, const std::string& whom);
/// Whoever is his friend or in his team, and has no guild yet.
void inviteFriends(World& world, Player& p) {
    const auto team = Teams::of(world, p);
    // Names are gathered first and invited afterwards, as invite may make somebody join at once
    // and should not do so in the middle of the walk over world.players.
    std::vector<std::string> names;
    for (const auto& other : world.players)
        if (other.get() != &p && other->level >= kLevel && !of(world, *other) &&
            (Friends::are(p, *other) || std::ranges::count(team, other.get())))
            names.push_back(other->name);
    for (const std::string& name : names) invite(world, p, name);
}

void create(World& world, Player& p, const m_family_create_tos& m) {
    using Toc = m_family_create_toc;
    // Holds for an empty name too: find_first_not_of finds nothing in it and gives npos.
    const bool isBlank = m.family_name.find_first_not_of(" \t") == m.family_name.npos;
    if (of(world, p)) return refuse<Toc>(p, "已有行会");
    if (p.level < kLevel) return refuse<Toc>(p, "等级到45级才可以创建行会！");
    if (isBlank || m.family_name.find_first_of("<>\"") != m.family_name.npos) return refuse<Toc>(p, "行会名称不可用");
    if (find(world, m.family_name)) return refuse<Toc>(p, "该行会名称已被使用");
    // pay gives a true value when it fails. It stands last among the checks, so that no refusal
    // can follow once the gold is taken.
    if (world.pay(p, Money::AnyGold, kFoundingCost)) return refuse<Toc>(p, "元宝不足");
    withdraw(world, p.id);
    Guild& guild = found(world, m.family_name);
    join(world, guild, p, Leader);
    // Two strangers are due; everySecond sends them one at a time.
    if (m.is_invite) coming(world)[guild.id] = 2;
    p.send(Toc{.succ = true, .family_info = describe(world, guild)});
    // Comes after the reply, so the founder hears of his guild before he hears of the invitations.
    // These need the guild to exist and him to hold a rank in it.
    if (m.is_invite) inviteFriends(world, p);
}

p_family_applicant applicantOf(const Player& p) {
    // Without an account there is no stored combat power, so it is estimated from the level: level
    // 50 gives 50 * 120 = 6000.
    return {.role_id = p.id,
            .role_name = p.name,
            .level = p.level,
            .combat_power = p.account ? p.account->role.fight.combat_power : p.level * 120,
            .category = p.category};
}

/// Those who decide learn of it, who are away when they come.
void apply(World& world, Guild& guild, const p_family_applicant& who) {
    // Makes a repeated call harmless. answer relies on this, as it calls again every second while
    // the application waits.
    if (std::ranges::count(guild.applicants, who.role_id, &p_family_applicant::role_id)) return;
    guild.applicants.push_back(who);
    for (Player* p : present(world, guild))
        if (titleOf(world, *p) <= ViceLeader) p->send(m_family_request_toc{.succ = true, .request = who});
}

// An account behind the leader or a vice leader is enough; he need not be online.
bool isLedByHeroes(World& world, const Guild& guild) {
    return std::ranges::any_of(guild.members,
                               [&](auto& m) { return m.title <= ViceLeader && world.accounts.ofRole(m.role_id); });
}
// Needs a free place in either case, then the guild's own switch or the one guild that takes
// whoever asks.
bool takes(const Guild& guild) { return size(guild) < places(guild) && (guild.takesAll || guild.id == kHelpful); }

void ask(World& world, Player& p, int64_t id) {
    using Toc = m_family_request_toc;
    Guild* guild = find(world, id);
    if (of(world, p)) return refuse<Toc>(p, "你已经有行会了");
    if (!guild) return refuse<Toc>(p, "该行会已解散");
    if (std::ranges::count(asked(p), id, &Thought::guild)) return refuse<Toc>(p, "你已经申请过了");
    if (size(*guild) >= places(*guild)) return refuse<Toc>(p, "该行会成员已满");
    // The guild can raise the bar but not lower it below kLevel: joinLevel 10 still means 45,
    // joinLevel 60 means 60.
    if (p.level < std::max(kLevel, guild->joinLevel) || p.account->role.fight.combat_power < guild->joinPower)
        return refuse<Toc>(p, "未达到该行会的加入条件");
    // The seconds start at 0. This entry stays even if the application is filed below, and it is
    // what the duplicate check above looks for.
    asked(p).push_back({id});
    p.send(Toc{.succ = true, .return_self = true, .request = applicantOf(p)});
    // Filed without the usual three seconds, because answer runs for him only while he is online.
    // A guild that would take him is left to answer, which admits him without a judge.
    if (isLedByHeroes(world, *guild) && !takes(*guild)) apply(world, *guild, applicantOf(p));  // he may leave at once
}

/// A guild that heroes lead waits for their word; the others make up their mind in three seconds.
void answer(World& world, Player& p) {
    constexpr int kThinks = 3;
    for (size_t i = 0; i < asked(p).size(); ++i) {
        Thought& t = asked(p)[i];
        // The first two calls give 1 and 2 and go on; the third gives 3 and decides. Later calls
        // decide again, for an application that stays in the list.
        if (++t.seconds < kThinks) continue;
        Guild* guild = find(world, t.guild);
        if (!guild) {
            // Erases entry i and steps back, so that ++i lands on the one that moved into its
            // place. At i = 0 the unsigned index wraps round and ++i brings it back to 0.
            asked(p).erase(asked(p).begin() + long(i--));
            continue;
        }
        // Must return at once: admit clears the list that t and i refer to, and whoever has a
        // guild needs no further answers.
        if (takes(*guild)) return admit(world, *guild, p);
        // The entry is kept while it waits for the leaders, so he is still admitted later if the
        // guild starts to take everybody and has a place.
        if (isLedByHeroes(world, *guild)) {
            apply(world, *guild, applicantOf(p));
            continue;
        }
        // Reached when no account stands behind the leaders and the guild does not take him, for
        // instance because it has filled up. The message is built before the erase.
        p.send(
            m_family_refuse_f_toc{.succ = true, .family_id = guild->id, .family_name = guild->name, .role_id = p.id});
        asked(p).erase(asked(p).begin() + long(i--));
    }
}

/// The one who applied, taken off the list; nothing when he did not, or may not be judged by this one.
std::optional<p_family_applicant> judge(World& world, Player& p, int64_t role, std::string& why) {
    Guild* guild = of(world, p);
    why = "您没有权限处理申请";
    if (!guild || titleOf(world, p) > ViceLeader) return {};
    why = "该申请已失效";
    const auto who = std::ranges::find(guild->applicants, role, &p_family_applicant::role_id);
    if (who == guild->applicants.end()) return {};
    return *who;
}

void agree(World& world, Player& p, int64_t role) {
    std::string why;
    const auto who = judge(world, p, role, why);
    if (!who) return refuse<m_family_agree_f_toc>(p, why);
    Guild& guild = *of(world, p);
    // Checked after judge and before the success message; on this refusal the applicant stays on
    // the list and can be accepted once there is room.
    if (size(guild) >= places(guild)) return refuse<m_family_agree_f_toc>(p, "行会成员已满");
    p.send(m_family_agree_f_toc{.succ = true});
    // Somebody in the world takes the usual way through admit; the rest of the method is for those
    // who are not.
    if (Player* there = world.player(role)) return admit(world, guild, *there);
    Account* hero = world.accounts.ofRole(role);
    if (hero) {
        auto& base = hero->role.base;
        // join needs a Player, so for an offline account the guild fields are written straight
        // into the stored role, the present enemy included.
        base.family_id = guild.id, base.family_name = guild.name, base.anti_family_id = guild.enemy;
        admittedAway(*hero) = true;
    }
    // Removes him from this guild's applicants as well; who is a copy and remains usable for the
    // member record below.
    withdraw(world, role);
    // An offline account enters as offline with its last logout time. One without an account has
    // no such time and is entered as online, seen just now.
    add(world, guild,
        {.role_id = who->role_id,
         .role_name = who->role_name,
         .role_level = who->level,
         .category = who->category,
         .title = Member,
         .online = !hero,
         .last_login_time = hero ? hero->role.ext.last_offline_time : unixTime()});
}

void turnAway(World& world, Player& p, int64_t role) {
    std::string why;
    if (!judge(world, p, role, why)) return refuse<m_family_refuse_f_toc>(p, why);
    Guild& guild = *of(world, p);
    // Both traces must go. If the entry in asked stayed, answer would file the same application
    // again a second later.
    std::erase_if(guild.applicants, [&](auto& a) { return a.role_id == role; });
    m_family_refuse_f_toc told{.succ = true, .family_id = guild.id, .family_name = guild.name, .role_id = role};
    if (Account* hero = world.accounts.ofRole(role))
        std::erase_if(asked(*hero), [&](auto& t) { return t.guild == guild.id; });
    if (const Player* there = world.player(role)) there->send(told);
    // The same message serves both sides; return_self marks the copy for the one who decided, so
    // it is set after the applicant's copy has gone out.
    told.return_self = true;
    p.send(told);
}

/// Why he may not do that with this member; nothing: he may.
const char* forbids(World& world, Player& p, int64_t role, int atMost) {
    Guild* guild = of(world, p);
    const p_family_member* m = guild ? member(*guild, role) : nullptr;
    if (!m) return "该玩家已不在行会中";
    return titleOf(world, p) > atMost || titleOf(world, p) >= m->title ? "您没有权限进行该操作" : nullptr;
}

void name(World& world, Player& p, int64_t role, int title) {
    // Making a vice leader takes the leader, setting somebody back to plain member takes an elder,
    // and any other title takes a vice leader.
    const int needed = title == ViceLeader ? Leader : title == Member ? Elder : ViceLeader;
    const char* why = forbids(world, p, role, needed);
    // A title can be given only if it lies below the giver's own, and not past Member. This bars
    // the leader from naming a second Leader here; handOver is the way for that.
    if (!why && (title <= titleOf(world, p) || title > Member)) why = "您没有权限进行该操作";
    if (why) return refuse<m_family_set_title_toc>(p, why);
    Guild& guild = *of(world, p);
    entitle(world, guild, role, title);
    tell(world, guild, m_family_set_title_toc{.succ = true, .role_id = role, .title = title});
    // member is not null here, as forbids has found him in this guild.
    note(world, guild, Named, member(guild, role)->role_name, {role, title, titleOf(world, p)});
}

void handOver(World& world, Player& p, int64_t role) {
    if (const char* why = forbids(world, p, role, Leader)) return refuse<m_family_set_owner_toc>(p, why);
    Guild& guild = *of(world, p);
    entitle(world, guild, role, Leader);
    tell(world, guild, m_family_set_owner_toc{.succ = true, .role_id = role});
    // The log gets Leader as the actor's rank outright, the one he acted with, whatever entitle
    // has made of him since.
    note(world, guild, Named, member(guild, role)->role_name, {role, Leader, Leader});
}

/// Whoever hunts with other servers' guilds stays in his own as long.
bool isHunting(World& world) {
    constexpr int kHunts[] = {35, 72, 73, 74};
    return std::ranges::any_of(kHunts, [&](int id) { return Event::endOf(world, id) > 0; });
}

void expel(World& world, Player& p, int64_t role) {
    const char* why = forbids(world, p, role, ViceLeader);
    // Looks the member up without a null test, which is sound only behind !why. A vice leader has
    // to be set back through name before he can be expelled.
    if (!why && member(*of(world, p), role)->title <= ViceLeader) why = "会长或者副会长不能直接被开除!!!";
    if (!why && isHunting(world)) why = "活动期间不能开除行会成员";
    if (why) return refuse<m_family_fire_toc>(p, why);
    part(world, *of(world, p), role, titleOf(world, p));
}

void rise(World& world, Player& p) {
    using Toc = m_family_uplevel_toc;
    Guild* guild = of(world, p);
    if (!guild || titleOf(world, p) > Elder) return refuse<Toc>(p, "您没有权限给行会升级");
    // A missing row for the next level marks the highest one. The price stands in the row of the
    // present level: going from 3 to 4 costs what row 3 says.
    if (!gameconfig::family[guild->level + 1]) return refuse<Toc>(p, "行会已达最大等级");
    const int64_t cost = gameconfig::family[guild->level]->levelup_money;
    if (guild->money < cost) return refuse<Toc>(p, "行会资金不足");
    // Paid from the guild's own money, not the player's, and the new balance goes out with the new
    // level.
    guild->money -= cost;
    ++guild->level;
    tell(world, *guild, Toc{.succ = true, .new_level = guild->level, .money = guild->money});
}

// One body for both notices: Toc picks the reply type and the member pointer picks the field, so a
// caller must pass a pair that belongs together.
template <class Toc>
void proclaim(World& world, Player& p, const std::string& text, std::string Guild::*notice) {
    // size() counts bytes, so with three bytes to a Chinese character in UTF-8 thirty of them fill
    // the limit.
    constexpr size_t kBytes = 90;
    Guild* guild = of(world, p);
    if (!guild || titleOf(world, p) > ViceLeader) return refuse<Toc>(p, "会长和副会长才能修改行会宣言及公告");
    if (text.size() > kBytes) return refuse<Toc>(p, "公告内容不能超过90个字符");
    guild->*notice = text;
    tell(world, *guild, Toc{.succ = true, .content = text});
}

void invite(World& world, Player& p, const std::string& whom) {
    const Guild* guild = of(world, p);
    // Stands in for refuse because the client also needs the invited name and return_self to tell
    // this reply from an invitation.
    const auto refused = [&](const char* why) {
        p.send(m_family_invite_toc{.reason = why, .return_self = true, .role_name = whom});
    };
    const auto it = std::ranges::find_if(world.players, [&](auto& other) { return other->name == whom; });
    if (!guild || titleOf(world, p) > Elder) return refused("您没有权限邀请成员");
    if (it == world.players.end()) return refused("对方不在线");
    Player& other = **it;
    if (of(world, other)) return refused("已有行会");
    if (size(*guild) >= places(*guild)) return refused("行会成员已满");
    p.send(m_family_invite_toc{.succ = true, .return_self = true, .role_name = whom});
    // With a session he is asked and replies through the agree or refuse request. Without one
    // there is nobody to ask, and he joins at once below.
    if (other.session)
        return other.send(
            m_family_invite_toc{.succ = true, .role_name = p.name, .family_id = guild->id, .family_name = guild->name});
    // Fetched again because guild above points to a const Guild, while join changes it.
    join(world, *of(world, p), other);
    p.send(m_family_agree_toc{.succ = true});
}

/// Also who was away when it was declared or ended.
void tellEnemy(World& world, Player& p) {
    const Guild* guild = of(world, p);
    // exchange stores the guild's enemy and gives back the old one, so the message goes out only
    // on a change. With 0 stored and enemy 7 it stores 7 and sends; a second call gets 7 back and
    // is silent.
    if (!p.account || !guild || std::exchange(p.account->role.base.anti_family_id, guild->enemy) == guild->enemy)
        return;
    p.send(m_role2_base_reload_toc{.role_base = p.account->role.base});
}
/// Whichever of them has declared it.
bool areAtWar(const Guild& one, const Guild& other) { return one.enemy == other.id || other.enemy == one.id; }
/// Both sides learn whether it goes on: the other one may have declared it as well.
void tellWar(World& world, const Guild& own, int64_t enemy) {
    const Guild* other = find(world, enemy);
    const auto tellOne = [&](const Guild& guild, int64_t with) {
        if (other && areAtWar(own, *other))
            tell(world, guild, m_family_battle_start_toc{.succ = true, .family_id = with});
        else tell(world, guild, m_family_battle_end_toc{.family_id = with});
    };
    tellOne(own, enemy);
    if (other) tellOne(*other, own.id);
}
/// He comes, or has just joined them.
void tellWars(World& world, Player& p) {
    const Guild* own = of(world, p);
    if (!own) return;
    for (const Guild& other : all(world))
        if (areAtWar(*own, other)) p.send(m_family_battle_start_toc{.succ = true, .family_id = other.id});
}
/// A war lasts a day, unless the other guild is gone before.
void makePeace(World& world, Guild& guild) {
    // Goes on only when there is an enemy and either the time is up or that guild can no longer be
    // found.
    if (!guild.enemy || (unixTime() < guild.peaceAt && find(world, guild.enemy))) return;
    // Cleared before anybody is told, as tellEnemy and tellWar both read guild.enemy. The other
    // guild's own declaration stays and runs by its own peaceAt.
    const int64_t former = std::exchange(guild.enemy, 0);
    for (Player* m : present(world, guild)) tellEnemy(world, *m);
    tellWar(world, guild, former);
}
void declareWar(World& world, Player& p, int64_t id) {
    using Toc = m_family_battle_start_toc;
    Guild *own = of(world, p), *other = find(world, id);
    if (!own || titleOf(world, p) > ViceLeader) return refuse<Toc>(p, "只有会长、副会长才能进行宣战");
    if (!other || other == own) return refuse<Toc>(p, "不能对该行会宣战");
    if (own->enemy == id) return refuse<Toc>(p, "已经向该行会宣战");
    // A guild has one declared enemy at a time, so a new declaration replaces the former and
    // starts a new day. The former one is kept to tell that side how matters stand.
    const int64_t former = std::exchange(own->enemy, id);
    own->peaceAt = unixTime() + kDay;
    for (Player* m : present(world, *own)) tellEnemy(world, *m);
    if (former) tellWar(world, *own, former);
    tellWar(world, *own, id);
    say(world, *own, "本行会已向【" + other->name + "】宣战，一日之内，击杀敌方成员不增加PK值！");
    say(world, *other, "【" + own->name + "】已向本行会宣战，一日之内，击杀敌方成员不增加PK值！");
}

void recruit(const World& world, const Guild& guild) {
    constexpr int kRecruits = 20;
    world.tell(
        m_broadcast_show_off_toc{.template_ = kRecruits, .params = {std::to_string(guild.id), guild.name, "行会"}});
}

/// People whom nobody plays find their way to a guild that looks for members.
void comeAlong(World& world, Guild& guild) {
    // Since 7 and 200 share no factor, the 180 steps give 180 different numbers: 20 gives 140, 21
    // gives 147, 29 gives 203 % 200 = 3. The first one who is in no guild and on no applicant list
    // is used; if none is free, nothing happens.
    for (int i = 20; i < 200; ++i) {
        const p_family_member who = stranger(i * 7 % 200);
        if (std::ranges::any_of(all(world), [&](Guild& g) {
                return member(g, who.role_id) ||
                       std::ranges::count(g.applicants, who.role_id, &p_family_applicant::role_id);
            }))
            continue;
        // A guild that takes everybody gets him as a member at once; otherwise, or when it is
        // full, he is filed as an applicant.
        if (guild.takesAll && size(guild) < places(guild)) return add(world, guild, who);
        return apply(world, guild,
                     {.role_id = who.role_id,
                      .role_name = who.role_name,
                      .level = who.role_level,
                      .combat_power = who.role_level * 140,
                      .category = who.category});
    }
}

/// Its members come and go while a hero is there to see it.
void live(World& world, Guild& guild) {
    // Needs at least one member, which everySecond assures by calling only for a guild with
    // somebody present.
    const p_family_member& some = guild.members[size_t(world.random(0, int(guild.members.size()) - 1))];
    // Whoever is really in the world is left alone; his online state is not to be made up.
    if (world.player(some.role_id)) return;
    p_family_member& m = *member(guild, some.role_id);
    m.online = !m.online;
    m.last_login_time = unixTime();
    tell(world, guild, m_family_update_member_toc{.member = m});
}

void everySecond(World& world) {
    for (size_t i = 0; i < world.players.size(); ++i)
        if (Player& p = *world.players[i]; p.account && p.session && p.map) answer(world, p);
    for (Guild& guild : all(world)) {
        // Comes before the check for present players, so that wars also end in guilds where nobody
        // is online.
        makePeace(world, guild);
        if (std::ranges::none_of(present(world, guild), [](Player* p) { return p->session; })) continue;
        // One newcomer a second until the count is used up. It waits while no member with a
        // session is present, and it still runs under onlyWished, which stops the chance events
        // below.
        if (int& more = coming(world)[guild.id]; more > 0) --more, comeAlong(world, guild);
        if (Event::onlyWished) continue;
        if (world.random(0, 20) == 0) live(world, guild);
        // By chance about once in four minutes, and only while fewer than six applications are
        // waiting, so the list does not grow without end.
        if (world.random(0, 240) == 0 && guild.applicants.size() < 6) comeAlong(world, guild);
    }
    if (!Event::onlyWished && world.random(0, 299) == 0) recruit(world, *find(world, kHelpful));
}

}  // namespace

FAMILY(guild) {
    Event::everySecond().push_back(everySecond);
    world.onEnter.push_back([&world](Player& p) {
        const Guild* guild = of(world, p);
        // Runs for whoever enters, since a war may have been declared or ended while he was away.
        tellEnemy(world, p), tellWars(world, p);
        // The exchange comes first in the condition so that the flag is cleared even if the guild
        // is gone by now; otherwise it could announce a later guild.
        if (!std::exchange(admittedAway(p), false) || !guild) return;
        // The admission happened while he was away, so the join is counted now. This also sets off
        // the onCount hook below.
        world.count(p, "join guild");
        p.send(m_family_agree_toc{.succ = true, .return_self = true, .family_info = describe(world, *guild)});
    });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        if (what == "join guild") tellWars(world, p);
    });
    // Applications hold a copy of the name, which would otherwise go on showing the old one to
    // those who judge.
    world.onRename.push_back([&world](Player& p) {
        for (Guild& guild : all(world))
            for (auto& who : guild.applicants)
                if (who.role_id == p.id) who.role_name = p.name;
    });
    requests.on<m_family_list_tos>([&world](Player& p, const m_family_list_tos& m) { tellList(world, p, m); });
    requests.on<m_family_create_tos>([&world](Player& p, const m_family_create_tos& m) { create(world, p, m); });
    requests.on<m_family_request_tos>(
        [&world](Player& p, const m_family_request_tos& m) { ask(world, p, m.family_id); });
    requests.on<m_family_self_tos>([&world](Player& p, const m_family_self_tos&) {
        const Guild* guild = of(world, p);
        if (!guild) return refuse<m_family_self_toc>(p, "您还没有加入行会");
        p.send(m_family_self_toc{.succ = true, .family_info = describe(world, *guild)});
    });
    requests.on<m_family_update_pub_notice_tos>([&world](Player& p, const m_family_update_pub_notice_tos& m) {
        proclaim<m_family_update_pub_notice_toc>(world, p, m.content, &Guild::publicNotice);
    });
    requests.on<m_family_update_pri_notice_tos>([&world](Player& p, const m_family_update_pri_notice_tos& m) {
        proclaim<m_family_update_pri_notice_toc>(world, p, m.content, &Guild::privateNotice);
    });
    requests.on<m_family_uplevel_tos>([&world](Player& p, const m_family_uplevel_tos&) { rise(world, p); });
    requests.on<m_family_dismiss_tos>([&world](Player& p, const m_family_dismiss_tos&) {
        if (titleOf(world, p) != Leader) return refuse<m_family_dismiss_toc>(p, "只有会长才能解散行会");
        if (isHunting(world)) return refuse<m_family_dismiss_toc>(p, "活动期间不能解散行会");
        Guild& guild = *of(world, p);
        // Told first, while the guild still has members to tell.
        tell(world, guild, m_family_dismiss_toc{.succ = true});
        disband(world, guild);
    });
    requests.on<m_family_set_title_tos>(
        [&world](Player& p, const m_family_set_title_tos& m) { name(world, p, m.role_id, m.title); });
    requests.on<m_family_cancel_title_tos>(
        [&world](Player& p, const m_family_cancel_title_tos& m) { name(world, p, m.role_id, Member); });
    requests.on<m_family_set_owner_tos>(
        [&world](Player& p, const m_family_set_owner_tos& m) { handOver(world, p, m.role_id); });
    requests.on<m_family_fire_tos>([&world](Player& p, const m_family_fire_tos& m) { expel(world, p, m.role_id); });
    requests.on<m_family_leave_tos>([&world](Player& p, const m_family_leave_tos&) {
        Guild* guild = of(world, p);
        if (!guild) return refuse<m_family_leave_toc>(p, "您还没有加入行会");
        // A leader may leave only as the last member; otherwise he has to hand over or disband
        // first.
        if (titleOf(world, p) == Leader && guild->members.size() > 1)
            return refuse<m_family_leave_toc>(p, "会长请先转让会长或解散行会");
        if (isHunting(world)) return refuse<m_family_leave_toc>(p, "活动期间不能退出行会");
        part(world, *guild, p.id);
    });
    requests.on<m_family_note_tos>([&world](Player& p, const m_family_note_tos&) {
        if (const Guild* guild = of(world, p)) p.send(m_family_note_toc{.logs = guild->log});
    });
    requests.on<m_family_agree_f_tos>(
        [&world](Player& p, const m_family_agree_f_tos& m) { agree(world, p, m.role_id); });
    requests.on<m_family_refuse_f_tos>(
        [&world](Player& p, const m_family_refuse_f_tos& m) { turnAway(world, p, m.role_id); });
    requests.on<m_family_auto_agree_tos>([&world](Player& p, const m_family_auto_agree_tos& m) {
        Guild* guild = of(world, p);
        if (!guild || titleOf(world, p) > ViceLeader)
            return p.send(
                m_family_auto_agree_toc{.error_code = guild && guild->takesAll, .reason = "您没有权限进行该操作"});
        guild->takesAll = m.is_auto_agree;
        tell(world, *guild, m_family_auto_agree_toc{.error_code = m.is_auto_agree});
    });
    requests.on<m_family_change_request_tos>([&world](Player& p, const m_family_change_request_tos& m) {
        Guild* guild = of(world, p);
        if (!guild || titleOf(world, p) > ViceLeader)
            return refuse<m_family_change_request_toc>(p, "您没有权限进行该操作");
        // These limits are read in ask, so they hold for new applications; those already made are
        // not measured again.
        guild->joinLevel = m.join_level, guild->joinPower = m.join_combat_power;
        p.send(m_family_change_request_toc{
            .succ = true, .join_level = m.join_level, .join_combat_power = m.join_combat_power});
    });
    requests.on<m_family_invite_tos>(
        [&world](Player& p, const m_family_invite_tos& m) { invite(world, p, m.role_name); });
    requests.on<m_family_agree_tos>([&world](Player& p, const m_family_agree_tos& m) {
        Guild* guild = find(world, m.family_id);
        // Tested anew on acceptance: since the invitation the guild may have gone or filled up, or
        // he may have joined another.
        if (!guild || of(world, p) || size(*guild) >= places(*guild))
            return refuse<m_family_agree_toc>(p, "邀请已失效");
        // Sent before he is a member, so this short notice reaches the guild, and he gets the full
        // reply from admit.
        tell(world, *guild, m_family_agree_toc{.succ = true});
        admit(world, *guild, p);
    });
    requests.on<m_family_refuse_tos>([&world](Player& p, const m_family_refuse_tos& m) {
        if (const Guild* guild = find(world, m.family_id))
            tell(world, *guild, m_family_refuse_toc{.role_name = p.name});
    });
    requests.on<m_family_battle_start_tos>(
        [&world](Player& p, const m_family_battle_start_tos& m) { declareWar(world, p, m.family_id); });
    requests.on<m_family_advert_tos>([&world](Player& p, const m_family_advert_tos&) {
        Guild* guild = of(world, p);
        if (!guild || titleOf(world, p) != Leader) return refuse<m_family_advert_toc>(p, "您没有权限进行该操作");
        recruit(world, *guild);
        // Set, not added: advertising again before the stranger has come does not bring two.
        coming(world)[guild->id] = 1;
        p.send(m_family_advert_toc{.succ = true});
    });
    requests.on<m_family_marquee_tos>([&world](Player& p, const m_family_marquee_tos& m) {
        constexpr int kHorn = 100;
        const Guild* guild = of(world, p);
        if (!guild) return refuse<m_family_marquee_toc>(p, "您还没有加入行会");
        // Paid after the membership check, so that somebody without a guild loses nothing.
        if (world.pay(p, Money::Gold, kHorn)) return refuse<m_family_marquee_toc>(p, "元宝不足");
        tell(world, *guild,
             m_chat_in_channel_toc{.succ = true,
                                   .channel_sign = "channel_family_" + std::to_string(guild->id),
                                   .role_info = {.roleid = p.id, .rolename = p.name},
                                   .msg = m.msg});
        constexpr int kBanner = 2909;  // over the screen; emotes are for the line alone
        // Takes out a dollar sign with two digits: "go $12 now" becomes "go  now". The chat line
        // above keeps the marks.
        const std::string words = std::regex_replace(m.msg, std::regex("\\$[0-9]{2}"), "");
        tell(world, *guild,
             m_broadcast_general_toc{.type = {kBanner}, .content = "【行会喇叭】" + p.name + "：" + words});
        p.send(m_family_marquee_toc{.succ = true});
    });
}

COMMAND(recruit) { recruit(world, *find(world, kHelpful)); }
// Replaces whatever number was still due; they then come one a second through everySecond.
COMMAND(apply) {  // apply 3: so many want to become members of his guild
    if (const Guild* guild = Guilds::of(world, p)) coming(world)[guild->id] = int(words.number(0, 1));
}
APPROACH(guild) {  // somebody wants him in his guild; one answer is enough for the day
    // Hides the list of the same name above; this one is a mark for the day.
    static const KeptToday<bool> asked{"invited to a guild"};
    if (Guilds::of(world, p) || p.level < kLevel || asked(p)) return false;
    const Guild& guild = *find(world, kHelpful);
    const auto mates = present(world, guild);
    // The invitation is signed by a present member, so without one there is none. The day's mark
    // is set after this test and is not used up in vain.
    if (mates.empty()) return false;
    asked(p) = true;
    // The same message a player's invitation sends, so his answer takes the usual way through the
    // agree or refuse request.
    p.send(m_family_invite_toc{
        .succ = true, .role_name = mates.front()->name, .family_id = guild.id, .family_name = guild.name});
    return true;
}
