/*
 * Exercises the soul artifact module through a simulated client that enters the game at level 80.
 * The tests put state straight into the shared model or feed in server answers, then check the
 * model, pure text helpers, the texts in the node tree or the messages sent. Nothing moves by
 * itself: time has to be advanced with seconds or frames before a window or notice can be looked
 * up. Model, role and globals are reached through shared accessors, so a test sets what it depends
 * on first.
 */
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gameconfig/hunqi_up.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/horcrux/HorcruxController.h"
#include "gamecore/modules/horcrux/HorcruxEvents.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/horcrux/TrainingText.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/chat.h"
#include "proto/horcrux.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kForAll = 1420001, kAlsoForAll = 1430001, kWarriors = 1420004, kMages = 1420005, kTaoists = 1420006;

// The type serves as the id as well, so the tests can find an artifact, or recognise it in a
// message, by its type constant. Hole 0 means it lies in the depot.
p_hunqi artifact(int type, int hole = 0, int level = 1, int64_t exp = 0) {
    return {.goods = {.id = type, .typeid_ = type, .num = 1, .loadposition = hole, .reinforce_result = level},
            .exp = exp};
}
std::vector<p_hunqi_hole> open(int holes) {
    std::vector<p_hunqi_hole> all;
    // Positions are listed from 8 down to 1, so the model can't rely on the order of the list. For
    // open(1) the first closed entry is hole 8, yet firstClosedHole has to answer 2.
    for (int i = 8; i >= 1; --i) all.push_back({.position = i, .is_open = i <= holes});
    return all;
}

struct SoulArtifacts : testing::Test {
    TestClient client{inGame(level(80))};
    static HorcruxModel& model() { return HorcruxModel::getInstance(); }
    // Searches the whole tree, so a text counts wherever it is shown.
    bool reads(const std::string& text) { return client.tree().find(text) != std::string::npos; }
    void show(int tab) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HORCRUX_VIEW, OpenClose{.index = tab});
        client.seconds(0.5);
    }
};

// The order isn't simply by number: 1430001 is for all and comes before 1420004. For class 2 the
// mages' 1420005 moves ahead of 1420004, while the other two classes keep their order.
TEST_F(SoulArtifacts, TheOwnClassComesAfterWhatIsForAll) {
    const struct {
        int category;
        std::vector<int> order;
    } cases[] = {{1, {kForAll, kAlsoForAll, kWarriors, kMages, kTaoists}},
                 {2, {kForAll, kAlsoForAll, kMages, kWarriors, kTaoists}},
                 {3, {kForAll, kAlsoForAll, kTaoists, kWarriors, kMages}}};
    for (const auto& c : cases) {
        // Must be set before the depot is filled and the catalogue fetched, because both orders
        // depend on the class.
        DataGlobal().myCategory = c.category;
        // Handed over in an order that matches none of the expected ones.
        model().setDepot(
            {artifact(kTaoists), artifact(kMages), artifact(kAlsoForAll), artifact(kWarriors), artifact(kForAll)});
        std::vector<int> order;
        for (const p_hunqi& a : model().state.depot) order.push_back(a.goods.typeid_);
        EXPECT_EQ(order, c.order) << c.category;
        const auto& catalogue = HorcruxModel::getCatalogue();
        EXPECT_EQ(catalogue.size(), 47u);
        EXPECT_TRUE(std::ranges::is_sorted(catalogue, HorcruxModel::comesBefore)) << c.category;
    }
}

