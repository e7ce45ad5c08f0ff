/*
 * Opens and closes the game's main windows one after another, driven by a timer. A running index
 * is compared with a table in which each window has one step for opening and one for closing;
 * play() sends the event that belongs to the current step. The run is started by the command
 * "uitest", which then waits until it is over.
 */
#include "gamecore/modules/testModule/TestModuleControl.h"

#include "engine/base/Singleton.h"
#include "engine/drive/Drive.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"

namespace {

struct Window {
    int open, close;  // its two steps; between some there are gaps
    const char *event, *name;
    int tab = 0;
};
constexpr int kEnd = 100;
// Steps may be nested: 11 opens the first of two windows, 12 the second above it, 13 closes the
// second and 14 the first. The last entry closes at 64, so from 65 up to kEnd nothing more
// happens. Several entries share an event and differ only in the tab.
constexpr Window kWindows[] = {{1, 2, "OPEN_CLOSE_ROLE_VIEW", "角色"},
                               {3, 4, "OPEN_CLOSE_BAG_VIEW", "背包"},
                               {5, 6, "OPEN_CLOSE_SKILL_VIEW", "技能"},
                               {7, 8, "OPEN_CLOSE_FORGE_VIEW", "锻造"},
                               {11, 14, "OPEN_CLOSE_REALM_VIEW", "境界"},
                               {12, 13, "OPEN_CLOSE_EXCHANGEXIUWEI", "境界修为"},
                               {19, 20, "OPEN_CLOSE_FAMILY_VIEW", "行会"},
                               {21, 22, "OPEN_CLOSE_VIP_VIEW", "VIP"},
                               {23, 24, "OPEN_CLOSE_SHOP_VIEW", "商店"},
                               {25, 26, "OPEN_CLOSE_ROLE_SHOP_VIEW", "随身商店"},
                               {29, 30, "OPEN_CLOSE_ACTIVITY_VIEW", "右上方BOSS", 2},
                               {31, 32, "OPEN_CLOSE_ACTIVITY_VIEW", "右上方活动", 1},
                               {33, 34, "OPEN_CLOSE_FIND_TREASURE_VIEW", "右上方寻宝"},
                               {35, 36, "OPEN_CLOSE_LIBAOOUTLINE_VIEW", "特价"},
                               {37, 38, "OPEN_CLOSE_GOD_EQUIPS_VIEW", "极品称号", 3},
                               {39, 40, "OPEN_CLOSE_GOD_EQUIPS_VIEW", "极品翅膀", 2},
                               {41, 42, "OPEN_CLOSE_GOD_EQUIPS_VIEW", "极品坐骑", 1},
                               {43, 44, "OPEN_CLOSE_GOD_EQUIPS_VIEW", "极品印绶", 4},
                               {45, 46, "OPEN_CLOSE_OPEN_SERVER_ACT_VIEW", "开服礼包"},
                               {51, 52, "OPEN_CLOSE_ONLINEREWARD_VIEW", "在线礼包"},
                               {53, 54, "OPEN_CLOSE_NEWER_GUIDE_VIEW", "新手指南"},
                               {55, 56, "OPEN_CLOSE_7_DAY_LOGIN_VIEW", "新手指南"},
                               {57, 58, "OPEN_CLOSE_ACHIEVEMENT_VIEW", "成就"},
                               {59, 60, "OPEN_CLOSE_RANKING_VIEW", "排行榜"},
                               {61, 62, "OPEN_CLOSE_NOTICE_VIEW", "公告"},
                               {63, 64, "OPEN_CLOSE_SETTING_PANEL", "设置"}};

// Exists for its initializer, which registers the command when the program starts.
[[maybe_unused]] const bool known = [] {
    Drive::add("uitest", [](Drive::Step& step) {
        TestModuleControl& test = TestModuleControl::getInstance();
        // The stage makes sure that the run is started once; later calls only ask whether it is
        // still going, where another start would begin it again.
        if (step.stage == 0) test.startUiTest(int(step.number(1, 1)), step.number(2, 1)), step.stage = 1;
        return test.isRunning() ? Drive::Answer::NotYet : Drive::Answer::Done;
    });
    return true;
}();

}  // namespace

TestModuleControl& TestModuleControl::getInstance() { return singleton<TestModuleControl>(); }

void TestModuleControl::startUiTest(int startIndex, float interval) {
    // A run still going is ended first, otherwise two timers would push the same index.
    endUiTest();
    index_ = startIndex;
    // The first step is played at once, without waiting for the interval. Started at 3, the bag
    // opens now, closes at the first tick, and the second tick opens the skills.
    play();
    timer_ = TimerManager::scheduleGlobal(
        [this](float) {
            ++index_;
            play();
            if (index_ >= kEnd) endUiTest();
        },
        interval);
}
void TestModuleControl::endUiTest() {
    // The handle is emptied before the timer is unscheduled, so a second call does nothing.
    if (!timer_.empty()) TimerManager::unscheduleGlobal(std::exchange(timer_, {}));
}

void TestModuleControl::play() const {
    for (const Window& window : kWindows) {
        const bool opens = window.open == index_;
        // Steps that fit no entry, such as 9 and 10, pass silently.
        if (!opens && window.close != index_) continue;
        debugprint((opens ? "打开(" : "关闭(") + std::string(window.name) + ")");
        Dispatcher::openByName(window.event, {.close = !opens, .index = opens ? window.tab : 0});
    }
}
