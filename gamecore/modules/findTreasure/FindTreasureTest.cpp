/*
 * Plays the server and the player: messages are fed to a test client, buttons are tapped, and the
 * tests look at the model, the panels and the requests that went out. The fixture starts each test
 * with a role of level 80 in the game, and its helpers build the usual messages. Both sent and
 * allSent take what they return out of the record, so a bare call of allSent drops earlier
 * requests before the step that matters. Waiting in frames or seconds lets panels and timers run.
 */
#include "engine/drive/Drive.h"
#include "engine/node/Node.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/rules/LoginRecords.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/findTreasure/FindTreasureEvents.h"
#include "gamecore/modules/findTreasure/FindTreasureModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/ui/OfRole.h"
#include "proto/exchange.h"
#include "proto/goods.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

using namespace EventType;

namespace {

// kNextSword is what kSword can be exchanged for; the offer's button and the deal both go by its
// id.
constexpr int kPotion = 601011, kRare = 1900001, kSword = 1011010, kNextSword = 1011011;

struct TreasureHunt : testing::Test {
    static std::vector<p_goods> goods(std::initializer_list<int> ids) {
        std::vector<p_goods> all;
        for (const int id : ids) all.push_back({.id = id, .typeid_ = kPotion, .num = 1});
        return all;
    }
    // Lists the ids cell by cell, each followed by a blank. An empty cell reads 0, and a depot
    // without cells gives an empty string.
    std::string contents() const {
        std::string ids;
        for (const auto& cell : model.getDepotCells()) ids += std::to_string(cell.id) + " ";
        return ids;
    }
    // The golden key is ITEM2 and the plain one ITEM1. Each has its own id and place in the bag,
    // so neither replaces the other.
    void keys(int golden, int plain) {
        client.receive(m_goods_update_toc{
            .goods = {{.id = 1, .typeid_ = FindTreasureModel::ITEM2, .num = golden, .bagid = 1, .position = 1},
                      {.id = 2, .typeid_ = FindTreasureModel::ITEM1, .num = plain, .bagid = 1, .position = 2}}});
    }
    // This answer carries the whole score, unlike m_role_score_change_toc, which carries the
    // difference.
    void points(int64_t score) {
        client.receive(m_role_score_query_toc{.type = ExchangeShopModel::BAOZHANG, .score = score});
    }
    // The grade belongs to the setup: the offers are for his class and rebirth. A smelted value
    // above 0 makes an upgrade ask first.
    void wearSword(int smelted = 0) {
        myRole().attr.grade = 3;
        myRole().loadEquip({.id = 11, .typeid_ = kSword, .num = 1, .loadposition = 101, .ronglian = smelted});
    }
    TestClient client{inGame(level(80))};
    FindTreasureModel& model = FindTreasureModel::getInstance();
};

TEST_F(TreasureHunt, TheDepotFollowsWhateverComesInWhateverOrder) {
    // Something leaves a depot that nobody has told of yet: there are no cells and no goods, and
    // nothing may break.
    client.receive(m_hunt_depot_update_toc{.goods = goods({1})});
    EXPECT_EQ(contents(), "") << "nothing is known yet";
    // Five goods for four cells: the 7 is kept in the model but has no cell to show in.
    client.receive(m_hunt_depot_info_toc{.depot_num = 4, .goods_lst = goods({9, 3, 5, 2, 7})});
    EXPECT_EQ(contents(), "9 3 5 2 ");
    EXPECT_EQ(model.getDepotGoodsNum(), 4) << "what has no cell doesn't count";
    // With 3 and 9 gone, the 7 moves into view and one cell is left over, shown as 0. The order of
    // the rest stays as it was.
    client.receive(m_hunt_depot_update_toc{.goods = goods({3, 9})});
    EXPECT_EQ(contents(), "5 2 7 0 ") << "also while nobody looks";
    // Tidying sorts by id, whatever order the answer has.
    client.receive(m_hunt_depot_tidy_toc{.goods_list = goods({7, 2, 5})});
    EXPECT_EQ(contents(), "2 5 7 0 ");
    client.receive(m_hunt_depot_update_toc{.err_code = 6, .goods = goods({2})});
    EXPECT_EQ(contents(), "2 5 7 0 ") << "refused";
    // The depot belongs to a role, so entering the game as the next id has to leave nothing of it.
    RoleEntry(DataGlobal().myId + 1);
    Dispatcher::dispatchEvent(GAME_ENTER);
    EXPECT_EQ(model.getDepotGoodsNum(), 0) << "another role";
}

TEST_F(TreasureHunt, TenAtATimeLeaveTheDepot) {
    // Twelve goods, so one tap can't take them all: the request must name the first ten in the
    // order of the cells.
    client.receive(m_hunt_depot_info_toc{.depot_num = 20, .goods_lst = goods({1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12})});
    Dispatcher::dispatchEvent(OPEN_CLOSE_TREASURE_DEPOT_VIEW, kOpen);
    client.frames(30);
    client.tap("TreasureDepotView/extracBtn");
    EXPECT_EQ(client.sent<m_hunt_depot_fetch_tos>().goodsid, (std::vector<int64_t>{1, 2, 3, 4, 5, 6, 7, 8, 9, 10}));
    // An answer with cells but no goods empties the depot, and the button then has nothing to ask
    // for.
    client.receive(m_hunt_depot_info_toc{.depot_num = 20});
    client.seconds(1);
    client.tap("TreasureDepotView/extracBtn");
    EXPECT_TRUE(client.allSent<m_hunt_depot_fetch_tos>().empty());
}

TEST_F(TreasureHunt, BothKeysAndFreeDrawsPayAndWhatLacksIsOffered) {
    // The listener writes to offer by reference and is tied to scope, which is declared later and
    // therefore destroyed earlier.
    std::optional<OpenGoodsBuy> offer;
    Scope scope;
    Dispatcher::addEventListener(scope, OPEN_CLOSE_GOODS_BUY_VIEW, [&](const OpenGoodsBuy& o) { offer = o; });
    // One golden key, two plain ones and the 2 free draws below pay for exactly 5.
    keys(1, 2);
    client.receive(m_hunt_info_toc{.free_times = 2});
    Dispatcher::dispatchEvent(OPEN_CLOSE_FIND_TREASURE_VIEW, kOpen);
    client.frames(30);
    client.tap("FindTreasureView/findFiveBtn");
    EXPECT_EQ(client.sent<m_hunt_fetch_tos>().num, 5);
    // No answer to the first tap has come, so still 5 draws can be paid and ten lack 5. The offer
    // is the one that belongs to the button for ten, with the number cut down to what lacks.
    client.tap("FindTreasureView/findTenBtn");
    ASSERT_TRUE(offer);
    EXPECT_EQ(offer->data.goodsId, 20010083);
    EXPECT_EQ(offer->num, 5) << "only what lacks";
    EXPECT_TRUE(client.allSent<m_hunt_fetch_tos>().empty());
}

TEST_F(TreasureHunt, RecordsHoldOwnDrawsAndTheRareOnesOfAll) {
    const int64_t me = DataGlobal().myId;
    const m_hunt_info_toc told{
        .history = {{me, "我", kPotion, 1}, {me, "我", kRare, 1}, {7, "他", kRare, 1}, {7, "他", kPotion, 1}}};
    client.receive(told);
    // The number is remembered instead of written out, as the colours in the configuration decide
    // which items are rare.
    const size_t rare = model.rare.size();
    EXPECT_EQ(model.mine.size(), 2u);
    client.receive(m_hunt_fetch_toc{.err_code = 6, .item = {kPotion}, .num = {1}});
    EXPECT_EQ(model.mine.size(), 2u) << "a refused draw is none";
    // Drops the requests sent so far, so the ones found below come from the draw.
    client.allSent<m_hunt_info_tos>();
    client.receive(m_hunt_fetch_toc{.item = {kPotion, kRare}, .num = {2, 1}});
    ASSERT_EQ(model.mine.size(), 4u);
    EXPECT_EQ(model.mine[0].item_id, kRare) << "the last one first";
    client.sent<m_hunt_info_tos>();
    client.sent<m_hunt_depot_info_tos>();
    // The full history replaces the draws added in the meantime; adding to them would give 6
    // instead of 2.
    client.receive(told);
    EXPECT_EQ(model.mine.size(), 2u);
    EXPECT_EQ(model.rare.size(), rare);
}

TEST_F(TreasureHunt, FreeDrawsAreAskedForFromTheSixthLevelOn) {
    // Passing 6 or 7 asks. The step from 5 to 8 passes both and must still ask once, which the
    // comparison with size_t(asks) checks.
    for (const auto& [before, now, asks] :
         {std::tuple{4, 5, false}, {5, 6, true}, {5, 8, true}, {6, 7, true}, {7, 8, false}}) {
        client.allSent<m_hunt_info_tos>();
        RoleChange change;
        change.oldValue = before, change.newValue = now;
        Dispatcher::dispatchEvent(ROLE_SUPER_VIP_LEVEL_CHANGE, change);
        EXPECT_EQ(client.allSent<m_hunt_info_tos>().size(), size_t(asks)) << before << " " << now;
    }
}

TEST_F(TreasureHunt, NewsOfAnExchangeCallOnlyWhoWantsThem) {
    const auto isTold = [] { return Drive::find("AlertView/点击查看") != nullptr; };
    // Many points alone are no news. This also sets the score that later ones are compared with.
    points(5000);
    EXPECT_FALSE(isTold()) << "he wears nothing that has a successor";
    wearSword();
    points(100);
    EXPECT_FALSE(isTold()) << "too few points";
    // The first score that suffices for the sword's successor. The reminder may come with a delay,
    // so two seconds pass before looking.
    points(1200);
    client.seconds(2);
    ASSERT_TRUE(isTold());
    client.tap("AlertView/点击查看");
    client.frames(30);
    EXPECT_TRUE(Drive::find("ExchangeEquipView"));
    // The open view holds the reminder back, but the score is remembered all the same. That is why
    // the same 1300 after closing counts as nothing new.
    points(1300);
    EXPECT_FALSE(isTold()) << "he is there";
    Dispatcher::dispatchEvent(OPEN_CLOSE_EXCHANGE_EQUIP_VIEW, kClose);
    client.frames(30);
    points(1300);
    client.seconds(2);
    EXPECT_FALSE(isTold()) << "asked again, nothing changed";
    // Silences the reminder as the player would. The 1400 that follows is a real change, so the
    // tag is what keeps it quiet.
    GameUtil::setAlertTag("onClickSeeTag");
    points(1400);
    client.seconds(2);
    EXPECT_FALSE(isTold() || Drive::find("ExchangeEquipView")) << "he wants to hear no more today";
}

TEST_F(TreasureHunt, AnUpgradeAsksBeforeSmeltingIsLost) {
    // Keeps the reminder of new offers away, so the one alert that the taps below can meet is the
    // question about the upgrade.
    GameUtil::setAlertTag("onClickSeeTag");
    const std::string button = "ExchangeEquipView/offer" + std::to_string(kNextSword) + "/exchangeBtn";
    // Smelted to 3, so there is something to lose and the tap must ask. Declining sends nothing,
    // agreeing sends the deal.
    wearSword(3);
    points(1200);
    Dispatcher::dispatchEvent(OPEN_CLOSE_EXCHANGE_EQUIP_VIEW, kOpen);
    client.seconds(1);
    client.tap(button);
    client.tap("AlertView/取消");
    EXPECT_TRUE(client.allSent<m_exchange_npc_deal_tos>().empty());
    client.seconds(1.5);
    client.tap(button);
    client.tap("AlertView/确定");
    EXPECT_EQ(client.sent<m_exchange_npc_deal_tos>().deal_id, kNextSword);
    // The server's answer in three parts: the old sword goes, the price is taken off, and the deal
    // is confirmed. Of 1200 points 10 are left, too few for the button to stay lit.
    client.receive(m_equip_del_toc{.slot_nums = {101}});
    client.receive(m_role_score_change_toc{.type = ExchangeShopModel::BAOZHANG, .score = -1190});
    client.receive(m_exchange_npc_deal_toc{});
    client.frames(10);
    EXPECT_TRUE(Drive::find(button)->isGrey());
    EXPECT_TRUE(Drive::find("ExchangeEquipView/现有宝藏积分：10"));
}

TEST_F(TreasureHunt, NewsOfThePointsLetNoSecondTapThrough) {
    GameUtil::setAlertTag("onClickSeeTag");
    const std::string button = "ExchangeEquipView/offer" + std::to_string(kNextSword) + "/exchangeBtn";
    // Nothing is smelted, so the tap sends the deal without a question.
    wearSword(0);
    points(3000);
    Dispatcher::dispatchEvent(OPEN_CLOSE_EXCHANGE_EQUIP_VIEW, kOpen);
    client.seconds(1);
    client.tap(button);
    EXPECT_EQ(client.allSent<m_exchange_npc_deal_tos>().size(), 1u);
    // Changed points make the view refresh while the deal is still unanswered. The refresh must
    // not free the button, or the second tap would pay again.
    points(3001);  // the line is slow
    client.seconds(1.5);
    client.tap(button);
    EXPECT_TRUE(client.allSent<m_exchange_npc_deal_tos>().empty());
}

}  // namespace
