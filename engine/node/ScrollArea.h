#pragma once
#include <functional>

#include "engine/node/Shapes.h"

/// Shows a window onto one larger node that the finger moves: it follows, flies on when thrown and springs back at the
/// ends. Buttons inside keep their taps; a drag takes the touch from them.
class ScrollArea : public ClipNode {
public:
    enum class Direction : uint8_t { Vertical = 1, Horizontal = 2, Both = 3 };

    ScrollArea(Size view, Direction direction = Direction::Vertical);

    Node* setContent(Owned<Node> content);  // starts at its top left
    Node* getContent() const { return content_; }
    /// Where the content's lower-left corner stands in the view: (0, view − content) shows its top.
    Vec2 getContentOffset() const;
    void setContentOffset(Vec2 offset);
    /// The content's size changed; what is on show stays where it is, measured from the top.
    void contentChanged();
    void scrollTo(Vec2 offset, float seconds = 0.25f);
    void scrollToTop();
    void scrollToBottom();
    void scrollToRight();
    bool isAtEnd() const;  // bottom or right
    bool isDragging() const { return dragging_; }
    void setScrollEnabled(bool on) { enabled_ = on; }
    /// Snaps to multiples of this when it comes to rest; 0: anywhere.
    void setPageStep(Vec2 step) { page_ = step; }

    std::function<void()> onScroll;  // whenever the offset changed
    std::function<void()> onRest;    // it stands still again

    void onEnter() override;

private:
    struct Ends {
        Vec2 low, high;
    };
    Ends ends() const;
    Vec2 settled(Vec2 offset) const;
    void place(Vec2 offset);
    void step(float dt);
    bool moves(Direction d) const { return int(direction_) & int(d); }

    Direction direction_;
    Node* content_ = nullptr;
    Vec2 grabbed_, speed_, page_, target_;
    float lastTop_ = 0;
    bool enabled_ = true, held_ = false, dragging_ = false, flying_ = false;
};
