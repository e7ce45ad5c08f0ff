/*
 * Centres a name and a number as one line on a plate, and shrinks both together when they are too
 * wide.
 */
#include "gamecore/common/PowerPlinth.h"

#include <algorithm>

#include "gamecore/ui/ui.h"

PowerPlinth::PowerPlinth(Owned<Node> name) {
    addChild(ui::newSpr("#role/plinth.png"));
    line_ = addChild(ui::newNode({}));
    name_ = line_->addChild(std::move(name));
    number_ = line_->addChild(ui::newLabelAtlas("", "number/heropower.png", 28, 40));
    name_->setAnchorPoint({0, 0.5f});
    number_->setAnchorPoint({0, 0.5f});
}

void PowerPlinth::show(int64_t power) {
    constexpr float kRoom = 348, kGap = 10;
    number_->setString(std::to_string(power));
    // Measured after the new number is set. Name 90, gap 10 and number 300 make 400: they start at
    // -200 and -100, scaled by 0.87.
    const float name = name_->getContentSize().width + kGap, width = name + number_->getContentSize().width;
    name_->setPosition(-width / 2, 0);
    number_->setPosition(name - width / 2, 0);
    line_->setScale(std::min(1.f, kRoom / width));
}
