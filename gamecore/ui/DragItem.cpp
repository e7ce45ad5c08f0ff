/*
 * Tells a click from a carry on one slot. A press that stays still long enough puts a copy of the
 * icon on the alert layer; from then on moves go to the copy, and the release reports a drop
 * instead of a click. Whether copy_ is set tells the two apart, and drop() ends the carry for
 * release, cancel and leaving the screen alike.
 */
#include "gamecore/ui/DragItem.h"

#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ui.h"

static constexpr float kLongPress = 0.2f, kSlack = 12;

DragItem::DragItem(Options o) : Node(o.size), options_(std::move(o)) {
    setAnchorPoint({0.5f, 0.5f});
    const Size size = options_.size;
    const Vec2 middle{size.width / 2, size.height / 2};
    addChild(ui::new9Spr(options_.background, size), middle, -1);
    icon_ = addChild(std::make_unique<Sprite>(), middle);
    label_ = addChild(
        ui::newLabel(options_.text, {.size = options_.fontSize, .color = options_.fontColor, .stroke = 1}), middle, 2);
    lock_ = addChild(ui::newSpr("#common/lock3.png"), middle, 3);
    enable(true);
    setTouch({.began =
                  [this](const Touch& t) {
                      if (!isHit(t.at)) return false;
                      finger_ = t.at;
                      // A slot that is locked, empty or not draggable still takes the touch, so it
                      // can be clicked.
                      if (enabled_ && dragEnabled_ && model_)
                          TimerManager::after(press_, kLongPress, [this] { lift(finger_); });
                      return true;
                  },
              .moved =
                  [this](const Touch& t) {
                      finger_ = t.at;
                      if (!copy_) {
                          // Moving 15 before the lift ends the timer: no copy will come, however
                          // long the finger then rests.
                          if (t.moved().length() > kSlack) press_.end();
                          return;
                      }
                      Touches::takeOver(t, *this);  // a list around it stands still meanwhile
                      copy_->setPosition(copy_->getParent()->fromScreen(t.at));
                  },
              .ended =
                  [this](const Touch& t) {
                      // Read before drop(), which takes the copy away. The handlers run last and
                      // from local copies, as they may remove this slot.
                      const bool carried = bool(copy_);
                      drop();
                      if (const auto fn = options_.onDropped; carried && fn) fn(*this, t.at);
                      else if (const auto click = options_.onClick; !carried && click && isHit(t.at)) click(*this);
                  },
              .cancelled = [this](const Touch&) { drop(); }});
}

void DragItem::setModel(std::optional<Model> model) {
    model_ = model;
    icon_->setPicture(model && options_.iconOf ? Pictures::find(options_.iconOf(*model)) : nullptr);
    label_->setVisible(!model);
}
void DragItem::enable(bool on) {
    enabled_ = on;
    if (lock_) lock_->setVisible(!on);
}

void DragItem::lift(Vec2 at) {
    Node* layer = LayerManager().alertLayer;
    copy_ = layer->addChild(std::make_unique<Sprite>(icon_->getPicture()), layer->fromScreen(at), 30000);
    copy_->setOpacity(220);
    icon_->setOpacity(90);
}
void DragItem::drop() {
    press_.end();
    if (copy_) copy_->removeSelf();
    icon_->setOpacity(255);
}
