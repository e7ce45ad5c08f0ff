/*
 * Checks links from the address down to what the player gets: a window at its tab, a walk or
 * transfer, a notice. The tests that play set up a TestClient at some level, follow or open a
 * link, and then look at the events, the sent messages or the views. The last one needs no client
 * and reads the rows themselves.
 */
#include <set>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/LinkRows.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/scene/SkillModule.h"
#include "proto/map.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

TEST(Links, EachOpensItsWindowAtItsTab) {
    // Stays in `shown` when no event comes, so a link that opens nothing can be told from one to
    // tab 0.
    constexpr int kNothing = -1;
    struct Case {
        const char *href, *event;
        int index;
    };
    // The cases for number 4 show its rule: value plus one, and 0 without a value. "link|65"
    // starts with no number and "open|" has none behind it, so both must open nothing.
    const Case cases[] = {{"open|4|0", "OPEN_CLOSE_FORGE_VIEW", 1},
                          {"open|4|1", "OPEN_CLOSE_FORGE_VIEW", 2},
                          {"event:open|4", "OPEN_CLOSE_FORGE_VIEW", 0},
                          {"4|3", "OPEN_CLOSE_FORGE_VIEW", 4},
                          {"open|96|1", "OPEN_CLOSE_XINFUTEHUI_VIEW", 4},
                          {"open|288", "OPEN_CLOSE_MAGIC_SEAL_VIEW", 1},
                          {"open|288|3", "OPEN_CLOSE_MAGIC_SEAL_VIEW", 3},
                          {"open|8|3", "OPEN_CLOSE_FAMILY_VIEW", 4},
                          {"link|65", "OPEN_CLOSE_FIND_TREASURE_VIEW", kNothing},
                          {"open|", "OPEN_CLOSE_FORGE_VIEW", kNothing}};
    for (const Case& c : cases) {
        TestClient client{inGame(level(80))};
        int shown = kNothing;
        const Event<OpenClose> event{c.event};
        // `shown` is declared before the scope, so it still exists when the scope of its listeners
        // ends.
        Scope scope;
        if (EventType::OPEN_CLOSE_FAMILY_VIEW.name == c.event)  // whose payload says more
            Dispatcher::addEventListener(scope, EventType::OPEN_CLOSE_FAMILY_VIEW,
                                         [&](const FamilyWindow& how) { shown = how.index; });
        else Dispatcher::addEventListener(scope, event, [&](const OpenClose& how) { shown = how.index; });
        Links::follow(c.href);
        EXPECT_EQ(shown, c.index) << c.href;
    }
}

TEST(Links, TheWayToSomebodyIsSeen) {
    TestClient client{inGame(level(80))};
    // Without an open view the check at the end would prove nothing.
    client.open("MailView");
    Links::open("GO_TO_NPC", {10000231});
    EXPECT_FALSE(PanelManager::hasView());
}

TEST(Links, LettersLeadToPlacesOnFootAndAtOnce) {
    TestClient client{inGame(level(80))};
    const int here = GameGlobal().map.mapId;
    // Three values name the map, two mean the present one. The map 0 marks the cases that must
    // send nothing: an unknown map and an empty list.
    const struct {
        Links::Values to;
        int map, x, y;
    } cases[] = {{{51002, 20, 30}, 51002, 20, 30}, {{12, 16}, here, 12, 16}, {{99999999}, 0, 0, 0}, {{}, 0, 0, 0}};
    for (const auto& c : cases) {
        client.open("MailView");
        Links::open("TRANSFER_TO_POINT", c.to);
        const auto asked = client.allSent<m_map_transfer_tos>();
        // Exactly one request or none; ASSERT ends the test before asked[0] could be read from an
        // empty list.
        ASSERT_EQ(asked.size(), size_t(c.map != 0));
        if (!c.map) continue;
        EXPECT_EQ(std::tuple(asked[0].map_id, int(asked[0].tx), int(asked[0].ty)), std::tuple(c.map, c.x, c.y));
        EXPECT_FALSE(PanelManager::hasView()) << "it would lie over the way";
    }
    Links::open("GO_TO_POINT", {here, 66, 78});
    EXPECT_TRUE(SkillModule::isTravelling());
}

TEST(Links, WhatIsShortIsBoughtFromItsNotice) {
    TestClient client{inGame(level(80))};
    Dispatcher::dispatchEvent(EventType::DO_LINK, "不足。<a href='event:231,0,21000116'>快速购买</a>");
    client.seconds(1);
    EXPECT_NE(client.tree("ShopView"), "");
}

TEST(Links, WhatIsMissingIsOfferedWhereThereIsSome) {
    TestClient client{inGame(level(80))};
    // gold is for sale, silver grows on the money tree; what nobody has built offers nothing
    NotifyOnScreen::add("元宝不足。<u><a href='event:83'>快速充值</a></u>");
    EXPECT_NE(client.tree("notice").find("快速充值"), std::string::npos);
    NotifyOnScreen::add("没有路。<u><a href='event:99999'>前往</a></u>");
    EXPECT_NE(client.tree("notice").find("没有路。"), std::string::npos);
    EXPECT_EQ(client.tree("notice").find("前往"), std::string::npos);
    client.receive(m_common_error_toc{.error_code = 5});
    client.seconds(1);
    EXPECT_NE(client.tree("CaishenView"), "");
    // Cleared, so that the next look finds a window opened by the link and not the one before.
    PanelManager::clearView();
    Links::follow("event:248");
    client.seconds(1);
    EXPECT_NE(client.tree("CaishenView"), "");
}

TEST(Links, TheNumbersOfTheChatAreOthers) {
    TestClient client{inGame(level(59))};
    std::vector<Links::Values> applied;
    Links::provide(Links::Chat, 8, [&](const Links::Values& guild) { applied.push_back(guild); });
    Links::open(Links::Chat, 8, {77});
    EXPECT_EQ(applied, (std::vector<Links::Values>{{77}}));
    EXPECT_FALSE(Links::open(Links::Guide, 999)) << "a milestone in the chat only";
    // Level 59 is one short, so the row answers with its notice.
    Links::open(Links::Chat, 211);
    EXPECT_NE(client.tree("notice").find("60级才可以进行摆摊！"), std::string::npos);
}

TEST(Links, EveryNumberAndNameStandsOnce) {
    std::set<std::string_view> names;
    for (const auto set : {Links::Guide, Links::Chat}) {
        // Numbers are counted per set, since 8 may stand in both; names are looked up in the guide
        // alone.
        std::set<int> ids;
        for (const LinkRow& row : LinkRows::of(set)) {
            EXPECT_TRUE(ids.insert(row.id).second) << row.id;
            if (set == Links::Guide) {
                EXPECT_TRUE(names.insert(row.name).second) << row.name;
            }
        }
    }
    // Changes with each name added to or taken from the guide.
    EXPECT_EQ(names.size(), 123u);
}
