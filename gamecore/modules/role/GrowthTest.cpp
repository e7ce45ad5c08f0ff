// The pages of the systems that advance, and soul training: what each button asks for.
#include "engine/app/Clock.h"
#include "engine/drive/Drive.h"
#include "gameconfig/mount2.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/SoulTraining.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/scene/ElementsManager.h"
#include "proto/goods.h"
#include "proto/map.h"
#include "proto/mount.h"
#include "proto/role.h"
#include "proto/system.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kMount = RoleModel::ZUOQILOADPOSITION, kWing = RoleModel::CHIBANGLOADPOSITION,
              kSeal = RoleModel::JUEWEILOADPOSITION;

// Starts with a hero of level 50 in the game. show sends the record before it opens the role
// window, since a system without a record counts as not open.
struct Advancing : testing::Test {
    TestClient client{inGame(level(50))};
    void show(int system, int order, int64_t exp = 0) {
        client.receive(m_equip_upgrade_infos_toc{.info = {{system, order, exp}}});
        Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.loadPositions = system});
        client.frames();
    }
};

// Each case sets what the hero wears, taps the button that should be there and compares everything
// sent.
TEST_F(Advancing, TheLookButtonAsksForWhatIsMissing) {
    // The look of an order is the load position followed by the order in four digits: order 3 of
    // 124 is 1240003. A wardrobe mount counts as ridden when curRideMount is set, and then the
    // button dismounts; otherwise the hero first gets off and then mounts the look of his order.
    const struct {
        int system, order, shown;  // 0: nothing is worn
        const char* button;
        std::string asks;
        int ridden = 0;  // under a mount of the wardrobe
    } cases[] = {{kMount, 3, 0, "骑乘", "up 1240003 "},
                 {kMount, 3, 1240003, "下马", "down "},
                 {kMount, 3, 1240001, "骑乘", "down up 1240003 "},
                 {kMount, 3, 5040005, "下马", "down ", 1240003},
                 {kMount, 3, 5040005, "下马", "down ", 5040005},  // as it is known who logs in on it
                 {kMount, 3, 5040014, "骑乘", "down up 1240003 "},  // off his divine beast
                 {kWing, 3, 1230001, "穿戴", "wear 1230003 "},
                 {kWing, 3, 1230003, "已穿戴", ""},
                 {kSeal, 2, 0, "穿戴", "wear 1250002 "}};
    for (const auto& c : cases) {
        // The skin is kept on the map's player and in the role's attributes; the test writes to
        // the player once there is one.
        p_skin& skin = ElementsManager::getMyPlayer() ? ElementsManager::getMyPlayer()->mdata.skin : myRole().attr.skin;
        myRole().curRideMount = c.ridden;
        // The slot that the case is not about is cleared, so nothing remains from the case before.
        skin.mounts = c.system == kMount ? c.shown : 0, skin.fashion_wing = c.system == kWing ? c.shown : 0;
        client.seconds(3);
        show(c.system, c.order);
        client.tap(std::string("RolePanel/") + c.button);
        std::string asked;
        // The messages are grouped by kind, so the text tells how many of each were sent but not
        // which went first. allSent hands out what was sent since it was last asked, which keeps
        // the cases apart.
        for (size_t i = client.allSent<m_mount_down_tos>().size(); i > 0; --i) asked += "down ";
        for (const auto& m : client.allSent<m_mount_ride_tos>()) asked += "up " + std::to_string(m.mount_id) + " ";
        for (const auto& m : client.allSent<m_equip_change_skin_tos>())
            asked += "wear " + std::to_string(m.equip_id) + " ";
        EXPECT_EQ(asked, c.asks) << c.system << " shows " << c.shown;
    }
}

