/*
 * Checks the wardrobe by feeding a test client the server's messages and the player's taps, then
 * reading the model, the requests sent or the hero on stage. told packs the model into one string,
 * so that a whole state is compared at once. The model is a singleton that outlives a test, so
 * several tests start from a full info message, and the listing one takes back what it added. What
 * fits together is tried on FashionTrial alone, without a window.
 */
#include "engine/drive/Drive.h"
#include "gamecore/common/HeroStage.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/wardrobe/FashionTrial.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/modules/wardrobe/WardrobePreviewView.h"
#include "proto/clothespress.h"
#include "proto/goods.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kRobe = 5020001, kCoat = 5020005, kSword = 5010001, kUnlisted = 5030004, kRobeStone = 2472001;

/// "5020001x2! Lv3": what he has, what he wears, how far the wardrobe is, what he hides.
std::string told() {
    const auto& model = WardrobeModel::getInstance();
    std::string text;
    for (const auto& [type, times] : model.clothes)
        text += std::to_string(type) + "x" + std::to_string(times) + (model.isWorn(type) ? "! " : " ");
    text += "Lv" + std::to_string(model.growth.level);
    for (const int place : model.hidden) text += " -" + std::to_string(place);
    return text;
}

TEST(Wardrobe, FollowsWhatTheServerTells) {
    TestClient client{inGame(level(80))};
    auto& model = WardrobeModel::getInstance();
    const auto slot = [&](int kind) { return model.getSlot(kind).p_goods.typeid_; };
    // Kind 502 comes twice in cfg and told shows it once: hidden must keep a kind a single time.
    client.receive(m_clothespress_info_toc{
        .lv = 3,
        .loaded_list = {kRobe},
        .clothes = {{.type_id = kRobe, .fashion_level = 2}, {.type_id = kCoat, .fashion_level = 1}},
        .cfg = {502, 502}});
    EXPECT_EQ(told(), "5020001x2! 5020005x1 Lv3 -502");
    client.receive(m_clothespress_skin_toc{.succ = true, .type_id = kCoat, .loaded = 1});
    EXPECT_EQ(told(), "5020001x2 5020005x1! Lv3 -502") << "one of a kind";
    // The message calls the sword worn, but it is not among his garments, so the slot must stay
    // empty.
    client.receive(m_clothespress_skin_toc{.succ = true, .type_id = kSword, .loaded = 1});
    EXPECT_EQ(slot(501), 0) << "he has none";
    client.receive(m_clothespress_cfg_toc{.succ = true, .type = 502, .flag = 1});
    EXPECT_EQ(told(), "5020001x2 5020005x1! Lv3");
    // Gain, loss and level come in one message. The robe is no longer worn, so losing it must
    // leave the coat in the slot; the next message takes the coat itself and empties it.
    client.receive(m_clothespress_update_toc{
        .lv = 4, .list = {{.type_id = kSword, .fashion_level = 1}}, .del_list = {{.type_id = kRobe}}});
    EXPECT_EQ(told(), "5010001x1 5020005x1! Lv4");
    EXPECT_EQ(slot(502), kCoat) << "another one went";
    client.receive(m_clothespress_update_toc{.lv = 4, .del_list = {{.type_id = kCoat}}});
    EXPECT_EQ(slot(502), 0);
    // A full message replaces everything, so an empty one must leave no garment, hidden kind or
    // level behind.
    client.receive(m_clothespress_info_toc{});
    EXPECT_EQ(told(), "Lv0") << "of another role";
}

TEST(Wardrobe, OpensForWhatHeHasNotWornYet) {
    constexpr int kPresented = 5020006;  // by a show of its own
    TestClient client{inGame(level(80))};
    client.receive(m_clothespress_info_toc{});
    // The state is read before clearView, and the window has to go, or the next call would find it
    // still open. The calls build on each other: the third knows the coat from the second.
    const auto opens = [&](std::vector<p_clothes> gained) {
        client.receive(m_clothespress_update_toc{.list = std::move(gained)});
        client.seconds(6);
        const bool isOpen = PanelManager::getViewByViewName("WardrobeView");
        PanelManager::clearView();
        return isOpen;
    };
    EXPECT_FALSE(opens({{.type_id = kPresented, .fashion_level = 1}}));
    EXPECT_TRUE(opens({{.type_id = kCoat, .fashion_level = 1}}));
    EXPECT_FALSE(opens({{.type_id = kCoat, .fashion_level = 2}})) << "he has had it before";
}

