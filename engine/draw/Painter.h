#pragma once
#include <span>
#include <vector>

#include "engine/base/Geometry.h"

class Picture;

/// Collects what a frame shows and sends it in few calls: everything that shares texture, blending and clip goes out
/// together. Nodes draw in their own coordinates.
class Painter {
public:
    struct State {
        Affine transform;  // node → screen points
        float opacity = 1;
        bool grey = false, additive = false;
    };
    struct Vertex {
        Vec2 at;     // own coordinates
        Color color;
        Vec2 source; // pixels in the untrimmed picture; unused without a picture
    };

    /// Around a node's drawing; `leave` takes what `enter` answered.
    State enter(const Affine& toParent, int opacity, bool grey, bool additive);
    void leave(const State& outside) { state_ = outside; }
    const State& state() const { return state_; }

    void picture(const Picture& picture, Rect box, Color tint = {}, bool flipX = false, bool flipY = false);
    /// A part of it, in pixels from the picture's upper-left corner, y down.
    void part(const Picture& picture, Rect source, Rect box, Color tint = {}, bool flipX = false, bool flipY = false);
    /// Nine-slice: corners keep their size, edges and middle stretch.
    void stretched(const Picture& picture, Rect box, Color tint = {});
    void fill(Rect box, Color color);
    void line(Vec2 from, Vec2 to, float width, Color color);
    /// Triangles, three indices each; without a picture plain colours (a gradient where they differ).
    void triangles(const Picture* picture, std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    /// What follows shows only inside; clips nest. Running animations inside are clipped as well.
    void pushClip(Rect box);
    void pushClipCircle(Vec2 center, float radius);
    void popClip();
    /// Whether any of the box can be seen; whoever draws much asks first.
    bool isInSight(Rect box) const;

private:
    friend class Renderer;
    State state_;
};
