#pragma once
#include <string_view>
#include <vector>

#include "engine/node/Sprite.h"

/// Pictures shown one after the other. Without a loop the last one stays.
class FrameAnimation : public Sprite {
public:
    FrameAnimation(std::vector<PicturePtr> frames, float secondsPerFrame, bool loop);
    void onEnter() override;
    void draw(Painter&) override;

private:
    std::vector<PicturePtr> frames_;
    float interval_;
    bool loop_;
    double start_ = 0;
};

namespace ui {
/// Frames 1 to `count` of a pattern such as "#guide01/%05d.png"; missing ones are left out.
Owned<FrameAnimation> newAnimation(const char* pattern, int count, float secondsPerFrame, bool loop = true);
}  // namespace ui
