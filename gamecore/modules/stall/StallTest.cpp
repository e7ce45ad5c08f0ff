/*
 * Plays the stall through a test client: it taps and types like a player, hands in server messages
 * and looks at what was sent and what stands on the screen. The fixture opens the stall at a
 * chosen tab and finds things by node path or by text. The tests cover searching, buying, putting
 * up, the bag pages, price parsing and the income. Requests pile up until they are taken with sent
 * or allSent, so many tests drain them first and then count what one action caused.
 */
#include "engine/drive/Drive.h"
#include "engine/input/Keys.h"
#include "engine/input/Touch.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/stall/StallBagItemPageCell.h"
#include "gamecore/modules/stall/StallBuyView.h"
#include "gamecore/modules/stall/StallEvents.h"
#include "gamecore/modules/stall/StallModel.h"
#include "gamecore/modules/stall/StallPriceView.h"
#include "proto/goods.h"
#include "proto/stall.h"
#include "tests/harness/TestClient.h"

using namespace EventType;

namespace {

constexpr int kSword = 1011003, kPotion = 601011;

struct Stall : testing::Test {
    // Runs thirty frames after the event so that the page is there before a test touches it. A
    // wanted item makes the market look for it.
    void open(int tab, int wanted = 0) {
        Dispatcher::dispatchEvent(OPEN_CLOSE_STALL_VIEW, OpenStall{{.index = tab}, wanted});
        client.frames(30);
    }
    // Goes by the node's path, while reads() searches the printed tree for a piece of text,
    // wherever it stands.
    bool sees(const std::string& path) { return Drive::find(path) != nullptr; }
    bool reads(const std::string& text) { return client.tree().find(text) != std::string::npos; }
    TestClient client{inGame(level(80))};
};

// The price is for the whole pile, and a higher id ends later, which the order in the market
// depends on.
p_stall_goods offer(int64_t id, int64_t price, int num, int64_t owner = 9) {
    return {id, owner, {.id = id, .typeid_ = kPotion, .num = num}, price, num, GameGlobal().serverTime + 100 * id};
}

// One long session: the cases build on each other and can't be reordered, since each starts from
// the search that the one before left behind.
TEST_F(Stall, EachButtonChangesOneThingOfTheSearch) {
    open(1);
    // Throws away what opening the page sent, so that the first case counts just its own request.
    client.allSent<m_stall_search_tos>();
    // Five pages, so that the button for the next page has somewhere to go.
    client.receive(m_stall_search_toc{.total_page = 5, .cur_page = 1, .goods_list = {offer(1, 100, 4)}});
    struct Case {
        std::vector<std::string> steps;
        size_t types;   // market types sent
        bool hasKinds;  // found by the keyword
        int page, type, color;
        bool isReverse;
    };
    // Choosing a category drops the colour but not the direction of sorting. Sorting goes from
    // page 2 back to page 1. The keyword search sends no market types and colour -1, yet the
    // refresh after it sends the 3 types and colour 3 again, because the search kept them. The
    // last case drops the colour once more and leaves the keyword behind.
    const Case cases[] = {
        {{"tap StallView/宝石"}, 8, false, 1, 2, -1, false},
        {{"tap StallView/攻击类宝石"}, 3, false, 1, 2, -1, false},
        {{"tap StallView/filterBtn", "sleep 0.3", "tap StallFilterPanel/btn0", "sleep 0.3",
          "tap StallFilterPanel/蓝色"},
         3,
         false,
         1,
         2,
         3,
         false},
        {{"tap StallFilterPanel/closeBtn", "sleep 0.3", "tap StallView/nextBtn"}, 3, false, 2, 2, 3, false},
        {{"tap StallView/priceBtn"}, 3, false, 1, 2, 3, true},
        {{"type StallView/keyword 金创药", "tap StallView/searchBtn"}, 0, true, 1, 1, -1, true},
        {{"tap StallView/refreshBtn"}, 3, true, 1, 1, 3, true},
        {{"tap StallView/priceBtn"}, 3, true, 1, 1, 3, false},
        {{"tap StallView/防御类宝石"}, 2, false, 1, 2, -1, false}};
    for (const Case& c : cases) {
        for (const auto& step : c.steps) client.play(step);
        const auto sent = client.allSent<m_stall_search_tos>();
        // Exactly one request for all steps of a case: opening or closing the filter panel must
        // not send anything by itself.
        ASSERT_EQ(sent.size(), 1u) << c.steps.back();
        const auto& m = sent[0];
        EXPECT_EQ(
            std::tuple(m.item_types.size(), !m.type_ids.empty(), m.page, m.search_type, m.color_filter, m.is_reverse),
            std::tuple(c.types, c.hasKinds, c.page, c.type, c.color, c.isReverse))
            << c.steps.back();
    }
    // Six characters, one more than the field takes from somebody who types. Set by the script,
    // the text still gets through to the search.
    client.play("type StallView/keyword 3级攻击宝石");
    client.play("tap StallView/searchBtn");
    EXPECT_EQ(client.sent<m_stall_search_tos>().type_ids.size(), 1u) << "long names are found, too";
    client.tap("StallView/keyword");
    // Enter ends the editing that the tap began, and here the length is checked: the message
    // appears and the text is gone from the field.
    Keys::release(kKeyEnter);
    client.frames();
    EXPECT_TRUE(reads("关键字不能超过5个字符!") && !sees("StallView/3级攻击宝石"));
    // Blanks must not reach byKeyword as an empty name, for that is found in every item and would
    // ask for all kinds at once.
    client.play("type StallView/keyword \"   \"");
    client.play("tap StallView/searchBtn");
    EXPECT_TRUE(client.allSent<m_stall_search_tos>().empty()) << "every item has nothing in its name";
    client.play("tap StallView/filterBtn");
    client.play("sleep 0.3");
    Dispatcher::dispatchEvent(OPEN_CLOSE_STALL_VIEW, OpenStall{kClose});
    client.frames();
    EXPECT_FALSE(sees("StallFilterPanel")) << "the panel goes with its page";
}

TEST_F(Stall, TheMarketShowsWhatItGetsAndAsksBeforeBuying) {
    open(1);
    const int64_t me = myRole().base.role_id;
    // Ids 1 to 3 end one after the other, and the third belongs to the player himself.
    client.receive(m_stall_search_toc{
        .total_page = 1, .cur_page = 1, .goods_list = {offer(1, 100, 3), offer(2, 100, 4), offer(3, 7, 1, me)}});
    // The paths count rows, not ids. What ends last is on top, so row 3 holds id 1 with 100 / 3 =
    // 33.33 for a piece, and row 2 holds id 2 with 100 / 4 = 25.
    EXPECT_TRUE(sees("StallView/offer3/33.33") && sees("StallView/offer2/25")) << "the last to end comes first";
    client.allSent<m_stall_search_tos>();
    // There is a single page, so the tap must end in a message and not in a request.
    client.play("tap StallView/nextBtn");
    EXPECT_TRUE(reads("现在已经是最大页数") && client.allSent<m_stall_search_tos>().empty());
    client.play("tap StallView/offer2/buyBtn");
    // Nothing is bought before the question is answered. The request names the seller, 9, and the
    // offer, 2.
    client.play(R"(tap "AlertView/确 定")");
    const auto bought = client.sent<m_stall_buy_goods_tos>();
    EXPECT_EQ(std::pair(bought.role_id, bought.id), std::pair(int64_t{9}, int64_t{2}));
    // Refused or not, the answer makes the page ask once for a fresh list, as the old one no
    // longer holds.
    client.receive(m_stall_buy_goods_toc{.error_code = 4});
    EXPECT_EQ(client.allSent<m_stall_search_tos>().size(), 1u) << "somebody else was quicker";
    client.receive(m_stall_buy_goods_toc{});
    EXPECT_EQ(client.allSent<m_stall_search_tos>().size(), 1u);

    client.receive(m_stall_search_toc{.total_page = 0, .cur_page = 0});
    EXPECT_TRUE(reads("暂时没有玩家出售此类商品"));
}

// The list may be replaced between finger down and finger up. The tap counts if the same offer is
// still there and is dropped if another has taken its place.
TEST_F(Stall, ADearerOfferThatComesUnderTheFingerIsNotBought) {
    open(1);
    const auto show = [&](const p_stall_goods& first) {
        client.receive(m_stall_search_toc{.total_page = 1, .cur_page = 1, .goods_list = {first}});
    };
    for (const int64_t price : {100, 900}) {
        show(offer(1, 100, 1));
        client.seconds(2);
        const Node* buy = Drive::find("StallView/buyBtn");
        ASSERT_TRUE(buy);
        // The place on the screen is worked out before the list changes, so the finger goes up
        // exactly where it came down.
        const Vec2 at = buy->toScreen()(buy->getBox().center());
        Touches::down(0, at);
        // In the first round the same offer 1 arrives again at 100. In the second it is offer 2 at
        // 900, and no question may appear.
        show(offer(price == 100 ? 1 : 2, price, 1));
        Touches::up(0, at);
        client.frames();
        EXPECT_EQ(sees("AlertView"), price == 100);
        // Closes the question, or it would still be there in the second round, where none is
        // expected.
        if (sees("AlertView")) client.play(R"(tap "AlertView/取 消")");
    }
}

TEST_F(Stall, AnOfferIsBoughtWholeOrNotAtAll) {
    const int64_t me = myRole().base.role_id;
    PanelManager::push(make<StallBuyView>(offer(2, 100, 3)));
    client.frames(30);
    EXPECT_TRUE(reads("数量：3   单价：33.33元宝")) << client.tree();
    client.play("tap StallBuyView/mainBtn");
    const auto bought = client.sent<m_stall_buy_goods_tos>();
    EXPECT_EQ(std::pair(bought.role_id, bought.id), std::pair(int64_t{9}, int64_t{2}));
    client.frames(30);
    EXPECT_FALSE(sees("StallBuyView"));
    // The same panel with an offer of the player's own: the tap on the main button must send
    // nothing.
    PanelManager::push(make<StallBuyView>(offer(3, 7, 1, me)));
    client.frames(30);
    client.tap("StallBuyView/mainBtn");
    EXPECT_TRUE(client.allSent<m_stall_buy_goods_tos>().empty()) << "nobody buys from himself";
}

TEST_F(Stall, ThirteenGoodsTakeTwoPages) {
    EXPECT_EQ(StallBagItemPageCell::getCount(), 1) << "an empty one";
    // Numbers run from 21 to 33, so each pile can be told by its count: 21 to 32 belong on the
    // first page and 33 alone on the second.
    for (int i = 1; i <= 13; ++i)
        BagModel::getInstance().addGoods({.id = i, .typeid_ = kPotion, .num = 20 + i, .bagid = 1, .position = i},
                                         {.quiet = true});
    EXPECT_EQ(StallBagItemPageCell::getCount(), 2);
    auto& page = *LayerManager().topLayer->addChild(make<StallBagItemPageCell>());
    // The quotes make it match a whole text and not digits inside a longer number.
    const auto holds = [&](int num) { return reads("\"" + std::to_string(num) + "\""); };
    page.updateCell(1);
    client.frames();
    EXPECT_TRUE(holds(21) && holds(32) && !holds(33));
    // The same cell is used for the second page, so the goods of the first must be gone from it.
    page.updateCell(2);
    client.frames();
    EXPECT_TRUE(holds(33) && !holds(32));
}

TEST_F(Stall, ALinkLooksForItsItem) {
    open(1, kSword);
    const auto sent = client.allSent<m_stall_search_tos>();
    // The page sends its usual request first, and the search for the wanted item follows as the
    // second.
    ASSERT_EQ(sent.size(), 2u);
    EXPECT_EQ(sent[1].type_ids.front(), kSword);
}

TEST_F(Stall, PricesAreWholeNumbers) {
    // The row of 23 digits would not fit into 64 bits and shows that the cap works along the way.
    // A minus alone has no digits left behind it and is refused, as are fractions and letters.
    const std::pair<const char*, std::optional<int>> cases[] = {{"0", 1},
                                                                {"588", 588},
                                                                {" 12 ", 12},
                                                                {"1234567", 999999},
                                                                {"99999999999999999999999", 999999},
                                                                {"-5", 1},
                                                                {"12.5", {}},
                                                                {"abc", {}},
                                                                {"", {}},
                                                                {"-", {}}};
    for (const auto& [text, price] : cases) EXPECT_EQ(StallPriceView::priceOf(text), price) << text;
}

TEST_F(Stall, ThingsArePutUpWholeAndSuccessIsSaidAfterIt) {
    client.receive(m_goods_update_toc{
        .goods = {{.id = 5, .typeid_ = kPotion, .num = 7, .bagid = 1, .position = 1},
                  {.id = 6, .typeid_ = kPotion, .num = 7, .bind = true, .bagid = 1, .position = 2}}});
    EXPECT_EQ(StallModel::getBagGoods().size(), 1u) << "what is bound stays";
    Dispatcher::dispatchEvent(REQUEST_PUT_STALL_EQUIP, int64_t{5});
    // Asked twice on purpose: the second panel must replace the first, which is seen further down
    // when one agreement leaves none open.
    Dispatcher::dispatchEvent(REQUEST_PUT_STALL_EQUIP, int64_t{5});
    client.frames(30);
    // The price is still empty, so nothing is sent and the panel stays.
    client.play("tap StallPriceView/mainBtn");
    EXPECT_TRUE(client.allSent<m_stall_add_goods_tos>().empty() && sees("StallPriceView"));
    client.play("type StallPriceView/price 300");
    // The pile changes from 7 to 6 while the panel is open. Both the number shown and the number
    // sent later must follow the bag.
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kPotion, .num = 6, .bagid = 1, .position = 1}}});
    EXPECT_TRUE(sees("StallPriceView/数量：6")) << "he has drunk one";
    client.play("tap StallPriceView/mainBtn");
    const auto put = client.sent<m_stall_add_goods_tos>();
    EXPECT_EQ(std::tuple(put.goods_id, put.num, put.price, put.currency), std::tuple(int64_t{5}, 6, 300, 2));
    client.frames(30);
    EXPECT_FALSE(sees("StallPriceView")) << "there was only one";
    Dispatcher::dispatchEvent(REQUEST_PUT_STALL_EQUIP, int64_t{5});
    client.frames(30);
    // This update empties the pile, and the panel, which watches the bag, closes by itself.
    client.receive(m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kPotion}}});
    client.frames(30);
    EXPECT_FALSE(sees("StallPriceView")) << "nothing is left to sell";

    // A refusal neither claims success nor asks for the player's offers again; the success after
    // it does both.
    client.receive(m_stall_add_goods_toc{.error_code = 1, .reason = "绑定物品"});
    EXPECT_FALSE(reads("上架成功"));
    EXPECT_TRUE(client.allSent<m_stall_mystall_tos>().empty());
    client.receive(m_stall_add_goods_toc{});
    EXPECT_TRUE(reads("上架成功"));
    EXPECT_EQ(client.allSent<m_stall_mystall_tos>().size(), 1u);
    client.receive(m_stall_del_goods_toc{.error_code = 1, .reason = "该商品已售出"});
    EXPECT_FALSE(reads("下架成功"));
    // Asked for even after a refusal, because an offer that was sold meanwhile has to disappear
    // from his list.
    EXPECT_EQ(client.allSent<m_stall_mystall_tos>().size(), 1u) << "it leaves the list";
}

