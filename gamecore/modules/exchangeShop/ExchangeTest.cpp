/*
 * Plays server messages, taps and events against a test client and checks what the model then
 * holds and what was sent back. The cases cover scores, equipment, merit rewards, repeated deals,
 * a change of role, silver and the festival. Amounts are mostly read from the configuration rows,
 * so a new price there does not break a case, but the fixed ids must stay in the tables.
 */
#include "engine/drive/Drive.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopController.h"
#include "gamecore/modules/exchangeShop/ExchangeShopEvents.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/exchangeShop/ExchangeView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/exchange.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

using Model = ExchangeShopModel;

// The role is in the game at level 80 before a case starts, so the equipment case has to raise
// only his grade.
struct Exchange : testing::Test {
    TestClient client{inGame(level(80))};
    Model& model = Model::getInstance();
};

// The first change of 5 is announced but not counted, as no total was told. Then 100 - 30 gives
// 70, which also proves that the early 5 was not kept for later.
TEST_F(Exchange, AScoreCountsFromItsFirstAnswerOn) {
    std::vector<int64_t> announced;
    Dispatcher::addEventListener(EventType::ROLE_SCORE_CHANGED,
                                 [&](const RoleScore& change) { announced.push_back(change.score); });
    client.receive(m_role_score_change_toc{.type = Model::JEMSTONE, .score = 5});
    EXPECT_FALSE(model.getScore(Model::JEMSTONE)) << "never told";
    client.receive(m_role_score_query_toc{.type = Model::JEMSTONE, .score = 100});
    client.receive(m_role_score_change_toc{.type = Model::JEMSTONE, .score = -30});
    EXPECT_EQ(model.getScoreByType(Model::JEMSTONE), 70);
    client.receive(m_exchange_npc_deal_toc{});
    EXPECT_EQ(announced, (std::vector<int64_t>{5, -30})) << "a deal is no change of a score";
}

// The second piece needs its price in BAOZHANG and the first piece worn. The cases are: both met,
// one point short, the second piece already worn, and nothing worn.
TEST_F(Exchange, EquipmentNeedsItsScoreAndThePieceBefore) {
    constexpr int kFirst = 1011010, kSecond = 1011011;
    const auto* row = gameconfig::npcExchange[kSecond];
    ASSERT_TRUE(row);
    const int price = Model::amountOf(row->deduct1);
    const struct {
        int64_t score;
        int worn;
        bool possible;
    } cases[] = {{price, kFirst, true}, {price - 1, kFirst, false}, {price, kSecond, false}, {price, 0, false}};
    for (const auto& c : cases) {
        SCOPED_TRACE(std::to_string(c.score) + " with " + std::to_string(c.worn));
        model.setScore(Model::BAOZHANG, c.score);
        // Empties the slot left over from the case before; otherwise the last case, with worn 0,
        // would still find a piece there.
        myRole().unloadEquip(101);
        if (c.worn) myRole().loadEquip({.id = 9, .typeid_ = c.worn, .num = 1, .loadposition = 101});
        EXPECT_EQ(model.isEquipCanExchange(kSecond).possible, c.possible);
    }
    EXPECT_FALSE(model.isEquipCanExchange(1).possible) << "nobody offers it";
    const auto holds = [](std::string_view category, int id) {
        return std::ranges::any_of(Model::getCategoryData(category), [&](auto* r) { return r->exchangeId == id; });
    };
    EXPECT_FALSE(holds(Model::TYPES::WUQI, kSecond)) << "before his third rebirth";
    // The level stays as it was, so the grade alone brings the row into the offer.
    myRole().attr.grade = 3;
    EXPECT_TRUE(holds(Model::TYPES::WUQI, kSecond));
    EXPECT_FALSE(holds(Model::TYPES::WUQI, 1012011)) << "a mage's";
}

