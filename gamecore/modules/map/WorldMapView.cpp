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

constexpr float kGap = 16, kWidest = 410, kFoot = 64;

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

/// Where he may go: told why not.
const mapClientVORow* goal(int mapId) {
    const std::string why = refusal(mapId);
    if (!why.empty()) NotifyOnScreen::add(why);
    return why.empty() ? gameconfig::mapClientVO[mapId] : nullptr;
}
void walkTo(int mapId) {
    if (const auto* map = goal(mapId)) SkillModule::mapMove(mapId, map->liveMapX, map->liveMapY);
}
void carryTo(int mapId) {
    const auto* map = goal(mapId);
    if (map) SceneModule::startTransfer(mapId, map->liveMapX, map->liveMapY);
    if (map || GameGlobal().map.mapId == mapId) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kClose);
}

}  // namespace

WorldMapView::WorldMapView(Size room) {
    setContentSize(room);
    const auto& places = gameconfig::worldMapTable;
    const float count = float(places.size()), wide = std::min(kWidest, (room.width - kGap) / count - kGap);
    const Size card{wide, wide * 0.62f + kFoot};
    float x = (room.width - count * (wide + kGap) + kGap) / 2;
    for (const worldMapListRow* place : places) {
        addChild(createPlace(*place, card), {x, (room.height - card.height) / 2});
        x += wide + kGap;
    }
}

Owned<Node> WorldMapView::createPlace(const worldMapListRow& place, Size size) {
    const int id = place.map_id;
    const Size picture{size.width - 24, size.height - kFoot - 16};
    auto card = ui::newNode(size);
    card->addChild(ui::new9Spr("#common/smallbj4.png", size), card->getBox().center(), -1);
    const Vec2 middle{size.width / 2, size.height - picture.height / 2 - 12};
    card->addChild(ui::new9Spr("#common/frame_figure.png", {picture.width + 10, picture.height + 10}), middle, -1);
    card->addChild(make<MapPicture>(picture, id), middle);
    auto walk = ui::newHotArea(picture);
    walk->setName("site" + std::to_string(id));
    walk->setAnchorPoint({0.5f, 0.5f});
    walk->onClick([id] { walkTo(id); });
    card->addChild(std::move(walk), middle, 1);
    auto name = ui::newLabel(std::string(place.name), {.size = 24, .color = ui::color::def, .stroke = 2});
    name->setAnchorPoint({0, 0.5f});
    card->addChild(std::move(name), Vec2{18, 32});
    auto carry = ui::newBlueButtonSmall("传 送");
    carry->setAnchorPoint({1, 0.5f});
    carry->onClick([id] { carryTo(id); });
    card->addChild(std::move(carry), Vec2{size.width - 14, 32});
    return card;
}
