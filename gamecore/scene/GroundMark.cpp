#include "gamecore/scene/GroundMark.h"

#include <cmath>
#include <numbers>

#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/map/MapView.h"

static constexpr float kSeconds = 1.6f, kFades = 0.25f;
static constexpr Size kReach{92, 48};  // from its middle: a tile and its neighbours, seen aslant

static std::vector<Vec2> ellipse(float part) {
    constexpr int kCorners = 40;
    std::vector<Vec2> points;
    for (int i = 0; i < kCorners; ++i) {
        const float angle = 2 * std::numbers::pi_v<float> * float(i) / kCorners;
        points.push_back({kReach.width * part * std::cos(angle), kReach.height * part * std::sin(angle)});
    }
    return points;
}

void GroundMark::show(Tile at) {
    const MapView* map = SceneModule::getMap();
    if (!map) return;
    auto* mark = map->getGround()->addChild(std::make_unique<DrawNode>(), gridToPixel_22(at));
    mark->setName("groundMark");
    mark->runAction(
        action::sequence(action::tween(kSeconds,
                                       [mark](Node&, float part) {
                                           const auto edge = ellipse(1);
                                           mark->clear();
                                           mark->fill(edge, {255, 40, 20, 70});
                                           mark->fill(ellipse(part), {255, 60, 30, 110});
                                           for (size_t i = 0; i < edge.size(); ++i)
                                               mark->line(edge[i], edge[(i + 1) % edge.size()], 3, {255, 120, 60, 230});
                                       }),
                         action::fadeOut(kFades), action::removeSelf()));
}
