#pragma once
#include <string>

#include "gamecore/ui/BaseLayer.h"

/// A few words in a bubble of a given size, gone at a touch, which reaches nothing behind it. A hand that points at a
/// control is a `GuideTip`.
class MissionGuideTip : public BaseLayer {
public:
    enum class Dir : uint8_t { Left = 1, Right };  // where its point is
    struct Options {
        Dir dir = Dir::Left;
        std::string say;
        Size csize{400, 70};
    };
    explicit MissionGuideTip(const Options& options);
    void onTouchEnded(const Touch&) override { removeSelf(); }
};
