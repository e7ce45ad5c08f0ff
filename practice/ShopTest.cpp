#include "gameconfig/itemVO.h"
#include "practice/Guilds.h"
#include "practice/Recharge.h"
#include "practice/Rivals.h"
#include "practice/TestPlay.h"
#include "proto/goods.h"
#include "proto/letter.h"
#include "proto/lottery.h"
#include "proto/mount.h"
#include "proto/role.h"
#include "proto/shop.h"
#include "proto/stall.h"

namespace {

TEST(Market, NobodyPaysMoreThanHeAgreedTo) {
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client seller(play, "first"), buyer(play, "second");
    const p_goods* sword = play.world.gainItem(seller.hero(), 1011014, 1);
    play.world.gain(buyer.hero(), Money::Gold, 1000);
    seller.send(m_stall_add_goods_tos{.price = 10, .goods_id = sword->id, .num = 1});
    const auto offer = [&] {
        seller.send(m_stall_mystall_tos{});
        return seller.heard<m_stall_mystall_toc>().at(0).goods_list.at(0);
    };
    const auto buy = [&](const p_stall_goods& seen) {
        buyer.heard<m_stall_buy_goods_toc>();
        buyer.send(m_stall_buy_goods_tos{.role_id = seen.owner_id, .id = seen.id});
        return buyer.heard<m_stall_buy_goods_toc>().at(0).error_code == 0;
    };
    const p_stall_goods cheap = offer();
    seller.send(m_stall_change_price_tos{.id = cheap.id, .price = 900});
    EXPECT_FALSE(buy(cheap));
    EXPECT_TRUE(buy(offer()));
    EXPECT_TRUE(seller.heard<m_stall_visit_toc>().at(0).goods_list.empty()) << "he sees that it is sold";
}

TEST(Market, NobodyGetsRichByBuyingAndSelling) {
    constexpr int kCrystal = 20000631, kPotion = 24000101, kDraught = 601011, kSword = 1011014, kMoney = 4002,
                  kOthers = 4001, kMany = 10, kDay = 86400;
    Play play({.others = 5, .ready = {"hero:1:126:9"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto earn = [&](int typeId, int num, int price) {
        hero.account->goods.clear();
        client.send(
            m_stall_add_goods_tos{.price = price, .goods_id = play.world.gainItem(hero, typeId, num)->id, .num = num});
        shiftTime(kDay / 24);
        client.heard<m_stall_sale_info_toc>();
        client.send(m_stall_sale_info_tos{});
        client.send(m_stall_fetch_profit_tos{});
        return client.heard<m_stall_sale_info_toc>().at(0).gold_income;
    };
    EXPECT_EQ(earn(kCrystal, kMany, 30 * kMany), 0) << "the mall sells them for as much";
    EXPECT_EQ(earn(kPotion, kMany, kMany), 0);
    EXPECT_EQ(earn(kDraught, kMany, 1), 0) << "traders ask next to nothing";
    EXPECT_EQ(earn(kCrystal, kMany, 10 * kMany), 10 * kMany);
    EXPECT_EQ(earn(kSword, 1, 20), 20);

    for (const int kind : {kMoney, kOthers})
        for (int day = 0; day < 10; ++day) {
            shiftTime(kDay);  // the offers are others
            client.heard<m_stall_search_toc>();
            client.send(m_stall_search_tos{
                .item_types = {kind}, .page = 1, .color_filter = -1, .grade_filter = -1, .level_filter = -1});
            const auto offers = client.heard<m_stall_search_toc>().at(0).goods_list;
            EXPECT_FALSE(offers.empty());
            for (const auto& offer : offers) {
                const auto& item = *gameconfig::itemVO[offer.detail.typeid_];
                EXPECT_FALSE(item.kind == 210 && item.magic) << "gold for gold";
                EXPECT_NE(item.kind, 244) << "a month card for a few coins";
            }
        }
}

TEST(Shop, ALateOrderFindsAllItsPillsInOnePurchase) {
    constexpr int kPills = 23500112, kOffer = 20010067, kShop = 2001, kMany = 86467;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    client.hero().account->role.attr.gold = 100'000'000;
    client.send(m_shop_buy_tos{.shop_id = kShop, .buy_itemid = kOffer, .buy_num = kMany});
    EXPECT_EQ(play.world.countItems(client.hero(), kPills), kMany);
}

TEST(Shop, ATruceIsKept) {
    constexpr int kToken = 29600000, kEverybody = 1;
    Play play({.others = 0, .ready = {"bold:1:80", "meek:2:80"}});
    Client bold(play, "bold"), meek(play, "meek");
    for (Client* c : {&bold, &meek}) {
        play.world.moveTo(c->hero(), kField, {16, 46});
        c->arrive();
    }
    bold.hero().account->role.base.pk_mode = kEverybody;
    const auto mayStrike = [&] { return Rivals::refusal(play.world, bold.hero(), meek.hero()) == 0; };
    EXPECT_TRUE(mayStrike());
    play.world.gainItem(meek.hero(), kToken, 1);
    const auto it = std::ranges::find(meek.hero().account->goods, kToken, &p_goods::typeid_);
    meek.send(m_item_use_tos{.itemid = it->id, .usenum = 1});
    EXPECT_FALSE(mayStrike());
    EXPECT_EQ(play.world.countItems(meek.hero(), kToken), 0);
}

TEST(Shop, ABoughtMountIsRidden) {
    constexpr int kHorse = 1240001, kShark = 1240008;
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    Player& hero = client.hero();
    const auto put = [&] {
        play.world.gainItem(hero, kShark, 1);
        const auto it = std::ranges::find(hero.account->goods, kShark, &p_goods::typeid_);
        client.send(m_equip_load_tos{.equip_slot_num = 124, .equipid = it->id});
    };
    client.send(m_jinjie_skill_info_tos{});  // with which he gets the first one
    client.send(m_mount_ride_tos{.mount_id = kHorse});
    EXPECT_EQ(hero.skin.mounts, kHorse);
    put();
    EXPECT_EQ(play.world.countItems(hero, kShark), 0);
    EXPECT_EQ(hero.skin.mounts, kShark);
    put();
    EXPECT_EQ(play.world.countItems(hero, kShark), 1) << "he has one already";
}

TEST(Purse, BoundGoldGoesFirstAndTheRestOnlyWhereEitherWillDo) {
    Play play({.others = 0, .ready = {"hero:1:80"}});
    Client client(play, "hero");
    auto& purse = client.hero().account->role.attr;
    purse.gold = 100, purse.gold_bind = 30;
    EXPECT_TRUE(play.world.pay(client.hero(), Money::BoundGold, 50)) << "a shop for bound gold";
    EXPECT_FALSE(play.world.pay(client.hero(), Money::AnyGold, 50));
    EXPECT_EQ(std::pair(purse.gold, purse.gold_bind), std::pair(int64_t(80), int64_t(0)));
    EXPECT_EQ(play.world.counted(client.hero(), "spend"), 20);
    EXPECT_TRUE(play.world.pay(client.hero(), Money::AnyGold, 81));
    EXPECT_EQ(purse.gold, 80);
}

TEST(Shops, OfFewPiecesEachIsSoldToOne) {
    constexpr int kShop = 1008, kPearls = 1008003, kAll = 20;
    Play play({.ready = {"buyer:1:80", "rival:1:80"}});
    Client buyer(play, "buyer"), rival(play, "rival");
    const auto buys = [&](Client& who, int num) {
        play.world.gain(who.hero(), Money::Gold, 10000);
        who.heard<m_shop_buy_toc>();
        who.send(m_shop_buy_tos{.shop_id = kShop, .buy_itemid = kPearls, .buy_num = num});
        return !who.heard<m_shop_buy_toc>().at(0).err_code;
    };
    EXPECT_TRUE(buys(rival, kAll - 2));
    EXPECT_FALSE(buys(buyer, 3));
    EXPECT_TRUE(buys(buyer, 2));
    shiftTime(86400);
    EXPECT_TRUE(buys(buyer, 3));
    shiftTime(-86400);
}

TEST(Shops, LimitADayAndInAll) {
    Play play({.others = 0, .ready = {"buyer:1:80"}});
    Client buyer(play, "buyer");
    for (const Money money : {Money::Gold, Money::BoundGold}) play.world.gain(buyer.hero(), money, 100000);
    buyer.hero().account->role.attr.super_vip_level = 1;
    const auto buys = [&](int shop, int goods, int num) {
        buyer.heard<m_shop_buy_toc>();
        buyer.send(m_shop_buy_tos{.shop_id = shop, .buy_itemid = goods, .buy_num = num});
        const auto answers = buyer.heard<m_shop_buy_toc>();
        return !answers.empty() && !answers[0].err_code;
    };
    constexpr int kDaily = 6001002, kOnce = 1007001;  // five a day, one for ever
    EXPECT_TRUE(buys(6001, kDaily, 5) && !buys(6001, kDaily, 1));
    EXPECT_TRUE(buys(1007, kOnce, 1) && !buys(1007, kOnce, 1));
    shiftTime(86400);
    EXPECT_TRUE(buys(6001, kDaily, 4));
    EXPECT_FALSE(buys(1007, kOnce, 1));
    buyer.send(m_shop_items_tos{.shop_id = 6001});
    const auto lists = buyer.heard<m_shop_items_toc>();
    ASSERT_EQ(lists.size(), 1u);
    EXPECT_EQ(lists[0].amount_list.at(1), 1);
    EXPECT_EQ(lists[0].today_bought_list.at(1), 4);
    EXPECT_EQ(lists[0].total_bought_list.at(1), 9);
    shiftTime(-86400);
}

TEST(Lottery, MoneyThatComesTooLateIsGivenBack) {
    Play play({.others = 0, .ready = {"late:1:80"}});
    Client client(play, "late");
    const auto shares = [&] {
        client.heard<m_cross_lottery_info_toc>();
        client.send(m_cross_lottery_info_tos{});
        return client.heard<m_cross_lottery_info_toc>().back().my_no_list.size();
    };
    const auto letters = [&] {
        client.heard<m_letter_get_toc>();
        client.send(m_letter_get_tos{});
        return client.heard<m_letter_get_toc>().back().letters.size();
    };
    EXPECT_EQ(shares(), 0u);
    const size_t before = letters();
    for (int order = 0; order < 2; ++order) crossOrders.paid(client.hero(), 600);  // the second is no longer offered
    EXPECT_EQ(shares(), 1u);
    play.until([&] { return letters() == before + 1; });

    constexpr int kAsleep = 3600;
    shiftTime(kAsleep), play.world.step();
    EXPECT_EQ(letters(), before + 2) << "too few were sold before the server slept";
}

}  // namespace
