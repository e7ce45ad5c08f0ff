#pragma once
#include <functional>
#include <string>

#include "engine/base/Signal.h"

/// The frame loop around the client.
namespace App {

struct Options {
    std::string title;
    int width = 1280, height = 720;  // pixels
    bool headless = false;           // no display, no sound card
    double pace = 1;         // of a headless game, in seconds a second, as its server's; 0: it waits for nothing
    int clock = -1;          // the SharedClock of the world that started this game, instead of a pace
    std::string profile;     // folder of this player's files
    std::string assets;      // folder of the painted art
    std::string drive;       // file with steps to play, "-" reads them from standard input
    std::string show, shot;  // open one view, save its picture, end
    bool tally = false;      // prints at its end what each frame took
    std::string error;       // what was wrong with the arguments
};
/// --headless --tally --pace N --size WxH --profile DIR --assets DIR --drive FILE --show VIEW --shot FILE. `other` is
/// asked about every other pair.
Options parse(int argc, char** argv, Options defaults,
              const std::function<bool(const std::string& name, const std::string& value)>& other = {});

/// Opens the window, calls `start`, runs until quit. The exit status.
int run(const Options& options, const std::function<void()>& start);
void quit(int status = 0);

/// One frame of the game without a window: tests and driven runs.
void frame(float seconds);
/// Ends the client, not the process: the next one starts as after a fresh start.
void close();
/// Callable from any thread: runs at a fixed point of the next frame.
void post(std::function<void()> fn);

Signal<>& paused();
Signal<>& resumed();
}  // namespace App
