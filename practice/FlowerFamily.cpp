// Flowers that people give each other: charm for whoever gets them, boldness for who gives.
#include <algorithm>

#include "gameconfig/itemVO.h"
#include "practice/Announce.h"
#include "practice/Giving.h"
#include "practice/Proud.h"
#include "practice/World.h"
#include "proto/chat.h"
#include "proto/fair.h"
#include "proto/goods.h"

namespace {

// The two models tell the client whether the giver shows his name.
constexpr int kFlowers = 295, kNamed = 1, kUnnamed = 2;

void write(const Player& by, Player& to, std::string words) {
    const auto role = [](const Player& p) {
        return p_chat_role{.roleid = p.id, .rolename = p.name, .category = p.category};
    };
    // Sent to the receiver alone; the giver gets no copy of it.
    to.send(m_chat_in_pairs_toc{
        .succ = true, .from_role_info = role(by), .to_role_info = role(to), .msg = std::move(words)});
}

/// Who gets so many is the talk of the town.
void tellAll(const World& world, const Player& giver, const Player& receiver, int flowers) {
    // 999 flowers and more get the grandest message, 99 to 998 the middle one, fewer the plain
    // one.
    const int announced = flowers >= 999 ? 412 : flowers >= 99 ? 409 : 408;
    announce(world, giver, announced, {receiver.name, std::to_string(receiver.id)});
}

// Gives back the reason for a refusal, or an empty string once the flowers are given. The first
// effect id is the receiver's, the second tells whether the giver is named. Nothing is counted
// before all the checks are passed.
std::string give(World& world, Player& giver, const itemVORow& flowers, const m_item_use_tos& m) {
    if (m.effect_ids.size() < 2 || m.extra_params.empty() || m.usenum != 1) return "请选择收花人";
    const int64_t id = m.effect_ids[0];
    // An id of 0 means that the receiver is looked for by name. Players who are on no map don't
    // count as online.
    const auto found = std::ranges::find_if(
        world.players, [&](const auto& p) { return p->map && (id ? p->id == id : p->name == m.extra_params[0]); });
    if (found == world.players.end()) return "对方不在线";
    Player& receiver = **found;
    if (&receiver == &giver) return "不能给自己送花";
    // Any value but kUnnamed counts as named.
    const bool isNamed = m.effect_ids[1] != kUnnamed;
    // The item's reserveField says how many flowers are in the bunch.
    const int count = flowers.reserveField;
    world.count(giver, "flowers given", count);
    if (receiver.account) {
        world.count(receiver, "flowers", count);
        world.set(receiver, "charm", receiver.account->role.attr.charm + count);
    }
    // Somebody with a session is told by the client's own window. Others have nobody to read it
    // and thank by chat instead, but not an unnamed giver, whom they can't know.
    if (receiver.session)
        receiver.send(m_jieri_kesmor_toc{.num = count,
                                         .model = isNamed ? kNamed : kUnnamed,
                                         .role_name = giver.name,  // who thanks him writes to it, unseen
                                         .role_id = giver.id});
    else if (isNamed) write(receiver, giver, receiver.name == kProud ? "花不错，人就算了。" : "谢谢你的花，我很喜欢！");
    if (isNamed) tellAll(world, giver, receiver, count);
    return {};
}

// The way back: someone gives to the player without using an item. It is always named, and only
// the receiver's side is counted.
void receive(World& world, Player& p, Player& giver, int count) {
    world.count(p, "flowers", count);
    world.set(p, "charm", p.account->role.attr.charm + count);
    p.send(m_jieri_kesmor_toc{.num = count, .model = kNamed, .role_name = giver.name, .role_id = giver.id});
    tellAll(world, giver, p, count);
}

}  // namespace

FAMILY(flowers) {
    Giving::ways()[kFlowers] = [&world](Player& p, const itemVORow& item, const m_item_use_tos& m) {
        return give(world, p, item, m);
    };
    requests.on<m_jieri_kesmor_hw_tos>([&world](Player& p, const auto& m) {
        // A kiss in return reaches a giver with a session as a chat message; one without answers
        // it himself. If he has left, the request is still confirmed.
        Player* giver = world.player(m.role_id);
        if (giver && giver->session) write(p, *giver, "收到你的花，回你一个吻~");
        else if (giver) write(*giver, p, "你这一吻，胜过千朵玫瑰！");
        p.send(m_jieri_kesmor_hw_toc{});
    });
}
APPROACH(flowers) {  // nine of them; now and then somebody is quite out of his mind
    constexpr int kMad = 12;
    // The first one fit for it on the map gives, and the approach is done. False means that nobody
    // here could.
    for (Player* other : p.map->players)
        if (!other->session && other->name != kProud)
            return receive(world, p, *other, world.random(1, kMad) == 1 ? 999 : 9), true;
    return false;
}
COMMAND(flowers) {  // flowers COUNT: somebody gives him so many
    // Looks through the whole world, not just his map, and stops at the first giver.
    for (auto& other : world.players)
        if (!other->session && other->name != kProud) return receive(world, p, *other, int(words.number(0, 9)));
}