// On an early day of a server that was not merged, the missing experience is paid at a discount;
// on a late day or a merged server, pills are offered instead.
TEST_F(Advancing, WhatIsMissingIsPaidOrBoughtByTheDay) {
    OpenGoodsBuy bought;
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                 [&](const OpenGoodsBuy& what) { bought = what; });
    const auto press = [&](int day, bool merged, const char* button) {
        // The opening day counts as day 1, so day 3 lies two days after it: 2 * 86400 seconds.
        GameGlobal().openedTime = GameGlobal().serverTime - int64_t(day - 1) * 86400;
        GameGlobal().isMerge = merged;
        client.receive(m_equip_upgrade_infos_toc{.info = {{kMount, 1, 250}}});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kOpen, kMount});
        client.frames();
        client.tap(std::string("RoleStrongerUpgradeView/") + button);
    };
    // The price is asked for in an alert first, and the request goes out when that is confirmed.
    press(3, false, "8折进阶");
    EXPECT_TRUE(client.tree().find("640元宝") != std::string::npos);
    client.tap("AlertView/确 定");
    EXPECT_EQ(client.sent<m_equip_upgrade_request_tos>().op_type, 2);
    // At 1000 for an order and 100 a pill, the 250 he has leave 750, which takes 8 pills. The same
    // 8 is the limit, so he can't buy more than the order needs.
    press(20, false, "一键购买");
    EXPECT_EQ(std::tuple(bought.data.typeId, bought.num, bought.limitNum), std::tuple(23500111, 8, 8));
    // The listener hears this closing event too and overwrites bought, so the next expectation
    // can't succeed on the old 8.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{{.close = true}});
    press(3, true, "一键购买");
    EXPECT_EQ(bought.num, 8) << "a merged server has no discount";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{{.close = true}});

    // A default num afterwards means that the purchase window was not asked for.
    bought = {};
    // The upgrade window is still open and has to take in the highest order while it is shown.
    client.receive(m_equip_upgrade_infos_toc{.info = {{kMount, gameconfig::mountMaxLevel[kMount]->propLevel, 0}}});
    client.tap("RoleStrongerUpgradeView/一键购买");
    EXPECT_EQ(bought.num, OpenGoodsBuy{}.num) << "nothing is sold that no order would use";
}

TEST_F(Advancing, AHandSellsOnceADay) {
    // A merged server has no discount, so the window offers the purchase of pills that the hand
    // points to.
    GameGlobal().isMerge = true;
    client.receive(m_equip_upgrade_infos_toc{.info = {{kMount, 1, 250}}});
    const auto isLed = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kOpen, kMount});
        client.frames();
        // A record that differs by one point redraws the window; the hand must survive this,
        // although it has already been counted as shown for today.
        client.receive(m_equip_upgrade_infos_toc{.info = {{kMount, 1, 251}}});  // the window is shown anew
        client.frames();
        const bool is = Drive::find("RoleStrongerUpgradeView/quick/guideTip") != nullptr;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kClose});
        client.frames();
        return is;
    };
    EXPECT_TRUE(isLed());
    EXPECT_FALSE(isLed());
    // The very same steps show the hand again once a day has passed.
    Clock::setUnixTime(Clock::unixTime() + 86400);
    EXPECT_TRUE(isLed());
}

