#include "gamecore/scene/map/MapView.h"

#include <algorithm>
#include <sstream>

#include "engine/app/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/files/Files.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/figures/AnimationManager.h"
#include "gamecore/scene/figures/PlayerFigure.h"

static constexpr float kSliceWidth = MapRecord::MAP_SLICE_WIDTH, kSliceHeight = MapRecord::MAP_SLICE_HEIGHT;

/// Draws elements and tall things in one order: whoever stands lower on the screen is in front.
class Depth : public Node {
public:
    explicit Depth(const MapView& map) : map_(map) {}
    void visit(Painter& painter) override {
        const Painter::State outside = painter.enter(toParent(), 255, false, false);
        order_.clear();
        for (auto& child : getChildren()) order_.push_back({child->getPosition().y, child.get(), nullptr});
        for (auto& thing : map_.things_) {
            const Size s = thing.picture->size;
            if (painter.isInSight({thing.corner.x, thing.corner.y, s.width, s.height}))
                order_.push_back({thing.foot, nullptr, &thing});
        }
        std::sort(order_.begin(), order_.end(),
                  [](const Item& a, const Item& b) { return a.foot != b.foot ? a.foot > b.foot : a.node < b.node; });
        for (const Item& item : order_) {
            if (item.node) {
                const Vec2 at = item.node->getPosition();
                if (painter.isInSight({at.x - 200, at.y - 80, 400, 420})) item.node->visit(painter);
                continue;
            }
            const Size s = item.thing->picture->size;
            painter.picture(*item.thing->picture, {item.thing->corner.x, item.thing->corner.y, s.width, s.height});
        }
        showOwnBehindThings(painter);
        HeadPlate::showWaiting(painter);
        painter.leave(outside);
    }

private:
    /// The own figure shines through what it stands behind.
    void showOwnBehindThings(Painter& painter) const {
        const MyPlayer* me = ElementsManager::getMyPlayer();
        if (!me) return;
        const Vec2 at = me->getPosition();
        const bool hidden = std::any_of(map_.things_.begin(), map_.things_.end(), [&](const MapView::Thing& thing) {
            const Size s = thing.picture->size;
            return thing.foot < at.y &&
                   Rect{thing.corner.x, thing.corner.y, s.width, s.height}.contains(at + Vec2{0, 40});
        });
        if (!hidden) return;
        const Painter::State outside = painter.enter(me->toParent(), 110, false, false);
        me->mc->visit(painter);
        painter.leave(outside);
    }

    struct Item {
        float foot;
        Node* node;
        const MapView::Thing* thing;
    };
    const MapView& map_;
    std::vector<Item> order_;  // kept: a frame allocates nothing
};

MapView::MapView(const vuzivu::VuzivuMcm& map)
    : folder_("map/image/" + map.mapUrl + "/"),
      width_(float(map.width)),
      height_(float(map.height)),
      columns_(int(std::ceil(width_ / kSliceWidth))),
      rows_(int(std::ceil(height_ / kSliceHeight))),
      thumbnail_(Pictures::find(folder_ + "map.jpg")) {
    setName("map");
    setContentSize({width_, height_});
    for (const auto& t : map.things)
        if (PicturePtr picture = Pictures::find(folder_ + t.frame + (t.frame.ends_with(".png") ? "" : ".png")))
            things_.push_back(
                {picture, {float(t.x), height_ - float(t.y) - picture->size.height}, height_ - float(t.footY)});
    elements_ = addChild(std::make_unique<Depth>(*this));
    high_ = addChild(std::make_unique<Node>());

    // fires and lamps move and glimmer; each line: place on the map, height over it, what burns
    std::istringstream fires(Files::readText(folder_ + "fires.txt"));
    float x = 0, y = 0, height = 0;
    for (std::string kind; fires >> x >> y >> height >> kind;) {
        Node* foot = elements_->addChild(std::make_unique<Node>(), {x, height_ - y});
        AnimationManager::showEffect(foot, {.id = "map" + kind, .at = {0, height}, .blend = true});
    }
}

void MapView::look(Vec2 at) {
    const Size screen = Screen::size();
    const auto clamped = [](float v, float half, float all) {
        return all < 2 * half ? all / 2 : std::clamp(v, half, all - half);
    };
    look_ = {clamped(at.x, screen.width / 2, width_), clamped(at.y, screen.height / 2, height_)};
    // whole pixels: the ground does not shimmer while it scrolls
    const float scale = Screen::pixelsPerPoint();
    setPosition(std::round((screen.width / 2 - look_.x) * scale) / scale,
                std::round((screen.height / 2 - look_.y) * scale) / scale);
    keepSlices();
}

void MapView::keepSlices() {
    const Size screen = Screen::size();
    const float x = look_.x - screen.width / 2, top = height_ - look_.y - screen.height / 2;
    // one slice beyond the screen is fetched ahead, two beyond are let go
    const auto range = [&](int margin, auto fn) {
        for (int sy = std::max(0, int(top / kSliceHeight) - margin);
             sy <= std::min(rows_ - 1, int((top + screen.height) / kSliceHeight) + margin); ++sy)
            for (int sx = std::max(0, int(x / kSliceWidth) - margin);
                 sx <= std::min(columns_ - 1, int((x + screen.width) / kSliceWidth) + margin); ++sx)
                fn(sx, sy);
    };
    std::erase_if(slices_, [&](const Slice& s) {
        bool near = false;
        range(2, [&](int sx, int sy) { near |= s.x == sx && s.y == sy; });
        return !near;
    });
    range(1, [&](int sx, int sy) {
        if (std::any_of(slices_.begin(), slices_.end(), [&](auto& s) { return s.x == sx && s.y == sy; })) return;
        slices_.push_back({sx, sy, Pictures::find(folder_ + std::to_string(sx) + "_" + std::to_string(sy) + ".jpg")});
        if (slices_.back().picture) Pictures::prefetch(*slices_.back().picture);
    });
}

void MapView::draw(Painter& painter) {
    // the blurred whole shows where a slice is still on its way
    const bool complete = std::all_of(slices_.begin(), slices_.end(),
                                      [](auto& s) { return !s.picture || Pictures::isReady(*s.picture); });
    if (thumbnail_ && !complete) painter.picture(*thumbnail_, getBox());
    for (const Slice& s : slices_) {
        if (!s.picture) continue;
        const Size size = s.picture->size;
        const float top = height_ - float(s.y) * kSliceHeight;
        painter.picture(*s.picture, {float(s.x) * kSliceWidth, top - size.height, size.width, size.height});
    }
}
