/*
 * Asks the phone, by a way of its own for iOS, whether it is on Wi-Fi; an iPhone without an answer
 * counts as 2.
 */
#include "gamecore/platform/NetStatus.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Native.h"
#include "gamecore/platform/Bridge.h"

int get_net_status() {
    const bool isFree = GameGlobal().targetPlatform == Platform::Ios
                            ? Bridge::call(Bridge::kIosApp, "getNetStatus") == "1"
                            : msd().isNetConnected("isWifiConnected");
    return isFree ? 1 : 2;
}