// The dot for wearing needs an artifact in the depot that suits the class and an open hole without
// one. The dot for training needs a worn artifact and a pill: five pills with nothing worn give
// none, one pill with one worn gives it.
TEST_F(SoulArtifacts, DotsTellWhatPaysNow) {
    const struct {
        const char* what;
        HorcruxModel::Artifacts worn, depot;
        int holes, pills;
        bool wear, train;
    } cases[] = {{"nothing yet", {}, {}, 1, 5, false, false},
                 {"one waits for the free hole", {}, {artifact(kForAll)}, 1, 0, true, false},
                 {"all holes are full", {artifact(kForAll, 1)}, {artifact(kAlsoForAll)}, 1, 1, false, true},
                 {"another has opened", {artifact(kForAll, 1)}, {artifact(kAlsoForAll)}, 2, 0, true, false},
                 {"it is for another class", {}, {artifact(kMages)}, 1, 0, false, false},
                 {"nothing left to wear", {artifact(kForAll, 1)}, {}, 2, 0, false, false}};
    for (const auto& c : cases) {
        model().setWorn(c.worn), model().setDepot(c.depot), model().setHoles(open(c.holes), 5);
        if (c.pills)
            BagModel::getInstance().addGoods({.id = 7, .typeid_ = 20000501, .num = c.pills, .bagid = 1, .position = 1},
                                             {.quiet = true});
        EXPECT_EQ(model().isNotice(HorcruxModel::Wear), c.wear) << c.what;
        EXPECT_EQ(model().isNotice(HorcruxModel::Train), c.train) << c.what;
        // Takes away the goods with id 7 again, so that the next row starts without pills.
        if (c.pills) BagModel::getInstance().removeGoods(7);
    }
}

