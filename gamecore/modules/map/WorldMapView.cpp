/*
 * Builds a chart of the world with a site for each row of the table, and beside it a list of the
 * same places. Taps on a site or a row run through go, the buttons through carry, and both end in
 * travel, which asks refusal before anything moves. The view keeps no state of its own. Grey
 * pictures and words are those of the moment it was built, while a tap judges the rules again.
 */
#include "gamecore/modules/map/WorldMapView.h"

#include "engine/node/Action.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/mapTransferVO.h"
#include "gameconfig/worldMapList.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kListWidth = 226;
constexpr Size kSite{132, 132}, kRow{kListWidth - 12, 52};

/// Why one may not go there, as a notice and as a word beside the name; both empty when one may.
struct Refusal {
    std::string why, briefly;
};
// The order decides which reason is told: being there already comes before a closed map, and that
// before the level. With enter_level 60 a role of level 59 is refused and one of 60 passes. A map
// without a row in mapServerVO has no level limit.
Refusal refusal(int mapId) {
    const auto* rules = gameconfig::mapServerVO[mapId];
    const auto* map = gameconfig::mapClientVO[mapId];
    if (GameGlobal().map.mapId == mapId) return {"您已在此地图", "当前地图"};
    if (!map || map->cols == 0) return {"该地图暂未开放", "暂未开放"};
    if (rules && myRole().attr.level < rules->enter_level) {
        const std::string level = std::to_string(rules->enter_level) + "级";
        return {"人物等级不足" + level + "，无法进入！", level + "开启"};
    }
    return {};
}

template <class Go>
void travel(int mapId, Go go) {
    // Past this line the row in mapClientVO exists, since refusal turns a missing one away; that
    // is why map is used below without a test.
    if (const std::string why = refusal(mapId).why; !why.empty()) return NotifyOnScreen::add(why);
    const auto* map = gameconfig::mapClientVO[mapId];
    go(mapId, map->liveMapX, map->liveMapY);
}

void carry(int mapId) {
    // Worked out before the journey starts, so it does not depend on what a transfer does to the
    // current map. The panel stays open after a refusal, so that another place can be chosen; a
    // tap on the map he stands on gives the notice and still closes it.
    const bool stays = !refusal(mapId).why.empty() && GameGlobal().map.mapId != mapId;
    travel(mapId, [](int m, int x, int y) { SceneModule::startTransfer(m, x, y); });
    if (!stays) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kClose);
}
/// On foot, unless no gate leads there.
void go(int mapId) {
    // This way round closes the panel through carry; the walk below leaves it open.
    if (gameconfig::mapTransferVO2[mapId].empty()) return carry(mapId);
    travel(mapId, [](int m, int x, int y) { SkillModule::mapMove(m, x, y); });
}

}  // namespace

WorldMapView::WorldMapView(Size room) {
    setContentSize(room);
    // The list has a fixed width and the chart takes what is left. A room 1000 wide gives a chart
    // of 766, from 2 to 768, and the list begins at 774.
    const Size chart{room.width - kListWidth - 8, room.height};
    auto world = ui::newSpr("#map/worldMap.png");
    const Size own = world->getContentSize();
    // Each axis has its own factor, so the picture fills the chart exactly, even if its
    // proportions suffer.
    world->setScale(chart.width / own.width, chart.height / own.height);
    addChild(std::move(world), {chart.width / 2 + 2, chart.height / 2}, -2);
    addChild(ui::new9Spr("#common/pictureframe.png", chart), {chart.width / 2 + 2, chart.height / 2}, -1);
    const float left = room.width - kListWidth;
    addChild(ui::newPage({kListWidth, room.height}), {left + kListWidth / 2, room.height / 2}, -2);
    addChild(ui::newCaption("去 处", 26), {left + kListWidth / 2, room.height - 24});
    // y is the lower edge of a row, as createRow anchors at the bottom left. It is lowered by 56
    // before each row is placed: in a room 500 high the first lies at 396, the second at 340.
    float y = room.height - 48;
    int number = 1;
    for (const worldMapListRow* place : gameconfig::worldMapTable) {
        addSite(*place, number++);
        y -= kRow.height + 4;
        addChild(createRow(*place), {left + 6, y});
    }
}

/// A small model of it on the map; a tap leads there.
void WorldMapView::addSite(const worldMapListRow& place, int number) {
    const int id = place.map_id;
    const auto* map = gameconfig::mapClientVO[id];
    auto site = ui::newHotArea(kSite);
    site->addChild(ui::newSpr("#map/" + std::to_string(id) + ".png"), site->getBox().center())
        ->setGrey(!map || map->cols == 0);
    const Vec2 below{kSite.width / 2, 10};  // its name covers nothing of it
    site->addChild(ui::new9Spr("#common/titlebg.png", {110, 28}), below);
    site->addChild(ui::newLabel(std::string(place.name), {.size = 18, .color = ui::color::def, .stroke = 1}), below, 1);
    if (GameGlobal().map.mapId == id)
        site->addChild(ui::newSpr("#map/role_me.png"), Vec2{kSite.width / 2, kSite.height - 16}, 2)
            ->runAction(action::forever(action::sequence(action::moveBy(0.5f, {0, 8}, Ease::SineOut),
                                                         action::moveBy(0.5f, {0, -8}, Ease::SineIn))));
    site->onClick([id] { go(id); });
    // The place in the layout goes by the number in the table, from 1, but the node is named after
    // its map. Another order of rows therefore moves the sites and leaves their names as they
    // were.
    Layout("WorldMapView")
        .add(this, std::move(site), "site" + std::to_string(number), {0.5f, 0.5f})
        ->setName("site" + std::to_string(id));
}

Owned<Node> WorldMapView::createRow(const worldMapListRow& place) {
    auto row = ui::newHotArea(kRow);
    row->setAnchorPoint({0, 0});
    row->setName("row" + std::to_string(place.map_id));
    row->onClick([id = place.map_id] { go(id); });
    row->addChild(ui::new9Spr("#common/celBg1_1.png", kRow), row->getBox().center(), -1);
    const std::string closed = refusal(place.map_id).briefly;
    const auto line = [&](std::string text, const TextStyle& style, float above) {
        row->addChild(ui::newLabel(std::move(text), style), {14, kRow.height / 2 + above})->setAnchorPoint({0, 0.5f});
    };
    // Without a refusal the name sits in the middle of the row; with one it moves up by 11 to make
    // room for the reason beneath.
    line(std::string(place.name), {.size = 22, .color = ui::color::def}, closed.empty() ? 0 : 11);
    if (!closed.empty()) line(closed, {.size = 17, .color = ui::color::grey}, -13);
    auto button = ui::newBlueButtonSmall("传 送", {88, 40});
    // The grey is settled here once, but carry asks refusal again, so a level gained since then
    // counts at the tap.
    button->setGrey(!closed.empty());
    button->onClick([id = place.map_id] { carry(id); });
    row->addChild(std::move(button), {kRow.width - 54, kRow.height / 2});
    return row;
}
