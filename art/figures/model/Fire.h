#pragma once
#include <functional>
#include <vector>

#include "art/common/Picture.h"
#include "art/common/Vec.h"

namespace art {

/// The way of a tongue of fire, and how thick it is along it: for a bar that burns.
struct Tongue {
    std::vector<Vec> points;
    std::vector<float> radii;

    /// It leaves `root` along `way`, as long as that is, and bends upward; `moment` 0 and 1 are alike.
    static Tongue of(Vec root, Vec way, float thick, float moment, float luck);
};

/// Burning air before a drawing. It has no surface: bright where one looks through much of it, clear at its edges.
class Fire {
public:
    struct Corner {
        float x, y, depth;   // in pixels, and toward the viewer
        float facing, u, v;  // how much it looks at him; around the tongue, and along it
    };
    static constexpr Vec common{1, 0.585f, 0};
    /// `hue` is that of its edges.
    Fire(int w, int h, Vec hue = common) : w_(w), h_(h), hue_(hue), heat_(size_t(w) * size_t(h)) {}

    /// `clear` tells how much of a pixel has nothing before that depth.
    void add(const Corner (&p)[3], const std::function<float(int x, int y, float depth)>& clear);
    void over(Picture& picture) const;
    /// Of the three by three samples of a pixel.
    template <typename Fn>
    static float share(Fn&& isClear) {
        return 0.2f * float(isClear(0, 0) + isClear(2, 0) + isClear(1, 1) + isClear(0, 2) + isClear(2, 2));
    }

private:
    int w_, h_;
    Vec hue_;
    std::vector<float> heat_;
};

}  // namespace art
