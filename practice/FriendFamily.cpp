// Whom a player knows. Those who wander about like to be friends, but for one who thinks too much of himself.
#include <algorithm>

#include "practice/Couples.h"
#include "practice/Events.h"
#include "practice/Friends.h"
#include "practice/Proud.h"
#include "practice/Teams.h"
#include "practice/World.h"
#include "proto/chat.h"
#include "proto/friend.h"

namespace {

// The numbers go out as p_friend::type and tell apart the entries that share one list. A mere
// recommendation carries 0, which is none of them.
enum Type { Friend = 1, Black, Enemy };

// One person may stand in all twice, as Friend and as Enemy; put() keeps to that. The names in
// asked wait for the step run every second, which answers them all at once.
struct Known {
    std::vector<p_friend> all, asking;
    std::vector<std::string> asked;  // whose answer is still to come
    int madeWhileAway = 0;           // friends whom nobody has counted yet
};
// Reached through a Player or through an Account, so the list of a hero who is away can be changed
// too.
const Kept<Known> known{"friends"};

// Only for one who is here, as it marks him online. Grade and is_single stay unset until renew()
// fills them in.
p_friend seen(const Player& p, int type) {
    return {
        .roleid = p.id, .rolename = p.name, .type = type, .is_online = true, .level = p.level, .category = p.category};
}

// An id other than 0 decides alone and the name is then ignored; with id 0 the first player of
// that name is taken. Null when nobody fits.
Player* find(World& world, const std::string& name, int64_t id) {
    for (auto& p : world.players)
        if (id ? p->id == id : p->name == name) return p.get();
    return nullptr;
}

/// A hero keeps his id, whatever he calls himself; those who wander about have a new one each day, and their names.
void renew(World& world, p_friend& who) {
    // With a hero the search goes by id, with a wanderer by name, which is why 0 is passed for the
    // latter.
    const Account* hero = world.accounts.ofRole(who.roleid);
    Player* there = find(world, who.rolename, hero ? who.roleid : 0);
    // A hero who bears the wanderer's name is not the wanderer, so he must not lend him his id and
    // level.
    if (!hero && there && there->account) there = nullptr;
    if (hero) {
        const auto& attr = hero->role.attr;
        who.rolename = hero->role.base.role_name, who.level = attr.level, who.category = attr.category;
        who.grade = attr.grade;
    }
    who.is_online = there;
    // Of one who is away, a hero still shows what his account says, while a wanderer keeps what
    // was last written down.
    if (!there) return;
    // A wanderer's id of today replaces the old one here. Checks by id, such as has() and take(),
    // find him only after that.
    who.roleid = there->id, who.level = there->level;
    who.grade = Couples::gradeOf(*there), who.is_single = Couples::isSingle(world, *there);
}
void tellList(World& world, Player& p) {
    // Renewed in place and not in a copy, so the kept entries themselves get the new ids and
    // names.
    for (p_friend& who : known(p).all) renew(world, who);
    p.send(m_friend_list_toc{.succ = true, .friend_list = known(p).all});
}

bool has(const Known& k, int64_t id, Type type) {
    return std::ranges::any_of(k.all, [&](auto& f) { return f.roleid == id && f.type == type; });
}
// True when something was removed; the callers tell by this whether there was a tie to end.
bool take(Known& k, int64_t id, Type type) {
    return std::erase_if(k.all, [&](auto& f) { return f.roleid == id && f.type == type; }) > 0;
}
void put(Known& k, const p_friend& who) {
    // A new entry drives out the older ones with the same id, except that a friend who becomes an
    // enemy stays a friend. With Friend 7 in the list, Enemy 7 makes two entries; Black 7 after
    // that leaves only itself.
    std::erase_if(k.all, [&](auto& f) { return f.roleid == who.roleid && (f.type != Friend || who.type != Enemy); });
    // Friendship or a block settles an open request from him, while a killing leaves it waiting.
    std::erase_if(k.asking, [&](auto& f) { return f.roleid == who.roleid && who.type != Enemy; });
    k.all.push_back(who);
}

/// Also a hero who is away.
void befriend(World& world, const p_friend& one, const p_friend& two) {
    // Each gets the other's entry. A wanderer has no account and so no list, and his half is
    // skipped.
    for (const auto& [to, who] : {std::pair(one.roleid, &two), std::pair(two.roleid, &one)}) {
        Account* hero = world.accounts.ofRole(to);
        if (!hero) continue;
        put(known(*hero), *who);
        // One who is here is counted and told at once. For one who is away the number grows
        // instead, and is counted when he enters.
        if (Player* p = world.player(to)) {
            world.count(*p, "friend");
            p->send(m_friend_accept_toc{.succ = true, .friend_info = *who});
        } else ++known(*hero).madeWhileAway;
    }
}
void befriend(World& world, const Player& one, const Player& two) {
    befriend(world, seen(one, Friend), seen(two, Friend));
}

/// Off his list; nothing when that one does not ask.
std::optional<p_friend> takeRequest(Player& p, const std::string& name) {
    auto& asking = known(p).asking;
    const auto it = std::ranges::find(asking, name, &p_friend::rolename);
    if (it == asking.end()) return {};
    // Copied before the erase, which would leave the iterator pointing at nothing.
    const p_friend who = *it;
    asking.erase(it);
    return who;
}
// True when the request was put or granted at once, false when he already waits for an answer or
// is blocked. The approach below uses this to go on to the next one.
bool asks(World& world, const Player& from, Player& p) {
    auto& k = known(p);
    if (std::ranges::count(k.asking, from.id, &p_friend::roleid) || Friends::shuns(p, from)) return false;
    if (p.account && p.account->config.auto_accept_friend) return befriend(world, from, p), true;
    k.asking.push_back(seen(from, Friend));
    p.send(m_friend_request_toc{.succ = true, .name = from.name, .friend_info = seen(from, Friend)});
    return true;
}

// After the refusals there are three ways: friends at once, a question to one who has a session,
// or, for the rest, a name put in asked and answered later.
void request(World& world, Player& p, const m_friend_request_tos& m) {
    const auto refuse = [&](const char* why) { p.send(m_friend_request_toc{.reason = why}); };
    Player* other = find(world, m.name, m.target_id);
    if (!other) return refuse("该玩家不存在或不在线");
    if (other == &p) return refuse("不能添加自己为好友");
    // The two lists can differ: when A blocks B, B still has A as a friend. If A then asks B,
    // isHis is true and they are friends again without a question. A wanderer has no list, so for
    // him the asker's own entry is enough to refuse.
    const bool isHis = other->account && has(known(*other), p.id, Friend);
    if (has(known(p), other->id, Friend) && (isHis || !other->account)) return refuse("对方已经是您的好友");
    if (Friends::shuns(*other, p)) return refuse("您已被对方屏蔽");
    // Sent before the tie is made, so the asker hears that his request went out before he hears of
    // a friendship.
    p.send(m_friend_request_toc{.succ = true, .return_self = true, .name = other->name});
    // who never ended it needs no question
    if (isHis || std::ranges::count(known(p).asking, other->id, &p_friend::roleid)) befriend(world, p, *other);
    else if (other->session) asks(world, p, *other);
    else known(p).asked.push_back(other->name);
}

void accept(World& world, Player& p, const std::string& name) {
    // The request is gone from here on, even if the accepting then fails.
    auto who = takeRequest(p, name);
    if (!who) return p.send(m_friend_accept_toc{.reason = "请求已失效"});
    renew(world, *who);
    // A hero may be befriended while away, since his account takes the entry. A wanderer who has
    // left cannot.
    if (!who->is_online && !world.accounts.ofRole(who->roleid))
        return p.send(m_friend_accept_toc{.reason = "对方不在线"});
    befriend(world, *who, seen(p, Friend));
}

}  // namespace

