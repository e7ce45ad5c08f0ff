/*
 * Plays the server and the player against the role code and checks what comes of it. Messages go
 * in through the test client and wishes through the Dispatcher; the results are read from the
 * role, from the requests sent, from the open window or from the text that the listeners of the
 * fixture gather. The tests cover changed attributes, levels, advancing systems, mounts, equipment
 * and the tabs of the role window. The ids and numbers of one step often carry over to the next,
 * so the order of lines within a test matters.
 */
#include "engine/drive/Drive.h"
#include "gameconfig/levelVO.h"
#include "gameconfig/mount2.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/HiddenEquips.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RolePanel.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/mount.h"
#include "proto/role.h"
#include "proto/unlock.h"
#include "tests/harness/TestClient.h"

namespace {

using Tag = AdvanceSystems::SkillTag;

// Each test gets a player with id 5, the one change() speaks to unless told otherwise. The
// listeners write what they hear as lines of text, so one comparison checks which events came,
// with what values and in what order.
struct Role : testing::Test {
    Role() {
        myRole().base.role_id = 5;
        for (const auto& event : {EventType::ROLE_MP_HP_CHANGED, EventType::ROLE_SUB_HP_CHANGED,
                                  EventType::ROLE_GOLD_CHANGED, EventType::ROLE_SOUL_CHANGED})
            Dispatcher::addEventListener(event, [this, name = event.name](const RoleChange& c) {
                // Gold going from 10 to 30 gives the line "ROLE_GOLD_CHANGED gold 10>30".
                heard += std::string(name) + " " + std::string(c.fieldName) + " " + std::to_string(c.oldValue) + ">" +
                         std::to_string(c.newValue) + "\n";
            });
        Dispatcher::addEventListener(EventType::ROLE_EXP_CHANGED, [this](const ExpChange& c) {
            heard += "exp " + std::to_string(c.changeExpValue) + " levels " + std::to_string(c.lvGap) + "\n";
        });
        Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [this](const LevelChange& c) {
            heard += "level " + std::to_string(c.oldValue) + ">" + std::to_string(c.newValue) + "\n";
        });
    }
    std::string change(std::vector<p_attr_change> changes, int64_t role = 5) {
        // Cleared first, so the text returned holds just what this one message caused.
        heard.clear();
        client.receive(m_role2_attr_change_toc{.roleid = role, .changes = std::move(changes)});
        return heard;
    }
    std::string heard;
    TestClient client;
};

TEST_F(Role, EveryCodeFindsItsField) {
    // All five parts of the role are encoded into one string, so a write to any field in them
    // shows as a difference, without the test knowing which field belongs to which code.
    const auto record = [] {
        const RoleModel& r = myRole();
        return encodeBody(p_role_details{.base = r.base, .attr = r.attr, .fight = r.fight, .pos = r.pos, .ext = r.ext});
    };
    std::string written;
    for (int code = 1; code <= 80; ++code) {
        const std::string before = record();
        // The value differs from code to code, 1008 for code 8, and a buff goes along for a code
        // that reads the list instead of the number.
        change({{code, 1000 + code, {{.buff_id = 1}}}});
        if (record() != before) written += std::to_string(code) + " ";
    }
    // Codes missing here, such as 3, 4 and 10, leave the record as it was. A code that gains a
    // field must be added to the list.
    EXPECT_EQ(written,
              "1 2 5 6 7 8 9 11 12 13 14 15 16 17 18 19 20 22 37 39 43 44 45 46 47 48 49 50 51 52 53 54 55 56 57 58 59 "
              "60 61 63 64 65 66 67 68 69 73 ");
    // The gold of code 8 must also reach the facts kept outside the role.
    EXPECT_EQ(PlayerFacts::getInstance().gold, 1008);
}

