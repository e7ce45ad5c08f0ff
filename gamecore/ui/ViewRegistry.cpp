#include "gamecore/ui/ViewRegistry.h"

#include <algorithm>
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
    constexpr int64_t kToday = 1798200000;  // the afternoon of a day like any other
    GameGlobal().serverTime = std::max(GameGlobal().serverTime, kToday);
    it->second();
    return true;
}

const char* ViewRegistry::somebody(int i) {
    static constexpr const char* kNames[] = {"惊鸿照影", "踏雪无痕", "独孤求败一剑", "听雨轩主", "墨染青衣", "剑舞红尘",
                                             "一笑倾城", "书香门第", "慕容听雨",     "逍遥散人", "风起云涌", "月下独酌",
                                             "萧残雪",   "云中君",   "青衫故人",     "北冥有鱼"};
    return kNames[size_t(i) % std::size(kNames)];
}
const char* ViewRegistry::someGuild(int i) {
    static constexpr const char* kNames[] = {
        "听雪楼", "江湖第一高手盟", "墨家机关城", "青山不改", "烟雨阁",   "龙腾四海", "凌霄殿",   "天下第一行会",
        "逍遥游", "风云再起",       "青龙会",     "铁血盟",   "名剑山庄", "沧海明月", "大秦铁骑", "江湖夜雨"};
    return kNames[size_t(i) % std::size(kNames)];
}

void ViewRegistry::loadSheets() {
    for (const char* sheet :
         {"common", "stretch", "expression", "mainui", "chat", "hurts", "goodsBackground", "guideAni"})
        Pictures::addSheet(sheet);
}

void ViewRegistry::run(const std::string& name, const std::string& shot) {
    loadSheets();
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
