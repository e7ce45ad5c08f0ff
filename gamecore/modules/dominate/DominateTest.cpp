#include "engine/drive/Drive.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/dominate/DominateEvents.h"
#include "gamecore/modules/dominate/ZhuShenZhanModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/dungeon.h"
#include "proto/fame.h"
#include "tests/harness/TestClient.h"

namespace {

struct Conquest : testing::Test {
    TestClient client{inGame(level(84))};
    ZhuShenZhanModel& gods = ZhuShenZhanModel::getInstance();
};

TEST_F(Conquest, TheWindowOpensOnTheChapterOfWhatComesNext) {
    const struct {
        const char* what;
        int level, cleared, chapters, first;
    } cases[] = {{"a beginner", 11, 0, 1, 1},
                 {"in the middle of the first", 79, 210008, 1, 1},
                 {"the first is over, the second closed", 79, 210012, 1, 1},
                 {"the second has opened", 80, 210012, 2, 2},
                 {"all that is open is cleared", 85, 220006, 2, 2}};
    for (const auto& c : cases) {
        myRole().attr.level = c.level;
        gods.told(0, c.cleared);
        EXPECT_EQ(ZhuShenZhanModel::getOpenChapNum(), c.chapters) << c.what;
        EXPECT_EQ(gods.getDefultIndex(), c.first) << c.what;
    }
    for (const auto& chapter : ZhuShenZhanModel::getConfigData()) EXPECT_EQ(chapter.size(), 10u);
}

TEST_F(Conquest, AStageIsFoughtAfterThePauseOnly) {
    myRole().attr.level = 22;
    gods.forget();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DOMINATE_VIEW, kOpen);
    client.seconds(0.5);
    const auto asks = [&](const char* stage) {
        client.tap("DominateView/" + std::string(stage));
        return client.allSent<m_common_fb_enter_tos>().size();
    };
    EXPECT_EQ(asks("210002"), 0u) << "nothing was told yet";
    EXPECT_FALSE(gods.isCleared(*ZhuShenZhanModel::getChapterData(1)[0]));
    client.receive(m_godswar_cd_toc{.left_cd = 3725});
    client.seconds(0.2);
    EXPECT_TRUE(Drive::find("DominateView/挑战CD:62:05"));
    client.receive(m_godswar_cd_toc{.left_cd = 2});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DOMINATE_VIEW, kClose);
    client.seconds(3);
    EXPECT_TRUE(gods.mayFight()) << "it goes on while nobody looks";
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DOMINATE_VIEW, kOpen);
    client.seconds(0.5);
    EXPECT_EQ(asks("210005"), 0u) << "from level 26 on";
    EXPECT_EQ(asks("210004"), 1u);
}

TEST_F(Conquest, ItsButtonStaysWithWhoGaveALevelForCultivation) {
    const struct {
        int level, grade;
        bool shown;
    } cases[] = {{10, 0, false}, {11, 0, true}, {10, 1, true}};
    for (const auto& c : cases) {
        myRole().attr.level = c.level, myRole().attr.grade = c.grade;
        EXPECT_EQ(HudEntries::find("domiante")->isOpen(), c.shown) << c.level << " " << c.grade;
    }
}

TEST_F(Conquest, WhoMayFightInTheWarOfGodsIsCalled) {
    const auto isCalled = [] { return Drive::find("MainUIPushView/push2") != nullptr; };
    client.open("MainUIView");
    client.seconds(3);
    const struct {
        int level, left;
        bool isCalled;
    } cases[] = {{84, 0, true}, {84, 60, false}, {80, -1, true}, {79, 0, false}};
    for (const auto& c : cases) {
        myRole().attr.level = c.level;
        client.receive(m_godswar_cd_toc{.left_cd = c.left});
        client.frames(3);
        EXPECT_EQ(isCalled(), c.isCalled) << c.level << " " << c.left;
    }
    const auto rise = [&](int from, int to) {
        client.allSent<m_godswar_cd_tos>();
        myRole().attr.level = to;
        Dispatcher::dispatchEvent(EventType::ROLE_LEVEL_CHANGED, LevelChange{to, from});
        return client.allSent<m_godswar_cd_tos>().size();
    };
    EXPECT_EQ(rise(78, 79), 0u);
    EXPECT_EQ(rise(79, 81), 1u) << "he need not log in again to be called";
    EXPECT_EQ(rise(81, 82), 0u);
}

}  // namespace
