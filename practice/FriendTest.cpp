/*
 * Plays scenes between clients and a world of their own, to check that a block is kept in talk,
 * letters and requests, and that a trade is done for both sides or for neither. Each test sends
 * messages as a client and judges by what the other end hears, or by the goods and gold the heroes
 * then hold. What was heard earlier is read off before the part that counts, so the order of heard
 * and send matters.
 */
#include "practice/TestPlay.h"
#include "proto/chat.h"
#include "proto/deal.h"
#include "proto/friend.h"
#include "proto/goods.h"
#include "proto/letter.h"
#include "proto/team.h"

namespace {

TEST(Friends, WhoIsBlockedIsNotHeard) {
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client one(play, "first"), two(play, "second");
    two.send(m_friend_black_tos{.target_id = one.hero().id});
    // Read off first, so the block is in force before the other one starts to speak.
    two.heard<m_friend_black_toc>();
    one.send(m_chat_in_channel_tos{.channel_sign = "channel_world", .msg = "1"});
    one.send(m_chat_in_pairs_tos{.to_rolename = two.hero().name, .msg = "1"});
    one.send(m_bubble_send_tos{.msg = "1"});
    one.send(m_team_invite_tos{.role_id = two.hero().id});
    one.send(m_exchange_request_tos{.target_roleid = two.hero().id});
    one.send(m_friend_request_tos{.target_id = two.hero().id});
    // Six ways to reach him, counted together: a single message of these kinds getting through
    // fails the test. The refusal of the friend request goes to the asker and is not counted here.
    EXPECT_EQ(two.countHeard({m_chat_in_channel_toc::kKey, m_chat_in_pairs_toc::kKey, m_bubble_msg_toc::kKey,
                              m_team_invite_toc::kKey, m_exchange_request_toc::kKey, m_friend_request_toc::kKey}),
              0u);
}

TEST(Friends, WhoIsBlockedHasHisLettersBack) {
    constexpr int kRefused = 3, kPotion = 24000101;
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client one(play, "first");
    // Sends one potion and returns two answers from the last letter the sender hears: whether it
    // was refused, and whether goods lie in it.
    const auto write = [&] {
        play.world.give(one.hero(), kPotion, 1);
        const auto& goods = one.hero().account->goods;
        const auto potion = std::ranges::find_if(goods, [](auto& g) { return g.typeid_ == kPotion && !g.bind; });
        // Clears older letters, so that the last one read below belongs to this sending.
        one.heard<m_letter_send_toc>();
        one.send(m_letter_p2p_send_tos{.receiver = "second", .text = "1", .goods_list = {{potion->id, 1}}});
        // The letter is not judged at once: time moves on five times, with a step of the world
        // after each.
        for (int i = 0; i < 5; ++i) shiftTime(1), Event::step(play.world);
        const auto told = one.heard<m_letter_send_toc>();
        return std::pair(told.back().letter.type == kRefused, told.back().letter.is_have_goods);
    };
    {
        Client two(play, "second");
        EXPECT_EQ(write(), std::pair(false, false));
        EXPECT_EQ(two.heard<m_letter_send_toc>().back().letter.sender, "first");
        two.send(m_friend_black_tos{.target_id = one.hero().id});
        // Takes away the letter that came before the block, or the check for silence below would
        // find it.
        two.heard<m_letter_send_toc>();
        EXPECT_EQ(write(), std::pair(true, true));
        EXPECT_TRUE(two.heard<m_letter_send_toc>().empty());
    }
    // The second client ended with the block above, yet his list still holds the first one, so the
    // letter must come back as before.
    EXPECT_EQ(write(), std::pair(true, true)) << "also while the other is away";
}

TEST(Friends, ABlockedWandererFallsSilent) {
    Play play({.others = 1, .ready = {"hero:1:80"}});
    Client hero(play, "hero");
    // A player without a session is the wanderer, as the hero has one through his client.
    const auto wanderer = std::ranges::find_if(play.world.players, [](auto& p) { return !p->session; });
    ASSERT_NE(wanderer, play.world.players.end());
    const auto linesOf = [&] {
        hero.heard<m_chat_in_channel_toc>();
        for (int i = 0; i < 10; ++i) play.world.chatter(**wanderer);
        return hero.countHeard({m_chat_in_channel_toc::kKey});
    };
    // Shows that he does talk when not blocked; without this the 0 below would prove nothing.
    EXPECT_GT(linesOf(), 0u);
    hero.send(m_friend_black_tos{.target_id = (*wanderer)->id});
    EXPECT_EQ(linesOf(), 0u);
}

/// A sword for gold, unless something has changed since both have seen it.
TEST(Trades, BothHaveWhatTheySawOrEachHisOwn) {
    constexpr int kSword = 1011010, kGold = 5;
    // What comes between the locking and the last confirmation. Only with Nothing may the goods
    // change hands.
    enum What { Nothing, Reworked, NoRoom, LineCut };
    for (const What happens : {Nothing, Reworked, NoRoom, LineCut}) {
        Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
        Client one(play, "first");
        // Optional, so that the connection can be cut in the middle of the trade by a reset.
        std::optional<Client> two{std::in_place, play, "second"};
        play.world.give(one.hero(), kSword, 1);
        play.world.gain(two->hero(), Money::Gold, kGold);
        const auto swords = [&](const Client& client) { return play.world.countItems(client.hero(), kSword); };
        const int64_t before = one.hero().account->role.attr.gold;
        const int64_t sword = std::ranges::find(one.hero().account->goods, kSword, &p_goods::typeid_)->id;
        one.send(m_exchange_request_tos{.target_roleid = two->hero().id});
        two->send(m_exchange_agree_tos{.src_roleid = one.hero().id});
        one.send(m_exchange_lock_tos{.goods = {sword}});
        two->send(m_exchange_lock_tos{.gold = kGold});
        // The sword keeps its id but is no longer the one that was shown when it was locked.
        if (happens == Reworked) ++one.hero().account->findGoods(sword)->ronglian;
        if (happens == NoRoom) play.world.give(two->hero(), kSword + 1, 200);
        one.send(m_exchange_confirm_tos{});
        // Read off before the line is cut, so that the one message counted at the end can only
        // come from the cut or later.
        one.heard<m_exchange_cancel_toc>();
        if (happens == LineCut) two.reset();
        else two->send(m_exchange_confirm_tos{});
        const bool isDone = happens == Nothing;
        // He was given one sword, so the count is 1 if the trade failed and 0 if it was done. The
        // gold likewise grows by 5 or by 0.
        EXPECT_EQ(swords(one), !isDone) << happens;
        EXPECT_EQ(one.hero().account->role.attr.gold, before + isDone * kGold) << happens;
        if (two) EXPECT_EQ(swords(*two), isDone) << happens;
        else EXPECT_EQ(one.heard<m_exchange_cancel_toc>().size(), 1u) << "he reads that the other one is gone";
    }
}

}  // namespace
