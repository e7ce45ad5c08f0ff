/*
 * Plays the server's side of the recharge gifts and looks at what the client makes of it: messages
 * sent, windows open, words on the screen and entries of the HUD. A record received fills the
 * model, an event or a link opens a window, and a tap on its button either claims, tells when the
 * next part is due or leads to the recharge window. Records are written by position: type, money
 * paid, parts that can be fetched, parts already fetched.
 */
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/rechargePacks/RechargePacksEvents.h"
#include "gamecore/modules/rechargePacks/RechargePacksModel.h"
#include "proto/pay.h"
#include "tests/harness/TestClient.h"

using enum RechargePacksModel::Type;

// The record is asked for anew at the change of day only while the gift is begun but not finished:
// with none or all three parts taken there is nothing to learn.
TEST(FirstRecharge, EachDayBringsItsPartOfTheGift) {
    TestClient client{inGame()};
    for (const auto& [taken, asks] : {std::pair{std::vector<int>{}, 0u}, {{1}, 1u}, {{1, 2}, 1u}, {{1, 2, 3}, 0u}}) {
        client.receive(m_pay_rebate_info_toc{.pay_type = First, .fetch_lst = taken});
        Dispatcher::dispatchEvent(EventType::NEW_DAY);
        // The expected 0, 1, 1, 0 count each round alone and are no running sum.
        EXPECT_EQ(client.allSent<m_pay_rebate_info_tos>().size(), asks) << taken.size();
    }
}

TEST(FirstRecharge, ATapTakesWhatIsDueAndElseSaysWhen) {
    const struct {
        int type;
        m_pay_rebate_info_toc record;
        const char* words;
        int claims;        // the part that a tap takes; 0: none
        // With neither a claim nor words expected, the tap must open RechargeView, which is
        // checked below for every row.
        const char* told;  // else; none: it leads to the gold
    } cases[] = {
        {First, {First}, "充点小钱玩玩", 0, nullptr},
        {First, {First, 600, {1}}, "可领取", 1, nullptr},
        {First, {First, 600, {}, {1}}, "可领取", 0, "次日可领取"},
        {First, {First, 600, {2}, {1}}, "可领取", 2, nullptr},
        {First, {First, 600, {}, {1, 2}}, "三日可领", 0, "三日可领取"},
        {First, {First, 600, {}, {1, 2, 3}}, "已领取", 0, "已领取"},
        {Second, {Second}, "充点小钱玩玩", 0, nullptr},
        {Second, {Second, 600}, "领取奖励", 1, nullptr},
        {Daily, {Daily, 0, {}, {1, 2}}, "充点小钱玩玩", 0, nullptr},
        {Daily, {Daily, 600, {}, {1, 2}}, "领取丰厚奖励", 3, nullptr},
    };
    TestClient client{inGame(level(60))};
    for (const auto& c : cases) {
        const auto& event = c.type == First    ? EventType::OPEN_CLOSE_FIRST_RECHARGE_VIEW
                            : c.type == Second ? EventType::OPEN_CLOSE_ER_RECHARGE_VIEW
                                               : EventType::OPEN_CLOSE_EVERYDAY_RECHARGE;
        // The record has to come before the window opens, for the button's words are read right
        // after.
        client.receive(c.record);
        Dispatcher::dispatchEvent(event, kOpen);
        client.frames();
        const std::string window = c.type == First    ? "FirstRechargeView"
                                   : c.type == Second ? "ErRechargeView"
                                                      : "DailyFirstRechargeView";
        EXPECT_NE(client.tree(window + "/claimBtn").find(c.words), std::string::npos) << c.words;
        client.tap(window + "/claimBtn");
        const auto claims = client.allSent<m_pay_rebate_fetch_tos>();
        // Part 3 is claimed in the last row because 1 and 2 are in its fetched list: getCurrent
        // passes over both.
        EXPECT_EQ(claims.empty() ? 0 : claims[0].pay_id, c.claims) << c.words;
        EXPECT_EQ(PanelManager::isViewExist("RechargeView"), !c.claims && !c.told) << c.words;
        if (c.told) EXPECT_NE(client.tree().find(c.told), std::string::npos) << c.told;
        // All rows share one client, so a window left open would answer for the next row.
        PanelManager::clearView();
        client.seconds(2);  // what was said makes room for the next
    }
}

