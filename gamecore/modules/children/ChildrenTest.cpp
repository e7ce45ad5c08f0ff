/*
 * Plays the server's part against a test client: messages are fed in with receive, windows are
 * tapped or opened by events, and the tests then look at the models, the open views and the
 * requests sent. Each test builds its own TestClient before it touches a model, and the table of
 * books builds one per case. The helpers child and fillBag supply the starting data. Several tests
 * send a refusal first and the same kind of message without an error afterwards, to show that just
 * the second has an effect.
 */
#include "engine/drive/Drive.h"
#include "engine/node/EditBox.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/children/ChildGear.h"
#include "gamecore/modules/children/ChildTalent.h"
#include "gamecore/modules/children/ChildrenEvents.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "proto/children.h"
#include "tests/harness/TestClient.h"

namespace {

bool isOpen(const char* view) { return Drive::find(view) != nullptr; }
ChildrenModel& model() { return ChildrenModel::getInstance(); }

// The first hole already holds skill 21001 at level 1, even when no argument is given. Tests that
// teach hole 1 therefore start from a known skill, while the higher holes start empty.
p_child child(int64_t id, int level = 1, int holes = 1, int rank = 1) {
    p_child c{.children_id = id,
              .children_name = "阿蛮",
              .children_sex = 1,
              .children_level = level,
              .children_quality = rank,
              .children_talent = 1001,
              .skill_hole_num = holes};
    c.children_skill = {{.skill_hole_id = 1, .skill_type = 1, .skill_id = 21001, .cur_level = 1}};
    return c;
}
// Goods get the ids 101, 102 and so on in the order of the types, at places 1, 2 and so on. Tests
// that name a piece by id rely on this.
void fillBag(std::initializer_list<int> types, bool bound = true) {
    BagModel::getInstance().setBagGrid({{.bag_id = 1, .grid_number = 60}});
    int place = 0;
    for (const int type : types) {
        // Raised before use, so that places start at 1 and the first id is 101.
        ++place;
        BagModel::getInstance().addGoods(
            {.id = 100 + place, .typeid_ = type, .num = 1, .bind = bound, .bagid = 1, .position = place},
            {.quiet = true});
    }
}

TEST(Children, WhatCannotBeANameIsNotSentEvenWhileHeTypes) {
    TestClient client{inGame(level(80))};
    client.receive(m_children_info_toc{.children_list = {child(7)}});
    ChildWindow window;
    window.children_id = 7;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_CHANGE_NAME_VIEW, window);
    client.receive(m_children_rename_open_toc{.type = "gold_unbind", .val = 100});
    // Types a name, confirms it and returns the number of rename requests, so a refused name shows
    // as a count that stays at 0.
    const auto rename = [&](const char* name) {
        dynamic_cast<EditBox*>(Drive::find("ChildrenChangeNameView/name"))->setString(name);
        client.seconds(1.1);
        client.tap("ChildrenChangeNameView/确 定");
        return client.allSent<m_children_rename_tos>().size();
    };
    EXPECT_EQ(rename("<b>"), 0u);
    // Six characters are refused without any markup in them, so this case is about length.
    EXPECT_EQ(rename("一二三四五六"), 0u);
    // Two characters with a space on either side still lead to a request.
    EXPECT_EQ(rename(" 小石 "), 1u);
}

TEST(Children, OneStoreHoldsThemWhoeverTells) {
    TestClient client{inGame(level(80))};
    // An update for a child that isn't in the list must not add it; the full list has to come
    // first.
    client.receive(m_children_add_exp_toc{.children = child(7), .add_exp = 5});
    EXPECT_TRUE(model().childrenList.empty()) << "nobody knows such a child";
    client.receive(m_children_info_toc{.children_list = {child(7), child(3)}});
    // The message has 7 before 3, so the model must have sorted by id.
    EXPECT_EQ(model().childrenList.front().children_id, 3) << "the eldest first";
    EXPECT_EQ(DataGlobal().childrenNum, 2);
    client.receive(m_children_up_level_toc{.children = child(7, 2)});
    EXPECT_EQ(model().getChildrenDataByID(7)->children_level, 2);
    // The refusal carries level 9, which must be ignored: level 2 from the message before it has
    // to remain.
    client.receive(m_children_up_level_toc{.err_code = 6, .children = child(7, 9)});
    EXPECT_EQ(model().getChildrenDataByID(7)->children_level, 2) << "refused";
    client.receive(m_children_battle_toc{.cur_battle_id = 7});
    EXPECT_FALSE(model().checkChildrenCanDiscard(7)) << "fights";
    client.receive(m_children_rest_toc{});
    EXPECT_TRUE(model().checkChildrenCanDiscard(7));
    p_child dressed = child(7);
    dressed.children_equips = {{.id = 1, .typeid_ = 20051203, .loadposition = 902}};
    client.receive(m_children_equip_load_toc{.new_children = dressed});
    EXPECT_FALSE(model().checkChildrenCanDiscard(7)) << "wears something";
    // The piece worn also decides the look: its type id comes back as the clothes.
    EXPECT_EQ(model().getChildrenSkin(7).clothes, 20051203);
    // The same piece with another role's id no longer stands in the way of discarding the child.
    dressed.children_equips[0].roleid = DataGlobal().myId + 1;
    client.receive(m_children_equip_load_toc{.new_children = dressed});
    EXPECT_TRUE(model().checkChildrenCanDiscard(7)) << "it's the other parent's, who may be gone for good";
    // Child 3 wears nothing, so its clothes are the default ones.
    EXPECT_EQ(model().getChildrenSkin(3).clothes, 20051100);
    // No child has the id 0, and an unknown child can't be discarded.
    EXPECT_FALSE(model().checkChildrenCanDiscard(0));
}