// The gain is the rest of the old level, plus the full steps between, plus what is held now. From
// level 4 with 30 to level 7 with 100 that is need(4) - 30 + need(5) + need(6) + 100, hence the +
// 70. From level 0 no steps are added, and only the 500 now held counts.
TEST_F(SoulArtifacts, TheGainCountsOverAllLevels) {
    const auto need = [](int level) { return HorcruxModel::getStep(kForAll, level)->exp; };
    const struct {
        p_hunqi before;
        int level;
        int64_t exp, gain;
    } cases[] = {{artifact(kForAll, 0, 4, 30), 4, 15030, 15000},
                 {artifact(kForAll, 0, 4, 30), 5, 0, need(4) - 30},
                 {artifact(kForAll, 0, 4, 30), 7, 100, need(4) + need(5) + need(6) + 70},
                 {artifact(kForAll, 0, 0), 3, 500, 500}};
    for (const auto& c : cases) EXPECT_EQ(TrainingText::gained(c.before, c.level, c.exp), c.gain) << c.level;
    // W counts ten thousands: 15000 becomes 1.5W, and 20000 drops the empty decimal, but 10000
    // itself is still written out.
    for (const auto& [exp, text] : {std::pair(10000, "10000"), {15000, "1.5W"}, {20000, "2W"}})
        EXPECT_EQ(TrainingText::amount(exp), text);
    EXPECT_EQ(TrainingText::progress(20, 28'000'000), "20/2800W");
    // A need of 0 is written as it is.
    EXPECT_EQ(TrainingText::progress(35'000, 0), "3.5W/0");
}

/// What each answer changes and what the player reads of it; a refusal says why and changes nothing.
TEST_F(SoulArtifacts, AnswersChangeWhatTheySay) {
    model().setDepot({artifact(kForAll)});
    model().setHoles(open(1), 5);
    // The refusal carries an artifact in hole 1 all the same, so this proves that the error code
    // is heeded before the content.
    client.receive(
        m_hunqi_equip_toc{.err_code = 6, .reason = "没有空余的魂器孔位", .type = 1, .equip = {artifact(kForAll, 1)}});
    EXPECT_TRUE(reads("没有空余的魂器孔位"));
    EXPECT_FALSE(model().isWorn(kForAll));
    client.receive(m_hunqi_equip_toc{.type = 1, .equip = {artifact(kForAll, 1)}});
    EXPECT_TRUE(model().wornIn(1) && model().state.depot.empty());
    // Type 2 takes off. The answer still names hole 1, but the artifact must return to the depot
    // with hole 0, or it would pass for worn.
    client.receive(m_hunqi_equip_toc{.type = 2, .equip = {artifact(kForAll, 1)}});
    ASSERT_EQ(model().state.depot.size(), 1u);
    EXPECT_EQ(model().state.depot[0].goods.loadposition, 0);

    // Time passes between the answers, so that an older notice isn't taken for the new one.
    client.seconds(4);
    // Sends 0 openings left along with an error; the count has to stay at 5.
    client.receive(m_hunqi_hole_info_toc{.err_code = 6, .reason = "转生等级不足", .type = 2, .unlock_times = 0});
    EXPECT_TRUE(reads("转生等级不足"));
    EXPECT_FALSE(reads("很遗憾")) << "nothing was tried";
    EXPECT_EQ(model().state.openings, 5);
    client.seconds(4);
    // No error and no success means that the try was made and failed: it uses up one opening, and
    // the missing hole list must not wipe out the known one.
    client.receive(m_hunqi_hole_info_toc{.type = 2, .unlock_times = 4});
    EXPECT_TRUE(reads("本次开启魂器孔位失败"));
    EXPECT_EQ(model().state.openings, 4);
    EXPECT_EQ(model().firstClosedHole(), 2) << "the holes are still known";
    client.seconds(4);
    client.receive(m_hunqi_hole_info_toc{.is_succ = true, .type = 2, .unlock_times = 3, .hole_info = open(2)});
    EXPECT_TRUE(reads("恭喜您成功开启魂器孔位"));
    EXPECT_TRUE(model().isHoleOpen(2) && !model().isHoleOpen(3));

    client.seconds(4);
    client.receive(m_hunqi_fetch_toc{.goods = {{.id = 8, .typeid_ = kMages}, {.typeid_ = 20000501, .num = 1}}});
    EXPECT_TRUE(reads("恭喜获得【赭鞭】x1") && reads("恭喜获得【魂器培养丹】x1"));
    EXPECT_EQ(model().state.depot.size(), 2u) << "pills lie in the bag";

    client.seconds(4);
    // Going from level 1 with nothing to level 2 with nothing gains the whole first step,
    // 28000000, which reads 2800W.
    client.receive(m_hunqi_refine_toc{.goods_id = kForAll, .cur_level = 2, .cur_exp = 0});
    EXPECT_TRUE(reads("盘古斧】获得2800W培养经验") && reads("至2级"));
    EXPECT_EQ(model().find(kForAll)->goods.reinforce_result, 2);
    EXPECT_EQ(model().find(kMages)->goods.reinforce_result, 0) << "only its own";

    const auto depot = model().state.depot;
    client.receive(m_hunqi_share_list_toc{.list = {artifact(kTaoists).goods}});
    EXPECT_EQ(model().state.depot, depot) << "what another player may get is not his own";
    RoleEntry(DataGlobal().myId + 1);
    EXPECT_EQ(model().getCount(), 0) << "another role has his own";
}

TEST_F(SoulArtifacts, TheWindowOpensWhereItWasAsked) {
    show(HorcruxModel::Train);
    EXPECT_TRUE(Drive::find("HorcruxView/LieHunView")) << "there is nothing to train yet";
    EXPECT_TRUE(reads("请前往猎魂界面获取魂器"));
    client.tap("HorcruxView/装卸");
    EXPECT_TRUE(Drive::find("HorcruxView/LieHunView"));
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HORCRUX_VIEW, kClose);
    model().setDepot({artifact(kForAll)});
    model().setHoles(open(1), 5);
    // Tab 0 leaves the choice to the window, which picks the wear page because an artifact waits
    // for the open hole 1.
    const struct {
        int asked;
        const char* page;
    } cases[] = {{0, "WearHorcruxView"}, {4, "AllHorcruxView"}, {3, "LianHunView"}};
    for (const auto& c : cases) {
        show(c.asked);
        EXPECT_TRUE(Drive::find(std::string("HorcruxView/") + c.page)) << c.asked;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_HORCRUX_VIEW, kClose);
    }
    client.seconds(3);
    // One row fails by level alone, 79 instead of 80, the other by map alone.
    const struct {
        int level, map;
        const char* why;
    } refused[] = {{79, kCity, "人物等级达到80才开放"}, {80, 12002, "跨服英雄会地图中无法使用此功能"}};
    for (const auto& c : refused) {
        myRole().attr.level = c.level, GameGlobal().map.mapId = c.map;
        show(1);
        EXPECT_FALSE(Drive::find("HorcruxView")) << c.level;
        EXPECT_TRUE(reads(c.why));
    }
}

