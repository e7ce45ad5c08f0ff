#pragma once
#include "engine/node/Label.h"

/// A number in the lower right corner of an item's cell, on a dark plate so that it can be read over any picture.
class CountTag : public Label {
public:
    CountTag();
    void setCount(std::string text);  // gets smaller where it would leave the cell
    void draw(Painter&) override;

private:
    std::shared_ptr<const class Picture> plate_;
};
