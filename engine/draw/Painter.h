#pragma once
#include <span>
#include <vector>

#include "engine/base/Geometry.h"

class Picture;
class Texture;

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
    /// A picture whose colour runs from `top` to `bottom`: glyphs.
    void gradient(const Picture& picture, Rect box, Color top, Color bottom);
    void line(Vec2 from, Vec2 to, float width, Color color);
    /// Triangles, three indices each; without a picture plain colours (a gradient where they differ).
    void triangles(const Picture* picture, std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    /// What follows shows only inside; clips nest. Running animations inside are clipped as well.
    void pushClip(Rect box);
    void pushClipCircle(Vec2 center, float radius);
    void popClip();
    /// Whether any of the box can be seen; whoever draws much asks first.
    bool isInSight(Rect box) const;

    // --- the frame around it, for engine/draw ---
    void begin(float pixelsPerPoint, Size pixels);
    void end();  // sends what is left
    int drawCalls = 0, quads = 0;

private:
    struct Corner;  // in device pixels
    struct Clip {
        std::vector<Vec2> polygon;  // device pixels; empty: just the box
        float x0, y0, x1, y1;
    };
    void quad(const Picture* picture, Rect source, Rect box, Color tint, bool flipX, bool flipY, const Color* bottom);
    void emit(Texture* texture, std::span<const Corner> convex);
    void clipAndEmit(Texture* texture, std::vector<Corner>& convex);
    void flush();
    Vec2 toDevice(Vec2 own) const;
    Clip narrowed(std::vector<Vec2> polygon) const;

    friend struct PainterBuffers;
    State state_;
    std::vector<Clip> clips_;
    float scale_ = 1;
    bool onPixels_ = false;  // corners are moved to whole device pixels
    Size pixels_;
};