TEST(Children, ABirthThatIsRefusedChangesNothing) {
    TestClient client{inGame(level(80))};
    client.receive(m_children_info_toc{});
    client.receive(m_children_open_birth_toc{.refresh_list = {{.id = 1, .quality = 2, .talent = 1160}}});
    client.open("ChildrenBornView");
    client.receive(m_children_refresh_toc{.err_code = 6});
    // The refused refresh brings an empty list, and the one offer from before must outlive it.
    EXPECT_EQ(model().bornList.size(), 1u);
    client.receive(m_children_birth_toc{.err_code = 6});
    EXPECT_TRUE(isOpen("ChildrenBornView"));
    // With the error code left at its default the birth counts as done, and the window closes.
    client.receive(m_children_birth_toc{});
    EXPECT_FALSE(isOpen("ChildrenBornView"));
}

TEST(Children, AHoleShowsWhatWasLearnedLast) {
    TestClient client{inGame(level(80))};
    client.receive(m_children_info_toc{.children_list = {child(1, 60, 4)}});
    // Reports a skill learned by child 1; family goes into skill_type, which decides whether two
    // skills exclude each other.
    const auto learns = [&](int hole, int family, int skill) {
        client.receive(m_children_skill_learn_toc{
            .is_succ = true,
            .children_id = 1,
            .update_skill = {.skill_hole_id = hole, .skill_type = family, .skill_id = skill, .cur_level = 1}});
    };
    // Returns the skill id in a hole, or 0 when it is empty. Child 1 must be in the model, as the
    // pointer is dereferenced unchecked.
    const auto in = [](int hole) {
        const auto* known = ChildrenModel::getSkillInfoByHole(*model().getChildrenDataByID(1), hole);
        return known ? known->skill_id : 0;
    };
    learns(2, 2, 22001);
    learns(2, 3, 23001);
    EXPECT_EQ(in(2), 23001) << "of another family";
    // Hole 2 holds 23001 of family 3. Learning 23002 of the same family in hole 3 must empty hole
    // 2, not leave both.
    learns(3, 3, 23002);
    EXPECT_EQ(in(2), 0) << "nobody knows two of one";
    EXPECT_EQ(in(3), 23002);
    client.receive(m_children_skill_del_toc{.error_code = 6, .children_id = 1, .del_skill = {.skill_hole_id = 3}});
    EXPECT_EQ(in(3), 23002);
    // The hole number is enough to remove a skill; the message names no skill id.
    client.receive(m_children_skill_del_toc{.children_id = 1, .del_skill = {.skill_hole_id = 3}});
    EXPECT_EQ(in(3), 0);
    client.receive(m_children_skill_num_add_toc{.err_code = 6, .children_id = 1, .skill_hole_num = 9});
    // The refused message says 9 holes, and the 4 from the start must stay.
    EXPECT_EQ(model().getChildrenDataByID(1)->skill_hole_num, 4);
}

TEST(Children, BooksAreTaughtWhereTheyFit) {
    // When sends and asks are both false, the tap must end without a request or an alert. An alert
    // by itself sends nothing, so the two are never both true here.
    const struct {
        const char* what;
        int holes, rank, hole, book;
        bool sends, asks;
    } cases[] = {{"no hole is chosen", 2, 1, 0, 2990201, false, false},
                 {"the first hole of whoever has one", 1, 1, 1, 2990102, false, false},
                 {"a first book", 2, 1, 2, 2990201, true, false},
                 {"two levels higher: one in ten succeeds", 2, 1, 2, 2990203, false, true},
                 {"too high for this talent", 2, 1, 2, 2990204, false, false},
                 {"known already", 2, 1, 1, 2990101, false, false},
                 {"the next one", 2, 1, 1, 2990102, true, false}};
    for (const auto& c : cases) {
        TestClient client{inGame(level(80))};
        client.receive(m_children_info_toc{.children_list = {child(1, 20, c.holes, c.rank)}});
        fillBag({c.book});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHILDREN_MAIN_VIEW, ItemWindow{{.index = 3}});
        client.receive(m_children_info_toc{.children_list = {child(1, 20, c.holes, c.rank)}});
        client.seconds(0.1);
        // Hole 0 stands for no tap, which leaves the page without a chosen hole.
        if (c.hole) client.tap("ChildrenSkillView/hole" + std::to_string(c.hole));
        // The bag holds the one book of this case, so the first item found is the right one.
        client.tap("ChildrenSkillView/grid/GoodsItem");
        client.tap("ChildrenSkillView/learn");
        // The flag becomes the expected count: true is 1 request, false is 0.
        EXPECT_EQ(client.allSent<m_children_skill_learn_tos>().size(), size_t(c.sends)) << c.what;
        EXPECT_EQ(isOpen("AlertView"), c.asks) << c.what;
    }
}

