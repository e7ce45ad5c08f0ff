/*
 * Plays trades through a test client: messages as the server would send them, taps and typed text
 * go in, and the model, the open window and the messages sent out are checked. The fixture
 * provides a bag of 30 cells and a small purse, and its helpers build on each other, from a
 * request through its acceptance to an open window. One long table walks through the order of
 * messages, late and failed ones included. The other tests look at refusals, waiting requests,
 * cancelling and what may be offered.
 */
#include "engine/drive/Drive.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/deal/DealModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/deal.h"
#include "proto/goods.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kPotion = 601011, kSword = 1011003;

struct Deal : testing::Test {
    // Members are initialised before this body runs, so the client is already in the game when the
    // bag and the purse are set up.
    Deal() {
        BagModel::getInstance().setBagGrid({{1, 30}});
        myRole().attr.gold = 100, myRole().attr.silver = 5000;
    }
    void asks(int64_t role) {
        client.receive(
            m_exchange_request_toc{.succ = true, .src_role_id = role, .src_role_name = "甲" + std::to_string(role)});
    }
    // The tap names no role. It agrees to whichever request the alert is showing, which is an
    // earlier one if that is still waiting.
    void accept(int64_t role) {
        asks(role);
        client.play("tap \"AlertView/同 意\"");
        client.frames();
    }
    // Accepting alone sets the partner but opens no window; that takes the successful answer with
    // return_self.
    void begin() {
        accept(5);
        client.receive(m_exchange_agree_toc{.succ = true, .return_self = true});
        client.frames(30);
    }
    /// The partner, who has locked and confirmed (own first), whether the window is open, who still asks.
    std::string state() {
        // The four marks are own lock, own confirmation, partner's lock, partner's confirmation.
        // "7 L-LC window 8" would mean a trade with 7, both locked, only the partner confirmed,
        // the window open and 8 asking. The map sorts by role, so several who ask appear in
        // ascending order.
        std::string out = std::to_string(deal.partner.id) + " ";
        for (const auto& side : {deal.own, deal.other}) {
            out += side.isLocked ? "L" : "-";
            out += side.isConfirmed ? "C" : "-";
        }
        if (PanelManager::isViewExist("DealView")) out += " window";
        for (const auto& [role, name] : deal.requests) out += " " + std::to_string(role);
        return out;
    }
    TestClient client{inGame(level(30))};
    DealModel& deal = DealModel::getInstance();
};

// The rows share one client and run in order, each starting from the state the row before left, so
// none can be moved or dropped alone. In the lock and confirm messages return_self tells the own
// act from the partner's, and a missing succ means failure.
TEST_F(Deal, EachMessageLeadsOn) {
    const struct {
        const char* what;
        std::function<void()> happens;
        const char* then;
    } cases[] = {
        {"a request", [&] { asks(5); }, "0 ---- 5"},
        {"the same again", [&] { asks(5); }, "0 ---- 5"},
        {"agreed", [&] { client.play("tap \"AlertView/同 意\""); }, "5 ----"},
        {"a cancel before the answer", [&] { client.receive(m_exchange_cancel_toc{.succ = true}); }, "0 ----"},
        {"agreed anew", [&] { accept(6); }, "6 ----"},
        {"the agreement fails", [&] { client.receive(m_exchange_agree_toc{.return_self = true}); }, "0 ----"},
        {"somebody agrees",
         [&] { client.receive(m_exchange_agree_toc{.succ = true, .target_role_id = 7, .target_role_name = "乙"}); },
         "7 ---- window"},
        {"another one asks", [&] { asks(8); }, "7 ---- window 8"},
        {"a third refuses", [&] { client.receive(m_exchange_refuse_toc{.succ = true, .role_id = 9}); },
         "7 ---- window 8"},
        {"agreed during a trade", [&] { client.play("tap \"AlertView/同 意\""); }, "7 ---- window"},
        {"he locks", [&] { client.receive(m_exchange_lock_toc{.succ = true}); }, "7 --L- window"},
        {"the own lock fails", [&] { client.receive(m_exchange_lock_toc{.return_self = true}); }, "7 --L- window"},
        {"and succeeds", [&] { client.receive(m_exchange_lock_toc{.succ = true, .return_self = true}); },
         "7 L-L- window"},
        {"he confirms", [&] { client.receive(m_exchange_confirm_toc{.succ = true}); }, "7 L-LC window"},
        {"both have", [&] { client.receive(m_exchange_confirm_toc{.succ = true, .return_self = true}); }, "0 ----"},
        {"agreed, and somebody else agrees first",
         [&] {
             // Partner 5 is replaced by 7 here, so the failure in the next row belongs to 5 and
             // must leave the trade with 7 alone.
             accept(5);
             client.receive(m_exchange_agree_toc{.succ = true, .target_role_id = 7, .target_role_name = "乙"});
         },
         "7 ---- window"},
        {"so the own agreement fails", [&] { client.receive(m_exchange_agree_toc{.return_self = true}); },
         "7 ---- window"},
        {"the window is closed and the next one agreed to",
         [&] {
             // The cancel is taken out of the sent messages here, as the check after the loop
             // expects none to be left. Role 6 is accepted before the server answers that cancel,
             // so the answer arrives during the next trade.
             client.tap("DealView/closeBtn");
             client.sent<m_exchange_cancel_tos>();
             accept(6);
         },
         "6 ----"},
        {"the answer to that close", [&] { client.receive(m_exchange_cancel_toc{.succ = true, .return_self = true}); },
         "6 ----"},
        {"what else comes late of the earlier one",
         [&] {
             // The trade with 6 still waits for its own agreement, so these must neither mark a
             // side as locked or confirmed nor end it.
             client.receive(m_exchange_lock_toc{.succ = true});
             client.receive(m_exchange_confirm_toc{.succ = true});
             client.receive(m_exchange_confirm_toc{.return_self = true});
         },
         "6 ----"},
        {"agreed", [&] { client.receive(m_exchange_agree_toc{.succ = true, .return_self = true}); }, "6 ---- window"},
        {"the line breaks", [&] { Dispatcher::dispatchEvent(EventType::GAME_NET_DISCONNECT); }, "0 ----"},
        {"one more", [&] { begin(); }, "5 ---- window"},
        {"it broke and was back at once", [&] { Dispatcher::dispatchEvent(EventType::GAME_ENTER); }, "0 ----"}};
    for (const auto& c : cases) {
        c.happens();
        // Lets alerts and windows catch up with the message before the state is read.
        client.frames();
        EXPECT_EQ(state(), c.then) << c.what;
    }
    // Windows also went away on completion, on disconnect and on entering the game again. None of
    // these may send a cancel, which is meant for a close by the player.
    EXPECT_TRUE(client.allSent<m_exchange_cancel_tos>().empty()) << "nobody closed a window";
}

