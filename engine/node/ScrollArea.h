#pragma once
#include <functional>

#include "engine/node/Shapes.h"

/// Shows a window onto one larger node that the finger moves: it follows, flies on when thrown and springs back at the
/// ends. Buttons inside keep their taps; a drag takes the touch from them. An edge fades where there is more beyond it.
class ScrollArea : public ClipNode {
public:
    enum class Direction : uint8_t { Vertical = 1, Horizontal = 2, Both = 3 };

    ScrollArea(Size view, Direction direction = Direction::Vertical);

    Node* setContent(Owned<Node> content);  // starts at its top left
    Node* getContent() const { return content_; }
    /// Where the content's lower-left corner stands in the view: (0, view − content) shows its top.
    Vec2 getContentOffset() const;
    void setContentOffset(Vec2 offset);  // at most up to the ends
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

    void setSoftEdge(float points) { soft_ = points; }
    /// What lies in a row or column is so long, with the gap behind it: an edge between two pieces leaves both whole.
    void setPieces(float length, float gap) { piece_ = length + gap, gap_ = gap; }

    std::function<void(Painter&)> drawBar;  // over it all, also beside the view
    std::function<void()> onScroll;         // whenever the offset changed
    std::function<void()> onRest;           // it stands still again

    void onEnter() override;
    void visit(Painter&) override;

protected:
    void pushClip(Painter&) const override;

private:
    struct Ends {
        Vec2 low, high;
    };
    Ends ends() const;
    Vec2 inside(Vec2 offset) const;
    Vec2 settled(Vec2 offset) const;  // also on a whole page
    bool began(const Touch& touch);
    void moved(const Touch& touch);
    void released(const Touch& touch);
    void turned(float wheel);
    void place(Vec2 offset);
    void step(float dt);
    void rest();
    bool moves(Direction d) const { return int(direction_) & int(d); }

    Direction direction_;
    Node* content_ = nullptr;
    int finger_ = 0;       // that holds it, while held_
    Vec2 wanted_;          // where the finger wants the content; beyond the ends it gets a part of the way
    Vec2 before_, speed_;  // offset a frame ago, points per second
    Vec2 glidingTo_, page_;
    float top_ = 0;  // the content's upper edge in the view
    float soft_ = 20, piece_ = 0, gap_ = 0;
    bool enabled_ = true, held_ = false, dragging_ = false, flying_ = false, gliding_ = false;
};
