#pragma once
#include <span>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Texture.h"

class Picture;

/// Collects what a frame shows and sends it in few calls: what shares a texture goes out together, unless something
/// lies between. Nodes draw in their own coordinates.
class Painter {
public:
    struct State {
        Affine transform;  // node → device pixels, y down
        float opacity = 1;
        bool grey = false, additive = false;
    };
    struct Vertex {
        Vec2 at;  // own coordinates
        Color color;
        Vec2 source;  // points in the untrimmed picture, y down; unused without a picture
    };

    /// Around a node's drawing; `leave` takes what `enter` answered.
    State enter(const Affine& toParent, int opacity, bool grey, bool additive);
    void leave(const State& outside) { state_ = outside; }
    const State& state() const { return state_; }

    void picture(const Picture& picture, Rect box, Color tint = {}, bool flipX = false, bool flipY = false);
    /// A part of it, in points from the picture's upper-left corner, y down.
    void part(const Picture& picture, Rect source, Rect box, Color tint = {}, bool flipX = false, bool flipY = false);
    /// Nine-slice: corners keep their size, edges and middle stretch.
    void stretched(const Picture& picture, Rect box, Color tint = {}, bool flipX = false, bool flipY = false);
    void fill(Rect box, Color color);
    /// Colours run from `top` to `bottom`.
    void gradient(const Picture& picture, Rect box, Color top, Color bottom);
    /// With smooth edges, whatever their angle.
    void polygon(std::span<const Vec2> convex, Color color);
    /// Triangles, three indices each; without a picture plain colours (a gradient where they differ).
    void triangles(const Picture* picture, std::span<const Vertex> vertices, std::span<const uint16_t> indices);

    /// What follows shows only inside; clips nest. Running animations inside are clipped as well.
    void pushClip(Rect box);
    /// …and fades towards its edges, over that many points at each.
    struct Fades {
        float left = 0, right = 0, top = 0, bottom = 0;
    };
    void pushClip(Rect box, Fades fades);
    void pushClipCircle(Vec2 center, float radius);
    void popClip();
    /// Whether any of the box can be seen; whoever draws much asks first.
    bool isInSight(Rect box) const;

    // --- for engine/draw ---
    void begin(float pixelsPerPoint, Rect area);  // of the device, in pixels, y down
    void send();                                  // what was collected since
    /// A picture pixel by pixel, its upper-left corner on a device pixel.
    void pixels(const Picture& picture, Vec2 corner, Color top, Color bottom);
    int frame = 0, quads = 0;
    int drawCalls() const { return int(runs_); }

private:
    struct Texels {
        Device::Image* image = nullptr;
        Vec2 from, to;  // 0…1
    };
    struct Clip {
        float x0, y0, x1, y1;   // device pixels
        size_t first, corners;  // of a convex polygon in clipCorners_; none: just the box
        size_t fades;           // those of all around it, the first ones in fades_
    };
    void quad(const Picture* picture, Rect source, Rect box, Color top, Color bottom, bool flipX = false,
              bool flipY = false);
    bool find(const Picture* picture, Rect source, Texels& texels);
    Color ink(Color color, bool onWhite) const;
    void pushClip(std::span<const Vec2> convex);
    void emitClipped(Device::Image* image);  // shape_, a convex polygon
    void emitFaded(Device::Image* image, size_t fade);
    void emit(Device::Image* image, std::span<const Device::Corner> convex, const Rect& box);

    State state_;
    struct Fade {
        float x, y, from;  // p.x * x + p.y * y - from: 0 at the edge, 1 where all is seen
        float at(Vec2 p) const { return p.x * x + p.y * y - from; }
    };
    std::vector<Clip> clips_;
    std::vector<Fade> fades_;

    // grown once, then reused: an unchanged frame allocates nothing
    struct Run {
        Device::Image* image = nullptr;
        float x0 = 0, y0 = 0, x1 = 0, y1 = 0;  // around all of it
        std::vector<Device::Corner> corners;
        std::vector<int> triangles;
    };
    std::vector<Run> all_;
    size_t runs_ = 0;  // of them are in use
    std::vector<Device::Corner> shape_, spare_;
    std::vector<std::vector<Device::Corner>> aside_;  // one for each fade
    std::vector<Vec2> clipCorners_;
    std::vector<Texture::GreyWish> greys_;
};