// Starts one point below the cheapest reward and lets a change of 1 reach it, so the comparison is
// tested at its exact limit.
TEST_F(Exchange, WarMeritIsRewardedOnce) {
    const auto rewards = Model::getItemListByType(Model::TYPES::ZHANGONG);
    const auto* least = *std::ranges::min_element(rewards, {}, [](auto* r) { return Model::amountOf(r->deduct1); });
    const int amount = Model::amountOf(least->deduct1);
    client.receive(m_role_score_query_toc{.type = Model::ZHANGONG, .score = amount - 1});
    EXPECT_FALSE(model.hasZhangongReward());
    // The panel is open before the last point arrives, so the card must become claimable through
    // the model's signal and not by opening anew.
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_EXCHANGE_VIEW, ItemWindow{{.index = ExchangeView::Merit}});
    client.frames();
    client.receive(m_role_score_change_toc{.type = Model::ZHANGONG, .score = 1});
    EXPECT_TRUE(model.hasZhangongReward());
    // Taps twice without an answer in between. One deal may go out: sent() takes it, and nothing
    // may be left after it.
    for (int quickly = 2; quickly--;) client.tap("ExchangeView/offer" + std::to_string(least->exchangeId) + "/领 取");
    EXPECT_EQ(client.sent<m_exchange_npc_deal_tos>().deal_id, least->exchangeId);
    EXPECT_TRUE(client.allSent<m_exchange_npc_deal_tos>().empty());
    client.receive(m_exchange_4v4_log_update_toc{.deal_id = least->exchangeId});
    EXPECT_FALSE(model.hasZhangongReward());
}

// Asking for 1, 1 and 2 sends two deals. The answer names no id and frees the deal asked first, so
// 1 can go again while 2 still waits.
TEST_F(Exchange, OneThingIsPaidOnceBeforeItsAnswer) {
    constexpr int kOne = 1, kOther = 2;
    for (const int thing : {kOne, kOne, kOther}) ExchangeShopController::deal(thing);
    EXPECT_EQ(client.allSent<m_exchange_npc_deal_tos>().size(), 2u);
    client.receive(m_exchange_npc_deal_toc{});
    for (const int thing : {kOne, kOther}) ExchangeShopController::deal(thing);
    EXPECT_EQ(client.sent<m_exchange_npc_deal_tos>().deal_id, kOne);
    EXPECT_TRUE(client.allSent<m_exchange_npc_deal_tos>().empty());
}

// Entering again as the same role keeps scores and claims; entering under another id must drop
// both, or one role would see the other's rewards as taken.
TEST_F(Exchange, AnotherRoleHasHisOwnScoresAndRewards) {
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    const auto isKnown = [&] {
        return model.getScore(Model::JEMSTONE) && !model.getZhangongHasGotExchangeId().empty();
    };
    client.receive(m_role_score_query_toc{.type = Model::JEMSTONE, .score = 100});
    client.receive(m_exchange_4v4_log_toc{.deal_list = {21000131}});
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_TRUE(isKnown()) << "he is back";
    RoleEntry(DataGlobal().myId + 1);
    Dispatcher::dispatchEvent(EventType::GAME_ENTER);
    EXPECT_FALSE(model.getScore(Model::JEMSTONE));
    EXPECT_TRUE(model.getZhangongHasGotExchangeId().empty());
}

// The purse holds silver for exactly one potion and bound silver for ten. One is payable; a second
// would need twice the price, and the bound silver must not fill the gap.
TEST_F(Exchange, SilverIsNotPaidWithBoundSilver) {
    constexpr int kPotion = 601011;
    const int price = Model::amountOf(gameconfig::npcExchange[kPotion]->deduct1);
    PlayerFacts::getInstance().silver = price, PlayerFacts::getInstance().silver_bind = 10 * price;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_EXCHANGE_VIEW,
                              OpenGoodsExchange{{}, gameconfig::npcExchange[kPotion]});
    client.frames();
    const auto* cost = dynamic_cast<CostLine*>(Drive::find("GoodsExchangeView/CostLine"));
    ASSERT_TRUE(cost);
    EXPECT_TRUE(cost->isEnough());
    client.tap("GoodsExchangeView/plus");
    EXPECT_FALSE(cost->isEnough());
}

TEST_F(Exchange, AFestivalWithoutAKnownTokenOffersNothing) {
    // Id 1 has no item row, so one of the two offers remains.
    client.receive(m_jieri_kesmor_exchange_toc{.item_id = 20503004, .exchange_list = {{601011, 3}, {1, 4}}});
    ASSERT_EQ(model.getActivityExchangeList().size(), 1u) << "an unknown thing is left out";
    EXPECT_EQ(model.getActivityExchangeList()[0]->name, "金创药");
    // This message names no token, so the offer stored a moment ago must go too, although its
    // thing is known.
    client.receive(m_jieri_kesmor_exchange_toc{.exchange_list = {{601011, 3}}});
    EXPECT_TRUE(model.getActivityExchangeList().empty());
    EXPECT_FALSE(model.isHaveActivityExchangeItem());
}

}  // namespace
