// 游戏盒子: gifts of the publisher's own app.
#include "gamecore/modules/gameBox/GameBoxController.h"

#include "engine/files/Settings.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Surely.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/gameBox/GameBoxEvents.h"
#include "gamecore/modules/gameBox/GameBoxView.h"
#include "gamecore/modules/login/Endpoint.h"
#include "gamecore/platform/Bridge.h"
#include "proto/phone.h"

static constexpr const char* kInstalled = "isInstalledGameBox";

// The stored flag is asked first, so once the phone has reported the installation it isn't
// questioned again. Otherwise only Android with a configured app id is asked, and the bridge
// answers in text, hence the comparison with "true".
bool GameBoxController::isInstalled() {
    if (Settings::getBool(kInstalled)) return true;
    const std::string& app = BuildSettings::get("gameBoxId");
    return GameGlobal().targetPlatform == Platform::Android && !app.empty() &&
           Bridge::call(Bridge::kActivity, "isInstalled", {app}) == "true";
}

void GameBoxController::installGameBox() {
    if (isInstalled()) return;
    // The && keeps the bridge from being called on other platforms, where the player gets the
    // second message instead.
    const bool isUnderWay =
        GameGlobal().targetPlatform == Platform::Android && Bridge::call(Bridge::kActivity, "installGameBox");
    NotifyOnScreen::add(isUnderWay ? "开始下载游戏盒子，请稍候" : "游戏盒子只支持安卓平台");
}

MODULE(gameBox) {
    PanelManager::opens<GameBoxView>(EventType::OPEN_CLOSE_GAMEBOX_VIEW);
    ProtoManager::addListenServer([](const m_role2_qenapk_toc& m) {
        if (!m.reason.empty()) NotifyOnScreen::add(m.reason);
    });
    // the server grants a reward for it
    const auto report = surely([] { return ProtoManager::send(m_role2_qenapk_tos{.uid = Device::facNo()}); });
    Bridge::hear("onGameBoxHanlder", [report](const std::string& what) {
        if (what != "installed") return;
        // Stored before the report, so isInstalled() is already true while the report still waits
        // for the connection. Then listeners are told and the window closes. Words other than
        // "installed" are dropped above.
        Settings::setBool(kInstalled, true);
        report();
        Dispatcher::dispatchEvent(EventType::INTALLED_GAME_BOX);
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GAMEBOX_VIEW, kClose);
    });
}