TEST_F(Role, TellsWhatChanged) {
    myRole().attr.gold = 10;
    myRole().fight.hp = 50;
    // Two changes of one field in one message are told one by one, the second starting from the 30
    // that the first left.
    EXPECT_EQ(change({{8, 30}, {8, 25}}), "ROLE_GOLD_CHANGED gold 10>30\nROLE_GOLD_CHANGED gold 30>25\n");
    EXPECT_EQ(change({{8, 25}}), "") << "nothing new";
    // Codes 73 and 1 both write hp but tell it by different events. The 50 is from the start of
    // the test.
    EXPECT_EQ(change({{999, 1}, {73, 40}, {1, 60}}), "ROLE_SUB_HP_CHANGED hp 50>40\nROLE_MP_HP_CHANGED hp 40>60\n")
        << "an unknown code stops nothing";
    EXPECT_EQ(change({{8, 1}}, 77), "") << "somebody else's";
    EXPECT_EQ(myRole().attr.gold, 25);
}

TEST_F(Role, ARecordToldAsAWholeTellsWhatIsWatchedInIt) {
    const auto listen = [this](const auto& event) {
        Dispatcher::addEventListener(event, [this, name = event.name] { heard += std::string(name) + "\n"; });
    };
    listen(EventType::FAMILY_ID_CHANGE_HANDLER), listen(EventType::ROLE_TEAM_ID_CHANGED);
    listen(EventType::ROLE_PKPOINT_CHANGED), listen(EventType::MAINUI_PKMODE_CHANGE);
    // A copy of the present record, so the four fields set next are all that differs.
    p_role_base now = myRole().base;
    now.family_id = 7, now.team_id = 8, now.pk_points = 250, now.pk_mode = 3;
    // Sent twice: the second time nothing differs, so each name may be heard once.
    for (int i = 0; i < 2; ++i) client.receive(m_role2_base_reload_toc{.role_base = now});
    EXPECT_EQ(heard, "FAMILY_ID_CHANGE_HANDLER\nROLE_TEAM_ID_CHANGED\nROLE_PKPOINT_CHANGED\nMAINUI_PKMODE_CHANGE\n");
    EXPECT_EQ(ElementsManager::rules().pkMode, 3);
}

TEST_F(Role, LevelsComeAndGo) {
    const auto levelUp = [&](m_role2_levelup_toc m) {
        heard.clear();
        client.receive(m);
        return heard;
    };
    // What it takes to get through levels 3 and 4, which is lost by falling from 5 back to 3.
    const int64_t lost = gameconfig::levelVO[3]->exp + gameconfig::levelVO[4]->exp;
    myRole().attr.level = 3;
    // Same level, so the gain is the plain difference, 0 to 40, and no change of level is told.
    EXPECT_EQ(levelUp({.level = 3, .exp = 40}), "exp 40 levels 0\n");
    // Across levels the gain told is the server's total_add_exp of 900, not something worked out
    // from the bars. Experience is told before the level.
    EXPECT_EQ(levelUp({.level = 5, .exp = 10, .total_add_exp = 900}), "exp 900 levels 2\nlevel 3>5\n");
    // Both bars stand at 10, so the whole loss is that of the two levels.
    EXPECT_EQ(levelUp({.level = 3, .exp = 10}), "exp -" + std::to_string(lost) + " levels -2\nlevel 5>3\n");
    EXPECT_EQ(levelUp({.level = 3, .exp = 10}), "");
}

