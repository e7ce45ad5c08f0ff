#include "gamecore/modules/crossQualifying/SidePanel.h"

#include "engine/node/Action.h"
#include "gamecore/ui/ui.h"

static constexpr float kSlide = 0.3f;

SidePanel::SidePanel(Size room, From side, Owned<Node> page) : side_(side) {
    setContentSize(room);
    Node* inside = addChild(make<ClipNode>(room));
    veil_ = inside->addChild(ui::newLayer(room, {0, 0, 0, 153}));
    page_ = inside->addChild(std::move(page), 1);
    page_->setAnchorPoint({0, 0});
    page_->setPosition(placeOf(false));
}

Vec2 SidePanel::placeOf(bool isShown) const {
    const float room = getContentSize().width, width = page_->getContentSize().width;
    return {side_ == From::Left ? (isShown ? 0 : -width) : room - (isShown ? width : 0), 0};
}

void SidePanel::onEnter() {
    BaseLayer::onEnter();
    veil_->setOpacity(0);
    slide(true);
}

void SidePanel::onTouchEnded(const Touch& touch) {
    if (!moves_ && !page_->isHit(touch.at)) slide(false);
}

void SidePanel::slide(bool in) {
    moves_ = true;
    veil_->runAction(action::fadeTo(kSlide, in ? 255 : 0));
    page_->runAction(action::sequence(action::moveTo(kSlide, placeOf(in), Ease::SineOut), action::call([this, in] {
                                          moves_ = false;
                                          if (!in) removeSelf();
                                      })));
}
