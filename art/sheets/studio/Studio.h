#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "art/common/Picture.h"
#include "art/common/Vec.h"
#include "art/figures/Light.h"
#include "art/figures/model/Sculpture.h"
#include "art/mesh/Model.h"

/// Where still lives are photographed: light is followed from thing to thing, so that gold mirrors its neighbours and
/// lacquer the table. For the few large pictures that sell something; each takes seconds.
namespace art::studio {

/// What a thing is made of at a place.
struct Stuff {
    Colour colour;
    float rough = 0.5f;  // 0 a mirror … 1 chalk
    bool metal = false;
    float glow = 0;      // light of its own
    float height = 0;    // embossed: how far it stands out there
    float thin = 0;      // petals and wax: how much light comes through from behind
    float opacity = 1;   // for whoever looks; only of floors that end in the dark
    bool flesh = false;  // light sinks in, and comes back red
};
using Skin = std::function<Stuff(float u, float v)>;
Skin all(Stuff stuff);
Stuff gold(float light = 1, float rough = 0.16f);

/// A place on the smooth curve through all of them, `t` from 0 to 1.
Vec curveAt(const std::vector<Vec>& points, float t);

/// Moves a thing to its place: the axes of its own measure, and where its middle comes to lie.
struct Place {
    Vec at, x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1};
    Vec operator()(Vec v) const { return at + way(v); }
    Vec way(Vec v) const { return x * v.x + y * v.y + z * v.z; }
    /// Turned by these angles, the last one around the upright axis.
    static Place of(Vec at, float size = 1, float around = 0, float forward = 0, float aside = 0);
    Place operator*(const Place& inner) const { return {(*this)(inner.at), way(inner.x), way(inner.y), way(inner.z)}; }
};

/// Things made of curved sheets; x to the right, y up, z toward whoever looks.
class Body {
public:
    /// `at` gives the place for u around and v along it, both from 0 to 1.
    void sheet(int around, int along, const std::function<Vec(float u, float v)>& at, const Skin& skin);
    /// Turned on a wheel: pairs of radius and height, smooth between them where `soft`.
    void lathe(Vec at, const std::vector<std::pair<float, float>>& outline, const Skin& skin, bool soft = true);
    void tube(const std::vector<Vec>& way, const std::function<float(float v)>& radius, const Skin& skin,
              int around = 14);
    void ball(Vec at, Vec half, const Skin& skin);
    /// With edges rounded by `round`; the skin gets each face from 0 to 1.
    void box(Vec at, Vec half, float round, const Skin& skin);
    void add(const Body& other, const Place& place = {});
    /// A model of the art packages.
    void add(const Still& still, const Place& place, const std::function<Stuff(Colour, Vec normal, Vec at)>& skin);
    /// Somebody sculpted for the figures.
    void add(const Sculpture& person, const std::function<Stuff(const Finish&, float u, float v)>& skin);

private:
    friend class Scene;
    struct Corner {
        Vec at, normal;
        float u, v;
        int skin;
    };
    int keep(const Skin& skin);
    std::vector<Corner> corners_;
    std::vector<uint32_t> faces_;  // three corners each
    std::vector<std::shared_ptr<const Skin>> skins_;
};

struct Lamp {
    Vec way;     // toward it
    float wide;  // half of its breadth, seen from the table, in radians
    Colour light;
};

struct Shot {
    int w = 0, h = 0;
    Vec eye{0, 1.1f, 4.2f}, at{};
    float lens = 0.5f;                 // half of the height that is seen, at distance 1
    float across = 0.5f, down = 0.5f;  // where `at` comes to lie in the picture
    std::vector<Lamp> lamps = {{{-0.55f, 0.75f, 0.55f}, 0.34f, {7.4f, 6.6f, 5.4f}},
                               {{0.85f, 0.35f, -0.45f}, 0.26f, {5.2f, 3.9f, 2.4f}},
                               {{0.65f, 0.55f, 0.70f}, 0.20f, {1.5f, 1.6f, 1.9f}}};
    Colour above{0.42f, 0.36f, 0.30f}, below{0.10f, 0.06f, 0.04f};  // the room
    std::function<Colour(Vec way)> room = {};                       // instead of both, where it is worth mirroring
    float exposure = 1;
    int rays = 40;  // for each point
};
/// Nothing but the things: the ground is clear where none is.
Picture photograph(const Body& body, const Shot& shot);
/// What several pictures show is photographed once.
Picture once(const std::string& key, const std::function<Picture()>& photograph);

}  // namespace art::studio
