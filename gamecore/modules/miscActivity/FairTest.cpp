#include <cmath>

#include "engine/drive/Drive.h"
#include "engine/input/Touch.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/miscActivity/MiscActivityEvents.h"
#include "gamecore/modules/miscActivity/MiscActivityModel.h"
#include "gamecore/modules/miscActivity/misc/jieridacan/JieRiDacan.h"
#include "proto/dungeon.h"
#include "proto/goods.h"
#include "proto/ranking.h"
#include "tests/harness/TestClient.h"

namespace {

using Model = MiscActivityModel;
constexpr int kTicket = 20503010, kDish = 20503021, kDay = 86400;

struct Fair : testing::Test {
    static bool sees(std::string_view what) { return Drive::find(what) != nullptr; }
    static std::string reads(std::string_view what) {
        const Node* label = Drive::find(what);
        return label ? label->getText() : "";
    }
    static bool reminds() { return HudEntries::feature("miscActivity").notice().shown; }
    p_jieri one(int id, int64_t lastDay, bool waits = false) {
        return {.id = id,
                .sort = id,
                .name = "页" + std::to_string(id),
                .start_time = GameGlobal().serverTime - kDay,
                .end_time = GameGlobal().serverTime + lastDay,
                .is_reward = waits};
    }
    void open(const Event<OpenClose>& window, int index = 0) {
        Dispatcher::dispatchEvent(window, OpenClose{.index = index});
        client.frames(30);
    }
    TestClient client{inGame(level(80))};
};

TEST_F(Fair, RemindsOnlyOfWhatIsListedAndStillGoesOn) {
    struct Case {
        const char* what;
        int id;
        int64_t lastDay;
        bool reminds;
    };
    for (const Case& c :
         {Case{"its last day has just begun", Model::Hunt, 0, true},
          Case{"an hour is left of it", Model::Hunt, 3600 - kDay, true}, Case{"it is over", Model::Hunt, -kDay, false},
          Case{"flowers remind in the window only", Model::Flowers, kDay, false}}) {
        client.receive(m_jieri_desc_toc{{one(c.id, c.lastDay, true)}});
        EXPECT_EQ(reminds(), c.reminds) << c.what;
    }
    const m_jieri_denglu_info_toc waits{.days = 1, .list = {{1, 1}}};
    client.receive(m_jieri_desc_toc{{one(Model::Hunt, kDay)}});
    client.receive(waits);
    EXPECT_FALSE(reminds()) << "it isn't listed";
    client.receive(m_jieri_desc_toc{{one(Model::Login, kDay)}});
    client.receive(waits);
    EXPECT_TRUE(reminds());
}

TEST_F(Fair, KeepsThePageThatIsReadWhereverItsEntryGoes) {
    client.receive(m_jieri_desc_toc{{one(Model::Hunt, kDay), one(Model::Login, kDay)}});
    open(EventType::OPEN_CLOSE_MISC_ACTIVITY_VIEW, Model::Login);
    client.receive(m_jieri_denglu_info_toc{.days = 2, .list = {{3, 0}, {1, 2}, {2, 1}}});
    EXPECT_TRUE(sees("MiscActivityView/登录2天"));
    client.receive(m_jieri_desc_toc{{one(Model::Recharge, kDay), one(Model::Hunt, kDay), one(Model::Login, kDay)}});
    client.frames(5);
    EXPECT_TRUE(sees("MiscActivityView/登录2天"));
    client.seconds(1.1f);
    client.tap("MiscActivityView/goal2/claim");
    EXPECT_EQ(client.sent<m_jieri_denglu_fetch_tos>().days, 2);
}

TEST_F(Fair, RulesLeadToTheRanksOfFlowers) {
    p_jieri flowers = one(Model::Flowers, kDay);
    flowers.desc = "<a href='event:open|300'>查看鲜花榜</a>";
    client.receive(m_jieri_desc_toc{{flowers}});
    open(EventType::OPEN_CLOSE_MISC_ACTIVITY_VIEW);
    const Node* rules = Drive::find("MiscActivityView/rules");
    ASSERT_TRUE(rules);
    const Vec2 at = rules->toScreen()({40, rules->getContentSize().height / 2});
    Touches::down(0, at);
    client.frames(2);
    Touches::up(0, at);
    client.frames(30);
    EXPECT_TRUE(sees("MiscRankView"));
    EXPECT_EQ(client.sent<m_ranking_list_tos>().rank_key, 116);
}

TEST_F(Fair, DoorsOpenAndCloseByTheClock) {
    const int64_t now = GameGlobal().serverTime;
    client.receive(m_jieri_desc_toc{{one(Model::Rabbits, kDay)}});
    open(EventType::OPEN_CLOSE_MISC_ACTIVITY_VIEW);
    client.receive(m_jieri_tylx_info_toc{{kTicket}, 400007, now + 5, now + 12});
    const auto isOpen = [] { return !Drive::find("MiscActivityView/claim")->isGrey(); };
    EXPECT_FALSE(isOpen());
    client.seconds(7);
    EXPECT_TRUE(isOpen());
    client.seconds(8);
    EXPECT_FALSE(isOpen());
}

struct FeastOfEight : Fair {
    FeastOfEight() {
        m_jieri_jidc_info_toc feast{
            .fee_list = {{10, 1000}, {1, 100}}, .chengjiu_cur_num = 1, .chengjiu_max_num = 5, .fee_type_id = kTicket};
        for (int place = 8; place >= 1; --place) feast.caipin_list.push_back({kDish + place - 1, place, place < 3});
        open(EventType::OPEN_CLOSE_JIERIDACAN_VIEW);
        client.receive(feast);
    }
    void hold(int tickets) {
        client.receive(
            m_goods_update_toc{.goods = {{.id = 5, .typeid_ = kTicket, .num = tickets, .bagid = 1, .position = 1}}});
    }
};

TEST_F(FeastOfEight, TheSpoonStopsAtWhatWasWon) {
    EXPECT_EQ(reads("JieRiDacan/count"), "今日已品尝菜品种类（2/8）");
    const Node* spoon = Drive::find("JieRiDacan/spoon");
    for (const int place : {3, 7, 7, 1, 8}) {
        client.seconds(1.1f);
        client.tap("JieRiDacan/taste1");
        client.sent<m_jieri_jidc_pinchang_tos>();
        client.tap("JieRiDacan/taste1");
        EXPECT_TRUE(client.allSent<m_jieri_jidc_pinchang_tos>().empty()) << "one tasting at a time";
        client.receive(m_jieri_jidc_pinchang_toc{.item_list = {601011, kDish + place - 1, kDish}});
        client.seconds(2);
        EXPECT_FALSE(sees("RewardFullScreenTip"));
        client.seconds(3);
        EXPECT_NEAR(std::remainder(spoon->getRotation() - 45 * float(place - JieRiDacan::kRest), 360.f), 0, 0.5f);
        client.tap("RewardFullScreenTip/sureBtn");
        client.seconds(1);
    }
    client.tap("JieRiDacan/taste1");
    client.receive(m_jieri_jidc_pinchang_toc{.item_list = {kDish + 4}});
    client.seconds(1);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_JIERIDACAN_VIEW, kClose);
    client.seconds(1);
    EXPECT_TRUE(sees("RewardFullScreenTip")) << "who leaves while it turns sees his prize";
    EXPECT_EQ(JieRiDacan::lastTurn(5, 3), 270);
    EXPECT_EQ(JieRiDacan::lastTurn(5, 7), 90);
    EXPECT_EQ(JieRiDacan::lastTurn(5, 5), 360);
}

