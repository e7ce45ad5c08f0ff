#pragma once
#include <functional>
#include <string>

#include "engine/node/Node.h"

/// "Tap here": pulsing rings, a tapping hand and, where there is something to say, a speech bubble. Its middle is the
/// place it points at.
class GuideTip : public Node {
public:
    enum class Dir : uint8_t {
        BelowRight = 1,
        Right,
        AboveRight,
        BelowLeft,
        Left,
        AboveLeft
    };  // where the bubble stands
    struct Options {
        Dir dir = Dir::Right;
        std::string say;           // plain or markup
        bool touchEnable = false;  // goes at the first touch, which still reaches what it hit
        bool noGesture = false;
        int cdTime = 0;        // seconds until it goes by itself; 0: it stays
        std::string cdText;    // behind the seconds, in a bubble of its own
        bool noLabel = false;  // counts in silence
        std::function<void()> cdDone;
    };
    explicit GuideTip(Options options);
    void onEnter() override;

private:
    class HtmlLabel* addBubble(const std::string& say);
    Options options_;
};

namespace ui {
inline Owned<GuideTip> newGuideTip(GuideTip::Options options) { return std::make_unique<GuideTip>(std::move(options)); }
}  // namespace ui
