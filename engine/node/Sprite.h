#pragma once
#include <string_view>

#include "engine/draw/Picture.h"
#include "engine/node/Node.h"

/// One picture, anchored in its middle. Takes the picture's size; another size stretches it.
class Sprite : public Node {
public:
    Sprite() { setAnchorPoint({0.5f, 0.5f}); }
    explicit Sprite(PicturePtr picture) : Sprite() { setPicture(std::move(picture)); }

    void setPicture(PicturePtr picture);  // nothing hides it
    const PicturePtr& getPicture() const { return picture_; }
    void setFlipped(bool x, bool y = false) { flipX_ = x, flipY_ = y; }
    void draw(Painter&) override;

protected:
    PicturePtr picture_;
    bool flipX_ = false, flipY_ = false;
};

/// A picture whose corners keep their size while it stretches.
class Sprite9 : public Sprite {
public:
    using Sprite::Sprite;
    Sprite9(PicturePtr picture, Size size) : Sprite(std::move(picture)) { setContentSize(size); }
    void draw(Painter&) override;
};
