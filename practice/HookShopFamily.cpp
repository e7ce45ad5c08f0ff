/*
 * Sells the packs of the first days in two shops, 4001 in groups with one item per class, and 4004
 * as a single list. When the server starts, each item gets a condition in Shops::seasons that asks
 * isOver(), so an offer ends by itself. A request for a window or a purchase builds the hero's
 * list afresh with offersOf(); the purchase looks for the id in it, passes it to Shops::buy and
 * then sends the new numbers left.
 */
#include <algorithm>

#include "gameconfig/openServerGiftVO.h"
#include "gameconfig/openServerPackageVO.h"
#include "gameconfig/shop2.h"
#include "practice/Announce.h"
#include "practice/Calendar.h"
#include "practice/Refusals.h"
#include "practice/Shops.h"
#include "practice/World.h"
#include "proto/hookshop.h"

namespace {
constexpr int kNewServer = 4001, kSevenDays = 4004;

/// What a group sells to his class, in its order.
std::vector<const shop2Row*> offersOf(const Player& p, int shop, int group) {
    std::vector<const shop2Row*> offers;
    if (shop == kNewServer) {
        for (const auto* pack : gameconfig::openServerGiftVO2[group]) {
            // The class picks one of three items: class 2 takes goodsId2. A class outside 1 to 3
            // is clamped, so the index stays within the array.
            const int own[] = {pack->goodsId1, pack->goodsId2, pack->goodsId3};
            offers.push_back(gameconfig::shop3[own[std::clamp(p.account->role.attr.category, 1, 3) - 1]]);
        }
        // Items without a row in the shop table are dropped here, so the callers may follow every
        // pointer.
        std::erase(offers, nullptr);
    } else if (shop == kSevenDays) {  // day by day, the cheapest first
        for (const auto* offer : gameconfig::shopIds[shop]) offers.push_back(offer);
        std::ranges::sort(offers, {}, &shop2Row::goodsId);
    }
    return offers;
}

/// What the windows of the first days sell goes with them.
bool isOver(World& world, int shop, int group) {
    constexpr int kSacredWeapon = 9, kItsDays = 3;
    // The group plays no part in this shop, so its callers may pass 0.
    if (shop == kSevenDays) return !Calendar::now(world, "sevendays");
    if (group == kSacredWeapon) return world.isMerged() || world.serverDay() > kItsDays;
    const auto& tabs = gameconfig::openServerPackageVO2;
    // Other groups end with the season "packages" if one of their tabs has a configType; a group
    // without such a tab stays open.
    return std::ranges::count(tabs, group, [](const auto* tab) { return tab->configType; }) &&
           !Calendar::now(world, "packages");
}

void tell(Player& p, int shop, int group) {
    m_shop_hook_shop_toc reply{.shop_id = shop, .group = group};
    // The numbers go out without ids, so the client can match them by position alone; the order of
    // offersOf() must not change.
    for (const auto* offer : offersOf(p, shop, group)) reply.buy_num_array.push_back(Shops::left(p, *offer));
    p.send(reply);
}
}  // namespace

FAMILY(hookShop) {
    // The items of all three classes are registered, and the group is copied into the function
    // because the row's loop has ended when it is asked.
    for (const auto& pack : gameconfig::openServerGiftVO.rows())
        for (const int id : {pack.goodsId1, pack.goodsId2, pack.goodsId3})
            Shops::seasons[id] = [&world, group = pack.giftType] { return !isOver(world, kNewServer, group); };
    for (const auto* offer : gameconfig::shopIds[kSevenDays])
        Shops::seasons[offer->goodsId] = [&world] { return !isOver(world, kSevenDays, 0); };
    requests.on<m_shop_hook_shop_info_tos>(
        [](Player& p, const m_shop_hook_shop_info_tos& m) { tell(p, m.shop_id, m.level); });
    requests.on<m_shop_hook_shop_tos>([&world](Player& p, const m_shop_hook_shop_tos& m) {
        const auto refuse = [&](int code, const std::string& why = "") {
            p.send(m_shop_hook_shop_toc{.err_code = code, .reason = why, .shop_id = m.shop_id, .group = m.level});
        };
        const auto offers = offersOf(p, m.shop_id, m.level);
        // An id from another group or for another class is not in his list and is refused.
        const auto offer = std::ranges::find(offers, m.id, &shop2Row::goodsId);
        if (offer == offers.end()) return refuse(Refusal::Failed);
        if (!Shops::left(p, **offer)) return refuse(Refusal::Failed, "该礼包已售罄");
        if (const auto no = Shops::buy(world, p, **offer, m.num)) return refuse(no.code, no.why);
        constexpr int kGifts = 4;  // groups of the window to which that boast leads
        // Groups 1 to 4 of the new server's shop are announced to others; the rest are bought
        // quietly.
        if (m.shop_id == kNewServer && m.level <= kGifts)
            announce(world, p, 164, {std::to_string((*offer)->typeId), "0", "0"});
        // After a purchase the refreshed numbers are the answer from here; a refusal has returned
        // before.
        tell(p, m.shop_id, m.level);
    });
}
