#include "gamecore/common/tell/Outcome.h"

#include <algorithm>

#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/ui/ui.h"

namespace {
/// Shines beyond its window, and so takes no room.
class Light : public Node {
public:
    explicit Light(std::string_view picture) : rays_(Pictures::find(picture)) { setAdditive(true); }
    void draw(Painter& painter) override {
        if (!rays_) return;
        const Size size = rays_->size;
        painter.picture(*rays_, {-size.width / 2, -size.height / 2, size.width, size.height});
    }

private:
    PicturePtr rays_;
};
}  // namespace

static Owned<Node> raysOf(bool won) {
    Owned<Node> light = make<Light>(won ? "other/victoryrays.png" : "other/defeatrays.png");
    light->runAction(action::forever(action::rotateBy(won ? 24.f : 60.f, 360)));
    return light;
}
Owned<Node> ui::newRays() {
    auto light = raysOf(true);
    light->setScale(0.66f);
    return light;
}
Owned<Node> ui::newInLight(std::string_view picture, float size) {
    auto thing = newNode({});
    thing->addChild(newRays(), -1)->setScale(size / 240);
    Node* what = thing->addChild(newSpr(picture));
    what->setScale(size / std::max(1.f, what->getContentSize().height));
    return thing;
}

/// The city in its glory, or what is left of a battle: fades into the page below.
class FoughtLand : public Node {
public:
    FoughtLand(Size size, bool won) : Node(size), land_(Pictures::find(won ? kCity : kField)) {
        if (land_) part_ = won ? kGate : Rect{0, 0, land_->size.width, land_->size.height};
        const float scale = std::min(part_.width / size.width, part_.height / size.height);
        part_ = {part_.center().x - size.width * scale / 2, part_.center().y - size.height * scale / 2,
                 size.width * scale, size.height * scale};
    }
    void draw(Painter& painter) override {
        if (!land_) return;
        const Rect box = getBox();
        painter.pushClip(box, {.left = 40, .right = 40, .bottom = box.height * 0.8f});
        painter.part(*land_, part_, box, Color{140, 130, 130});  // words stand on it
        painter.popClip();
    }

private:
    static constexpr const char *kCity = "platform/logoBg.png", *kField = "#reborn/bgreborth.png";
    static constexpr Rect kGate{245, 70, 470, 250};  // without the dragon
    PicturePtr land_;
    Rect part_;
};

Owned<Node> ui::newOutcome(bool won, const std::string& said) {
    auto outcome = newNode({420, 100});
    outcome->setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle = outcome->getBox().center();
    outcome->addChild(raysOf(won), middle, -2);
    outcome->addChild(newSpr("other/victoryband.png"), middle, -1)->setGrey(!won);
    Node* words = outcome->addChild(newLabel(!said.empty() ? said
                                             : won         ? "挑战成功"
                                                           : "挑战失败",
                                             {.size = 66,
                                              .color = won ? Color::hex(0xfff6c0) : Color::hex(0xffa890),
                                              .face = Face::Title,
                                              .stroke = 3,
                                              .strokeColor = Color::hex(0x3a1208),
                                              .gradientEnd = won ? Color::hex(0xe89a28) : Color::hex(0xb01c10)}),
                                    middle + Vec2{0, 2});
    words->setScale(1.8f);
    words->setOpacity(0);
    words->runAction(action::together(action::fadeIn(0.12f), action::scaleTo(0.22f, 1, Ease::SineIn)));
    return outcome;
}

void ui::addOutcome(Node& window, bool won, bool showsLand) {
    constexpr float kRim = 6;
    const Size size = window.getContentSize();
    if (showsLand)
        window
            .addChild(make<FoughtLand>(Size{size.width - 2 * kRim, size.height * 0.6f}, won),
                      {kRim, size.height * 0.4f - kRim}, -2)
            ->setAnchorPoint({0, 0});
    window.addChild(newOutcome(won), {size.width / 2, size.height - 6}, 2)->setName("outcome");
}

Owned<Node> ui::newSpoils(const std::string& caption, GoodsList goods) {
    constexpr float kStep = GoodsItem::kSize + 8, kMost = 340;
    auto words = newLabel(caption, {.size = 20, .color = color::plain});
    const float before = words->getContentSize().width + 10;
    const float things = std::min(kMost, kStep * float(goods.size()) - 8);
    auto line = newNode({before + things, GoodsItem::kSize});
    line->setAnchorPoint({0.5f, 0.5f});
    const float y = line->getBox().center().y;
    line->addChild(std::move(words), {0, y})->setAnchorPoint({0, 0.5f});
    line->addChild(make<RewardRow>(std::move(goods), RewardRow::Options{.width = things}), {before + things / 2, y});
    return line;
}
