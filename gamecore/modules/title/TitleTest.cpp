/*
 * Checks which titles come first in a list, how their attributes are ordered, which of them use up
 * a place, and how two title windows react to taps. The first three tests write to the shared
 * myRole() and ask TitleModel or TitleAttr directly. The other two let a TestClient receive server
 * messages, tap nodes by their path, and then compare the requests sent or the text on screen.
 */
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/title/TitleAttr.h"
#include "gamecore/modules/title/TitleModel.h"
#include "gamecore/modules/title/TitleView.h"
#include "proto/role.h"
#include "tests/harness/TestClient.h"

namespace {

constexpr int kWarrior = 1013, kGuest = 1031, kNoble = 1041, kCard = 2200016;

TEST(Titles, WornOnesComeFirstThenThoseHeOwns) {
    myRole().havedTitles = {kWarrior, kGuest, 1020};
    myRole().base.cur_title = {1020};
    const auto all = TitleModel::list(TitleModel::All);
    ASSERT_GE(all.size(), 4u);
    // 1020 is worn and so goes before the two that are merely owned; 1014 is neither and comes
    // fourth.
    EXPECT_EQ(std::vector(all.begin(), all.begin() + 4), (std::vector{1020, kWarrior, kGuest, 1014}))
        << "the guest's is shown to guests alone";
    EXPECT_EQ(TitleModel::list(TitleModel::Normal).front(), kGuest);
    EXPECT_EQ(TitleModel::list(TitleModel::Event).front(), 1020);
}

TEST(Titles, TheirSumBeginsWithWhatStrikes) {
    std::string names;
    for (const auto& line : TitleAttr::ofWorn()) names += line.first + " ";
    EXPECT_EQ(names, "攻击 魔法 道术 防御 魔防 伤害 免伤 ");
}

TEST(Titles, OnlySomeNeedAPlace) {
    myRole().titleLimit = 1;
    struct Case {
        std::vector<int> worn;
        int title;
        bool fits;
    };
    // With a limit of 1, the three worn titles of the second case still leave room for kGuest, so
    // they use up no place. kGuest does use one, which shuts out kNoble but not kCard.
    for (const Case& c : {Case{{}, kGuest, true},
                          {{TitleModel::kVip, kWarrior, kCard}, kGuest, true},
                          {{kGuest}, kNoble, false},
                          {{kGuest}, kCard, true}}) {
        myRole().base.cur_title = c.worn;
        EXPECT_EQ(TitleModel::hasPlaceFor(c.title), c.fits) << c.title;
    }
}

TEST(Titles, TheChosenOneKeepsItsPageWhileTheListChanges) {
    TestClient client{inGame(level(80))};
    client.play("open OPEN_CLOSE_TITLE_VIEW");
    client.receive(m_title_get_role_titles_toc{.titles = {{.id = kCard}, {.id = kGuest}}, .open_num = 1});
    client.play("tap TitleView/活动称号");
    PanelManager::getView<TitleView>()->select(kWarrior);
    // The new answer drops both owned titles and brings 1014, so the rows are sorted anew while
    // selected_ stays at kWarrior.
    client.receive(m_title_get_role_titles_toc{.titles = {{.id = 1014}}, .open_num = 1});
    const std::string page = client.tree("TitleView/detail");
    EXPECT_NE(page.find("战力排行榜中排名第一的战士"), std::string::npos) << page;
    client.tap("TitleView/wear");
    EXPECT_TRUE(client.allSent<m_title_load_title_tos>().empty()) << "not his";
}

TEST(Titles, ThePageOfTheOwnOnesPutsThemOnAndOff) {
    TestClient client{inGame(level(80))};
    client.open("RoleTitleView");
    client.allSent<m_title_unload_title_tos>();
    client.receive(m_title_get_role_titles_toc{.titles = {{.id = kGuest}, {.id = TitleModel::kVip}, {.id = kWarrior}}});
    EXPECT_EQ(client.tree("RoleTitleView").find("至尊VIP即可激活"), std::string::npos);
    client.tap("RoleTitleView/cell1");
    client.tap("RoleTitleView/wear");
    EXPECT_EQ(client.sent<m_title_load_title_tos>().id, kWarrior) << "the lowest number first";
    // Stands in for the server's consent; with the title worn, the same button has to send the
    // unload request.
    myRole().base.cur_title = {kWarrior};
    client.tap("RoleTitleView/cell2");
    client.tap("RoleTitleView/cell1");
    client.tap("RoleTitleView/wear");
    EXPECT_EQ(client.sent<m_title_unload_title_tos>().id, kWarrior);
    client.tap("RoleTitleView/vip");
    EXPECT_NE(client.tree("RoleTitleView").find("成为至尊VIP即可激活"), std::string::npos);
    EXPECT_EQ(client.tree("RoleTitleView").find("cell3"), std::string::npos) << "the members' own is not in the list";
}

}  // namespace