TEST(Wardrobe, ARefusedTickGoesBack) {
    TestClient client{inGame(level(80))};
    client.open("SelectHiddenView");
    client.play("tap SelectHiddenView/hide193");
    EXPECT_EQ(client.sent<m_clothespress_cfg_tos>().type, 193);
    int asked = 0;
    Scope watching;
    // Listening starts after the tap, so just the answer is counted. Nothing was granted, yet the
    // listeners of hidden must be told, or the tick would stay as the player left it. watching is
    // declared after asked and therefore ends before the counter its listener refers to.
    WardrobeModel::getInstance().registerModelChanged(watching, &WardrobeModel::hidden, [&] { ++asked; });
    client.receive(m_clothespress_cfg_toc{.reason = "不能隐藏", .type = 193});
    EXPECT_EQ(asked, 1) << "the list shows again what holds";
}

TEST(Wardrobe, ListsWhatIsAskedForThenWhatHeHas) {
    auto& model = WardrobeModel::getInstance();
    model.change({{.type_id = kCoat, .fashion_level = 1}, {.type_id = 5020010, .fashion_level = 3}}, {});
    // 5020099 is not owned and still comes first, being asked for. Then come the owned ones,
    // 5020010 with three before the coat with one, and after them the robe, which was not added
    // here.
    const auto list = model.getOneKindFashion(502, 5020099);
    ASSERT_GE(list.size(), 4u);
    EXPECT_EQ(std::vector(list.begin(), list.begin() + 4), (std::vector{5020099, 5020010, kCoat, kRobe}));
    EXPECT_FALSE(std::ranges::count(model.getOneKindFashion(503), kUnlisted));
    // No client starts this test afresh, so the two garments are taken out again for the tests
    // that follow.
    model.change({}, {{.type_id = kCoat}, {.type_id = 5020010}});
}

TEST(Wardrobe, WhatIsTriedOnFitsTogether) {
    constexpr int kDeer = 5040002, kWingedLoong = 5040100, kOneWithRider = 9900001, kWings = 5050001, kTrail = 5030001;
    struct Case {
        const char* what;
        std::vector<std::pair<int, int>> chosen;  // kind and garment
        int mount;
    };
    const Case cases[] = {
        {"on foot, whatever he rides", {{502, kRobe}}, 0},
        {"wings are seen in the saddle", {{504, kDeer}, {505, kWings}}, kDeer},
        {"a weapon is not", {{504, kDeer}, {501, kSword}}, 0},
        {"nor are clothes", {{504, kDeer}, {502, kRobe}}, 0},
        {"who is one with his mount shows no wings", {{504, kOneWithRider}, {505, kWings}}, 0},
        {"wings of its own are enough", {{504, kWingedLoong}, {505, kWings}}, 0},
        {"but leaves a trail", {{504, kOneWithRider}, {503, kTrail}}, kOneWithRider},
        {"the mount came last", {{501, kSword}, {504, kOneWithRider}}, kOneWithRider},
    };
    for (const Case& c : cases) {
        // Choices add up inside a trial and a later one can undo an earlier one, so each case gets
        // its own. The deer and then the sword end on foot with 0, while the sword and then a
        // mount end on the mount. His own mount, 1240001, is expected in no case.
        FashionTrial trial(1);
        for (const auto& [kind, type] : c.chosen) trial.choose(kind, type);
        EXPECT_EQ(trial.on({.weapon = 1011001, .mounts = 1240001}).mounts, c.mount) << c.what;
    }
    // The wings here are his own and not chosen. The deer keeps them and the winged loong drops
    // them to 0, whereas wings chosen after that mount took the mount away above.
    for (const auto& [mount, wings] : {std::pair{kDeer, kWings}, {kWingedLoong, 0}}) {
        FashionTrial trial(1);
        trial.choose(504, mount);
        EXPECT_EQ(trial.on({.fashion_wing = kWings}).fashion_wing, wings) << "his own, on " << mount;
    }
}

