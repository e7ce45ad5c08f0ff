/*
 * Shows a title's picture, or its name where there is none. The same plate can be given one title
 * after another, as cells of a list are.
 */
#pragma once
#include <string>
#include <utility>

#include "gameconfig/titleVO.h"
#include "gamecore/common/TitlePicture.h"
#include "gamecore/ui/ui.h"

/// A title in a list: as it hangs over a head, or by its name while it has no picture.
class TitlePlate : public Node {
public:
    explicit TitlePlate(Size size) : Node(size) {
        name_ = addChild(ui::newLabel("", {.size = 22, .stroke = 1}), {24, size.height / 2});
        name_->setAnchorPoint({0, 0.5f});
    }
    void show(int title, bool isLocked = false) {
        const auto* row = gameconfig::titleVO[title];
        // The picture is made anew only for another title; a changed lock just recolours it.
        // plate_ is overwritten even when no picture comes, so it does not point to the removed
        // one.
        if (std::exchange(title_, title) != title) {
            if (plate_) plate_->removeSelf();
            plate_ = addChild(ui::newTitlePicture(title, false), getBox().center() - Vec2{0, 2});
            if (plate_) plate_->setScale(0.78f);
        }
        if (plate_) plate_->setGrey(isLocked), plate_->setOpacity(isLocked ? 170 : 255);
        name_->setVisible(!plate_);
        name_->setString(row ? std::string(row->name) : "");
        name_->setColor(row && !isLocked ? ui::goodsColor(row->color2) : ui::color::grey);
    }

private:
    Label* name_;
    Node* plate_ = nullptr;
    int title_ = 0;
};
