#include "gamecore/Enter.h"

#include "engine/app/App.h"
#include "engine/app/Clock.h"
#include "engine/input/Keys.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/SegmentCache.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/Helper.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/GameMusicManager.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/NetManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/login/LoginEvents.h"
#include "gamecore/scene/figures/AnimationManager.h"
#include "gamecore/ui/ViewRegistry.h"

void Enter::startCore(const std::string& baseUrl) {
    vuzivu::AppInfo app;
    app.baseUrl = baseUrl.empty() ? "http://127.0.0.1:8080/" : baseUrl;
    app.editionId = "debug";
    app.appVersion = "1000";
    app.debug = true;
    app.exitDialog = [](const std::string&, const std::string& text, const std::string& ok, const std::string& cancel) {
        static Ref<> open;
        if (open) return;
        open = ui::createAlertView(
            {.btns = {{cancel}, {ok, [] { App::quit(); }}}, .text = text, .silence = AlertView::Silence::Ignore});
        open->setName("ExitDialog");
    };
    msd().setAppInfo(std::move(app));
    msd().registerScriptHandler(&vuzivu::ScriptHandlers::netDelay, [] { return GameGlobal().netDelay; });
    GameGlobal().isDebug = msd().isDebug();
    DataGlobal().segCache = SegmentCache::missingFiles();
    Log::init();
    TimerManager::init();
    ProtoManager::init();
    NetManager::init();
    GameMusicManager::init();
    AnimationManager::init();
    Keys::released()
        .connect([](int code) {
            Dispatcher::dispatchEvent(EventType::KEYBOARD_RELEASE, code);
            if (code == kKeyC) Dispatcher::dispatchEvent(EventType::WINDOWS_PRESS_KEY_C);
        })
        .keep();
    Dispatcher::addEventListener(EventType::KEYBOARD_RELEASE, [](int code) {
        if (code == kKeyBack) Helper::exitConfirm();
    });
    Clock::frames().connect([](float) { msd().pump(); }).keep();
    LayerManager().createLayers();
}

void Enter::enterGame(const Options& options) {
    startCore(options.baseUrl);
    if (!options.show.empty()) {
        Modules::initAll();
        return ViewRegistry::run(options.show, options.shot);
    }
    Modules::init("login");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
}