TEST_F(SoulArtifacts, ASearchTakesLettersAsTheyAre) {
    show(HorcruxModel::Collect);
    // Bracket and dot would have a meaning in a pattern; here they must match only themselves, so
    // "." finds nothing rather than everything.
    const struct {
        const char *text, *first;  // what the page then shows; none: it stays
        const char* told;
    } cases[] = {{"对战士增加攻击力", "杜兰德尔", nullptr},
                 {"(", nullptr, "抱歉，魂器找不到!"},
                 {"几率1%", "火尖枪", nullptr},
                 {".", nullptr, "抱歉，魂器找不到!"},
                 {"", "盘古斧", nullptr}};
    // Keeps the last name found: after "(" the page must still show the result of the row before.
    std::string shown;
    for (const auto& c : cases) {
        client.type("HorcruxView/search", c.text);
        client.tap("HorcruxView/搜索");
        client.frames(3);
        if (c.first) shown = c.first;
        EXPECT_TRUE(Drive::find("AllHorcruxView/name")->getText() == shown) << c.text;
        if (c.told) EXPECT_TRUE(reads(c.told)) << c.text;
        client.seconds(3);
    }
}

TEST_F(SoulArtifacts, OneTapPaysOnce) {
    show(HorcruxModel::Hunt);
    // Clears what was sent so far. Each call hands over the messages since the last one, which is
    // why the count is 1 again after the retry.
    client.allSent<m_hunqi_fetch_tos>();
    for (int i = 0; i < 2; ++i) client.tap("HorcruxView/hunt");
    EXPECT_EQ(client.allSent<m_hunqi_fetch_tos>().size(), 1u);
    client.receive(m_hunqi_fetch_toc{.err_code = 4});
    client.tap("HorcruxView/hunt");
    EXPECT_EQ(client.allSent<m_hunqi_fetch_tos>().size(), 1u) << "after a refusal he may try again";
}

TEST_F(SoulArtifacts, AWornOneIsShownToAllByItsHole) {
    HorcruxController::showCard(artifact(kForAll, 3).goods, true);
    client.frames(5);
    client.tap("HunQiGoodsTipView/展 示");
    const auto shown = client.sent<m_goods_show_goods_tos>();
    // A worn artifact is named by bag 888 and its hole, 3, not by its own id.
    EXPECT_EQ(std::tuple(shown.bag_id, shown.goods_id), std::tuple(888, 3));
}

TEST_F(SoulArtifacts, AnElementIsChangedOnceAtATime) {
    constexpr int kMetal = 1;
    // Hides the show of the fixture, since this test opens another window.
    const auto show = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_WUHANGZH_view, kOpen);
        client.seconds(0.5);
    };
    show();
    EXPECT_FALSE(Drive::find("WuHangZHView")) << "nothing is worn";
    model().setHoles(open(3), 5);
    // Hole 3 comes first in the list, so choosing by index instead of by hole would send the wrong
    // id.
    model().setWorn({artifact(kForAll, 3), artifact(kAlsoForAll, 1)});  // in whatever order holes were opened
    myRole().attr.gold = 100;
    show();
    client.tap("WuHangZHView/hole3");
    client.tap("WuHangZHView/advanced");
    EXPECT_EQ(client.sent<m_hunqi_wuxing_tos>().goods_id, kForAll);
    client.receive(m_hunqi_wuxing_toc{.goods_id = kForAll, .wuxing = kMetal});
    // Comes too early on purpose: the choice stays on hole 3 until the eight seconds below have
    // passed.
    client.tap("WuHangZHView/hole1");
    EXPECT_TRUE(reads("魂器:盘古斧")) << "while the light runs, the choice is locked";
    client.seconds(8);
    EXPECT_TRUE(reads("金(最优)"));
    client.tap("WuHangZHView/hole1");
    client.tap("WuHangZHView/advanced");
    EXPECT_EQ(client.sent<m_hunqi_wuxing_tos>().goods_id, kAlsoForAll);
}

}  // namespace
