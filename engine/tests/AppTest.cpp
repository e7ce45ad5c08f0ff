/*
 * Checks the frame of the program: arguments, work posted from threads, clock, dice, screen
 * fitting, input and sound. The plain tests use TestApp. WindowTest runs the real loop on SDL's
 * dummy drivers and gives it a list of steps, one for each frame; what a step pushes as an SDL
 * event shows its effect in a later step. Sound tests write their own files into the run's profile
 * and add that as a root, which they clear again at the end.
 */
#include "engine/app/App.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <gtest/gtest.h>

#include <atomic>
#include <fstream>
#include <thread>

#include "engine/app/Clock.h"
#include "engine/app/Random.h"
#include "engine/app/Screen.h"
#include "engine/audio/Audio.h"
#include "engine/draw/Device.h"
#include "engine/files/Files.h"
#include "engine/input/Keys.h"
#include "engine/node/EditBox.h"
#include "tests/harness/TestApp.h"

TEST(App, UnderstandsItsArguments) {
    // Puts a program name first, as in a real argv. The callback stands for options the engine
    // does not know itself: it takes "--server x" and turns down the rest, so "--what x" has to
    // end in an error.
    const auto parse = [](std::vector<const char*> words) {
        words.insert(words.begin(), "client");
        return App::parse(
            int(words.size()), const_cast<char**>(words.data()), {},
            [](const std::string& name, const std::string& value) { return name == "--server" && value == "x"; });
    };
    const App::Options o =
        parse({"--headless", "--size", "800x600", "--server", "x", "--profile", "p", "--drive", "-"});
    EXPECT_EQ(o.error, "");
    EXPECT_TRUE(o.headless && o.width == 800 && o.height == 600 && o.profile == "p" && o.drive == "-");
    for (auto& wrong : std::vector<std::vector<const char*>>{{"--size", "big"}, {"--drive"}, {"--what", "x"}, {"what"}})
        EXPECT_NE(parse(wrong).error, "") << wrong[0];
}

TEST(App, WorkersHandOverAtOnePointOfTheFrame) {
    std::atomic<int> ran = 0;
    {
        TestApp app;
        std::vector<std::thread> workers;
        for (int i = 0; i < 8; ++i)
            workers.emplace_back([&] {
                for (int k = 0; k < 100; ++k) App::post([&] { ++ran; });
            });
        for (auto& w : workers) w.join();
        // The threads have ended and still nothing ran: posting only queues. The next frame runs 8
        // × 100 calls on the test's own thread.
        EXPECT_EQ(ran, 0);
        app.frames();
        EXPECT_EQ(ran, 800);
        // Still queued when this app ends. The counter is declared outside the block because the
        // call refers to it.
        App::post([&] { ++ran; });
    }
    TestApp next;  // hears nothing of the last one's workers
    EXPECT_EQ(ran, 800);
}

TEST(App, ATestOwnsClockAndDice) {
    int rolls[2][3];
    for (auto& roll : rolls) {
        // A new app for each round has to start dice and clock afresh: both rounds roll the same
        // three numbers, and 60 seconds of frames move the time by exactly 60.
        TestApp app;
        for (int& n : roll) n = Random::below(1000);
        app.seconds(60);
        EXPECT_EQ(Clock::unixTime(), TestApp::kStart + 60);
    }
    EXPECT_TRUE(std::equal(std::begin(rolls[0]), std::end(rolls[0]), rolls[1]));
}

TEST(App, AResizedWindowKeepsItsPictureWhole) {
    TestApp app({.width = 1600, .height = 900});
    EXPECT_EQ(Screen::size(), (Size{1280, 720}));
    Screen::fitInto(1000, 900);
    EXPECT_EQ(Screen::size(), (Size{1280, 720}));
    // 1280 × 720 fits a width of 1000 with a height of 562.5, rounded to 563. The 337 left over
    // are split into bars, the first of them 168.
    EXPECT_EQ(Screen::area(), (Rect{0, 168, 1000, 563}));
}