TEST_F(Role, SystemsAdvanceWithExperienceAndGrade) {
    constexpr int kMount = RoleModel::ZUOQILOADPOSITION, kWing = RoleModel::CHIBANGLOADPOSITION;
    RoleModel& r = myRole();
    const auto* first = gameconfig::mount2[RoleModel::getAdvanceKey(kMount, 1)];
    const int last = gameconfig::mountMaxLevel[kMount]->propLevel;
    EXPECT_EQ(RoleModel::getAdvanceKey(RoleModel::ZHENFALOADPOSITION, 3), 1400301);
    r.attr.grade = 20;

    client.receive(m_equip_upgrade_exp_toc{.item_type = kMount, .exp = 5});
    EXPECT_FALSE(r.getEquipUpgradeInfos(kMount)) << "experience for what is not open";
    client.receive(
        m_equip_upgrade_infos_toc{.info = {{kMount, 1, 0}, {kWing, 2, 0}, {RoleModel::LINGHUOLOADPOSITION, 0, 0}}});
    // Open at order 1 but with 0 experience; with exactly needExp, two lines down, it can advance.
    EXPECT_FALSE(r.isCanUpgradeByLoadPosition(kMount));
    client.receive(m_equip_upgrade_exp_toc{.item_type = kMount, .exp = first->needExp});
    EXPECT_TRUE(r.isCanUpgradeByLoadPosition(kMount));
    EXPECT_EQ(r.isNotice(), 1);
    client.receive(m_equip_upgrade_request_toc{.reason = "系统繁忙", .item_type = kMount, .order = 9});
    EXPECT_EQ(r.getOrder(kMount), 1) << "a reason is a refusal, whatever the code says";
    // Far more experience than needed, so that the missing higher order alone can be what says no.
    client.receive(m_equip_upgrade_request_toc{.item_type = kMount, .order = last, .exp = 1'000'000'000});
    EXPECT_EQ(r.getOrder(kMount), last);
    EXPECT_FALSE(r.isCanUpgradeByLoadPosition(kMount)) << "there is no higher order";

    // Mount, wing and the character itself: the third system was told with order 0 and gets no
    // tab.
    EXPECT_EQ(r.getPanelTabNum(), 3);
    EXPECT_EQ(r.getPanelTabRealIndex(7), 2);
    r.isOpenPeiYangSys = true;  // its tab comes first
    EXPECT_EQ(r.getPanelTabNum(), 4);
    // The tab added in front moves the one behind index 7 from place 2 to 3.
    EXPECT_EQ(r.getPanelTabRealIndex(7), 3);

    EXPECT_EQ(r.getJinJieSkillTag(1, 1), Tag::Next);
    // Skill 5 is known while 3 and 4 are not. The first gap counts, so 3 is next and 4 stays
    // locked in spite of the later one.
    r.setJinJieSKillInfo({{1, 1}, {1, 2}, {1, 5}});
    EXPECT_EQ(r.getJinJieSkillTag(1, 2), Tag::Active);
    EXPECT_EQ(r.getJinJieSkillTag(1, 3), Tag::Next);
    EXPECT_EQ(r.getJinJieSkillTag(1, 4), Tag::Locked);
}

TEST_F(Role, SoulTrainingIsOpenToWhomTheServerNamed) {
    RoleModel& r = myRole();
    // The entry object lives until the details are set, so both happen within one entry of the
    // role.
    const auto enter = [&](int64_t id) {
        const RoleEntry entry(id);
        r.setRoleDetail({.base = {.role_id = id}});
    };
    enter(1);
    // Told once, between the two entries of role 1 and not again after the second, so what it
    // opened must outlast the return of the same role and end with the coming of role 2.
    client.receive(m_common_sys_unlock_toc{.open_list = {2}});
    enter(1);
    EXPECT_TRUE(r.isOpenPeiYangSys) << "his line was broken";
    enter(2);
    EXPECT_FALSE(r.isOpenPeiYangSys);
}

TEST_F(Role, RidesTheMountItHas) {
    // Gives the mount of the first request since the last call, or 0 if none went out. An order of
    // 0 leaves the choice to the code under test.
    const auto ride = [&](int wanted) {
        Dispatcher::dispatchEvent(EventType::HORSE_START_DEFAULT, wanted);
        const auto sent = client.allSent<m_mount_ride_tos>();
        return sent.empty() ? 0 : sent[0].mount_id;
    };
    EXPECT_EQ(ride(0), 0) << "no mount yet";
    client.receive(m_equip_upgrade_infos_toc{.info = {{RoleModel::ZUOQILOADPOSITION, 5, 0}}});
    // Without a mount ridden before, the one of the order reached is taken, here the fifth.
    EXPECT_EQ(ride(0), 1240005);
    EXPECT_EQ(ride(1240003), 1240003);
    EXPECT_EQ(ride(0), 1240003) << "the last one again";
}

TEST_F(Role, AnotherRoleWearsAndRidesItsOwn) {
    RoleModel& r = myRole();
    const auto enter = [&](int64_t id) {
        const RoleEntry entry(id);
        r.setRoleDetail({.base = {.role_id = id}});
    };
    enter(5);
    // One piece with a slot and one without, so that both places where equipment is kept are
    // filled before the roles change.
    client.receive(m_equip_update_toc{.equips = {{.id = 70, .typeid_ = 1011001, .num = 1, .loadposition = 101},
                                                 {.id = 71, .loadposition = 6002, .type = 6002}}});
    RoleController::sendMountUp(1240003);
    // The same id comes in again, which must keep what he wears; id 6 after that must find both
    // places and the last mount empty.
    enter(5);
    EXPECT_TRUE(r.getEquipsById(70)) << "he is back";
    enter(6);
    EXPECT_FALSE(r.getEquipsById(70));
    EXPECT_TRUE(r.getLoadedEquips().empty() && HiddenEquips::getCannotSeeEquips().empty());
    EXPECT_EQ(r.lastMount, 0);
}

TEST_F(Role, WearsAndTakesOff) {
    BagModel& bag = BagModel::getInstance();
    const p_goods sword{.id = 9, .typeid_ = 1011001, .num = 1, .bagid = 1, .position = 1, .type = 101};
    // Bag 1 gets two cells, few enough to be filled further down.
    bag.setBagGrid({{1, 2}});
    bag.addGoods(sword, {});
    Dispatcher::dispatchEvent(EventType::REQUEST_LOAD_EQUIP, int64_t{9});
    const auto asked = client.allSent<m_equip_load_tos>();
    ASSERT_EQ(asked.size(), 1u);
    EXPECT_EQ(asked[0].equip_slot_num, 101);

    p_goods worn = sword;
    worn.bagid = worn.position = 0, worn.loadposition = 101;
    // equip1 is what now sits in the slot. equip2 carries an id and a bag but no kind or number,
    // and with it the sword leaves the bag.
    client.receive(m_equip_load_toc{.succ = true, .equip1 = worn, .equip2 = {.id = 9, .bagid = 1}});
    // Held as a reference to the end: taking off must empty this same slot, down to id 0, and not
    // put another in its place.
    const GoodsModel& slot = *myRole().getEquipsByLoadPosition(101);
    EXPECT_EQ(slot.p_goods.id, 9);
    EXPECT_FALSE(bag.getBagGoodsById(9));

    // Goods 21 and 22 take both cells, so there is no room for the sword.
    for (const int cell : {1, 2})
        bag.addGoods({.id = 20 + cell, .typeid_ = 601011, .num = 1, .bagid = 1, .position = cell}, {});
    Dispatcher::dispatchEvent(EventType::REQUEST_UNLOAD_EQUIP, int64_t{9});
    EXPECT_TRUE(client.allSent<m_equip_unload_tos>().empty()) << "a full bag takes nothing";
    // Frees cell 2, which the request to take off must then name as the place to go to.
    bag.removeGoods(22);
    Dispatcher::dispatchEvent(EventType::REQUEST_UNLOAD_EQUIP, int64_t{9});
    EXPECT_EQ(client.allSent<m_equip_unload_tos>().at(0).position, 2);
    client.receive(m_equip_unload_toc{.succ = true, .equip = sword});
    EXPECT_EQ(slot.p_goods.id, 9) << "until the server empties the slot";
    client.receive(m_equip_del_toc{.slot_nums = {101}});
    EXPECT_EQ(slot.p_goods.id, 0);
    EXPECT_FALSE(myRole().getEquipsById(9));
}

TEST_F(Role, WhoArrangesHisBagOverTheCharacterWearsNothingByIt) {
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{1, 20}});
    bag.addGoods({.id = 9, .typeid_ = 1011001, .num = 1, .bagid = 1, .position = 1, .type = 101}, {});
    const auto wornBy = [&](const char* window) {
        Dispatcher::openByName(window);
        client.frames(20);
        // The item is let go at the same spot, the middle of the screen, both times; which window
        // was opened last makes the difference.
        Dispatcher::dispatchEvent(EventType::GOODS_ITEM_RELEASE_EVENT,
                                  GoodsItemRelease{VisibleRect::center(), bag.getBagGoodsById(9)});
        return client.allSent<m_equip_load_tos>().size();
    };
    EXPECT_EQ(wornBy("OPEN_CLOSE_ROLE_VIEW"), 1u);
    EXPECT_EQ(wornBy("OPEN_CLOSE_BAG_VIEW"), 0u);
}

