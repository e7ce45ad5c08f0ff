#include "gamecore/ui/Plates.h"

#include "engine/draw/Painter.h"
#include "engine/node/Sprite.h"

namespace {
using Ink = std::array<std::pair<float, float>, 4>;  // how strong it is along the way from left to right
constexpr Ink kFromLeft{{{0, 0.35f}, {0.06f, 1}, {0.55f, 0.85f}, {1, 0.1f}}};  // where texts begin
constexpr Ink kInMiddle{{{0, 0}, {0.3f, 1}, {0.7f, 1}, {1, 0}}};
constexpr Color kLight{255, 205, 140, 30}, kLine{255, 214, 140, 90};

void drawStroke(Painter& painter, const Ink& ink, Rect box, Color color) {
    static constexpr uint16_t kTriangles[] = {0, 1, 2, 2, 1, 3, 2, 3, 4, 4, 3, 5, 4, 5, 6, 6, 5, 7};
    std::array<Painter::Vertex, 2 * std::tuple_size_v<Ink>> corners;
    for (size_t i = 0; i < corners.size(); ++i) {
        const auto& [along, strength] = ink[i / 2];
        Color shade = color;
        shade.a = uint8_t(float(color.a) * strength);
        corners[i] = {{box.x + along * box.width, i % 2 ? box.top() : box.y}, shade, {}};
    }
    painter.triangles(nullptr, corners, kTriangles);
}

class LightBand : public Node {
public:
    void draw(Painter& painter) override {
        const Size size = getContentSize();
        drawStroke(painter, kInMiddle, getBox(), kLight);
        for (const float y : {0.f, size.height - 1.5f})
            drawStroke(painter, kInMiddle, {0, y, size.width, 1.5f}, {255, 214, 140, 150});
    }
};
}  // namespace

bool ui::hasPlate(const Node& within, Size place, float share) {
    const auto covers = [&](const Node& node, auto& self, int depth) -> bool {
        return std::ranges::any_of(node.getChildren(), [&](const auto& child) {
            const Size size = child->getContentSize();
            if (!child->isVisible()) return false;
            return (size.width * size.height > share * place.width * place.height &&
                    dynamic_cast<const Sprite*>(child.get())) ||
                   (depth > 1 && self(*child, self, depth - 1));
        });
    };
    return covers(within, covers, 2);
}

Owned<Node> ui::newLightBand(Size size) {
    auto band = make<LightBand>();
    band->setContentSize(size);
    band->setAnchorPoint({0.5f, 0.5f});
    return band;
}

Owned<Sprite> ui::newGlow(Size size, Color color, int opacity) {
    auto glow = newSpr("particle/spark.png");
    const Size own = glow->getContentSize();
    glow->setScale(size.width / own.width, size.height / own.height);
    glow->setColor(color), glow->setOpacity(opacity), glow->setAdditive(true);
    return glow;
}

void ui::RowBands::draw(Painter& painter) {
    constexpr float kApart = 3;
    for (const auto& cell : getChildren()) {
        if (!cell->isVisible() || !cell->getName().starts_with("cell") || hasPlate(*cell, row_, 0.6f)) continue;
        const Rect box{0, cell->getPosition().y - row_.height / 2, row_.width, row_.height - kApart};
        if (!painter.isInSight(box)) continue;
        drawStroke(painter, kFromLeft, box, kLight);
        drawStroke(painter, kFromLeft, {box.x, box.y, box.width, 1}, kLine);
    }
}

Owned<Node> ui::newScene(std::string_view picture, Size size, Color veil) {
    constexpr float kRim = 1.02f;  // the frame's
    auto view = make<ClipNode>(size);
    view->setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle = view->getBox().center();
    const Size within{size.width - 4, size.height - 4};  // the frame's corners are round
    ClipNode* hole = view->addChild(make<ClipNode>(within), middle);
    hole->setAnchorPoint({0.5f, 0.5f});
    Node* land = hole->addChild(newSpr(picture), hole->getBox().center());
    const Size own = land->getContentSize();
    if (own.width > 0) land->setScale(kRim * std::max(size.width / own.width, size.height / own.height));
    if (veil.a) hole->addChild(newLayer(within, veil), 1);
    view->addChild(new9Spr("#common/pictureframe.png", size), middle, 2);
    return view;
}

Owned<Node> ui::newHall(Size size, bool isHigh) {
    return newScene(isHigh ? "#role/stagehigh.png" : "#role/stage.png", size, {10, 6, 4, 70});
}
