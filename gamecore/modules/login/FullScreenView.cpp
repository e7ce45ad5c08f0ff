/*
 * Undoes the uneven stretch of fullLayer, which must exist beforehand, and finds how much of the
 * screen lies around the centred design, so that a background can cover it.
 */
#include "gamecore/modules/login/FullScreenView.h"

#include "engine/app/Screen.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/ui/ui.h"

FullScreenView::FullScreenView() {
    setContentSize(Screen::kDesign);
    setAnchorPoint({0.5f, 0.5f});
    setPosition(Screen::kDesign.width / 2, Screen::kDesign.height / 2);
    // its layer stretches both ways on its own: a circle has to stay one
    const Node& layer = *LayerManager().fullLayer;
    const float scale = std::min(layer.getScaleX(), layer.getScaleY());
    // On a layer stretched 2 by 1.5 this gives 0.75 and 1, so both directions end at 1.5.
    setScale(scale / layer.getScaleX(), scale / layer.getScaleY());
}

Rect FullScreenView::getVisible() const {
    const Node& layer = *LayerManager().fullLayer;
    const float scale = std::min(layer.getScaleX(), layer.getScaleY());
    const Size s{Screen::size().width / scale, Screen::size().height / scale};
    return {(Screen::kDesign.width - s.width) / 2, (Screen::kDesign.height - s.height) / 2, s.width, s.height};
}

Node* FullScreenView::setBackground(std::string_view picture) {
    auto background = ui::newSpr(picture);
    const Rect visible = getVisible();
    const Size own = background->getContentSize();
    // The larger ratio covers both directions; the smaller would leave a bare strip along two
    // sides.
    background->setScale(std::max(visible.width / own.width, visible.height / own.height));
    return addChild(std::move(background), visible.center(), -1);
}