namespace {

/// A window without a display, whose events the test makes.
class WindowTest : public testing::Test {
protected:
    WindowTest() {
        // SDL reads these when it starts, so they are set before run; the 1 replaces a value that
        // is already there.
        setenv("SDL_VIDEODRIVER", "dummy", 1);
        setenv("SDL_AUDIODRIVER", "dummy", 1);
    }
    static void push(SDL_Event e) { SDL_PushEvent(&e); }
    // In window pixels with y down, unlike the positions of nodes.
    static void click(int x, int y) {
        for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP})
            push({.button = {.type = type, .button = SDL_BUTTON_LEFT, .x = x, .y = y}});
    }
    static void key(SDL_Keycode code, Uint16 mod = 0) {
        for (const Uint32 type : {SDL_KEYDOWN, SDL_KEYUP})
            push({.key = {.type = type, .keysym = {.sym = code, .mod = mod}}});
    }
    static void type(const char* text) {
        SDL_Event e{.text = {.type = SDL_TEXTINPUT}};
        SDL_strlcpy(e.text.text, text, sizeof e.text.text);
        push(e);
    }
    /// Runs one action a frame, then ends.
    static int run(std::vector<std::function<void()>> frames, const std::function<void()>& start) {
        // The profile lies in the temporary folder, so files a test writes there stay out of a
        // player's own.
        const App::Options options{
            .title = "test", .width = 960, .height = 640, .profile = testing::TempDir() + "window"};
        return App::run(options, [&] {
            start();
            Clock::frames()
                .connect([frames = std::move(frames), i = size_t(0)](float) mutable {
                    // The lambda keeps its own place in the list from frame to frame. When the
                    // list is through, it asks to quit through the same queue as other events, and
                    // run returns the loop's status.
                    if (i < frames.size()) frames[i++]();
                    else push({.type = SDL_QUIT});
                })
                .keep();
        });
    }
};

TEST_F(WindowTest, TurnsEventsIntoTouchesTextAndKeys) {
    EditBox* box = nullptr;
    std::string text;
    std::vector<int> keys;
    const auto resize = [] {
        // Takes it that the run's window is the one with ID 1, as the focus events further down
        // do.
        SDL_Window* window = SDL_GetWindowFromID(1);
        SDL_SetWindowSize(window, 480, 640);  // half the size, bars above and below
    };
    const int status =
        run({[] { click(100, 540); },
             [&] {
                 EXPECT_TRUE(box->isEditing());
                 EXPECT_TRUE(SDL_IsTextInputActive());
                 type("剑客");
                 // Pasted and then deleted by the backspace, so it must be missing from the text
                 // at the end, "剑客c".
                 SDL_SetClipboardText("行");
                 key(SDLK_v, KMOD_LCTRL);
                 key(SDLK_BACKSPACE);
                 type("c");
                 // Pressed while the field is being edited: it must not show up among the released
                 // keys, and neither must V, backspace or return.
                 key(SDLK_c);
             },
             [&] {
                 text = box->getString();
                 key(SDLK_RETURN);
             },
             [&] {
                 EXPECT_FALSE(box->isEditing());
                 EXPECT_FALSE(SDL_IsTextInputActive());
                 // Now the field is closed and the keys go to the game. Escape arrives as the Back
                 // key; F5 means nothing and leaves no entry.
                 key(SDLK_ESCAPE), key(SDLK_c), key(SDLK_LEFT), key(SDLK_F5);
                 resize();
             },
             [] { click(50, 160 + 270); },
             [&] {
                 EXPECT_TRUE(box->isEditing()) << "the click missed the field of the smaller picture";
                 // the phone puts the game aside
                 push({.type = SDL_APP_DIDENTERBACKGROUND});
                 push({.type = SDL_APP_WILLENTERFOREGROUND});
             },
             [] {}},
            [&] {
                box = Screen::root().addChild(std::make_unique<EditBox>(Size{100, 40}, EditBox::Options{}), {100, 100});
                Keys::released().connect([&](int code) { keys.push_back(code); }).keep();
                App::paused().connect([&] { keys.push_back(-1); }).keep();
                App::resumed().connect([&] { keys.push_back(-2); }).keep();
            });
    EXPECT_EQ(status, 0);
    EXPECT_EQ(text, "剑客c");
    EXPECT_EQ(keys, (std::vector<int>{kKeyBack, kKeyC, kKeyLeft, -1, -2}));
}

TEST_F(WindowTest, TakesWhatThePhoneTakes) {
    EditBox* box = nullptr;
    Device::ImagePtr image;
    run({[&] { box->startEditing(); },
         [] {
             EXPECT_TRUE(SDL_IsTextInputActive());
             // Stands for the system closing the keyboard by itself; the field has to notice and
             // stop editing by the next step.
             SDL_StopTextInput();  // its Back key closes the keyboard
         },
         [&] {
             EXPECT_FALSE(box->isEditing() || SDL_IsTextInputActive()) << "it would come up again at once";
             image = Device::make(1, 1);
             push({.type = SDL_RENDER_DEVICE_RESET});
         },
         [&] {
             EXPECT_FALSE(Device::isCurrent(*image)) << "all pictures have to be sent anew";
             // Let go within the run, while the device it was made on is still there.
             image.reset();
         }},
        [&] {
            box = Screen::root().addChild(std::make_unique<EditBox>(Size{100, 40}, EditBox::Options{}));
        });
}

