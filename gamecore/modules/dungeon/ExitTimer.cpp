/*
 * Counts down to a server second and then leaves the instance: leaveAt keeps the end and starts
 * one timer, and each tick works out the rest from server time, so a late tick cannot stretch the
 * wait.
 */
#include "gamecore/modules/dungeon/ExitTimer.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/dungeon/WaysOut.h"

void ExitTimer::leaveAt(int64_t end) {
    end_ = end;
    if (end <= GameGlobal().serverTime) return tick();
    // A running timer is kept, as its next tick reads the new end_.
    if (!runs()) TimerManager::every(running_, 1, [this](float) { tick(); });
}
void ExitTimer::leaveIn(int seconds) { leaveAt(GameGlobal().serverTime + seconds); }

void ExitTimer::tick() {
    const int64_t left = end_ - GameGlobal().serverTime;
    if (left > 0) return NotifyOnScreen::add(std::string(before_) + std::to_string(left) + std::string(after_));
    running_.end();
    WaysOut::leave();
}
