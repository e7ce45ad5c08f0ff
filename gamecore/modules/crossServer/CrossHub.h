#pragma once
#include <functional>
#include <string>

#include "engine/node/Node.h"
#include "gamecore/ui/RedPoint.h"

/// "全民跨服": the contests of all servers, a page for each. Whoever has one brings it when he starts:
///     CrossHub::provide(3, {.title = "跨服大乱斗", .page = [](Size room) { return make<CrossFightView>(room); }});
/// Links and calls name a page by its number: 1 guild boss, 2 tournament, 3 melee, 4 war of flags, 5 war of guilds.
namespace CrossHub {
struct Page {
    std::string title;
    std::function<Owned<Node>(Size room)> page;
    std::function<RedMark()> notice{};
};
void provide(int number, Page page);
void noticeChanged();
void enter(int map);  // asks for the way onto a shared map
bool isAt(int map);   // or on his way there: what a contest tells concerns nobody else
std::string nameOf(const std::string& server, const std::string& player);          // as everybody is called there
std::string nameOverServer(const std::string& server, const std::string& player);  // the same in two lines
}  // namespace CrossHub
