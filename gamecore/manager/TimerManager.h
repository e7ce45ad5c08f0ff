#pragma once
#include <functional>
#include <string>
#include <string_view>

#include "engine/base/Scope.h"

/// Everything delayed or periodic. Time is the sum of the frames' lengths; a timer fires at most once a frame.
namespace TimerManager {
using Handler = std::function<void(float elapsed)>;  // seconds since it was added or last fired

void init();
void update(float dt);  // time-outs first, then timers

int addTimeOut(Handler handler, float seconds);
void clearTimeOut(int key);  // unknown or 0: nothing happens

/// The first timer of a name stays; clear it to replace it.
void addTimer(std::string_view name, Handler handler, float interval, float initialElapsed = 0);
void clearTimer(std::string_view name);
bool hasTimer(std::string_view name);
std::string scheduleGlobal(Handler handler, float interval = 0);
inline void unscheduleGlobal(std::string_view name) { clearTimer(name); }

/// For views: ends with the scope, needs neither key nor name.
void after(Scope& scope, float seconds, std::function<void()> fn);
void every(Scope& scope, float interval, Handler handler);

std::string getTimerInformation();  // how many there are
void printTimerInformation();       // the names of the timers
}  // namespace TimerManager
