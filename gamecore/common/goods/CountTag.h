#pragma once
#include <algorithm>

#include "engine/node/Label.h"

/// A number in the lower right corner of an item's cell, on a dark plate so that it can be read over any picture.
class CountTag : public Label {
public:
    CountTag();
    void setCount(std::string text);  // gets smaller where it would leave the cell
    /// In a cell that is shown smaller it is larger in turn: one reads it on a phone.
    void setCellScale(float scale) { most_ = std::clamp(1 / scale, 1.f, 1.25f); }
    /// The second number in a cell: smaller and without a plate, so that the picture between both stays whole.
    void makeSlight();
    void draw(Painter&) override;

private:
    std::shared_ptr<const class Picture> plate_;
    float most_ = 1;
    bool isSlight_ = false;
};
