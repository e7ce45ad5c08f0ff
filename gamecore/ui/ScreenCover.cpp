#include "gamecore/ui/ScreenCover.h"

#include "engine/app/Screen.h"
#include "engine/draw/Renderer.h"
#include "gamecore/manager/LayerManager.h"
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

Node* ui::createClippingCircleNode(Vec2 screenPoint, float radius) {
    auto dark = std::make_unique<Spotlight>(Screen::size(), screenPoint, radius);
    dark->setName("spotlight");
    dark->setTouch({.began = [self = dark.get()](const Touch&) {
        self->removeSelf();
        return false;
    }});
    return LayerManager().alertLayer->addChild(std::move(dark));
}