TEST(Wardrobe, HeTurnsBackFromTheTrailInAnotherTab) {
    TestClient client{inGame(level(80))};
    client.play("open OPEN_CLOSE_WARDROBE_PREVIEW_VIEW");
    const auto* stage = dynamic_cast<HeroStage*>(Drive::find("WardrobePreviewView/stage"));
    ASSERT_TRUE(stage);
    // Read before the trail is chosen, as the doll must come back to exactly this place.
    const float middle = stage->getDoll()->getPosition().x;
    PanelManager::getView<WardrobePreviewView>()->choose(4, 1);
    EXPECT_LT(stage->getDoll()->getPosition().x, middle);
    client.tap("WardrobePreviewView/时装");
    EXPECT_EQ(stage->getDoll()->getPosition().x, middle);
}

TEST(Wardrobe, AShortMountIsLargerThanALongOne) {
    TestClient client{inGame(level(80))};
    client.play("open OPEN_CLOSE_WARDROBE_PREVIEW_VIEW");
    auto* stage = dynamic_cast<HeroStage*>(Drive::find("WardrobePreviewView/stage"));
    ASSERT_TRUE(stage);
    // Taken before sizeOn shows a mount, because that changes the scale.
    const float onFoot = stage->getDoll()->getScaleX();
    const auto sizeOn = [&](int mount) {
        stage->show(1, {.mounts = mount});
        return stage->getDoll()->getScaleX();
    };
    constexpr int kWolf = 5040003, kLoong = 5040005;
    EXPECT_GT(sizeOn(kWolf), sizeOn(kLoong));
    EXPECT_LT(sizeOn(kWolf), onFoot) << "its head needs room as well";
}

TEST(Wardrobe, OneStackFillsSeveralSlots) {
    TestClient client{inGame(level(80))};
    client.receive(m_clothespress_info_toc{
        .clothes = {{.type_id = kRobe, .fashion_level = 3}, {.type_id = kCoat, .fashion_level = 2}}});
    BagModel::getInstance().setBagGrid({{.bag_id = 1, .grid_number = 30}});
    BagModel::getInstance().addGoods({.id = 7, .typeid_ = kRobeStone, .num = 4, .bagid = 1, .position = 1},
                                     {.quiet = true});
    BagModel::getInstance().addGoods({.id = 9, .typeid_ = kRobeStone, .num = 1, .bagid = 1, .position = 3},
                                     {.quiet = true});
    // These nine stones must stay out although they lie between the other two stacks: the coat has
    // two of the three it needs.
    BagModel::getInstance().addGoods({.id = 8, .typeid_ = 2472005, .num = 9, .bagid = 1, .position = 2},
                                     {.quiet = true});
    client.play("open OPEN_CLOSE_WARDROBESPLIT_VIEW");
    client.tap("WardrobeSplitView/split");
    EXPECT_TRUE(client.allSent<m_clothespress_fashion_decompose_tos>().empty()) << "nothing lies there";
    client.seconds(1.1);
    client.tap("WardrobeSplitView/putAll");
    // Waits out the button's second of rest first, or the tap would not count.
    const auto split = [&] {
        client.seconds(1.1);
        client.tap("WardrobeSplitView/split");
        return client.sent<m_clothespress_fashion_decompose_tos>().goods_id_list;
    };
    EXPECT_EQ(split(), (std::vector<int64_t>{7, 7, 7, 7, 9})) << "the coat is not complete";
    client.receive(m_common_error_toc{.error_code = 6, .error_str = "背包已满"});  // the answer to the first try
    // The error left all five stones placed; this takes the first out, so 7, 7, 7 and 9 remain.
    client.tap("WardrobeSplitView/item1");                                         // it goes back
    client.receive(
        m_goods_update_toc{.goods = {{.id = 7, .typeid_ = kRobeStone, .num = 2, .bagid = 1, .position = 1}}});
    // A change of the bag only asks for a refresh, which runs later. Stack 7 then has 2 stones for
    // three slots, so one of them is emptied.
    client.frames();
    EXPECT_EQ(split(), (std::vector<int64_t>{7, 7, 9})) << "two went elsewhere";
}

}  // namespace