TEST_F(FeastOfEight, TicketsPayFirstAndGoldForTheRest) {
    const auto tasted = [this] { return client.allSent<m_jieri_jidc_pinchang_tos>().size(); };
    client.tap("JieRiDacan/taste2");
    EXPECT_EQ(tasted(), 1u) << "without any nobody asks";
    client.receive(m_jieri_jidc_pinchang_toc{.err_code = 4});
    hold(3);
    client.tap("JieRiDacan/taste2");
    client.frames(5);
    EXPECT_EQ(tasted(), 0u);
    EXPECT_TRUE(sees("您当前只有3张餐券，还需要消耗700不绑定元宝才可品尝10次菜品，是否确定要品尝10次？"));
    client.tap("AlertView/确 定");
    EXPECT_EQ(tasted(), 1u);
    client.receive(m_jieri_jidc_pinchang_toc{.err_code = 4});
    hold(10);
    client.tap("JieRiDacan/taste2");
    EXPECT_EQ(tasted(), 1u);
    EXPECT_FALSE(sees("您消耗了10张餐券，免费品尝了10次")) << "not before it was granted";
    client.receive(m_jieri_jidc_pinchang_toc{.item_list = {601011}});
    client.seconds(1);
    EXPECT_TRUE(sees("您消耗了10张餐券，免费品尝了10次"));
}

