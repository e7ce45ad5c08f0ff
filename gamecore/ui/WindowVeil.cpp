/*
 * Lays one shade beneath the topmost window and makes the soft shadow for frames. The veil is
 * shared through the global `blackLayer`: `lieUnder` creates it or moves the existing one,
 * `onEnter` fits it to the screen, and `visit` leaves it out of a frame while its window is not on
 * screen.
 */
#include "gamecore/ui/WindowVeil.h"

#include "engine/app/Screen.h"
#include "engine/draw/Painter.h"
#include "engine/draw/Picture.h"
#include "engine/node/Action.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/ui/Theme.h"
#include "gamecore/ui/ui.h"

void WindowVeil::lieUnder(Node& window, bool isOverAnother) {
    Node* layer = window.getParent();
    if (!layer) return;
    auto* veil = dynamic_cast<WindowVeil*>(DataGlobal().blackLayer.get());
    if (!veil) {
        veil = layer->addChild(make<WindowVeil>(), window.getZ() - 1);
        DataGlobal().blackLayer = veil;
    } else {
        // anew in its order, so that it also covers a window of the same one
        veil->setZ(window.getZ());
        // Going through the window's own order makes this call a real change even if the veil
        // already had this value.
        veil->setZ(window.getZ() - 1);
    }
    veil->window_ = &window;
    veil->shade_ = isOverAnother ? ui::color::beneath : ui::color::behind;
}

void WindowVeil::leave() {
    if (auto& veil = DataGlobal().blackLayer) veil->removeSelf();
}

void WindowVeil::onEnter() {
    setName("veil");
    setContentSize(Screen::size());
    // Maps screen to parent coordinates: under a parent scaled by 2, `a` is 0.5, so the veil still
    // spans exactly one screen.
    const Affine toParent = getParent()->toScreen().inverse();
    setPosition(toParent({0, 0}));
    setScale(toParent.a, toParent.d);
    setOpacity(0);
    runAction(action::fadeIn(0.15f));
}

void WindowVeil::visit(Painter& painter) {
    if (window_ && window_->isOnScreen()) Node::visit(painter);
}

void WindowVeil::draw(Painter& painter) { painter.fill(getBox(), shade_); }

namespace {
/// Reaches beyond its own size, so that layouts and tests know nothing of it.
class Shadow : public Node {
public:
    explicit Shadow(Size frame) : Node(frame), picture_(Pictures::find("#common/shadow.png")) {}
    void draw(Painter& painter) override {
        // A frame of 200 by 100 gets a picture of 260 by 160 from (-30, -38): 38 show below it and
        // 22 above.
        constexpr float reach = 30, fall = 8;
        const Rect box = getBox();
        if (picture_)
            painter.stretched(*picture_, {-reach, -reach - fall, box.width + 2 * reach, box.height + 2 * reach});
    }

private:
    PicturePtr picture_;
};
}  // namespace

Owned<Node> ui::newShadow(Size frame) { return make<Shadow>(frame); }
