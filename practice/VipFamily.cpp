// What all recharges together make of somebody: his VIP level, with a letter for each, a gift a day and some might.
#include <algorithm>

#include "gameconfig/buffVO.h"
#include "gameconfig/shop2.h"
#include "gameconfig/superVipVO.h"
#include "practice/Events.h"
#include "practice/Post.h"
#include "practice/Shops.h"
#include "practice/World.h"
#include "proto/vip.h"

namespace {

constexpr int kGifts = 1007;  // the mall's VIP page

struct Vip {
    // Kept apart from the level itself, so each level's letter is written once.
    int letters = 0;  // up to this level
};
const Kept<Vip> vip{"vip"};

void tell(World& world, Player& p) {
    m_super_vip_info_toc info{.super_vip_level = p.account->role.attr.super_vip_level,
                              .total_charge = world.counted(p, "recharge")};
    // Only offers of which he has none left are listed.
    for (const auto* offer : gameconfig::shopIds[kGifts])
        if (!Shops::left(p, *offer)) info.discount_gifts.push_back({{offer->goodsId}});
    p.send(info);
}

void rise(World& world, Player& p) {
    const int64_t total = world.counted(p, "recharge");
    int level = p.account->role.attr.super_vip_level;
    for (const auto& row : gameconfig::superVipVO.rows()) {
        // One recharge may pass several levels, and each passed level has its letter. The rows
        // must rise by level, because a lower one that came later would be skipped.
        if (row.needCharge > total || row.vipLevel <= vip(p).letters) continue;
        vip(p).letters = row.vipLevel;
        // The level never sinks here, even if it already stands above what the recharges reach.
        level = std::max(level, int(row.vipLevel));
        const std::string name = "VIP" + std::to_string(row.vipLevel);
        writeLetter(world, p.name, name + "晋级大礼", "恭喜您成为" + name + "，晋级大礼随信附上，请注意查收。",
                    row.reward);
    }
    if (level != p.account->role.attr.super_vip_level) world.set(p, "super_vip_level", level);
}

// The id of a buff is this kind plus the level, so level 3 wears 12003.
constexpr int kMight = 12000;  // kind of the buffs, which follow it by level

void giveMight(World& world, Player& p) {
    const int level = p.account->role.attr.super_vip_level;
    const auto& worn = p.account->role.fight.buffs;
    const auto known = std::ranges::find(worn, kMight, &p_buff::buff_type);
    // Wearing none counts as level 0. Nothing is done while buff and level agree, which lets this
    // run every second.
    if ((known == worn.end() ? 0 : known->buff_id - kMight) == level) return;
    const auto* buff = gameconfig::buffVO[kMight + level];
    // A level without a buff row takes the row of level 1 with 0 instead of -1 as its time.
    p.addBuff(buff ? *buff : *gameconfig::buffVO[kMight + 1], buff ? -1 : 0);
    world.showStrength(p);
}

}  // namespace

FAMILY(vip) {
    // Compares each second, so a level changed in whatever way is followed without a call from
    // there.
    Event::everySecond().push_back([](World& w) {
        for (auto& p : w.players)
            if (p->session && p->isThere) giveMight(w, *p);
    });
    world.strength.push_back([](Player& p, p_role_fight& f) {
        // A buff of value 100 adds 100 to attack and to magic, and 1000 to combat power.
        for (const p_buff& buff : p.account->role.fight.buffs)
            if (buff.buff_type == kMight)
                f.max_attack += buff.buff_value, f.max_magic += buff.buff_value, f.combat_power += 10 * buff.buff_value;
    });
    requests.on<m_super_vip_info_tos>([&world](Player& p, const m_super_vip_info_tos&) { tell(world, p); });
    world.onCount.push_back([&world](Player& p, const std::string& what, int64_t) {
        if (what != "recharge") return;
        // Before tell, so that the client hears of the new level.
        rise(world, p);
        tell(world, p);
    });
    world.onDay.push_back([&world](Player& p) {
        const auto* row = gameconfig::superVipVO[p.account->role.attr.super_vip_level];
        // A level without a row or without a daily gift gets no letter.
        if (!row || row->dailyItem.empty()) return;
        const std::string name = "VIP" + std::to_string(row->vipLevel);
        writeLetter(world, p.name, name + "每日礼包", "尊贵的" + name + "会员，这是您今日的礼包，请注意查收。",
                    row->dailyItem);
    });
}
