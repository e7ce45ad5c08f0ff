/*
 * Plays server messages and taps into a test client and checks what the castle's model, windows
 * and announcements make of them. The fixture logs in a hero of level 84 and holds the model; the
 * tests then follow one rule each through the same handlers the game uses. Requests are checked by
 * what the client has sent, windows by their path in the node tree.
 */
#include "engine/drive/Drive.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dominate/DominateEvents.h"
#include "gamecore/modules/ranking/RankingModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/warOfCity/WarOfCityEvents.h"
#include "gamecore/modules/warOfCity/WarOfCityModel.h"
#include "gamecore/ui/UIButton.h"
#include "proto/activity.h"
#include "tests/harness/TestClient.h"

namespace {

struct Castle : testing::Test {
    TestClient client{inGame(level(84))};
    WarOfCityModel& model = WarOfCityModel::getInstance();
    // The message replaces the whole tally, so figures worshipped earlier in a test have to be
    // told again.
    void worshipped(int type, int times) { client.receive(m_worship_info_toc{.info = {{type, times}}}); }
};

TEST_F(Castle, OnlyThoseWhoStandThereAreWorshippedAndAnewEachDay) {
    EXPECT_EQ(model.getLeftWorshipType(), 1) << "there may be a lord";
    client.receive(m_siege_info_toc{});
    EXPECT_EQ(model.getLeftWorshipType(), 0);
    client.receive(m_siege_info_toc{.king_id = 5, .king_name = "剑舞红尘", .king_family = 3});
    RankingModel::getInstance().setFirstCateData({{.category = 2, .role_id = 7}});
    // The lord and the champion of category 2; no other champion is known.
    EXPECT_EQ(model.getLeftWorshipType(), 2);
    worshipped(WarOfCityModel::Lord, 1);
    EXPECT_EQ(model.getLeftWorshipType(), 1);
    EXPECT_EQ(model.getLeftWorshipByType(WarOfCityModel::Lord), 0);
    EXPECT_EQ(model.getLeftWorshipByType(WarOfCityModel::Warrior), 0) << "nobody is the first warrior";
    // Unchecked, only the rule and the tally count: nothing done yet, so 1 is left although no
    // such statue can be worshipped.
    EXPECT_EQ(model.getLeftWorshipByType(WarOfCityModel::Warrior, true), 1);
    // Takes out what was sent so far, so that the count of 1 below belongs to the new day alone.
    client.allSent<m_worship_info_tos>();
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    EXPECT_EQ(model.getLeftWorshipType(), 2);
    EXPECT_EQ(client.allSent<m_worship_info_tos>().size(), 1u);
}

TEST_F(Castle, WhatTheLordsPeopleHaveFetchedIsGreyForTheDay) {
    client.receive(m_siege_info_toc{.king_id = 5, .king_name = "剑舞红尘", .king_family = 3});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CASTELLAN_VIEW, OpenClose{.index = WarOfCityModel::Lord});
    client.frames(30);
    const auto isGrey = [&](const char* path) { return dynamic_cast<UIButton&>(*Drive::find(path)).isGrey(); };
    // A refusal ends in errorHandler before setFetched, so the button must stay as it was.
    client.receive(m_siege_operate_toc{.type = WarOfCityModel::Salary, .err_code = 1, .reason = "只有城主才有工资"});
    client.frames(3);
    EXPECT_FALSE(isGrey("CastellanView/salary"));
    client.receive(m_siege_operate_toc{.type = WarOfCityModel::Salary});
    client.frames(3);
    EXPECT_TRUE(isGrey("CastellanView/salary") && !isGrey("CastellanView/spoils"));
    Dispatcher::dispatchEvent(EventType::NEW_DAY);
    client.frames(3);
    EXPECT_FALSE(isGrey("CastellanView/salary"));
}

