/*
 * Draws a picture into the node's box, stretched as a whole or with fixed corners; without one it
 * draws nothing.
 */
#include "engine/node/Sprite.h"

#include "engine/draw/Painter.h"

void Sprite::setPicture(PicturePtr picture) {
    picture_ = std::move(picture);
    if (picture_) setContentSize(picture_->size);
}

void Sprite::draw(Painter& painter) {
    if (picture_) painter.picture(*picture_, getBox(), getColor(), flipX_, flipY_);
}

void Sprite9::draw(Painter& painter) {
    if (picture_) painter.stretched(*picture_, getBox(), getColor(), flipX_, flipY_);
}
