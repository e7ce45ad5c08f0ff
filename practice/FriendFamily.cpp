// Whom a player knows. Those who wander about like to be friends, but for one who thinks too much of himself.
#include <algorithm>

#include "practice/Couples.h"
#include "practice/Events.h"
#include "practice/Friends.h"
#include "practice/Proud.h"
#include "practice/World.h"
#include "proto/friend.h"

namespace {

enum Type { Friend = 1, Black, Enemy };

struct Known {
    std::vector<p_friend> all, asking;
    std::vector<std::string> asked;  // whose answer is still to come
};
const Kept<Known> known{"friends"};

p_friend seen(const Player& p, int type) {
    return {
        .roleid = p.id, .rolename = p.name, .type = type, .is_online = true, .level = p.level, .category = p.category};
}

Player* find(World& world, const std::string& name, int64_t id) {
    for (auto& p : world.players)
        if (id ? p->id == id : p->name == name) return p.get();
    return nullptr;
}

void put(Player& p, const p_friend& who) {
    auto& all = known(p).all;
    std::erase_if(all, [&](auto& f) { return f.roleid == who.roleid && (f.type != Friend || who.type != Enemy); });
    all.push_back(who);
}
void befriend(World& world, Player& a, Player& b) {
    for (const auto& [one, other] : {std::pair(&a, &b), std::pair(&b, &a)}) {
        if (!one->account) continue;
        put(*one, seen(*other, Friend));
        world.count(*one, "friend");
        one->send(m_friend_accept_toc{.succ = true, .friend_info = seen(*other, Friend)});
    }
}
bool isAsking(Player& p, const std::string& name) {
    return std::erase_if(known(p).asking, [&](auto& f) { return f.rolename == name; }) > 0;
}
bool asks(World& world, Player& from, Player& p) {
    auto& k = known(p);
    const auto is = [&](auto& f) { return f.roleid == from.id; };
    if (std::any_of(k.all.begin(), k.all.end(), is) || std::any_of(k.asking.begin(), k.asking.end(), is)) return false;
    if (p.account && p.account->config.auto_accept_friend) return befriend(world, from, p), true;
    k.asking.push_back(seen(from, Friend));
    p.send(m_friend_request_toc{.succ = true, .name = from.name, .friend_info = seen(from, Friend)});
    return true;
}

}  // namespace

void Friends::resent(Player& victim, const Player& killer) {
    put(victim, seen(killer, Enemy));
    victim.send(m_friend_enemy_toc{.enemy_info = seen(killer, Enemy)});
}

bool Friends::shuns(Player& p, const Player& other) {
    return std::ranges::any_of(known(p).all, [&](auto& f) { return f.type == Black && f.roleid == other.id; });
}

FAMILY(friends) {
    requests.on<m_friend_list_tos>([&world](Player& p, const m_friend_list_tos&) {
        m_friend_list_toc reply{.succ = true, .friend_list = known(p).all};
        for (auto& f : reply.friend_list) {
            Player* there = find(world, f.rolename, 0);
            f.is_online = there;
            if (!there) continue;
            f.roleid = there->id, f.level = there->level;
            f.grade = Couples::gradeOf(*there), f.is_single = Couples::isSingle(world, *there);
        }
        known(p).all = reply.friend_list;
        p.send(reply);
    });
    requests.on<m_friend_request_list_tos>([](Player& p, const m_friend_request_list_tos&) {
        p.send(m_friend_request_list_toc{.request_list = known(p).asking});
    });
    requests.on<m_friend_request_tos>([&world](Player& p, const m_friend_request_tos& m) {
        Player* other = find(world, m.name, m.target_id);
        if (!other) return p.send(m_friend_request_toc{.reason = "该玩家不存在或不在线"});
        if (other == &p) return p.send(m_friend_request_toc{.reason = "不能添加自己为好友"});
        for (auto& f : known(p).all)
            if (f.roleid == other->id && f.type == Friend)
                return p.send(m_friend_request_toc{.reason = "对方已经是您的好友"});
        p.send(m_friend_request_toc{.succ = true, .return_self = true, .name = other->name});
        if (isAsking(p, other->name)) befriend(world, p, *other);
        else if (other->session) asks(world, p, *other);
        else known(p).asked.push_back(other->name);
    });
    requests.on<m_friend_accept_tos>([&world](Player& p, const m_friend_accept_tos& m) {
        Player* other = find(world, m.name, 0);
        if (!other) return p.send(m_friend_accept_toc{.reason = "对方不在线"});
        if (!isAsking(p, m.name)) return p.send(m_friend_accept_toc{.reason = "请求已失效"});
        befriend(world, p, *other);
    });
    requests.on<m_friend_refuse_tos>([&world](Player& p, const m_friend_refuse_tos& m) {
        if (!isAsking(p, m.name)) return p.send(m_friend_refuse_toc{.reason = "请求已失效"});
        p.send(m_friend_refuse_toc{.succ = true, .return_self = true, .name = m.name});
        if (const Player* other = find(world, m.name, 0))
            other->send(m_friend_refuse_toc{.succ = true, .name = p.name});
    });
    requests.on<m_friend_black_tos>([&world](Player& p, const m_friend_black_tos& m) {
        const Player* other = find(world, m.name, m.target_id);
        if (!other || other == &p) return p.send(m_friend_black_toc{.reason = "该玩家不存在或不在线"});
        put(p, seen(*other, Black));
        p.send(m_friend_black_toc{.succ = true, .return_self = true, .friend_info = seen(*other, Black)});
    });
    requests.on<m_friend_delete_tos>([&world](Player& p, const m_friend_delete_tos& m) {
        const auto take = [](Player& from, int64_t id, int type) {
            return std::erase_if(known(from).all, [&](auto& f) { return f.roleid == id && f.type == type; }) > 0;
        };
        for (const int type : {Friend, Enemy, Black}) {  // he may be a friend and an enemy: one of them goes
            if (!take(p, m.roleid, type)) continue;
            Player* other = type == Friend ? world.player(m.roleid) : nullptr;
            if (other && take(*other, p.id, Friend)) other->send(m_friend_delete_toc{.succ = true, .roleid = p.id});
            return p.send(m_friend_delete_toc{.succ = true, .return_self = true, .roleid = m.roleid});
        }
        p.send(m_friend_delete_toc{.reason = "对方不在列表中"});
    });
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players) {
            if (!p->session || !p->isThere) continue;
            for (const auto& name : std::exchange(known(*p).asked, {})) {
                Player* other = find(w, name, 0);
                if (!other || name == kProud) p->send(m_friend_refuse_toc{.succ = true, .name = name});
                else befriend(w, *p, *other);
            }
        }
    });
}

APPROACH(friends) {
    for (Player* other : p.map->players)
        if (!other->session && other->name != kProud && asks(world, *other, p)) return true;
    return false;
}
/// `gm enemy`: somebody has killed him.
COMMAND(enemy) {
    for (auto& other : world.players)
        if (!other->session) return Friends::resent(p, *other);
}
