#include "engine/base/Singleton.h"
#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/events/EventWindow.h"
#include "gamecore/events/PrizeRing.h"
#include "gamecore/events/RewardPage.h"
#include "tests/harness/TestClient.h"

namespace {

/// A server that the test itself is.
struct Harvest : EventModel {
    void ask(int type) override { asked.push_back(type); }
    void claim(int type, int id) override { claims.emplace_back(type, id); }
    std::vector<int> asked;
    std::vector<std::pair<int, int>> claims;
    std::vector<int> today{6, 9};
};
Harvest& event() { return singleton<Harvest>(); }

std::vector<Goal> tiers(int) {
    return {{.id = 1, .text = "一"},
            {.id = 2, .text = "二", .claim = 20},
            {.id = 3, .text = "三"},
            {.id = 4, .text = "四"}};
}
std::vector<EventTab> tabs() {
    std::vector<EventTab> all;
    for (const int type : event().today)
        all.push_back(
            {.type = type, .title = std::to_string(type), .page = rewardPage({.goals = tiers}), .also = {type * 10}});
    return all;
}
struct HarvestView : EventWindow {
    HarvestView() : EventWindow({.title = "丰收节", .event = event(), .tabs = tabs}) {}
};

std::string orderOf(const std::vector<Goal>& goals) {
    std::string order;
    for (const Goal& goal : goals) order += std::to_string(goal.id) + "ART-"[goal.state] + ' ';
    return order;
}

}  // namespace

TEST(Goals, MeetTheirAnswerByIdWhateverItsOrderOrHoles) {
    const auto answer = [](std::vector<std::pair<int, Goal::State>> states) {
        std::vector<Goal> goals;
        for (const auto& [id, state] : states) goals.push_back({.id = id, .state = state});
        return goals;
    };
    const struct {
        std::vector<Goal> answer;
        const char* order;
    } cases[] = {
        {{}, "1A 2A 3A 4A "},
        {answer({{1, Goal::Taken}, {2, Goal::Ready}, {3, Goal::Ahead}, {4, Goal::Ready}}), "2R 4R 3A 1T "},
        {answer({{4, Goal::Ready}, {1, Goal::Gone}}), "4R 2A 3A 1- "},
        {answer({{1, Goal::Gone}, {2, Goal::Taken}}), "3A 4A 2T 1- "},
        {answer({{77, Goal::Ready}, {3, Goal::Taken}}), "1A 2A 4A 3T "},
    };
    for (const auto& c : cases) EXPECT_EQ(orderOf(Goals::sorted(Goals::joined(tiers(0), c.answer))), c.order);
}

TEST(EventWindow, DatesThatComeLaterHaveTheirPlace) {
    TestClient client{inGame()};
    PanelManager::push(make<HarvestView>());
    const int64_t now = GameGlobal().serverTime;
    event().told(6, {.end = now + 500});
    client.frames(2);
    const Node *dates = Drive::find("HarvestView/dates"), *left = Drive::find("HarvestView/left");
    ASSERT_TRUE(dates && left);
    EXPECT_EQ(left->getPosition(), dates->getPosition()) << "alone it stands first";
    event().told(6, {.start = now - 500, .end = now + 500});
    client.frames(2);
    EXPECT_GT(left->getBoxInParent().x, dates->getBoxInParent().right());
}

TEST(EventWindow, ClaimsWhatIsOnShowAndFollowsTheServer) {
    TestClient client{inGame()};
    event().start("");
    event().told(9, {.goals = {{.id = 2, .state = Goal::Ready}}});
    auto* window = PanelManager::push(make<HarvestView>());
    client.frames(2);
    EXPECT_EQ(window->getType(), 6) << "a dot tells where something waits";
    window->showIndex(9);
    client.frames(2);
    client.tap("HarvestView/goal2/claim");
    EXPECT_EQ(event().claims, (std::vector<std::pair<int, int>>{{9, 20}}));
    event().told(9, {.goals = {{.id = 2, .state = Goal::Taken}}});
    client.frames(2);
    EXPECT_NE(client.tree("HarvestView").find("已领取"), std::string::npos);
    EXPECT_FALSE(event().hasReady());

    for (const auto& [index, type] : {std::pair{60, 6}, {-2, 9}, {-1, 6}, {-3, 6}}) {  // 60 shares a tab; places; none
        window->showIndex(index);
        client.frames(2);
        EXPECT_EQ(window->getType(), type) << index;
    }

    event().asked.clear();
    event().today = {9};
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    client.frames(2);
    EXPECT_EQ(window->getType(), 9) << "the other one is over";
    EXPECT_EQ(event().asked.back(), 9);
    event().today = {};
    event().tabsMayChange();
    client.frames(2);
    EXPECT_NE(client.tree("HarvestView").find("活动已结束"), std::string::npos);
}

TEST(EventModel, CallsNobodyToWhatIsOver) {
    TestClient client{inGame()};
    event().told(9, {.goals = {{.id = 2, .state = Goal::Ready}}});
    event().setReady(6, true);
    event().told(9, {});
    event().told(6, {});
    EXPECT_FALSE(event().isReady(9));
    EXPECT_TRUE(event().isReady(6)) << "a dot with a reason of its own";
}

TEST(EventModel, ForgetsTheRoleThatLeft) {
    TestClient client{inGame()};
    event().start("");
    event().setReady({6});
    event().told(9, {.goals = {{.id = 1, .state = Goal::Ready}}});
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_TRUE(event().isReady(9)) << "the line broke for a moment";
    DataGlobal().myId += 1;
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_FALSE(event().hasReady() || event().get(9).isKnown);
}

TEST(PrizeRing, CollectsOnceWhateverHappens) {
    enum Happens { Nothing, OtherNews, PageGoes };
    const struct {
        int prize;
        Happens what;
        std::vector<int> collected, seen;
    } cases[] = {{9, Nothing, {9}, {9}}, {1, Nothing, {1}, {1}},    {12, OtherNews, {12}, {12}},
                 {5, PageGoes, {5}, {}}, {40, Nothing, {40}, {40}}, {0, Nothing, {}, {}}};
    TestClient client{inGame()};
    for (const auto& c : cases) {
        std::vector<int> collected, seen;
        auto* window = PanelManager::push(make<BasePanel>());
        auto* ring =
            window->addChild(make<PrizeRing>(PrizeRing::Options{.cell = [](int) { return make<Node>(); },
                                                                .collect = [&](int won) { collected.push_back(won); },
                                                                .stopped = [&](int won) { seen.push_back(won); }}));
        ring->spin(c.prize);
        client.seconds(1);
        if (c.what == OtherNews) EXPECT_FALSE(ring->spin(3)) << "it runs";
        if (c.what == PageGoes) PanelManager::popView(window);
        client.seconds(8);
        EXPECT_EQ(collected, c.collected) << c.prize;
        EXPECT_EQ(seen, c.seen) << c.prize;
        if (c.what != PageGoes) PanelManager::popView(window);
    }
}