TEST(FirstRecharge, ARefusedClaimTakesNothingAndAGrantedOneOnlyItsDay) {
    TestClient client{inGame(level(60))};
    const auto& model = RechargePacksModel::getInstance();
    client.receive(m_pay_rebate_info_toc{.pay_type = First, .pay_money = 600, .can_fetch_list = {1}});
    // An answer with an error code must leave the record alone: part 1 stays Ready and the entry
    // stays open.
    client.receive(m_pay_rebate_fetch_toc{.err_code = 25, .pay_type = First, .pay_id = 1});
    EXPECT_EQ(model.stateOf(First, 1), RechargePacksModel::Ready);
    EXPECT_TRUE(HudEntries::find("firstrecharge")->isOpen());

    // Gives the place beside the head a second recharge to pass to, once the first has nothing
    // ready.
    client.receive(m_pay_rebate_info_toc{.pay_type = Second});
    client.receive(m_pay_rebate_fetch_toc{.pay_type = First, .pay_id = 1});
    EXPECT_EQ(model.stateOf(First, 1), RechargePacksModel::Taken);
    EXPECT_EQ(model.getCurrent(First), 2);
    // the next day's part waits: until then the place beside the head is the second recharge's
    EXPECT_EQ(HudEntries::rechargeOffer()->key, "secondrecharge");
    EXPECT_TRUE(HudEntries::find("rechargepacks")->isOpen()) << "and the rest of the first stands among the events";
    // With 2 and 3 granted the whole gift is taken, so take erases the record and getRechargeData
    // finds none.
    for (const int day : {2, 3}) client.receive(m_pay_rebate_fetch_toc{.pay_type = First, .pay_id = day});
    EXPECT_FALSE(model.getRechargeData(First));
    EXPECT_FALSE(HudEntries::find("rechargepacks")->isOpen());
}

TEST(FirstRecharge, WhoHasTakenOfItIsShownTheSecondWhenItsWindowCloses) {
    for (const bool isTaken : {false, true}) {
        // A client made inside the loop lets both rounds start from a fresh game.
        TestClient client{inGame(level(60))};
        // The bool serves as the length: false gives an empty list, true gives {1}, so that the
        // second gift is taken.
        client.receive(m_pay_rebate_info_toc{.pay_type = Second, .fetch_lst = std::vector<int>(isTaken, 1)});
        client.receive(m_pay_rebate_info_toc{.pay_type = First, .pay_money = 600, .can_fetch_list = {1}});
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FIRST_RECHARGE_VIEW, kOpen);
        client.receive(m_pay_rebate_fetch_toc{.pay_type = First, .pay_id = 1});
        // The grant alone must not bring up the other window, however long one waits; only closing
        // this one may.
        client.seconds(3);
        EXPECT_FALSE(PanelManager::isViewExist("ErRechargeView")) << "he still looks at what tomorrow brings";
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FIRST_RECHARGE_VIEW, kClose);
        client.seconds(3);
        EXPECT_EQ(PanelManager::isViewExist("ErRechargeView"), !isTaken);
    }
}

// FIRST_CHARGE tries the first, the second and the daily gift in turn, passing over a first whose
// next part still waits, and ends at the recharge window when no record is left.
TEST(FirstRecharge, ALinkLeadsToTheGiftThatIsLeft) {
    using Records = std::vector<m_pay_rebate_info_toc>;
    const struct {
        const char* link;
        Records records;
        const char* window;  // none: nothing opens
    } cases[] = {
        {"FIRST_CHARGE", {{First}, {Second}, {Daily}}, "FirstRechargeView"},
        {"FIRST_CHARGE", {{First, 600, {}, {1}}, {Second}, {Daily}}, "ErRechargeView"},
        {"FIRST_CHARGE", {{First, 600, {}, {1}}, {Daily, 0, {}, {1}}}, "DailyFirstRechargeView"},
        {"FIRST_CHARGE", {}, "RechargeView"},
        {"ER_CHONG", {{First}, {Second}}, nullptr},
        {"ER_CHONG", {{Second}}, "ErRechargeView"},
        {"DAILY__SHOU_CHARGE", {{First}}, "RechargeView"},
    };
    TestClient client{inGame(level(60))};
    for (const auto& c : cases) {
        // Types that a row doesn't name must be absent, and receiving a record replaces only its
        // own type.
        RechargePacksModel::getInstance().records.clear();
        for (const auto& record : c.records) client.receive(record);
        Links::open(c.link);
        client.frames();
        // All four windows are checked, so a second one opened by mistake fails as well. A null
        // window expects all of them closed, and the test for null comes first because a
        // string_view can't be made from it.
        for (const char* window : {"FirstRechargeView", "ErRechargeView", "DailyFirstRechargeView", "RechargeView"})
            EXPECT_EQ(PanelManager::isViewExist(window), c.window && std::string_view(window) == c.window) << c.link;
        PanelManager::clearView();
        client.frames();
    }
}