// Both additions are set on the sword, and their order differs by place: one way round when it is
// put up or bought, the other when its price is changed.
TEST_F(Stall, WhatIsForSaleIsNamedBySmeltingFirst) {
    p_goods sword{.id = 5, .typeid_ = kSword, .num = 1};
    sword.shenhua_level = 2, sword.ronglian = 1;
    PanelManager::push(StallPriceView::toPutUp(sword));
    client.frames(30);
    EXPECT_TRUE(reads("稀有·【神】")) << client.tree();
    PanelManager::pushAnew(StallPriceView::toChange({.id = 1, .detail = sword, .price = 9, .num = 1}));
    client.frames(30);
    EXPECT_TRUE(reads("【神】稀有·")) << "in the stall as everywhere else";
    open(1);
    client.receive(m_stall_search_toc{.total_page = 1,
                                      .cur_page = 1,
                                      .goods_list = {{.id = 1, .owner_id = 9, .detail = sword, .price = 9, .num = 1}}});
    client.play("tap StallView/offer1/buyBtn");
    EXPECT_TRUE(reads("元宝购买稀有·【神】"));
}

TEST_F(Stall, TheIncomeIsTaken) {
    open(3);
    client.sent<m_stall_sale_info_tos>();
    client.receive(m_stall_sale_info_toc{
        .gold_income = 640, .log_list = {{GameGlobal().serverTime, "剑舞红尘", 640, 2, 1, "青锋长刀", 0, 1, 3}}});
    EXPECT_TRUE(reads("640") && reads("【神】青锋长刀") && reads("花640元宝购买"));
    client.play("tap StallView/fetchBtn");
    client.sent<m_stall_fetch_profit_tos>();
    // After a failure the income must stay at 640; the answer without an error brings it to 0.
    client.receive(m_stall_fetch_profit_toc{.error_code = 2});
    EXPECT_TRUE(sees("StallView/income/640"));
    client.receive(m_stall_fetch_profit_toc{});
    EXPECT_TRUE(sees("StallView/income/0"));
    // Drains earlier requests, so that the one counted below comes from the visit message that
    // carries the player's own id.
    client.allSent<m_stall_sale_info_tos>();
    client.receive(m_stall_visit_toc{.role_id = DataGlobal().myId});
    EXPECT_EQ(client.allSent<m_stall_sale_info_tos>().size(), 1u) << "somebody has bought meanwhile";
}

}  // namespace
