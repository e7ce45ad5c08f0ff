/*
 * Shows one picture at a time in a frame: the node takes the frame's size, and the picture is
 * shrunk until it fits inside the rim.
 */
#pragma once
#include <algorithm>
#include <string>

#include "gamecore/ui/ui.h"

/// Any picture in the frame that things have.
class ActivityItemView : public Node {
public:
    ActivityItemView() {
        auto frame = ui::newSpr("#common/goodsBj.png");
        setContentSize(frame->getContentSize());
        addChild(std::move(frame), getBox().center(), -1);
    }
    void setData(const std::string& path) {
        if (picture_) picture_->removeSelf();
        constexpr float kRim = 5;
        picture_ = addChild(ui::newSpr(path), getBox().center());
        const Size own = picture_->getContentSize(), room = getContentSize();
        // The 1 keeps small pictures at their own size. In a room 80 wide, a picture 140 wide gets
        // (80 - 2 * 5) / 140 = 0.5.
        picture_->setScale(std::min({1.f, (room.width - 2 * kRim) / own.width, (room.height - 2 * kRim) / own.height}));
    }

private:
    Sprite* picture_ = nullptr;
};