TEST_F(Role, ARingMayChangeHands) {
    p_goods ring{.id = 7, .typeid_ = 1071001, .loadposition = 107};
    myRole().loadEquip(ring);
    ring.loadposition = 108;
    myRole().loadEquip(ring);
    // The ring went on to 108 before 107 is emptied, so clearing the old slot must not take it out
    // of the search by id.
    myRole().unloadEquip(107);
    EXPECT_EQ(myRole().getEquipsById(7), myRole().getEquipsByLoadPosition(108));
}

TEST_F(Role, TheWindowOpensOnTheTabAskedFor) {
    myRole().updateEquipUpgradeInfos({{RoleModel::ZUOQILOADPOSITION, 2, 0}, {RoleModel::CHIBANGLOADPOSITION, 1, 0}});
    // Gives the tab that is open, counted from 1, or 0 when the window is closed.
    const auto open = [&](const RoleWindow& how) {
        Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, how);
        client.frames();
        const auto* panel = PanelManager::getView<RolePanel>();
        return panel ? panel->getTabBar()->getSelectedIndex() : 0;
    };
    const auto other = std::make_shared<m_role2_getroleattr_toc>();
    // He has one system, so his window has two tabs and opens on the character, the second.
    other->equips = {{.id = RoleModel::ZUOQILOADPOSITION, .level = 3}};
    const struct {
        RoleWindow how;
        int tab;
    } cases[] = {{{}, 3},  // wing, mount, character
                 {{.index = 1}, 1},
                 {{.index = 9}, 3},
                 {{.index = 2, .loadPositions = RoleModel::CHIBANGLOADPOSITION}, 1},
                 {{.index = 2, .loadPositions = RoleModel::JUEWEILOADPOSITION}, 2},
                 {{.other = other}, 2}};
    for (const auto& [how, tab] : cases) EXPECT_EQ(open(how), tab) << "whatever it showed before";
    EXPECT_EQ(open({}), 0) << "the plain button closes it";
    EXPECT_EQ(open({}), 3);
}

