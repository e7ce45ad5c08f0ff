#include "gamecore/modules/map/WorldMapView.h"

#include "gameconfig/mapClientVO.h"
#include "gameconfig/mapServerVO.h"
#include "gameconfig/worldMapList.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/MapPicture.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Size kPlace{270, 230}, kPicture{246, 150};
constexpr float kGap = 16;

/// Why one may not go there; nothing when one may.
std::string refusal(int mapId) {
    const auto* rules = gameconfig::mapServerVO[mapId];
    const auto* map = gameconfig::mapClientVO[mapId];
    if (GameGlobal().map.mapId == mapId) return "您已在此地图";
    if (!map || map->cols == 0) return "该地图暂未开放";
    if (rules && myRole().attr.level < rules->enter_level)
        return "人物等级不足" + std::to_string(rules->enter_level) + "级，无法进入！";
    return {};
}

template <class Go>
void travel(int mapId, Go go) {
    if (const std::string why = refusal(mapId); !why.empty()) return NotifyOnScreen::add(why);
    const auto* map = gameconfig::mapClientVO[mapId];
    go(mapId, map->liveMapX, map->liveMapY);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kClose);
}

}  // namespace

WorldMapView::WorldMapView(Size room) {
    setContentSize(room);
    const auto& places = gameconfig::worldMapTable;
    const float width = float(places.size()) * (kPlace.width + kGap) - kGap;
    float x = (room.width - width) / 2;
    for (const worldMapListRow* place : places) {
        addChild(createPlace(*place), {x, (room.height - kPlace.height) / 2});
        x += kPlace.width + kGap;
    }
}

Owned<Node> WorldMapView::createPlace(const worldMapListRow& place) {
    const int id = place.map_id;
    auto card = ui::newNode(kPlace);
    card->addChild(ui::new9Spr("#common/smallbj4.png", kPlace), card->getBox().center(), -1);
    const Vec2 middle{kPlace.width / 2, kPlace.height - kPicture.height / 2 - 12};
    card->addChild(ui::new9Spr("#common/frame_figure.png", {kPicture.width + 10, kPicture.height + 10}), middle, -1);
    card->addChild(make<MapPicture>(kPicture, id), middle);
    auto walk = ui::newHotArea(kPicture);
    walk->setName("site" + std::to_string(id));
    walk->setAnchorPoint({0.5f, 0.5f});
    walk->onClick([id] { travel(id, [](int m, int x, int y) { SkillModule::mapMove(m, x, y); }); });
    card->addChild(std::move(walk), middle, 1);
    auto name = ui::newLabel(std::string(place.name), {.size = 24, .color = ui::color::def, .stroke = 2});
    name->setAnchorPoint({0, 0.5f});
    card->addChild(std::move(name), Vec2{18, 32});
    auto carry = ui::newBlueButtonSmall("传 送");
    carry->setAnchorPoint({1, 0.5f});
    carry->onClick([id] { travel(id, [](int m, int x, int y) { SceneModule::startTransfer(m, x, y); }); });
    card->addChild(std::move(carry), Vec2{kPlace.width - 14, 32});
    return card;
}
