/*
 * Follows a reminder through its life: shown, closed, forgotten when nothing can grow, hidden
 * behind windows and silenced. The fixture provides two kinds whose answers are plain members, so
 * a test changes a member and then calls Reminders::changed, as a feature would. Each check runs
 * the frames first, since a pop-up comes by way of an invitation and not at once.
 */
#include "engine/app/Clock.h"
#include "engine/files/Settings.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/remind/Reminders.h"
#include "gamecore/modules/role/RoleModel.h"
#include "tests/harness/TestClient.h"

namespace {

struct Remind : testing::Test {
    TestClient client{inGame(level(50))};
    bool canMount = true, canWing = true;
    int mount = 1240001;
    Remind() {
        Reminders::provide(124, {[this] { return canMount; }, [this] { return mount; }, [] {}});
        Reminders::provide(123, {[this] { return canWing; }, [] { return 1230001; }, [] {}});
        Dispatcher::dispatchEvent(EventType::GAME_ENTER);
        // Longer than the five seconds for which the controller ignores every change after
        // entering.
        client.seconds(6);  // it looks around first
    }
    bool shows(const char* text) { return client.frames(), client.tree().find(text) != std::string::npos; }
};

TEST_F(Remind, GoesWithItsOwnKindOnly) {
    Reminders::changed(124);
    EXPECT_TRUE(shows("坐骑可升级"));
    canWing = false;
    Reminders::changed(123);
    EXPECT_TRUE(shows("坐骑可升级")) << "what happens elsewhere does not matter";
    canMount = false;
    Reminders::changed(124);
    EXPECT_FALSE(shows("坐骑可升级"));
    // It can grow again, so only the level keeps the reminder away.
    myRole().attr.level = 24, canMount = true;
    Reminders::changed(124);
    EXPECT_FALSE(shows("坐骑可升级")) << "too early";
}

TEST_F(Remind, WhoHasClosedItIsToldAnewOnlyAfterTheNextStep) {
    Reminders::changed(124);
    client.frames(30);
    client.tap("RemindView/closeBtn");
    Reminders::changed(124);
    EXPECT_FALSE(shows("坐骑可升级")) << "with every beast a little more";
    // Another item stands for the mount now, so what was read no longer matches.
    ++mount;
    client.seconds(2);
    Reminders::changed(124);
    EXPECT_TRUE(shows("坐骑可升级")) << "he led it on, and there is enough for one order more";
    client.frames(30);
    client.tap("RemindView/closeBtn");
    // The other way to be told anew: a change while it can't grow wipes the reading, though the
    // item stays the same.
    canMount = false;
    Reminders::changed(124);
    canMount = true;
    client.seconds(2);
    Reminders::changed(124);
    EXPECT_TRUE(shows("坐骑可升级"));
}

TEST_F(Remind, WhoDoesNotCareIsLeftAloneAfterAWhile) {
    Reminders::changed(124);
    EXPECT_TRUE(shows("坐骑可升级"));
    // More than the 20 visible seconds after which the view closes itself and counts as read.
    client.seconds(25);
    Reminders::changed(124);
    EXPECT_FALSE(shows("坐骑可升级"));
}

TEST_F(Remind, ItWaitsWhileAWindowIsOpen) {
    Reminders::changed(124);
    EXPECT_TRUE(shows("坐骑可升级"));
    client.open("ChangeNameView");
    // Hidden time isn't counted as reading, so even 30 seconds leave it unread and it returns.
    client.seconds(30);
    EXPECT_FALSE(shows("坐骑可升级"));
    PanelManager::clearView();
    client.seconds(0.5);
    EXPECT_TRUE(shows("坐骑可升级")) << "he has not read it yet";
}

TEST_F(Remind, SilenceEndsAfterTenMinutesWhateverTheClockDoes) {
    const auto sinceThen = [](int seconds) {
        // Sets the start so many seconds back; a negative number puts it into the future.
        Settings::setInt(std::to_string(myRole().base.role_id) + "dontShowRemind124", int(Clock::unixTime()) - seconds);
        return Reminders::isSilent(124);
    };
    EXPECT_TRUE(sinceThen(500));
    EXPECT_FALSE(sinceThen(601));
    EXPECT_TRUE(sinceThen(-86400)) << "the clock was set back by a day";
    // The question above has moved the start from tomorrow to now, so the silence can't last a
    // day.
    EXPECT_LE(Settings::getInt(std::to_string(myRole().base.role_id) + "dontShowRemind124"), int(Clock::unixTime()));
    EXPECT_FALSE(Reminders::isSilent(123));
}

}  // namespace
