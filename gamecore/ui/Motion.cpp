#include "gamecore/ui/Motion.h"

#include "engine/node/Action.h"
#include "gamecore/manager/LayerManager.h"

void ui::foldPanel(Node& inner, bool show, float rise) {
    const float width = inner.getContentSize().width;
    const Vec2 between{260 - width + 100, rise / 3}, folded{260 - width, rise};
    inner.stopAllActions();
    inner.setVisible(true);
    inner.runAction(action::together(
        action::bezierTo(0.5f, between, between, show ? Vec2{} : folded),
        action::sequence(action::scaleTo(0.5f, show ? 1.f : 0.f), show ? action::show() : action::hide())));
}

namespace {
class TopDownLayer : public Node {
public:
    TopDownLayer(Size size, float seconds) : Node(size), seconds_(seconds) {}
    void onEnter() override {
        Node::onEnter();
        const Vec2 place = getPosition();
        setPosition(place + Vec2{0, getContentSize().height});
        setOpacity(0);
        runAction(action::together(action::moveTo(seconds_, place, Ease::QuadOut), action::fadeIn(seconds_)));
    }

private:
    float seconds_;
};
}  // namespace

Owned<Node> ui::newTopDownLayer(Size size, float seconds) { return std::make_unique<TopDownLayer>(size, seconds); }

void ui::popIn(Node& node) {
    const float scale = LayerManager().panelScale;
    node.setScale(scale * 0.9f);
    node.runAction(action::scaleTo(0.14f, scale, Ease::BackOut));
}
