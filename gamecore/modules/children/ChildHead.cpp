/*
 * Draws a child's head in a framed cell by clipping a whole figure, with its level and a mark if
 * it fights. show() may be called again and again, with another child or with none, and switches
 * between the figure and the empty text.
 */
#include "gamecore/modules/children/ChildHead.h"

#include "gamecore/figures/Doll.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/ui/ui.h"

ChildHead::ChildHead() : Node(kSize) {
    constexpr float kRim = 9;  // a chosen one has its light there
    addChild(ui::newSpr("#common/goodsBj.png"), getBox().center());
    // Cuts the figure to 70 by 70, inside the rim.
    window_ = addChild(make<ClipNode>(Size{kSize.width - 2 * kRim, kSize.height - 2 * kRim}), {kRim, kRim});
    empty_ = addChild(ui::newLabel("待生育", {.size = 17, .color = ui::color::tabOff}), getBox().center());
    level_ = addChild(ui::newLabel("", {.size = 17, .stroke = 2}), {kSize.width - 14, 21}, 2);
    level_->setAnchorPoint({1, 0.5f});
    fights_ = addChild(ui::newSpr("#children/fight_icon.png"), {20, 21}, 2);  // on no hair
    fights_->setScale(0.76f);
}

void ChildHead::show(const p_child* child) {
    constexpr float kScale = 0.54f, kChin = -82, kAside = 20;  // of a figure that stands on one leg
    window_->setVisible(child != nullptr);
    empty_->setVisible(!child);
    level_->setString(child ? std::to_string(child->children_level) : "");
    if (fights_) fights_->setVisible(child && child->children_id == ChildrenModel::getInstance().battleChildrenId);
    // Everything that an empty cell needs is set above; from here on child is read without a test.
    if (!child) return;
    p_skin skin = ChildrenModel::getChildrenSkin(*child);
    // Removed from a local copy, so that no weapon crosses the face.
    skin.weapon = 0;
    // The figure is made for the first child and only dressed anew for later ones. An empty cell
    // keeps it, hidden with its window.
    if (doll_) doll_->dress(child->children_sex, skin);
    else
        doll_ = window_->addChild(make<Doll>(child->children_sex, skin, kScale),
                                  {window_->getContentSize().width / 2 + kScale * kAside, kScale * kChin});
}
