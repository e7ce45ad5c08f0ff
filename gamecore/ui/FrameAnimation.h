#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "engine/node/Sprite.h"

/// Pictures shown one after the other.
class FrameAnimation : public Sprite {
public:
    FrameAnimation(std::vector<PicturePtr> frames, float secondsPerFrame, bool loop);
    void setEndCallback(std::function<void()> fn) { ended_ = std::move(fn); }  // without a loop; the last frame stays
    void onEnter() override;
    void draw(Painter&) override;

private:
    std::vector<PicturePtr> frames_;
    float interval_;
    bool loop_;
    double start_ = 0;
    std::function<void()> ended_;
};

namespace ui {
/// Frames 1 to `count` of a pattern such as "#guide01/%05d.png"; missing ones are left out.
Owned<FrameAnimation> newAnimation(const char* pattern, int count, float secondsPerFrame, bool loop = true);
}  // namespace ui