TEST_F(WindowTest, CooldownsGoOnWhileTheGameIsPutAside) {
    double before = 0, after = 0;
    float longest = 0;
    run({[&] {
             before = Clock::seconds();
             // Really sleeps, in the middle of a frame. The running time has to count these 1.3
             // seconds, while the length handed to the frames stays limited.
             std::this_thread::sleep_for(std::chrono::milliseconds(1300));
         },
         [&] { after = Clock::seconds(); }},
        [&] { Clock::frames().connect([&](float length) { longest = std::max(longest, length); }).keep(); });
    EXPECT_GE(after - before, 1.3);
    EXPECT_LE(longest, 0.11f) << "what moves does not jump";
}

/// Tenths of a second of silence.
std::string silence(uint32_t tenths = 1) {
    // Copies the first bytes of the number as they lie in memory. WAV wants the lowest byte first,
    // so this holds on little-endian machines.
    const auto number = [](uint32_t n, int bytes) {
        return std::string(reinterpret_cast<const char*>(&n), size_t(bytes));
    };
    // 4410 samples of two bytes for each tenth: one tenth is 8820 bytes. The 36 added below are
    // the header after the first eight bytes; the format is mono, 16 bits, 44100 samples a second.
    const uint32_t size = tenths * 4410 * 2;
    return "RIFF" + number(36 + size, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) + number(44100, 4) +
           number(88200, 4) + number(2, 2) + number(16, 2) + "data" + number(size, 4) + std::string(size, '\0');
}

TEST_F(WindowTest, PlaysWhatIsThereUnderAnyKindOfName) {
    run({[] {
             // Only the .wav exists. It is asked for as .MP3 and .mp3, and a second name has no
             // file at all; neither may disturb the others.
             std::ofstream(Files::writable("sounds/tap.wav"), std::ios::binary) << silence();
             Files::addRoot(Files::profile());
             EXPECT_TRUE(Audio::start());
             for (const char* name : {"sounds/tap.MP3", "sounds/none.mp3"}) Audio::preload(name);
             for (const char* name : {"sounds/tap.MP3", "sounds/none.mp3"}) Audio::playEffect(name);
             Audio::playMusic("sounds/tap.mp3");
         },
         [] {
             Audio::pauseMusic();
             Audio::pauseAllEffects();
             EXPECT_TRUE(Audio::isMusicPaused());
             Audio::resumeMusic();
             Audio::resumeAllEffects();
             Audio::setMusicVolume(0.5f);
             EXPECT_EQ(Audio::currentMusic(), "sounds/tap.mp3");
             Audio::playMusic("sounds/none.mp3");
             Audio::stopAllEffects();
             // Lists the names as they were asked for, also the one without a file. Music is not
             // among them.
             EXPECT_EQ(Audio::takePlayed(), (std::vector<std::string>{"sounds/tap.MP3", "sounds/none.mp3"}));
         }},
        [] {});
    EXPECT_EQ(Audio::currentMusic(), "");
    // The root was added for this test; the next ones must not find its files.
    Files::clearRoots();
}

TEST_F(WindowTest, IsSilentWhileThePlayerIsAway) {
    const auto happens = [](SDL_WindowEventID what) {
        push({.window = {.type = SDL_WINDOWEVENT, .windowID = 1, .event = Uint8(what)}});
    };
    run({[&] {
             // Two seconds, so that the music does not run out within the few frames of this test.
             std::ofstream(Files::writable("sounds/long.wav"), std::ios::binary) << silence(20);
             Files::addRoot(Files::profile());
             // ASSERT leaves just this step, not the test: the later steps run all the same.
             ASSERT_TRUE(Audio::start());
             Audio::playMusic("sounds/long.mp3");
             EXPECT_FALSE(Mix_PausedMusic());
             happens(SDL_WINDOWEVENT_FOCUS_LOST);
         },
         [&] {
             EXPECT_TRUE(Mix_PausedMusic());
             Audio::playEffect("sounds/long.mp3");
             EXPECT_EQ(Mix_Playing(-1), 0);
             // The game may ask for its music while the window is in the background, but it stays
             // paused until the focus is back.
             Audio::resumeMusic();
             EXPECT_TRUE(Mix_PausedMusic()) << "a voice message ended meanwhile";
             happens(SDL_WINDOWEVENT_FOCUS_GAINED);
         },
         [&] {
             EXPECT_FALSE(Mix_PausedMusic());
             // A pause by the game is a reason of its own: coming back to the foreground must not
             // lift it.
             Audio::pauseMusic();  // he records one
             push({.type = SDL_APP_DIDENTERBACKGROUND});
             push({.type = SDL_APP_WILLENTERFOREGROUND});
         },
         [] { EXPECT_TRUE(Mix_PausedMusic()) << "music would be in his message"; }},
        [] {});
    Files::clearRoots();
}

