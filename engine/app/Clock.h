#pragma once
#include <cstdint>

#include "engine/base/Signal.h"

/// The one clock of the client. The frame loop drives it; a test owns it.
namespace Clock {
double seconds();               // since start, as of this frame
int64_t milliseconds();         // the same
int64_t unixTime();             // seconds of the wall clock; moves along with the frames in a test
void setUnixTime(int64_t now);  // tests and driven runs only: from here on the wall clock follows the frames

/// Called once a frame with its length in seconds.
Signal<float>& frames();
/// Once, after everything of this frame has run and before it is drawn.
void beforeDraw(std::function<void()> fn);
/// So long nobody saw the game. Nothing moves on, but cool-downs and countdowns did, as they do at the server.
void skip(double seconds);
void advance(float seconds);  // one frame: actions, frames(), then what waits for the drawing
}  // namespace Clock
