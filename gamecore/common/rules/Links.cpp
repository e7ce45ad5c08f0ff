/*
 * Turns what a link names, by number, name or address, into an action. An address loses its
 * prefixes and becomes a list of numbers: the first picks the action, the rest are its values. An
 * action that a feature has provided goes before the fixed row of the same number; a row opens a
 * window through the Dispatcher. The provided actions are shared, so a feature has to provide its
 * own before links to it are followed. The module at the end joins this to the events and provides
 * walking, transfer and automatic fighting.
 */
#include "gamecore/common/rules/Links.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <optional>

#include "engine/base/Singleton.h"
#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/LinkRows.h"
#include "gamecore/common/rules/PlayerFacts.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"

namespace {

struct Provided {
    std::map<std::pair<Links::Set, int>, std::function<void(const Links::Values&)>> actions;
};
auto& provided() { return singleton<Provided>().actions; }

constexpr std::string_view kHrefEvent = "event:", kPerson = "npc|", kWindow = "open|";

bool opens(const LinkRow& row) {
    return provided().contains({Links::Guide, row.id}) || Dispatcher::hasListener(row.event);
}

// The whole text has to be a number: "", "4x" and a value too large for int give nothing.
std::optional<int> numberOf(std::string_view text) {
    int n = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), n);
    return error == std::errc{} && end == text.data() + text.size() ? std::optional(n) : std::nullopt;
}

// Answers true on every path: the row exists, so the number has a meaning even if the player only
// reads a notice.
bool openRow(const LinkRow& row, const Links::Values& values) {
    if (PlayerFacts::getInstance().level < row.level) return NotifyOnScreen::add(row.tooEarly), true;
    if (row.event.empty()) return true;
    const LinkRow::Tab& tab = row.tab;
    // With times 1, plus 1 and without 0, the value 3 opens tab 4 and no value opens tab 0.
    const OpenClose how{.index = values.empty() ? tab.without : int(values[0]) * tab.times + tab.plus};
    // The replacement window is tried without a tab, as the numbers belong to the first one.
    if (!Dispatcher::openByName(row.event, how) && !Dispatcher::openByName(row.otherwise))
        NotifyOnScreen::add("系统尚未开放");
    return true;
}

/// To a map, to a tile of this one, or to a tile of a map: {map}, {x, y} or {map, x, y}.
template <class Go>
void provideWay(std::string_view name, Go go) {
    Links::provide(name, [go](const Links::Values& to) {
        const int map = to.size() == 2 ? GameGlobal().map.mapId : to.empty() ? 0 : int(to[0]);
        // Checked before the views are closed, so an unknown map changes nothing.
        if (!gameconfig::mapClientVO[map]) return;
        // x and y are counted from the end, which fits {x, y} as well as {map, x, y}. A map alone
        // gets a random point.
        const Tile at =
            to.size() == 1 ? GameUtil::getRandomPtByMapID(map) : Tile{int(to[to.size() - 2]), int(to.back())};
        PanelManager::clearView();  // room for the walk
        go(map, at);
    });
}

bool openNumbers(Links::Values numbers) {
    if (numbers.empty()) return false;
    const int id = int(numbers.front());
    numbers.erase(numbers.begin());
    return Links::open(Links::Guide, id, numbers);
}

}  // namespace

bool Links::open(Set set, int id, const Values& values) {
    if (const auto it = provided().find({set, id}); it != provided().end()) {
        // A copy, so that the action stays alive if it provides another one for the same number
        // while it runs.
        const auto action = it->second;
        return action(values), true;
    }
    for (const LinkRow& row : LinkRows::of(set))
        if (row.id == id) return openRow(row, values);
    gprint("a link leads nowhere: " + std::to_string(id));
    return false;
}
bool Links::open(std::string_view name, const Values& values) {
    for (const LinkRow& row : LinkRows::of(Guide))
        if (row.name == name) return open(Guide, row.id, values);
    return false;
}

Links::Values Links::numbersOf(std::string_view text) {
    Values numbers;
    while (!text.empty()) {
        const size_t bar = text.find_first_of("|,");
        const auto number = numberOf(text.substr(0, bar));
        // "4|x|2" gives just 4, and "link|65" nothing.
        if (!number) break;
        numbers.push_back(*number);
        text = bar == text.npos ? std::string_view() : text.substr(bar + 1);
    }
    return numbers;
}

bool Links::isThere(std::string_view name) {
    for (const LinkRow& row : LinkRows::of(Guide))
        if (row.name == name) return opens(row);
    return false;
}

bool Links::leads(std::string_view href, bool anyhow) {
    if (href.starts_with(kHrefEvent)) href.remove_prefix(kHrefEvent.size());
    if (href.starts_with(kPerson)) return true;
    if (href.starts_with(kWindow)) href.remove_prefix(kWindow.size());
    const Values numbers = numbersOf(href);
    if (numbers.empty()) return false;
    if (provided().contains({Guide, int(numbers.front())})) return true;
    return std::ranges::any_of(LinkRows::of(Guide), [&](const LinkRow& row) {
        // The player's level plays no part: a window that is still too early for him counts.
        return row.id == numbers.front() && (opens(row) || (anyhow && Dispatcher::hasListener(row.otherwise)));
    });
}

bool Links::follow(std::string_view href, std::function<void()> arrived) {
    if (href.starts_with(kHrefEvent)) href.remove_prefix(kHrefEvent.size());
    // A person's number is not looked up among the rows, and only this branch calls `arrived`.
    if (href.starts_with(kPerson)) {
        const auto npc = numberOf(href.substr(kPerson.size()));
        if (!npc) return false;
        GameUtil::findNpcAndOpen(*npc);
        if (arrived) arrived();  // who asked makes room for the walk
        return true;
    }
    // "event:open|4|1" has become "4|1" after this: number 4, value 1.
    if (href.starts_with(kWindow)) href.remove_prefix(kWindow.size());
    if (href.empty()) gprint("无效的超链接href");
    return openNumbers(numbersOf(href));
}

void Links::provide(Set set, int id, std::function<void(const Values&)> action) {
    // A second action for the same number replaces the first.
    provided()[{set, id}] = std::move(action);
}

void Links::provide(std::string_view name, std::function<void(const Values&)> action) {
    // A name that no row has drops the action without a word.
    for (const LinkRow& row : LinkRows::of(Guide))
        if (row.name == name) return provide(Guide, row.id, std::move(action));
}

MODULE(links) {
    Dispatcher::addEventListener(EventType::DO_CONFIG_EVENT, openNumbers);
    Dispatcher::addEventListener(EventType::DO_HREF, [](const Href& link) { Links::follow(link.href, link.callback); });
    Dispatcher::addEventListener(EventType::DO_LINK,
                                 [](std::string_view markup) { Links::follow(HtmlUtil::getLinkHref(markup)); });
    Links::provide("GUA_JI", [](auto&) {
        PanelManager::clearView();
        Dispatcher::dispatchEvent(EventType::TO_AUTO_FIGHT, std::nullopt);
    });
    provideWay("GO_TO_POINT", [](int map, Tile at) { SkillModule::mapMove(map, at.x, at.y); });
    provideWay("TRANSFER_TO_POINT", [](int map, Tile at) { SceneModule::startTransfer(map, at.x, at.y); });
    for (const char* name : {"GO_TO_NPC", "GO_TO_NPC_TIPS"})
        Links::provide(name, [](const Links::Values& npc) {
            if (npc.empty()) return;
            PanelManager::clearView();  // room for the walk
            GameUtil::findNpcAndOpen(int(npc[0]));
        });
}
