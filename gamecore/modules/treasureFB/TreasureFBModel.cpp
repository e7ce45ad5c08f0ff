#include "gamecore/modules/treasureFB/TreasureFBModel.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"

bool TreasureFBModel::press(Button button) {
    constexpr int kPause[] = {20, 20, 3};  // seconds
    const int64_t now = GameGlobal().serverTime;
    if (now - pressed_[button] < kPause[button]) {
        NotifyOnScreen::add("您的操作过于频繁，请稍后再试");
        return false;
    }
    pressed_[button] = now;
    return true;
}
