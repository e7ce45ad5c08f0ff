#include "gamecore/common/tell/Outcome.h"

#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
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

Owned<Node> ui::newOutcome(bool won) {
    auto outcome = newNode({420, 100});
    outcome->setAnchorPoint({0.5f, 0.5f});
    const Vec2 middle = outcome->getBox().center();
    outcome->addChild(raysOf(won), middle, -2);
    outcome->addChild(newSpr("other/victoryband.png"), middle, -1)->setGrey(!won);
    Node* words = outcome->addChild(
        newLabel(won ? "挑战成功" : "挑战失败", {.size = 66,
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
