#include "gamecore/ui/ScreenCover.h"

#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/ui/ui.h"

ScreenCover::ScreenCover(Options o) : Node(Screen::size()) {
    setName("cover");
    const Size size = getContentSize();
    if (PicturePtr behind = o.blurred ? Renderer::blurredScreen(Screen::root()) : nullptr)
        addChild(std::make_unique<Sprite>(std::move(behind)), {size.width / 2, size.height / 2})->setContentSize(size);
    addChild(ui::newLayer(size, o.color));
    setTouch({.began = [fn = std::move(o.onTouch)](const Touch&) {
        if (fn) fn();
        return true;
    }});
}

void ScreenCover::onEnter() {
    Node::onEnter();
    const Affine toParent = getParent()->toScreen().inverse();
    setPosition(toParent({0, 0}));
    setScale(toParent.a, toParent.d);
}

Node* ui::createClippingCircleNode(const Node& button) {
    const Rect box = button.toScreen().box(button.getBox());
    const float radius = std::max(60.f, Vec2{box.width, box.height}.length() / 2 + 8);
    auto dark = std::make_unique<Spotlight>(Screen::size(), box.center(), radius);
    auto* rim = dark->addChild(make<DrawNode>());
    constexpr int kSides = 72;
    const auto at = [&](int i) {
        const float angle = float(i) * 6.2831853f / kSides;
        return box.center() + Vec2{std::cos(angle), std::sin(angle)} * radius;
    };
    for (int i = 0; i < kSides; ++i) rim->line(at(i), at(i + 1), 3, ui::color::gold);
    dark->setName("spotlight");
    dark->setTouch({.began = [self = dark.get()](const Touch&) {
        self->removeSelf();
        return false;
    }});
    // the hand that points at it comes on top of it
    return LayerManager().windowLayer->addChild(std::move(dark), PanelManager::getNextOrder());
}
