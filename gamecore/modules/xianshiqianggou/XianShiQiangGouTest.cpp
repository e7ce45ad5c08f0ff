#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouEvents.h"
#include "gamecore/modules/xianshiqianggou/XianShiQiangGouModel.h"
#include "proto/shop.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kSouls = 2080, kShop = 9001;

struct FlashSale : testing::Test {
    void open(int icon) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_XIANSHIQIANGGOU_VIEW, OpenFlashSale{.icon = icon});
        client.frames(30);
    }
    static m_shop_items_toc stock(std::vector<int32_t> boxes, std::vector<int32_t> left, std::vector<int64_t> seconds) {
        return {.shop_id = kShop, .sale_list = boxes, .amount_list = left, .time_list = seconds};
    }
    static bool sees(const char* path) { return Drive::find(path) != nullptr; }
    static p_role_details rich() {
        auto hero = level(80);
        hero.attr.gold = 16200;
        return hero;
    }
    TestClient client{inGame(rich())};
    XianShiQiangGouModel& model = XianShiQiangGouModel::getInstance();
};

TEST_F(FlashSale, ATabBuysItsOwnBoxWhateverTheListLeavesOut) {
    open(kSouls);
    client.tap("XianShiQiangGouView/buyBtn");
    EXPECT_TRUE(sees("网络有问题"));
    client.receive(stock({9001003, 9001002}, {5, 1}, {3600, 3600}));
    EXPECT_TRUE(sees("XianShiQiangGouView/已抢光")) << "the first box is gone";
    client.tap("XianShiQiangGouView/box9001002");
    EXPECT_TRUE(sees("XianShiQiangGouView/162元抢购宝箱") && sees("XianShiQiangGouView/立即购买"));
    for (const char* tap : {"buyBtn", "buyBtn", "box9001002", "buyBtn"})
        client.tap(std::string("XianShiQiangGouView/") + tap);
    const auto bought = client.allSent<m_shop_buy_tos>();
    ASSERT_EQ(bought.size(), 1u) << "the second tap of two buys nothing";
    EXPECT_EQ(bought[0].buy_itemid, 9001002);
    client.tap("XianShiQiangGouView/box9001003");
    client.tap("XianShiQiangGouView/buyBtn");
    EXPECT_TRUE(client.allSent<m_shop_buy_tos>().empty()) << "too dear";
}

TEST_F(FlashSale, EachBoxHasItsEndAndARefusedListChangesNothing) {
    open(kSouls);
    client.receive(stock({9001001, 9001002}, {1, 1}, {2, 4}));
    client.receive(m_shop_items_toc{.err_code = 6, .shop_id = kShop});
    EXPECT_EQ(model.getBox(kShop, 9001001).left, 1);
    client.seconds(2.5);
    EXPECT_TRUE(sees("XianShiQiangGouView/已结束"));
    client.seconds(3);
    EXPECT_FALSE(sees("XianShiQiangGouView")) << "all of it is over";
}

TEST_F(FlashSale, AsksForWhatIsOnAndOpensNothingWithoutBoxes) {
    client.allSent<m_shop_items_tos>();
    MainUIModel::getInstance().onSaveIconList({kSouls, 2100});
    client.seconds(2);
    std::vector<int> asked;
    for (const auto& m : client.allSent<m_shop_items_tos>()) asked.push_back(m.shop_id);
    EXPECT_EQ(asked, (std::vector{9001, 9004}));
    open(2099);
    EXPECT_FALSE(sees("XianShiQiangGouView"));
}

}  // namespace
