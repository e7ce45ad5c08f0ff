// 全民跨服: contests of all servers, in one window.
#include "gamecore/modules/crossServer/CrossHub.h"

#include <map>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/crossServer/CrossServerEvents.h"
#include "gamecore/modules/crossServer/QuanMingKuaFuView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"
#include "proto/crossserver.h"

static constexpr std::string_view kButton = "quanminkuafu";
using Pages = std::map<int, CrossHub::Page>;
// Ordered by page number, and that order is the order of the tabs. tabs(), placeOf() and the
// notices all count through it, so they agree only while it has the same pages.
static Pages& pages() { return singleton<Pages>(); }

// With pages 3, 7 and 12, number 7 gives place 2, and an unknown 8 gives place 1.
static int placeOf(int number) {  // of its tab; the first one for what is not there
    const auto it = pages().find(number);
    return it == pages().end() ? 1 : int(std::distance(pages().begin(), it)) + 1;
}
static std::vector<UITabBasePanel::Tab> tabs() {
    std::vector<UITabBasePanel::Tab> all;
    for (const auto& [number, page] : pages()) all.push_back({page.title, page.page});
    return all;
}
static RedMark noticeOf(const CrossHub::Page& page) { return page.notice ? page.notice() : RedMark(false); }

QuanMingKuaFuView::QuanMingKuaFuView(const OpenClose& how)
    : UITabBasePanel({.title = "全民跨服"}, tabs(), {.first = placeOf(how.index), .notice = [](int i) {
                                                         // Tabs count from one and the map's iterator from
                                                         // zero, hence i - 1.
                                                         return noticeOf(std::next(pages().begin(), i - 1)->second);
                                                     }}) {
    Dispatcher::addEventListener(scope, EventType::HUD_NOTICE_CHANGED, [this](std::string_view key) {
        if (key == kButton && getTabBar()) getTabBar()->flushView();
    });
}
// Takes a page number, not a tab's place. Nothing happens without a tab bar or when that tab is
// already selected.
void QuanMingKuaFuView::showIndex(int number) {
    if (getTabBar() && getTabBar()->getSelectedIndex() != placeOf(number)) UITabBasePanel::showIndex(placeOf(number));
}

void CrossHub::provide(int number, Page page) {
    // Must come before the move below, which empties page.title. Providing the same number again
    // replaces the page.
    ActivityCalls::opens(page.title, "OPEN_CLOSE_QUANMINGKUAFU_VIEW", number);  // it bears the activity's name
    pages()[number] = std::move(page);
}
void CrossHub::noticeChanged() { HudEntries::noticeChanged(kButton); }
void CrossHub::enter(int map) { ProtoManager::send(m_cross_server_enter_tos{.map_id = map}); }
// During a journey the map ahead counts and the present one no longer does: on the way from A to
// B, isAt(B) is already true and isAt(A) false. With no next map, it is the one he stands on.
bool CrossHub::isAt(int map) {
    const int next = SceneModule::getNextMap();
    return (next ? next : GameGlobal().map.mapId) == map;
}
std::string CrossHub::nameOf(const std::string& server, const std::string& player) {
    return server.empty() ? player : "[" + server + "]" + player;
}
std::string CrossHub::nameOverServer(const std::string& server, const std::string& player) {
    return server.empty() ? player : player + "\n[" + server + "]";
}

MODULE(crossServer) {
    PanelManager::opens<QuanMingKuaFuView>(EventType::OPEN_CLOSE_QUANMINGKUAFU_VIEW);
    HudEntries::provide(kButton, {.notice = []() -> RedMark {
                            // The first page with a shown mark, by number, gives the mark of the
                            // whole button; the later ones aren't asked.
                            for (const auto& [number, page] : pages())
                                if (const RedMark mark = noticeOf(page); mark.shown) return mark;
                            return false;
                        }});
    // Windows are cleared when the server answers, not when entering is asked for, so they stay
    // open as long as no answer comes.
    ProtoManager::addListenServer([](const m_cross_server_enter_toc&) { PanelManager::clearView(); });
    // The flag is worked out afresh at each of these events, so it is set on the way in and taken
    // back on the way out alike.
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A,
                                 [] { DataGlobal().is_cross_server = GameUtil::isKuaFuMap(); });
}