TEST_F(WindowTest, EqualSoundsOfOneMomentAreOneAndTheNewestIsAlwaysHeard) {
    // Has to match the number of the mixer's channels, as the test fills them to the last one.
    constexpr int kChannels = 24;
    const auto name = [](int i) { return "sounds/" + std::to_string(i) + ".wav"; };
    // The chunk in each channel, by address: two equal lists mean that no channel got another
    // sound.
    const auto heard = [] {
        std::vector<Mix_Chunk*> chunks;
        for (int i = 0; i < kChannels; ++i) chunks.push_back(Mix_GetChunk(i));
        return chunks;
    };
    run({[&] {
            for (int i = 0; i <= kChannels; ++i)
                std::ofstream(Files::writable(name(i)), std::ios::binary) << silence(5);
            Files::addRoot(Files::profile());
            ASSERT_TRUE(Audio::start());
            // Nine times the same sound within one step takes one channel. The 23 other names then
            // fill the rest, which leaves no room for the twenty-fifth.
            for (int i = 0; i < 9; ++i) Audio::playEffect(name(0));
            EXPECT_EQ(Mix_Playing(-1), 1);
            for (int i = 1; i < kChannels; ++i) Audio::playEffect(name(i));
            const auto before = heard();
            // Quiet, so it does not push out a louder one; the same sound at full volume does.
            Audio::playEffect(name(kChannels), 0.3f);
            EXPECT_EQ(heard(), before) << "what is far away waits";
            Audio::playEffect(name(kChannels));
            EXPECT_NE(heard(), before) << "one of them made room";
        }},
        [] {});
    Files::clearRoots();
}

TEST_F(WindowTest, ASoundThatComesAgainHasOtherTakes) {
    std::set<Mix_Chunk*> heard;
    const auto play = [&] {
        // Clears the channels first, so that the new sound lands in channel 0, where the next line
        // but one looks for it.
        Audio::stopAllEffects();
        Audio::playEffect("sounds/blow.mp3");
        heard.insert(Mix_GetChunk(0));
    };
    std::vector<std::function<void()>> frames(30, [] {});  // half a second
    // Plays in steps 0, 15 and 29, far enough apart not to count as one moment. Three plays and
    // two files have to give two different chunks.
    frames.front() = frames[15] = frames.back() = play;
    run(frames, [] {
        for (const char* name : {"sounds/blow.wav", "sounds/blow-2.wav"})
            std::ofstream(Files::writable(name), std::ios::binary) << silence(5);
        Files::addRoot(Files::profile());
        ASSERT_TRUE(Audio::start());
    });
    EXPECT_EQ(heard.size(), 2u);
    Files::clearRoots();
}

TEST_F(WindowTest, WhatPlaysIsReadBeforeWhatMayPlaySomeDay) {
    constexpr int kSomeDay = 60;
    std::set<Mix_Chunk*> heard;
    const auto play = [&] {
        Audio::stopAllEffects();
        Audio::playEffect("sounds/blow.mp3");
        heard.insert(Mix_GetChunk(0));
    };
    std::vector<std::function<void()>> frames(10, [] {});
    frames.front() = frames.back() = play;
    run(frames, [] {
        for (const char* name : {"sounds/blow.wav", "sounds/blow-2.wav"})
            std::ofstream(Files::writable(name), std::ios::binary) << silence(5);
        Files::addRoot(Files::profile());
        ASSERT_TRUE(Audio::start());
        // Asked for before the first step plays anything. If the second take had to wait behind
        // these sixty, it might not be ready nine frames later, and both plays would give the same
        // chunk.
        for (int i = 0; i < kSomeDay; ++i) Audio::preload("sounds/" + std::to_string(i) + ".mp3");
    });
    EXPECT_EQ(heard.size(), 2u);
    Files::clearRoots();
}

TEST(Audio, RemembersWithoutASoundCard) {
    TestApp app;
    // Audio::start is not called here, yet the current music and the list of effects are kept, so
    // tests can ask what would be heard.
    Audio::playMusic("music/a.mp3");
    Audio::playEffect("sounds/b.mp3");
    EXPECT_EQ(Audio::currentMusic(), "music/a.mp3");
    EXPECT_EQ(Audio::takePlayed(), std::vector<std::string>{"sounds/b.mp3"});
    Audio::stopMusic();
    EXPECT_EQ(Audio::currentMusic(), "");
}

}  // namespace
