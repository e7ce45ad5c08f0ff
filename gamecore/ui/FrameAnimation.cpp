/*
 * Picks the picture from the time since the node came on screen, not by counting draws, so a slow
 * frame skips pictures instead of stretching the run.
 */
#include "gamecore/ui/FrameAnimation.h"

#include <cstdio>

#include "engine/app/Clock.h"

FrameAnimation::FrameAnimation(std::vector<PicturePtr> frames, float secondsPerFrame, bool loop)
    : Sprite(frames.empty() ? nullptr : frames[0]),
      frames_(std::move(frames)),
      interval_(secondsPerFrame),
      loop_(loop) {}

void FrameAnimation::onEnter() {
    Sprite::onEnter();
    start_ = Clock::seconds();
}

void FrameAnimation::draw(Painter& painter) {
    if (frames_.empty()) return;
    // With 4 pictures at 0.1 s, 0.55 s gives 5: a loop shows index 1, otherwise the last one,
    // index 3, stays.
    const size_t at = size_t((Clock::seconds() - start_) / double(interval_));
    picture_ = frames_[loop_ ? at % frames_.size() : std::min(at, frames_.size() - 1)];
    Sprite::draw(painter);
}

Owned<FrameAnimation> ui::newAnimation(const char* pattern, int count, float secondsPerFrame, bool loop) {
    std::vector<PicturePtr> frames;
    for (int i = 1; i <= count; ++i) {
        char path[128];
        std::snprintf(path, sizeof path, pattern, i);
        // A missing picture leaves no pause: the run just gets shorter.
        if (auto picture = Pictures::find(path)) frames.push_back(std::move(picture));
    }
    return std::make_unique<FrameAnimation>(std::move(frames), secondsPerFrame, loop);
}