TEST_F(Castle, WhoDefendsIsToldToWhoeverCanKnow) {
    EXPECT_EQ(model.getSide(3), "") << "nobody has told who holds the city";
    client.receive(m_siege_info_toc{.king_id = 5, .king_family = 3});
    EXPECT_EQ(model.getSide(0), "");
    EXPECT_EQ(model.getSide(3), "守城方");
    EXPECT_EQ(model.getSide(4), "攻城方");
}

TEST_F(Castle, AnOfficeWithoutAHolderIsVacantAgain) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DOMINATE_VIEW, OpenClose{.index = 2});
    const auto vacant = [&] {
        client.seconds(0.3);
        const std::string tree = client.tree("DominateView");
        size_t count = 0;
        // Goes one byte past each hit, or find would return the same place for ever.
        for (size_t at = 0; (at = tree.find("虚位以待", at)) != tree.npos; ++at) ++count;
        return count;
    };
    EXPECT_EQ(vacant(), 5u);
    // Four of the five places are filled: office 3 is named twice and both take a place, since
    // there are three elders. That leaves 1 vacant. The order of the list is mixed on purpose of
    // the check: places go by office.
    client.receive(m_siege_office_roles_toc{
        .family_name = "听雪楼", .list = {{3, "甲", 1, 1}, {1, "乙", 1, 1}, {3, "丙", 2, 2}, {2, "丁", 3, 2}}});
    EXPECT_EQ(vacant(), 1u);
    // A shorter list must empty the places it no longer names: 5 - 1 = 4.
    client.receive(m_siege_office_roles_toc{.family_name = "风云阁", .list = {{1, "戊", 1, 1}}});
    EXPECT_EQ(vacant(), 4u);
    EXPECT_TRUE(Drive::find("DominateView/戊"));
    client.receive(m_siege_info_toc{.king_id = 5});
    // Drops the requests made up to the first lord; what remains to be counted is the one caused
    // by the change from 5 to 6.
    client.allSent<m_siege_office_roles_tos>();
    client.receive(m_siege_info_toc{.king_id = 6});
    EXPECT_EQ(client.allSent<m_siege_office_roles_tos>().size(), 1u) << "the city has another lord";
}

TEST_F(Castle, NobodyIsProclaimedWithoutAWinner) {
    // A result without king_name is dropped before anything is queued, so even a second later no
    // edict stands there.
    client.receive(m_siege_result_toc{});
    client.seconds(1);
    EXPECT_FALSE(Drive::find("ZhaoShuView"));
    client.receive(m_siege_result_toc{.king_family_name = "听雪楼", .king_name = "剑舞红尘"});
    client.seconds(1);
    EXPECT_TRUE(Drive::find("ZhaoShuView"));
}

TEST_F(Castle, NobodyIsCalledToASiegeThatIsOver) {
    constexpr int kSiege = 2;
    // The call comes before the activity starts. The start must leave it alone, and only the stop,
    // a step from open to closed, may take it away.
    client.receive(m_siege_operate_toc{.type = WarOfCityModel::Starts});
    client.receive(m_activity_start_toc{.id = kSiege});
    client.seconds(1);
    EXPECT_TRUE(Drive::find("AlertView/前 往"));
    client.receive(m_activity_stop_toc{.id = kSiege});
    client.seconds(0.1);
    EXPECT_FALSE(Drive::find("AlertView"));
}

TEST_F(Castle, AStatueIsWorshippedFromItsLevelOn) {
    // Both sides of the limit: at 79 the tap sends nothing, at 80 one request. No lord has been
    // told of, which the model counts as present, so he does not stand in the way.
    for (const auto& [level, asked] : {std::pair{79, 0u}, {80, 1u}}) {
        myRole().attr.level = level;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CASTELLAN_VIEW, OpenClose{.index = WarOfCityModel::Lord});
        client.seconds(1.1);
        client.tap("CastellanView/worship");
        EXPECT_EQ(client.allSent<m_worship_fetch_tos>().size(), asked) << level;
    }
}

}  // namespace