TEST_F(Role, TheWindowFollowsHisLife) {
    myRole().fight.hp = myRole().fight.max_hp = 100;
    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{});
    // Both codes write hp, yet by different events, and the window must follow either: first
    // 40/100, then 60/100.
    for (const auto& [code, hp] : {std::pair{73, 40}, {1, 60}}) {  // struck, healed
        change({{code, hp}});
        client.frames();
        EXPECT_NE(client.tree().find(std::to_string(hp) + "/100"), std::string::npos) << code;
    }
}

TEST_F(Role, LinksOpenTheTabOfTheirSystem) {
    myRole().isOpenPeiYangSys = true;  // soul training, wing, mount, character
    myRole().updateEquipUpgradeInfos({{RoleModel::ZUOQILOADPOSITION, 2, 0}, {RoleModel::CHIBANGLOADPOSITION, 1, 0}});
    // With the four tabs above, the first link leads to the mount at 3, the next to the wing at 2,
    // "63|9" to soul training at 1, "open|63" to the character at 4 and "open|131" to the mount
    // again.
    for (const auto& [link, tab] : {std::pair{"63|1", 3}, {"63|2", 2}, {"63|9", 1}, {"open|63", 4}, {"open|131", 3}}) {
        Links::follow(link);
        client.frames();
        const auto* panel = PanelManager::getView<RolePanel>();
        EXPECT_EQ(panel ? panel->getTabBar()->getSelectedIndex() : 0, tab) << link;
    }
}

TEST_F(Role, StonesWithoutASlotAreKeptForGems) {
    // The stone comes first in the list, and having no slot for it must not keep the sword behind
    // it from being worn.
    client.receive(m_equip_update_toc{.equips = {{.id = 8, .loadposition = 6002, .type = 6002},
                                                 {.id = 9, .typeid_ = 1011001, .loadposition = 101, .type = 101}}});
    ASSERT_EQ(HiddenEquips::getCannotSeeEquips().size(), 1u);
    EXPECT_EQ(HiddenEquips::getCannotSeeEquips()[0].id, 8);
    EXPECT_EQ(myRole().getEquipsByLoadPosition(101)->p_goods.id, 9);
}

}  // namespace
