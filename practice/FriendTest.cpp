#include "practice/TestPlay.h"
#include "proto/chat.h"
#include "proto/deal.h"
#include "proto/friend.h"
#include "proto/team.h"

namespace {

TEST(Friends, WhoIsBlockedIsNotHeard) {
    Play play({.others = 0, .ready = {"first:1:80", "second:2:80"}});
    Client one(play, "first"), two(play, "second");
    two.send(m_friend_black_tos{.target_id = one.hero().id});
    two.heard<m_friend_black_toc>();
    one.send(m_chat_in_channel_tos{.channel_sign = "channel_world", .msg = "1"});
    one.send(m_chat_in_pairs_tos{.to_rolename = two.hero().name, .msg = "1"});
    one.send(m_bubble_send_tos{.msg = "1"});
    one.send(m_team_invite_tos{.role_id = two.hero().id});
    one.send(m_exchange_request_tos{.target_roleid = two.hero().id});
    one.send(m_friend_request_tos{.target_id = two.hero().id});
    EXPECT_EQ(two.countHeard({m_chat_in_channel_toc::kKey, m_chat_in_pairs_toc::kKey, m_bubble_msg_toc::kKey,
                              m_team_invite_toc::kKey, m_exchange_request_toc::kKey, m_friend_request_toc::kKey}),
              0u);
}

TEST(Friends, ABlockedWandererFallsSilent) {
    Play play({.others = 1, .ready = {"hero:1:80"}});
    Client hero(play, "hero");
    const auto wanderer = std::ranges::find_if(play.world.players, [](auto& p) { return !p->session; });
    ASSERT_NE(wanderer, play.world.players.end());
    const auto linesOf = [&] {
        hero.heard<m_chat_in_channel_toc>();
        for (int i = 0; i < 10; ++i) play.world.chatter(**wanderer);
        return hero.countHeard({m_chat_in_channel_toc::kKey});
    };
    EXPECT_GT(linesOf(), 0u);
    hero.send(m_friend_black_tos{.target_id = (*wanderer)->id});
    EXPECT_EQ(linesOf(), 0u);
}

}  // namespace
