/*
 * Drives the music through map changes and simulated seconds and reads what the audio engine
 * plays. The map's music is due 3.5 seconds after CHANGED_MAP, so the waits are chosen to end
 * before or after that point.
 */
#include "gamecore/manager/GameMusicManager.h"

#include <gtest/gtest.h>

#include "engine/audio/Audio.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "tests/harness/TestApp.h"

namespace {

struct Music : testing::Test {
    TestApp app{{.start = [] {
        TimerManager::init();
        GameMusicManager::init();
    }}};
    static void enter(const char* music) {
        GameGlobal().map.music = music;
        Dispatcher::dispatchEvent(EventType::CHANGED_MAP);
    }
    std::string after(double seconds) {
        app.seconds(seconds);
        return Audio::currentMusic();
    }
};

TEST_F(Music, FollowsTheLastOfQuickMapChanges) {
    enter("city");
    EXPECT_EQ(after(2), "");
    enter("forest");
    // Four seconds in, the first start would have been due at 3.5; the second is due at 5.5 and is
    // heard at 6.
    EXPECT_EQ(after(2), "") << "the first change starts nothing any more";
    EXPECT_EQ(after(2), "music/forest.mp3");
}

TEST_F(Music, ComesAfterASilenceThatHidItsBeginning) {
    enter("city");
    app.seconds(1);
    GameMusicManager::pauseSound();
    // The start came at 3.5 seconds, during the mute, and was dropped; resumeSound has to make up
    // for it.
    EXPECT_EQ(after(5), "");
    GameMusicManager::playEffect("sounds/die.mp3");
    GameMusicManager::resumeSound();
    EXPECT_EQ(Audio::currentMusic(), "music/city.mp3");
    EXPECT_TRUE(Audio::takePlayed().empty());
}

TEST_F(Music, ObeysTheSettings) {
    GameMusicManager::setMusicAllowed(false);
    GameMusicManager::setEffectsAllowed(false);
    enter("city");
    EXPECT_EQ(after(5), "");
    GameMusicManager::resumeMusic();
    EXPECT_EQ(Audio::currentMusic(), "music/city.mp3") << "at once";
    GameMusicManager::stopMusic();
    EXPECT_EQ(Audio::currentMusic(), "");
    GameMusicManager::playEffect("sounds/die.mp3");
    GameMusicManager::setEffectsAllowed(true);
    // The file now counts as missing, so the effect stays silent although effects are allowed
    // again.
    DataGlobal().segCache.insert("sounds/die.mp3");
    GameMusicManager::playEffect("sounds/die.mp3");
    EXPECT_TRUE(Audio::takePlayed().empty());
}

TEST_F(Music, OfAMapThatWasLeftForTheLoginStaysAway) {
    enter("city");
    GameMusicManager::playLoginMusic();
    EXPECT_EQ(after(5), "music/denglu.mp3");
}

TEST_F(Music, ObeysSettingsThatComeAfterTheMap) {
    enter("city");
    app.seconds(1);
    // One second in, the start is still pending, so `playing` turns false and the time-out plays
    // nothing.
    GameMusicManager::setMusicAllowed(false);
    EXPECT_EQ(after(5), "");
}

}  // namespace