TEST_F(Fair, ARefusedPrayerKeepsWhatWasReached) {
    client.receive(m_jieri_qifu_info_toc{.time = 48, .target = 50, .item_id = 22700102, .gold1 = 20, .gold2 = 180});
    open(EventType::OPEN_CLOSE_QUE_QIAO_HUI_VIEW);
    client.tap("QueQiaoHuiView/onceBtn");
    EXPECT_EQ(client.sent<m_jieri_qifu_tos>().type, 1);
    client.tap("QueQiaoHuiView/onceBtn");
    EXPECT_TRUE(client.allSent<m_jieri_qifu_tos>().empty());
    EXPECT_TRUE(sees("操作太频繁了，请稍候！"));
    client.tap("QueQiaoHuiView/tenBtn");
    EXPECT_EQ(client.sent<m_jieri_qifu_tos>().type, 2) << "that is something else";
    client.seconds(2);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_QUE_QIAO_HUI_VIEW, kClose);
    client.seconds(1);
    open(EventType::OPEN_CLOSE_QUE_QIAO_HUI_VIEW);
    client.tap("QueQiaoHuiView/onceBtn");
    EXPECT_TRUE(client.allSent<m_jieri_qifu_tos>().empty()) << "however slow the line is, he pays once";
    client.receive(m_jieri_qifu_toc{.err_code = 4});
    EXPECT_EQ(reads("QueQiaoHuiView/progress"), "祈福进度：48 / 50");
    client.receive(m_jieri_qifu_toc{.time = 58, .target = 50});
    EXPECT_EQ(reads("QueQiaoHuiView/progress"), "祈福进度：58 / 50");
    client.tap("QueQiaoHuiView/claimBtn");
    EXPECT_EQ(client.sent<m_jieri_qifu_tos>().type, 3);
}

TEST_F(Fair, OnlyAWaveThatFollowsAnotherIsCountedDown) {
    constexpr int kGiants = 400006, kGiant = 51002102;
    GameGlobal().map.mapId = kGiants;
    client.receive(m_copy_enter_toc{.map_id = kGiants, .total_wave_num = 5});
    MapPanels::showFor(kGiants);
    client.frames(5);
    for (int wave = 1; wave <= 2; ++wave) {
        client.receive(m_copy_next_wave_toc{.monster_list = {{kGiant, 2}}, .cur_wave_num = wave, .total_wave_num = 5});
        client.receive(m_copy_monster_toc{.typeid_ = kGiant});
        client.frames(5);
        EXPECT_EQ(sees("下一波的怪物来袭:3"), wave > 1) << wave;
    }
}

TEST_F(Fair, BombsAreThrownAtMonstersOnlyAndBoughtWhereNoneAreLeft) {
    constexpr int kThieves = 400007, kBomb = 20503007;
    MapPanels::showFor(kThieves);
    client.frames(5);
    client.tap("TuYeBossInfoView/bomb");
    client.frames(30);
    EXPECT_TRUE(sees("炸弹不足") && sees("GoodsBuyView"));
    client.tap("GoodsBuyView/cancelBtn");
    client.receive(m_goods_update_toc{.goods = {{.id = 6, .typeid_ = kBomb, .num = 2, .bagid = 1, .position = 2}}});
    client.frames(30);
    EXPECT_FALSE(Drive::find("TuYeBossInfoView/bomb")->isGrey());
    client.tap("TuYeBossInfoView/bomb");
    client.seconds(1);
    EXPECT_TRUE(sees("请选中目标"));
    EXPECT_TRUE(client.allSent<m_jieri_tylx_boom_tos>().empty());
}

}  // namespace
