/*
 * Lays the picture of the current map over the screen and sends the role to the tapped point. The
 * one view is made on demand by getInstance and follows CHANGED_MAP through updateMap; a touch is
 * scaled back to map pixels, then to a tile. The driven step at the end opens it, sets istransfer
 * or clears it.
 */
#include "gamecore/modules/map/smallMapView.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "engine/drive/Drive.h"
#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/SkillModule.h"
#include "gamecore/ui/ui.h"

// A step of driven runs: `minimap` shows it, `minimap walk` for the feet, `minimap off` takes it away.

namespace {
struct Shown {
    Ref<smallMapView> view;
};
Ref<smallMapView>& shown() { return singleton<Shown>().view; }
}  // namespace

smallMapView& smallMapView::getInstance() {
    if (!shown()) {
        shown() = LayerManager().topLayer->addChild(make<smallMapView>(), 20);
        shown()->setName("smallMapView");
    }
    return *shown();
}
void smallMapView::clear() {
    if (shown()) shown()->removeSelf();
}

void smallMapView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP, [this] { updateMap(); });
    updateMap();
}

void smallMapView::updateMap() {
    const int map = GameGlobal().map.mapId;
    // mapid is set before the picture is looked for, so a map without one is not tried again until
    // the map changes. The old picture is gone by then, and onTouchBegan ignores touches without a
    // picture.
    if (mapid == map) return;
    mapid = map;
    if (picture_) picture_->removeSelf();
    const auto* row = gameconfig::mapClientVO[map];
    auto picture = row ? ui::newSpr("map/image/" + std::string(row->mapUrl) + "/map.jpg") : nullptr;
    if (!picture || !picture->getPicture()) return;
    picture->setAnchorPoint({0, 0});
    setContentSize(picture->getContentSize());
    constexpr float kWide = 360;  // the rest of the screen is needed, too
    setScale(kWide / getContentSize().width);
    picture_ = addChild(std::move(picture));
}

bool smallMapView::onTouchBegan(const Touch& touch) {
    if (!picture_ || !isHit(touch.at)) return false;
    const Size size = getContentSize();
    const Vec2 at = fromScreen(touch.at);
    // Picture pixels per map pixel: 600 over a map 3000 wide gives 0.2, so a touch at 120 means
    // 600 on the map. The lower bound of 1 keeps a width of 0 from dividing.
    const float ratio = size.width / float(std::max(1, GameGlobal().map.width));
    const Tile tile =
        pixelToGrid_22(Vec2{std::clamp(at.x, 0.f, size.width), std::clamp(at.y, 0.f, size.height)} / ratio);
    constexpr int kReach = 5;
    // Without a valid node within reach nobody moves, yet the touch still counts as taken.
    if (const auto there = astar().getValidNodeByPos(tile.x, tile.y, kReach)) {
        if (istransfer) SceneModule::startTransfer(mapid, there->x, there->y);
        else SkillModule::mapMove(mapid, there->x, there->y);
    }
    return true;
}

// The variable exists for its initialiser, which registers the step at program start. A plain
// `minimap` after `minimap walk` switches back to transfers.
[[maybe_unused]] static const bool known = [] {
    Drive::add("minimap", [](Drive::Step& step) {
        if (step.word(1) == "off") smallMapView::clear();
        else smallMapView::getInstance().istransfer = step.word(1) != "walk";
        return Drive::Answer::Done;
    });
    return true;
}();