void Friends::resent(Player& victim, const Player& killer) {
    put(known(victim), seen(killer, Enemy));
    victim.send(m_friend_enemy_toc{.enemy_info = seen(killer, Enemy)});
}

// Both read only the list of the first player, so swapping the two may give another answer.
bool Friends::are(Player& p, const Player& other) { return has(known(p), other.id, Friend); }
bool Friends::shuns(Player& p, const Player& other) { return has(known(p), other.id, Black); }

FAMILY(friends) {
    world.onEnter.push_back([&world](Player& p) {
        // The exchange sets the number back to 0 as it reads it, so no friendship is counted at
        // two entries.
        if (const int fresh = std::exchange(known(p).madeWhileAway, 0)) world.count(p, "friend", fresh);
    });
    world.onRename.push_back([&world](Player& p) {
        for (auto& other : world.players)
            if (other->session && std::ranges::count(known(*other).all, p.id, &p_friend::roleid))
                tellList(world, *other);
    });
    // who looks at his friends sees them come and go
    Event::whenOther(
        [&world](Player& p) {
            // The sum of the ids of those present serves as a mark of who is here: with 3 and 5 it
            // is 8, and when 5 leaves it is 3.
            int64_t present = 0;
            for (const p_friend& who : known(p).all)
                if (world.player(who.roleid)) present += who.roleid;
            return present;
        },
        [&world](Player& p) { tellList(world, p); });
    requests.on<m_friend_list_tos>([&world](Player& p, const m_friend_list_tos&) { tellList(world, p); });
    requests.on<m_friend_request_list_tos>([&world](Player& p, const m_friend_request_list_tos&) {
        // The names must be fresh in the kept list too, as accepting and refusing look a request
        // up by the name the player was shown.
        for (p_friend& who : known(p).asking) renew(world, who);
        p.send(m_friend_request_list_toc{.request_list = known(p).asking});
    });
    requests.on<m_friend_recommend_tos>([&world](Player& p, const m_friend_recommend_tos&) {
        constexpr size_t kMost = 8;
        m_friend_recommend_toc reply{.succ = true};
        for (const auto& other : world.players) {
            if (reply.friend_info.size() == kMost) break;
            // Offers the first eight who are on some other map, belong to no team and do not block
            // the one who looks.
            if (other.get() != &p && other->map && other->map != p.map && Teams::of(world, *other).empty() &&
                !Friends::shuns(*other, p))
                reply.friend_info.push_back(seen(*other, 0));
        }
        p.send(reply);
    });
    requests.on<m_friend_request_tos>([&world](Player& p, const m_friend_request_tos& m) { request(world, p, m); });
    requests.on<m_friend_accept_tos>([&world](Player& p, const m_friend_accept_tos& m) { accept(world, p, m.name); });
    requests.on<m_friend_refuse_tos>([&world](Player& p, const m_friend_refuse_tos& m) {
        const auto who = takeRequest(p, m.name);
        if (!who) return p.send(m_friend_refuse_toc{.reason = "请求已失效"});
        p.send(m_friend_refuse_toc{.succ = true, .return_self = true, .name = m.name});
        // The asker may have left meanwhile; then nobody is told and the request is gone all the
        // same.
        if (const Player* other = world.player(who->roleid))
            other->send(m_friend_refuse_toc{.succ = true, .name = p.name});
    });
    // Only one who is here can be blocked. The handlers below hold a copy of this function, since
    // they outlive the call that registers them.
    const auto block = [&world](Player& p, const std::string& name, int64_t id) {
        const Player* other = find(world, name, id);
        if (!other || other == &p) return p.send(m_friend_black_toc{.reason = "该玩家不存在或不在线"});
        put(known(p), seen(*other, Black));
        p.send(m_friend_black_toc{.succ = true, .return_self = true, .friend_info = seen(*other, Black)});
    };
    requests.on<m_friend_black_tos>([block](Player& p, const m_friend_black_tos& m) { block(p, m.name, m.target_id); });
    requests.on<m_chat_add_black_tos>(
        [block](Player& p, const m_chat_add_black_tos& m) { block(p, m.rolename, m.role_id); });
    requests.on<m_friend_delete_tos>([&world](Player& p, const m_friend_delete_tos& m) {
        // One tie goes per message, friendship first: for a friend who is also an enemy, a second
        // message is needed to remove the enemy.
        for (const Type type : {Friend, Enemy, Black}) {  // he may be a friend and an enemy: one of them goes
            if (!take(known(p), m.roleid, type)) continue;
            // Friendship ends on both sides, while a block or an enmity is the player's own affair
            // and the other hears nothing.
            Account* other = type == Friend ? world.accounts.ofRole(m.roleid) : nullptr;  // also who is away
            if (other && take(known(*other), p.id, Friend))
                if (const Player* there = world.player(m.roleid))
                    there->send(m_friend_delete_toc{.succ = true, .roleid = p.id});
            return p.send(m_friend_delete_toc{.succ = true, .return_self = true, .roleid = m.roleid});
        }
        p.send(m_friend_delete_toc{.reason = "对方不在列表中"});
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) {
            // Until he is there his names simply stay in the list.
            if (!p->session || !p->isThere) continue;
            // The list is emptied before the answers are given, so each request is answered once.
            for (const auto& name : std::exchange(known(*p).asked, {})) {
                Player* other = find(w, name, 0);
                if (!other || name == kProud) p->send(m_friend_refuse_toc{.succ = true, .name = name});
                else befriend(w, *p, *other);
            }
        }
    });
}

APPROACH(friends) {
    // Only one asks at each approach. Anybody in the player's list is passed over, be he friend,
    // enemy or blocked, and so is one whose request still waits.
    for (Player* other : p.map->players)
        if (!other->session && other->name != kProud &&
            !std::ranges::count(known(p).all, other->id, &p_friend::roleid) && asks(world, *other, p))
            return true;
    return false;
}
/// `gm enemy`: somebody has killed him.
COMMAND(enemy) {
    // The first player without a session stands in for the killer; with none about, nothing
    // happens.
    for (auto& other : world.players)
        if (!other->session) return Friends::resent(p, *other);
}