// Counts pills of the right system against the missing experience, first when they are too few and
// then when they suffice.
TEST_F(Advancing, PillsInTheBagAreUsedBeforeAnyAreSold) {
    constexpr int kPill = 23500112, kSmallPill = 23500102, kPillOfMounts = 23500111;
    OpenGoodsBuy bought;
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                 [&](const OpenGoodsBuy& what) { bought = what; });
    BagModel& bag = BagModel::getInstance();
    // The bag needs its cells before goods can be put into them.
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    const auto own = [&](int64_t id, int type, int num) {
        {
            // The inner braces end the life of change before the clock goes on, so the second that
            // follows already sees the finished bag.
            const BagModel::Changes change;
            bag.addGoods({.id = id, .typeid_ = type, .num = num, .bagid = BagModel::kBag, .position = int(id)},
                         {.quiet = true});
        }
        client.seconds(1);
    };
    GameGlobal().openedTime = GameGlobal().serverTime - 30 * 86400;
    client.receive(m_equip_upgrade_infos_toc{.info = {{kWing, 1, 350}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kOpen, kWing});
    // The 30 pills of mounts must not count for wings. Of the 1000 for the order 350 are there; 4
    // pills of 100 bring 400 of the missing 650, and the last 250 take 3 more.
    own(1, kPillOfMounts, 30), own(2, kPill, 4);
    client.tap("RoleStrongerUpgradeView/一键购买");
    EXPECT_EQ(bought.num, 3) << "he lacks 650, and has 400";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW, OpenGoodsBuy{{.close = true}});

    bought = {};
    // 40 small pills of 10 add 400, so the bag holds 800 for the missing 650 and nothing needs to
    // be bought.
    own(3, kSmallPill, 40);
    client.tap("RoleStrongerUpgradeView/一键购买");
    EXPECT_EQ(bought.num, OpenGoodsBuy{}.num);
    client.tap("RoleStrongerUpgradeView/进 阶");
    // Added up for each item, since a stack may be used in more than one message.
    std::map<int64_t, int> used;
    for (const auto& use : client.allSent<m_item_use_tos>()) used[use.itemid] += use.usenum;
    // The 4 large pills give 400 and 25 small ones the remaining 250; 15 small ones stay in the
    // bag.
    EXPECT_EQ(used, (std::map<int64_t, int>{{2, 4}, {3, 25}}));
    EXPECT_EQ(client.allSent<m_equip_upgrade_request_tos>().size(), 1u);
}

// A request that has not been answered must block a second payment, even when the window is closed
// and opened again in between.
TEST_F(Advancing, ASlowLineSellsOneOrder) {
    GameGlobal().openedTime = GameGlobal().serverTime - 2 * 86400;
    client.receive(m_equip_upgrade_infos_toc{.info = {{kMount, 1, 250}}});
    // Goes through a whole purchase in a new window and returns how many requests it caused.
    const auto pay = [&] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kOpen, kMount});
        client.seconds(2);
        client.tap("RoleStrongerUpgradeView/8折进阶");
        // The alert may be missing, as when a payment is still under way.
        if (Drive::find("AlertView")) client.tap("AlertView/确 定");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kClose});
        client.frames();
        return client.allSent<m_equip_upgrade_request_tos>().size();
    };
    EXPECT_EQ(pay(), 1u);
    EXPECT_EQ(pay(), 0u) << "the window was only opened again";
    // The answer to the first request frees the button for the next order.
    client.receive(m_equip_upgrade_request_toc{.item_type = kMount, .order = 2});
    EXPECT_EQ(pay(), 1u);
}

// A list without records takes the system away while its page is open; the event that follows must
// not bring the panel down.
TEST_F(Advancing, ASystemOfWhichNothingIsToldHasNoPages) {
    show(kMount, 1);
    client.receive(m_equip_upgrade_infos_toc{});
    Dispatcher::dispatchEvent(EventType::MOUNT_RIDE_SUCC);
    client.frames();
    EXPECT_TRUE(Drive::find("RolePanel"));
}

// Leaving for the tab of another system closes the upgrade window but leaves the role panel open.
TEST_F(Advancing, AnotherTabEndsIt) {
    client.receive(m_equip_upgrade_infos_toc{.info = {{kMount, 1, 0}, {kSeal, 1, 0}}});
    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.loadPositions = kMount});
    client.seconds(1);
    client.tap("RolePanel/开始进阶");
    client.seconds(1);
    ASSERT_TRUE(Drive::find("RoleStrongerUpgradeView"));
    client.tap("RolePanel/印绶");
    client.frames();
    EXPECT_FALSE(Drive::find("RoleStrongerUpgradeView"));
    EXPECT_TRUE(Drive::find("RolePanel"));
}

