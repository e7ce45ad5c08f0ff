/*
 * Chooses the SDK object for this build and connects the phone's messages to the game. Sdk::init
 * sets up the listeners by platform; getCurSdk lends a pointer that the singleton owns, null for
 * an edition with login None. The rest serves the SDK classes: numbers as texts and one shared
 * restart dialog.
 */
#include "gamecore/platform/Sdk.h"

#include <cstdio>
#include <memory>

#include "engine/base/Singleton.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/platform/Abilities.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/Edition.h"
#include "gamecore/platform/android/AndroidFusionSdk.h"
#include "gamecore/platform/android/AndroidMessageQueue.h"
#include "gamecore/platform/android/ScriptAdapter.h"
#include "gamecore/platform/android/qq/MsdkController.h"
#include "gamecore/platform/ios/SdkScriptInterface.h"

namespace {
struct Current {
    std::unique_ptr<SdkInterface> sdk;
    Current() {
        if (edition().login == Edition::Login::None) return;
        if (edition().platform == Platform::Ios) sdk = std::make_unique<SdkScriptInterface>();
        else sdk = std::make_unique<AndroidFusionSdk>();
    }
};
}  // namespace

SdkInterface* Sdk::getCurSdk() { return singleton<Current>().sdk.get(); }

void Sdk::init() {
    // Goes by the platform and not by the SDK object, so an Android build with login None still
    // hears its phone.
    if (GameGlobal().targetPlatform == Platform::Android) {
        AndroidMessageQueue::init();
        MsdkController::init();
        ScriptAdapter::init();
        if (!edition().id.starts_with("nollo_"))
            platformAbilities().rebootApp = [] { Bridge::call(Bridge::kActivity, "rebootApp"); };
        Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
            if (edition().id == "all") Bridge::call(Bridge::kApp, "uploadLogFile");  // its players are testers
        });
    } else if (GameGlobal().targetPlatform == Platform::Ios) {
        SdkScriptInterface::listen();
    }
    // The listener keeps the bare pointer, so the object must outlive it.
    if (SdkInterface* sdk = getCurSdk())
        Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [sdk] { sdk->roleLevelChanged(); });
}

std::string Sdk::text(int64_t number) { return std::to_string(number); }
std::string Sdk::text(double number) {
    char out[32];
    // Leaves out needless zeros: 6.0 becomes "6", 6.5 stays "6.5".
    std::snprintf(out, sizeof out, "%.14g", number);
    return out;
}

void SdkInterface::restartDialog(const std::string& text, std::function<void()> leave, bool mayStay) {
    static Ref<> open;
    // While one dialog is open a further call does nothing, and its text and its leave function
    // are dropped.
    if (open) return;
    open = ui::createAlertView({.btns = {{"退出游戏", std::move(leave)}},
                                .text = text,
                                .alertTag = "restart",
                                .silence = AlertView::Silence::Ignore,
                                .needCloseBtn = mayStay});
    open->setName("RestartDialog");
}
