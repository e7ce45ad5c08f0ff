#include "gamecore/Enter.h"

#include "engine/app/App.h"
#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "engine/files/Files.h"
#include "engine/input/Keys.h"
#include "gameconfig/mapClientVO.h"
#include "gamecore/BuildSettings.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/SegmentCache.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/config/ReadAhead.h"
#include "gamecore/figures/AnimationManager.h"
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
#include "gamecore/modules/login/LoginMovie.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/standin/StandInPhone.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/update/Packages.h"
#include "gamecore/update/UpdateView.h"

void Enter::startNative(const Options& options) {
    vuzivu::AppInfo app;
    app.baseUrl = options.baseUrl.empty() ? "http://127.0.0.1:8080/" : options.baseUrl;
    app.editionId = options.edition.empty() ? "debug" : options.edition;
    app.appVersion = "1000";
    app.debug = true;
    app.cacheDir = Files::profile() + "/cache";
    app.exitDialog = [](const std::string&, const std::string& text, const std::string& ok, const std::string& cancel) {
        static Ref<> open;
        if (open) return open->removeSelf();  // Back again: he stays
        open = ui::createAlertView(
            {.btns = {{cancel}, {ok, [] { App::quit(); }}}, .text = text, .silence = AlertView::Silence::Ignore});
        open->setName("ExitDialog");
    };
    app.phone = [](std::string_view question, const std::string& about) -> std::optional<std::string> {
        if (GameGlobal().targetPlatform != Platform::Android) return {};  // an iPhone is asked in its own way
        return Bridge::call(Bridge::kActivity, question, about.empty() ? Bridge::Values() : Bridge::Values{about});
    };
    msd().setAppInfo(std::move(app));
    GameGlobal().isDebug = msd().isDebug();
    if (GameGlobal().isDebug && !options.updateKey.empty()) BuildSettings::set("updateKey", options.updateKey);
    Clock::frames().connect([](float) { msd().pump(); }).keep();
    LayerManager().createLayers();
    if (GameGlobal().isDebug && !options.phone.empty()) {
        GameGlobal().targetPlatform = options.phone == "ios" ? Platform::Ios : Platform::Android;
        StandInPhone::start();
    }
}

/// Under a view that is shown alone: what players see behind it.
static void showLand(int mapId, ViewRegistry::Tile at) {
    constexpr int kUnderAll = -1'000'000;
    std::string error;
    const auto map = vuzivu::VuzivuMcm::load(Files::find("map/mcm/" + std::to_string(mapId) + ".mcm"), error);
    if (!map) return;
    MapView* land = LayerManager().sceneLayer->addChild(make<MapView>(*map), kUnderAll);
    land->look(land->centreOf(at.tx, at.ty));
    Renderer::read(Screen::root());  // all of it is there when a dialog blurs it
}

void Enter::startCore() {
    msd().registerScriptHandler(&vuzivu::ScriptHandlers::netDelay, [] { return GameGlobal().netDelay; });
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
}

void Enter::enterGame() {
    gameconfig::readAhead();  // an update has brought what it brings
    startCore();
    Modules::init("login");
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_LOGIN_VIEW, kOpen);
    App::post(Packages::forgetOlder);  // its first picture stands by then
}

void Enter::begin(const Options& options) {
    startNative(options);
    if (options.show.empty()) {
        if (GameGlobal().targetPlatform != Platform::Desktop) Packages::mount();
        return DataGlobal().isNeedStartMovie() ? LoginMovie::play() : UpdateView::startUpdate();
    }
    startCore();
    Modules::initAll();
    PlayerFacts& purse = PlayerFacts::getInstance();  // most samples show what one can pay
    purse.gold = 12888, purse.gold_bind = 3600, purse.silver = 5600000, purse.silver_bind = 980000;
    constexpr int kFields = 51002;
    showLand(kFields, ViewRegistry::kBridge);
    ViewRegistry::run(options.show, options.shot);
    if (const auto* map = gameconfig::mapClientVO[GameGlobal().map.mapId])
        showLand(map->mapId, ViewRegistry::standsAt.value_or(ViewRegistry::Tile{map->liveMapX, map->liveMapY}));
}