TEST_F(Advancing, ADoubleTapAdvancesOnce) {
    // Far more than one order costs, so a missing request can't be due to a lack of experience.
    constexpr int64_t kForMany = 1'000'000'000;
    client.receive(m_equip_upgrade_infos_toc{.info = {{kMount, 1, kForMany}}});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_STRONGER_UPGRADE_VIEW, AdvanceWindow{kOpen, kMount});
    client.frames(30);
    client.tap("RoleStrongerUpgradeView/进 阶");
    client.receive(m_equip_upgrade_request_toc{.item_type = kMount, .order = 2, .exp = kForMany});
    // The answer to the first tap is already here, so this tap would be valid by itself; it is
    // ignored because no time has passed since.
    client.tap("RoleStrongerUpgradeView/进 阶");
    EXPECT_EQ(client.allSent<m_equip_upgrade_request_tos>().size(), 1u);
    // After a second the button works again, and the count of 1 below is for this tap alone.
    client.seconds(1);
    client.tap("RoleStrongerUpgradeView/进 阶");
    EXPECT_EQ(client.allSent<m_equip_upgrade_request_tos>().size(), 1u) << "he goes on";
}

// Experience gained at order 10 announces nothing; the step to order 11 does.
TEST_F(Advancing, TheEleventhOrderIsAnnounced) {
    show(kWing, 10, 500'000);
    client.receive(m_equip_upgrade_exp_toc{.item_type = kWing, .exp = 5});
    EXPECT_FALSE(Drive::find("ShenQiOpenView"));
    client.receive(m_equip_upgrade_request_toc{.item_type = kWing, .order = 11});
    client.seconds(1);
    EXPECT_TRUE(Drive::find("ShenQiOpenView"));
}

// The full list of skills arrives instead of an answer to an activation, and the open page must
// drop its hint from that alone.
TEST_F(Advancing, ASkillWhoseAnswerALostLineSwallowedIsShownAfterTheLogin) {
    show(kMount, 3);
    EXPECT_TRUE(Drive::find("RoleStrongerView/当前技能可激活"));
    client.receive(m_jinjie_skill_info_toc{.skills = {{.type = 1, .id = 1}}});
    client.frames();
    EXPECT_FALSE(Drive::find("RoleStrongerView/当前技能可激活"));
}

// The wing is already at order 11 when its page opens, and the advance just received was for 133,
// which is none of the wing's business. The page must not take it for its own.
TEST_F(Advancing, OnlyThePageThatSawItAnnouncesAnOrder) {
    client.receive(m_equip_upgrade_infos_toc{.info = {{kWing, 11, 0}, {133, 1, 0}}});
    client.receive(m_equip_upgrade_request_toc{.item_type = 133, .order = 2});  // a god stone, in its own window
    Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.loadPositions = kWing});
    client.frames();
    EXPECT_FALSE(Drive::find("ShenQiOpenView"));
}

// The hero is stored twice, in myRole() and as the player on the map. The first half changes the
// role and looks at the map, the second half goes the other way.
TEST_F(Advancing, TheMapAndTheWindowsAgreeAboutTheHero) {
    p_role_base base = myRole().base;
    base.if_gray_name = true;
    client.receive(m_role2_base_reload_toc{.role_base = base});
    // The change with key 64 carries the team, as the expectation on team_id shows.
    client.receive(m_role2_attr_change_toc{.roleid = base.role_id, .changes = {{64, 7}}});
    p_map_role me = ElementsManager::getMyPlayer()->mdata;
    EXPECT_TRUE(me.if_gray_name) << "his name hangs over his head in that colour";
    EXPECT_EQ(me.team_id, 7) << "he spares his team";
    // me is a copy, so the new clothes reach the role through the sight message and not through
    // this assignment.
    me.skin.clothes = 1021018;
    client.receive(m_map_sight_toc{.roles = {me}});
    EXPECT_EQ(myRole().attr.skin.clothes, 1021018) << "put on since he logged in";
}

