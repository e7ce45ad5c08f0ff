#include "gamecore/ui/ViewRegistry.h"

#include <cstdio>

#include "engine/app/App.h"
#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/TimerManager.h"

static std::map<std::string_view, ViewRegistry::Open>& views() {
    static std::map<std::string_view, ViewRegistry::Open> all;
    return all;
}

ViewRegistry::AsPlayer::AsPlayer() : before_(std::exchange(GameGlobal().isDebug, false)) {}
ViewRegistry::AsPlayer::~AsPlayer() { GameGlobal().isDebug = before_; }

bool ViewRegistry::add(std::string_view name, Open open) { return views().emplace(name, open).second; }
const std::map<std::string_view, ViewRegistry::Open>& ViewRegistry::all() { return views(); }
bool ViewRegistry::show(std::string_view name) {
    const auto it = views().find(name);
    if (it == views().end()) return false;
    it->second();
    return true;
}

void ViewRegistry::loadSheets() {
    for (const char* sheet :
         {"common", "stretch", "expression", "mainui", "chat", "hurts", "goodsBackground", "guideAni"})
        Pictures::addSheet(sheet);
}

void ViewRegistry::run(const std::string& name, const std::string& shot) {
    loadSheets();
    GameGlobal().serverTime = 1798200000;  // the afternoon of a day like any other
    if (!show(name)) {
        std::fprintf(stderr, "no view %s; there are:\n", name.c_str());
        for (auto& [known, open] : views()) std::fprintf(stderr, "  %s\n", std::string(known).c_str());
        return App::quit(1);
    }
    if (shot.empty()) return;
    // opening movements are over by then, and figures are loaded
    TimerManager::addTimeOut(
        [shot](float) {
            for (const std::string& picture : Pictures::takeMissing())
                std::fprintf(stderr, "no picture %s\n", picture.c_str());
            App::quit(Renderer::shot(Screen::root(), shot) ? 0 : 1);
        },
        2);
}