// A rank's bar is full at its upper bound, and the next one starts from 0: 1150 and 1151 give the
// same bars. Below the first rank, at 1000, there are no bars at all rather than six empty ones.
TEST(Children, TalentFillsRankByRank) {
    const struct {
        int talent;
        std::vector<float> bars;
    } cases[] = {{1001, {0, 0, 0, 0, 0, 0}},
                 {1150, {100, 0, 0, 0, 0, 0}},
                 {1151, {100, 0, 0, 0, 0, 0}},
                 {2500, {100, 100, 100, 100, 100, 100}},
                 {1000, {}}};
    for (const auto& c : cases) EXPECT_EQ(ChildTalent::getWuxingProgress(c.talent), c.bars) << c.talent;
    // 1075 is 74 points above 1001, and the first rank spans 149 points up to 1150: 74 / 149 gives
    // 49.66 percent.
    EXPECT_NEAR(ChildTalent::getWuxingProgress(1075)[0], 49.66f, 0.01f);
    EXPECT_EQ(ChildTalent::getZizhiDataByWuxing(1000), nullptr);
}

TEST(Children, ToysGrowAndAreTakenToPieces) {
    TestClient client{inGame(level(80))};
    // The last type is no gear for children and must be missing from the list below.
    fillBag({20051101, 20051601, 20051105, 20000603});
    std::vector<int> order;
    for (const GoodsModel* piece : ChildGear::getChildrenEquipListInBag()) order.push_back(piece->p_goods.typeid_);
    EXPECT_EQ(order, (std::vector{20051105, 20051601, 20051101})) << "the best first, shoes before swords";
    using enum ChildGear::State;
    const struct {
        int type, level;
        ChildGear::State state;
        int64_t need;
    } cases[] = {{20051101, 0, Growing, 480}, {20051101, 3, Full, 10}, {20051105, 8, Final, 0}};
    for (const auto& c : cases) {
        // The piece is built on the spot and isn't in the bag, so look has to judge it from its
        // own data.
        GoodsModel piece(p_goods{.typeid_ = c.type, .children_fengling = p_level_value{.level = c.level}});
        const auto seen = ChildGear::look(piece);
        EXPECT_EQ(seen.state, c.state) << c.type << " " << c.level;
        EXPECT_EQ(seen.need, c.need);
    }
    const GoodsModel sword(p_goods{.typeid_ = 20051101, .children_fengling = p_level_value{2, 960}});
    EXPECT_EQ(ChildGear::getYield(sword), 1440);
}

TEST(Children, TheEnergyOfAToyIsSeenBesideWhatItsStepTakes) {
    TestClient client{inGame(level(80))};
    fillBag({20051101});
    client.play("open OPEN_CLOSE_CHILDREN_EQUIP_UPGRADE_VIEW");
    constexpr int kWeapons = 1;
    // The step takes 480 in both rounds, and the amount owned follows the slash. It is shown uncut
    // when it is less than needed (300) and when it is more (500).
    for (const auto& [owned, shown] : {std::pair(300, "480/300"), {500, "480/500"}}) {
        client.receive(m_children_equip_exp_info_toc{.exp_list = {{kWeapons, owned}}});
        client.seconds(0.2);
        EXPECT_NE(client.tree("ChildrenEquipUpgradeView").find(shown), std::string::npos) << shown;
    }
}

TEST(Children, AToyIsPutOnWhereAChildIsShown) {
    TestClient client{inGame(level(80))};
    client.receive(m_children_info_toc{});
    fillBag({20051101});
    // 101 is the id that fillBag gives to the first piece.
    const auto wear = [] { Dispatcher::dispatchEvent(EventType::CHILDREN_EQUIP_LOAD, int64_t(101)); };
    wear();
    EXPECT_FALSE(isOpen("ChildrenMainView")) << "there is nobody to wear it";
    client.receive(m_children_info_toc{.children_list = {child(1)}});
    // With a child present the first event just opens the view, so that the player sees who will
    // wear the piece; no request may go out yet.
    wear();
    EXPECT_TRUE(isOpen("ChildrenEquipView"));
    EXPECT_TRUE(client.allSent<m_children_equip_load_tos>().empty());
    // The same event with the view already open is what sends the request.
    wear();
    EXPECT_EQ(client.sent<m_children_equip_load_tos>().equip_id, 101);
    client.receive(
        m_children_equip_load_toc{.unload_equip = {.id = 101, .num = 0, .bagid = 1}, .new_children = child(1)});
    EXPECT_EQ(BagModel::getInstance().getBagGoodsById(101), nullptr);
}

}  // namespace