TEST_F(Advancing, ARebirthMayOpenTheTrainingOfTheSoul) {
    // This, the grade and the material in the bag are set up beforehand, so the dot can depend on
    // nothing but the change sent later.
    GameGlobal().isMerge = myRole().isOpenPeiYangSys = true;
    myRole().attr.grade = 5;
    BagModel::getInstance().setBagGrid({{1, 9}});
    BagModel::getInstance().addGoods({.id = 7, .typeid_ = SoulTraining::kMaterial, .num = 1, .bagid = 1, .position = 1},
                                     {});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, OpenClose{.index = 9});
    client.frames();
    EXPECT_FALSE(Drive::find("RolePanel/N"));
    // The value 6 under key 46 is all that differs between the two looks at the tab, and the panel
    // stays open meanwhile.
    client.receive(m_role2_attr_change_toc{.roleid = myRole().base.role_id, .changes = {{46, 6}}});
    EXPECT_TRUE(Drive::find("RolePanel/N")) << "a red dot on its tab";
}

// First checks which buttons a result leaves, then that a request without an answer blocks the
// next ones.
TEST_F(Advancing, SoulTrainingOffersWhatTheResultAllows) {
    myRole().isOpenPeiYangSys = true;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, OpenClose{.index = 1});
    client.frames();
    const struct {
        m_peiyang_info_toc result;
        // No result yet can just be trained; one with gains alone can just be saved; one with a
        // gain and a loss leaves both choices.
        bool train, save;
    } cases[] = {{{}, true, false}, {{.gj = 5, .mf = 3}, false, true}, {{.gj = 5, .fy = -1}, true, true}};
    for (const auto& [result, train, save] : cases) {
        client.receive(result);
        EXPECT_EQ(bool(Drive::find("RolePeiYangView/train")), train) << result.gj << " " << result.fy;
        EXPECT_EQ(bool(Drive::find("RolePeiYangView/save")), save) << result.gj << " " << result.fy;
    }
    client.tap("RolePeiYangView/save");
    EXPECT_EQ(client.allSent<m_peiyang_replace_tos>().size(), 1u);

    // Taps the button and confirms the alert if one appears, then returns how many trainings were
    // asked for since the last call.
    const auto runs = [&] {
        client.tap("RolePeiYangView/train");
        if (Drive::find("AlertView")) client.tap("AlertView/确 定");
        return client.allSent<m_peiyang_info_tos>().size();
    };
    EXPECT_EQ(runs(), 1u);
    EXPECT_EQ(runs(), 0u) << "it would wipe out a result that he has not seen";
    client.tap("RolePeiYangView/save");
    EXPECT_TRUE(client.allSent<m_peiyang_replace_tos>().empty()) << "nor does he keep one";
    // The answer releases the button, and as this result holds a loss alone, training is offered
    // again.
    client.receive(m_peiyang_info_toc{.gj = -1});
    EXPECT_EQ(runs(), 1u);
    // Time by itself must not release it: two seconds later the request is still open.
    client.seconds(2);
    EXPECT_EQ(runs(), 0u) << "the line is slow";
    // An error in place of a result ends the wait, so the page opened anew may ask again.
    client.receive(m_common_error_toc{.error_code = 4});
    PanelManager::clearView();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ROLE_VIEW, OpenClose{.index = 1});
    client.frames();
    EXPECT_EQ(runs(), 1u) << "the last one was refused";
}

// The same four values are worth a different power for each class, with the hit points making the
// difference.
TEST_F(Advancing, HitPointsOfSoulTrainingCountByClass) {
    myRole().peiYangData = {.cur_gj = 100, .cur_fy = 20, .cur_mf = 30, .cur_hp = 500};
    // The numbers fit 10 for each of the 100 + 20 + 30 points, 1500 in all, plus 500, 1000 or 666
    // for the 500 hit points. The last is 666.67 with its fraction dropped.
    constexpr int64_t kPowers[] = {2000, 2500, 2166};
    for (int category = 1; category <= 3; ++category) {
        myRole().attr.category = category;
        EXPECT_EQ(SoulTraining::getPower(), kPowers[category - 1]);
    }
}

}  // namespace