TEST_F(Deal, OnlyThoseWhoStillAskAreRefused) {
    begin();
    client.tap("DealView/closeBtn");
    const auto cancel = client.sent<m_exchange_cancel_tos>();
    EXPECT_EQ(cancel.src_roleid, 5);
    EXPECT_EQ(cancel.cancel_type, 1);
    asks(7);
    accept(8);  // it waits: he agrees to the first one
    // Role 7 was agreed to, and the request of 5 was used up when the first trade began, so 8 is
    // the only one left to refuse.
    const auto refused = client.allSent<m_exchange_refuse_tos>();
    ASSERT_EQ(refused.size(), 1u);
    EXPECT_EQ(refused[0].src_roleid, 8) << "the earlier partner hears nothing";
    EXPECT_FALSE(Drive::find("AlertView"));
}

TEST_F(Deal, ARequestWaitsForOpenWindowsAndGoesWithWhoAsked) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
    asks(5);
    // Long enough for an alert to show up if the open bag did not hold it back.
    client.seconds(1);
    EXPECT_FALSE(Drive::find("AlertView"));
    PanelManager::clearView();
    client.seconds(1);
    EXPECT_TRUE(Drive::find("AlertView"));
    // No tap is needed: the refusal names 5, and both the alert and the entry in requests go.
    client.receive(m_exchange_refuse_toc{.succ = true, .return_self = true, .role_id = 5});
    client.frames();
    EXPECT_FALSE(Drive::find("AlertView"));
    EXPECT_EQ(state(), "0 ----");
}

TEST_F(Deal, WhateverClosesTheWindowCancelsTheTrade) {
    begin();
    // Closes the window without its button; the cancel must still go out and the model must be
    // reset.
    PanelManager::clearView();
    EXPECT_EQ(client.sent<m_exchange_cancel_tos>().src_roleid, 5);
    EXPECT_FALSE(deal.isDealing());
}

TEST_F(Deal, AnOfferHoldsWhatIsThere) {
    client.receive(m_goods_update_toc{
        .goods = {{.id = 1, .typeid_ = kPotion, .num = 5, .bagid = 1, .position = 1},
                  {.id = 2, .typeid_ = kSword, .num = 1, .bagid = 1, .position = 2},
                  {.id = 3, .typeid_ = kPotion, .num = 1, .bind = true, .bagid = 1, .position = 3}}});
    begin();
    client.tap("DealView/bag/cell1");
    // The icon's flight into the slot lasts 0.45 seconds, and a tap on other goods is ignored
    // meanwhile.
    client.seconds(1);
    client.tap("DealView/bag/cell2");
    client.seconds(1);
    client.tap("DealView/bag/cell3");  // bound: the cell is empty
    client.tap("DealView/ownStrip/cell2");
    client.play("tap \"GoodsTip/取 消\"");
    client.frames();
    EXPECT_EQ(deal.slots[0], 1);
    EXPECT_EQ(deal.slots[1], 0);
    // Slot index 1 is the first free one again, so the sword returns to it.
    client.tap("DealView/bag/cell2");
    client.seconds(1);
    EXPECT_EQ(deal.slots[1], 2);
    client.receive(m_goods_destroy_toc{.succ = true, .id = 2});
    // Each value fails for its own reason: no number, above the limit of 999999, and above the 100
    // gold of the fixture.
    for (const char* wrong : {"x", "1000000", "101"}) {
        client.type("DealView/ownGold", wrong);
        client.tap("DealView/lockBtn");
        EXPECT_TRUE(client.allSent<m_exchange_lock_tos>().empty()) << wrong;
        // Outlasts the half second after a refused amount in which the lock button does nothing.
        client.seconds(1);
    }
    // The silver box is left untouched, and an empty box counts as 0.
    client.type("DealView/ownGold", "60");
    client.tap("DealView/lockBtn");
    const auto offer = client.sent<m_exchange_lock_tos>();
    EXPECT_EQ(offer.goods, std::vector<int64_t>{1}) << "the sword has gone";
    EXPECT_EQ(offer.gold, 60);
    EXPECT_EQ(offer.silver, 0);
}

}  // namespace
