#include "art/sheets/studio/Studio.h"

#include <algorithm>
#include <cmath>
#include <future>
#include <map>
#include <mutex>

#include "art/common/Numbers.h"
#include "art/common/Work.h"

namespace art::studio {
namespace {

Colour operator*(Colour a, Colour b) { return {a.r * b.r, a.g * b.g, a.b * b.b}; }

}  // namespace

Vec curveAt(const std::vector<Vec>& p, float t) {
    const int last = int(p.size()) - 1, i = std::clamp(int(t * float(last)), 0, last - 1);
    const float s = t * float(last) - float(i);
    const auto at = [&](int k) { return p[size_t(std::clamp(k, 0, last))]; };
    const Vec a = at(i - 1), b = at(i), c = at(i + 1), d = at(i + 2);
    return (b * 2 + (c - a) * s + (a * 2 - b * 5 + c * 4 - d) * (s * s) + (b * 3 - a - c * 3 + d) * (s * s * s)) * 0.5f;
}

Skin all(Stuff stuff) {
    return [=](float, float) { return stuff; };
}

Stuff gold(float light, float rough) { return {Colour{1.0f, 0.80f, 0.40f} * light, rough, true}; }

Place Place::of(Vec at, float size, float around, float forward, float aside) {
    const auto turn = [&](Vec v) {
        return turned(turned(turned(v, {0, 0, 1}, aside), {1, 0, 0}, forward), {0, 1, 0}, around) * size;
    };
    return {at, turn({1, 0, 0}), turn({0, 1, 0}), turn({0, 0, 1})};
}

int Body::keep(const Skin& skin) {
    skins_.push_back(std::make_shared<const Skin>(skin));
    return int(skins_.size()) - 1;
}

void Body::sheet(int around, int along, const std::function<Vec(float, float)>& at, const Skin& skin) {
    const auto first = uint32_t(corners_.size()), row = uint32_t(around + 1);
    const int kept = keep(skin);
    for (int k = 0; k <= along; ++k)
        for (int i = 0; i <= around; ++i) {
            const float u = float(i) / float(around), v = float(k) / float(along);
            corners_.push_back({at(u, v), {}, u, v, kept});
        }
    for (uint32_t k = 0; k < uint32_t(along); ++k)
        for (uint32_t i = 0; i < uint32_t(around); ++i) {
            const uint32_t a = first + k * row + i, b = a + 1, c = a + row, d = c + 1;
            for (const auto& t : {std::array{a, b, d}, std::array{a, d, c}}) {
                const Vec n = (corners_[t[1]].at - corners_[t[0]].at).cross(corners_[t[2]].at - corners_[t[0]].at);
                if (!(n.length() > 1e-12f)) continue;
                for (const uint32_t corner : t) corners_[corner].normal = corners_[corner].normal + n;
                faces_.insert(faces_.end(), t.begin(), t.end());
            }
        }
    for (uint32_t k = 0; k <= uint32_t(along); ++k) {  // it closes without a seam
        Corner &a = corners_[first + k * row], &b = corners_[first + k * row + row - 1];
        if ((a.at - b.at).length() < 1e-4f) a.normal = b.normal = a.normal + b.normal;
    }
    for (const uint32_t end : {first, first + uint32_t(along) * row}) {  // nor a tip at its poles
        if ((corners_[end].at - corners_[end + row / 2].at).length() > 1e-4f) continue;
        Vec sum;
        for (uint32_t i = 0; i < row; ++i) sum = sum + corners_[end + i].normal;
        for (uint32_t i = 0; i < row; ++i) corners_[end + i].normal = sum;
    }
    for (size_t i = first; i < corners_.size(); ++i) corners_[i].normal = corners_[i].normal.unit();
}

void Body::lathe(Vec at, const std::vector<std::pair<float, float>>& outline, const Skin& skin, bool soft) {
    std::vector<Vec> line;
    for (const auto& [r, y] : outline) line.push_back({r, y, 0});
    if (!soft) {  // each part by itself keeps its edges
        const float count = float(line.size() - 1);
        for (size_t i = 0; i + 1 < line.size(); ++i)
            sheet(
                72, 2,
                [&](float u, float v) {
                    const Vec p = mix(line[i], line[i + 1], v);
                    return at + Vec{p.x * std::cos(2 * pi * u), p.y, p.x * std::sin(2 * pi * u)};
                },
                [=](float u, float v) { return skin(u, (float(i) + v) / count); });
        return;
    }
    sheet(
        72, int(line.size()) * 6,
        [&](float u, float v) {
            const Vec p = curveAt(line, v);
            const float r = std::max(0.f, p.x);
            return at + Vec{r * std::cos(2 * pi * u), p.y, r * std::sin(2 * pi * u)};
        },
        skin);
}

void Body::tube(const std::vector<Vec>& way, const std::function<float(float)>& radius, const Skin& skin, int around) {
    const int along = int(way.size()) * 8;
    struct Ring {
        Vec at, side, up;
    };
    std::vector<Ring> rings;
    for (int k = 0; k <= along; ++k) {
        const float v = float(k) / float(along);
        const Vec ahead = (curveAt(way, std::min(1.f, v + 0.01f)) - curveAt(way, std::max(0.f, v - 0.01f))).unit();
        // each goes on from the last one: rings turned against each other would pinch the tube
        const Vec last = k ? rings.back().up : std::abs(ahead.y) < 0.9f ? Vec{0, 1, 0} : Vec{1, 0, 0};
        const Vec side = ahead.cross(last).unit();
        rings.push_back({curveAt(way, v), side, side.cross(ahead)});
    }
    sheet(
        around, along,
        [&](float u, float v) {
            const Ring& ring = rings[size_t(std::lround(v * float(along)))];
            return ring.at + (ring.side * std::cos(2 * pi * u) + ring.up * std::sin(2 * pi * u)) * radius(v);
        },
        skin);
}

void Body::ball(Vec at, Vec half, const Skin& skin) {
    sheet(
        40, 24,
        [&](float u, float v) {
            const float r = std::sin(pi * v);
            return at + Vec{half.x * r * std::cos(2 * pi * u), -half.y * std::cos(pi * v),
                            half.z * r * std::sin(2 * pi * u)};
        },
        skin);
}

void Body::box(Vec at, Vec half, float round, const Skin& skin) {
    const Vec inner = half - Vec{round, round, round};
    const auto ease = [&](float t, float side) {  // as many rows for the edge as for the whole face
        const float edge = round / side;
        return t < 0.25f   ? -1 + edge * t * 4
               : t > 0.75f ? 1 - edge * (1 - t) * 4
                           : std::lerp(-1 + edge, 1 - edge, t * 2 - 0.5f);
    };
    for (int face = 0; face < 6; ++face) {
        const float k = face % 2 ? 1.f : -1.f;
        const size_t first = corners_.size();
        const auto place = [&](float u, float v) {
            Vec p;
            if (face < 2) p = {half.x * ease(u, half.x), half.y * ease(v, half.y), half.z * k};
            else if (face < 4) p = {half.x * k, half.y * ease(v, half.y), half.z * ease(u, half.z)};
            else p = {half.x * ease(u, half.x), half.y * k, half.z * ease(v, half.z)};
            const Vec in{std::clamp(p.x, -inner.x, inner.x), std::clamp(p.y, -inner.y, inner.y),
                         std::clamp(p.z, -inner.z, inner.z)};
            return std::pair{in, (p - in).unit()};
        };
        sheet(
            16, 16,
            [&](float u, float v) {
                const auto [in, out] = place(u, v);
                return at + in + out * round;
            },
            skin);
        for (size_t i = first; i < corners_.size(); ++i) {
            Corner& c = corners_[i];
            c.normal = place(c.u, c.v).second;
            c.u = 0.5f + 0.5f * ease(c.u, face < 2 || face > 3 ? half.x : half.z);
            c.v = 0.5f + 0.5f * ease(c.v, face > 3 ? half.z : half.y);
        }
    }
}

void Body::add(const Body& other, const Place& place) {
    const auto first = uint32_t(corners_.size());
    const int skins = int(skins_.size());
    skins_.insert(skins_.end(), other.skins_.begin(), other.skins_.end());
    for (Corner c : other.corners_) {
        c.at = place(c.at), c.normal = place.way(c.normal).unit(), c.skin += skins;
        corners_.push_back(c);
    }
    for (const uint32_t corner : other.faces_) faces_.push_back(first + corner);
}

void Body::add(const Still& still, const Place& place, const std::function<Stuff(Colour, Vec, Vec)>& skin) {
    for (const Still::Face& face : still.faces) {  // a colour for each of its small faces
        const auto first = uint32_t(corners_.size());
        float u = 0, v = 0;
        Vec normal, at;
        for (const uint32_t k : face.corners) {
            const auto& c = still.corners[k];
            u += c.u / 3, v += c.v / 3, normal = normal + c.normal, at = at + c.at * (1 / 3.f);
        }
        const auto own = still.coats[face.coat].at(u, v, 0, 0, 1);
        const int kept = keep(all(skin({own.r, own.g, own.b}, normal.unit(), at)));
        for (uint32_t i = 0; i < 3; ++i) {
            const auto& c = still.corners[face.corners[i]];
            corners_.push_back({place(c.at), place.way(c.normal).unit(), c.u, c.v, kept});
            faces_.push_back(first + i);
        }
    }
}

void Body::add(const Sculpture& person, const std::function<Stuff(const Finish&, float, float)>& skin) {
    person.visit([&](const std::vector<Sculpture::Corner>& corners, int around, const Surface& surface) {
        const auto first = uint32_t(corners_.size()), row = uint32_t(around + 1);
        const int kept = keep([=](float u, float v) { return skin(surface(u, v), u, v); });
        for (const auto& c : corners) corners_.push_back({c.at, c.normal, c.u, c.v, kept});
        for (uint32_t i = 0; i + row + 1 < corners.size(); ++i) {
            if (i % row == row - 1) continue;
            const uint32_t a = first + i;
            faces_.insert(faces_.end(), {a, a + 1, a + row, a + 1, a + row + 1, a + row});
        }
    });
}

/// The things, sorted so that a ray soon finds what it meets.
class Scene {
public:
    explicit Scene(const Body& body) : body_(body) {
        for (size_t i = 0; i < body.faces_.size(); i += 3) {
            const Vec a = at(i), b = at(i + 1), c = at(i + 2);
            faces_.push_back({a, b - a, c - a, uint32_t(i)});
        }
        nodes_.reserve(faces_.size());
        if (!faces_.empty()) split(0, faces_.size());
    }

    struct Hit {
        float far = 1e9f, b = 0, c = 0;
        const void* face = nullptr;
        size_t first = 0;
    };

    bool meets(Vec from, Vec way, Hit& hit, bool any = false) const {
        if (nodes_.empty()) return false;
        const Vec over{1 / way.x, 1 / way.y, 1 / way.z};
        struct Ahead {
            uint32_t node;
            float far;
        } stack[96];
        int high = 0;
        stack[high++] = {0, enters(nodes_[0], from, over)};
        bool met = false;
        while (high) {
            const Ahead next = stack[--high];
            if (next.far > hit.far) continue;
            const Node& node = nodes_[next.node];
            if (node.count) {
                for (uint32_t i = node.first; i < node.first + node.count; ++i) {
                    const Face& f = faces_[i];
                    const Vec p = way.cross(f.ac);
                    const float det = f.ab.dot(p);
                    if (std::abs(det) < 1e-14f) continue;
                    const Vec t = from - f.a;
                    const float b = t.dot(p) / det;
                    if (b < 0 || b > 1) continue;
                    const Vec q = t.cross(f.ab);
                    const float c = way.dot(q) / det;
                    if (c < 0 || b + c > 1) continue;
                    const float far = f.ac.dot(q) / det;
                    if (far < 1e-4f || far >= hit.far) continue;
                    hit = {far, b, c, &f, f.corner}, met = true;
                    if (any) return true;
                }
                continue;
            }
            const uint32_t left = next.node + 1, right = node.first;
            const float a = enters(nodes_[left], from, over), b = enters(nodes_[right], from, over);
            const bool isLeftNear = a < b;
            if (std::max(a, b) < hit.far) stack[high++] = isLeftNear ? Ahead{right, b} : Ahead{left, a};
            if (std::min(a, b) < hit.far) stack[high++] = isLeftNear ? Ahead{left, a} : Ahead{right, b};
        }
        return met;
    }

    struct Spot {
        Vec normal;
        Stuff stuff;
    };
    Spot spot(const Hit& hit) const {
        const auto &a = corner(hit.first), &b = corner(hit.first + 1), &c = corner(hit.first + 2);
        const float wa = 1 - hit.b - hit.c, u = a.u * wa + b.u * hit.b + c.u * hit.c,
                    v = a.v * wa + b.v * hit.b + c.v * hit.c;
        const Skin& skin = *body_.skins_[size_t(a.skin)];
        Spot spot{(a.normal * wa + b.normal * hit.b + c.normal * hit.c).unit(), skin(u, v)};
        if (spot.stuff.height == 0) return spot;
        // the light catches its slopes
        const float bu = b.u - a.u, bv = b.v - a.v, cu = c.u - a.u, cv = c.v - a.v, det = bu * cv - cu * bv;
        if (std::abs(det) < 1e-12f) return spot;
        const Vec ab = b.at - a.at, ac = c.at - a.at, du = (ab * cv - ac * bv) * (1 / det),
                  dv = (ac * bu - ab * cu) * (1 / det);
        constexpr float reach = 0.003f;
        const float hu = (skin(u + reach, v).height - skin(u - reach, v).height) / (2 * reach),
                    hv = (skin(u, v + reach).height - skin(u, v - reach).height) / (2 * reach);
        spot.normal =
            (spot.normal - du * (hu / std::max(1e-6f, du.dot(du))) - dv * (hv / std::max(1e-6f, dv.dot(dv)))).unit();
        return spot;
    }

private:
    struct Face {
        Vec a, ab, ac;
        uint32_t corner;
    };
    struct Node {
        Vec low, high;
        uint32_t first = 0, count = 0;  // its faces, or its second half
    };

    const Body::Corner& corner(size_t i) const { return body_.corners_[body_.faces_[i]]; }
    Vec at(size_t i) const { return corner(i).at; }

    static float enters(const Node& n, Vec from, Vec over) {
        const float ax = (n.low.x - from.x) * over.x, bx = (n.high.x - from.x) * over.x,
                    ay = (n.low.y - from.y) * over.y, by = (n.high.y - from.y) * over.y,
                    az = (n.low.z - from.z) * over.z, bz = (n.high.z - from.z) * over.z;
        const float in = std::max(std::max(std::min(ax, bx), std::min(ay, by)), std::max(std::min(az, bz), 0.f)),
                    out = std::min(std::min(std::max(ax, bx), std::max(ay, by)), std::max(az, bz));
        return in <= out ? in : 2e9f;
    }

    void split(size_t from, size_t to) {
        const size_t me = nodes_.size();
        nodes_.emplace_back();
        Vec low{1e9f, 1e9f, 1e9f}, high = -low;
        const auto grow = [](Vec& l, Vec& h, Vec p) {
            l = {std::min(l.x, p.x), std::min(l.y, p.y), std::min(l.z, p.z)};
            h = {std::max(h.x, p.x), std::max(h.y, p.y), std::max(h.z, p.z)};
        };
        const auto middle = [](const Face& f) { return f.a + (f.ab + f.ac) * (1 / 3.f); };
        Vec least = low, most = high;
        for (size_t i = from; i < to; ++i) {
            const Face& f = faces_[i];
            grow(low, high, f.a), grow(low, high, f.a + f.ab), grow(low, high, f.a + f.ac);
            grow(least, most, middle(f));
        }
        nodes_[me].low = low, nodes_[me].high = high;
        if (to - from <= 4) {
            nodes_[me].first = uint32_t(from), nodes_[me].count = uint32_t(to - from);
            return;
        }
        const size_t half = cut(from, to, least, most);
        split(from, half);
        nodes_[me].first = uint32_t(nodes_.size());
        split(half, to);
    }

    /// Where the halves are smallest that rays have to visit.
    size_t cut(size_t from, size_t to, Vec least, Vec most) {
        constexpr int kBins = 16;
        struct Bin {
            Vec low{1e9f, 1e9f, 1e9f}, high{-1e9f, -1e9f, -1e9f};
            float count = 0;
            void add(const Bin& b) {
                low = {std::min(low.x, b.low.x), std::min(low.y, b.low.y), std::min(low.z, b.low.z)};
                high = {std::max(high.x, b.high.x), std::max(high.y, b.high.y), std::max(high.z, b.high.z)};
                count += b.count;
            }
            float cost() const {
                const Vec d = high - low;
                return count > 0 ? count * (d.x * d.y + d.y * d.z + d.z * d.x) : 0;
            }
        };
        float best = 1e30f, border = 0;
        int axis = -1;
        const auto along = [](Vec v, int way) { return way == 0 ? v.x : way == 1 ? v.y : v.z; };
        const auto middle = [](const Face& f) { return f.a + (f.ab + f.ac) * (1 / 3.f); };
        for (int way = 0; way < 3; ++way) {
            const float start = along(least, way), size = along(most, way) - start;
            if (size < 1e-6f) continue;
            Bin bins[kBins];
            for (size_t i = from; i < to; ++i) {
                const Face& f = faces_[i];
                Bin& bin = bins[std::clamp(int((along(middle(f), way) - start) / size * kBins), 0, kBins - 1)];
                for (const Vec p : {f.a, f.a + f.ab, f.a + f.ac}) bin.add({p, p, 0});
                ++bin.count;
            }
            float right[kBins] = {};
            Bin all;
            for (int i = kBins - 1; i > 0; --i) all.add(bins[i]), right[i] = all.cost();
            all = {};
            for (int i = 1; i < kBins; ++i) {
                all.add(bins[i - 1]);
                if (const float cost = all.cost() + right[i]; all.count > 0 && cost < best)
                    best = cost, axis = way, border = start + size * float(i) / kBins;
            }
        }
        size_t half = from;
        if (axis >= 0)
            half = size_t(std::partition(faces_.begin() + long(from), faces_.begin() + long(to),
                                         [&](const Face& f) { return along(middle(f), axis) < border; }) -
                          faces_.begin());
        return half == from || half == to ? (from + to) / 2 : half;
    }

    const Body& body_;
    std::vector<Face> faces_;
    std::vector<Node> nodes_;
};

namespace {

struct Dice {
    uint32_t state;
    float operator()() {
        state ^= state << 13, state ^= state >> 17, state ^= state << 5;
        return float(state >> 8) / 16777216.f;
    }
    Vec around() {
        const float y = 2 * (*this)() - 1, turn = 2 * pi * (*this)(), r = std::sqrt(std::max(0.f, 1 - y * y));
        return {r * std::cos(turn), y, r * std::sin(turn)};
    }
};

/// What a ray brings, and where it met the first thing.
struct Light {
    Colour colour;
    float opacity = 0;
    struct Place {
        Vec normal;
        Colour own;
    } place = {};
    float doubt = 0;  // how far its brightness may be off, squared
};

/// `luck` tells whether it is mirrored by what it meets first: from 0 to 1, spread evenly over a point's rays.
Light follow(const Scene& scene, const Shot& shot, Vec from, Vec way, Dice& dice, float luck) {
    Light::Place first;
    Colour sum, left{1, 1, 1};
    float opacity = 1;
    bool seesLamps = true;
    for (int bounce = 0; bounce < 6; ++bounce) {
        Scene::Hit hit;
        if (!scene.meets(from, way, hit)) {
            if (!bounce) return {};
            const float up = std::clamp(0.5f + 0.75f * way.y, 0.f, 1.f);
            Colour room = shot.room ? shot.room(way) : shot.below * (1 - up) + shot.above * up;
            if (seesLamps)
                for (const Lamp& lamp : shot.lamps) {
                    const float off = std::acos(std::clamp(way.dot(lamp.way.unit()), -1.f, 1.f)) / lamp.wide;
                    room = room + lamp.light * std::clamp((1.12f - off) * 6, 0.f, 1.f);
                }
            sum = sum + left * room;
            break;
        }
        auto [normal, stuff] = scene.spot(hit);
        if (!bounce) opacity = stuff.opacity, first = {normal, stuff.colour};
        const Vec at = from + way * hit.far;
        if (normal.dot(way) > 0) normal = -normal;
        const Colour own = stuff.colour * stuff.colour;
        sum = sum + left * own * stuff.glow;
        const float facing = std::clamp(-normal.dot(way), 0.f, 1.f), edge = std::pow(1 - facing, 5.f);
        const Vec mirrored = way + normal * (2 * facing);
        const float coat = (0.04f + 0.96f * edge) * (1 - stuff.rough);
        const float asked = stuff.metal || coat < 0.01f ? coat : std::max(coat, bounce ? 0.f : 0.35f);
        const bool gleams = stuff.metal || (bounce ? dice() : luck) < asked;
        if (!stuff.metal && asked > coat) left = left * (gleams ? coat / asked : (1 - coat) / (1 - asked));
        if (gleams) {
            if (stuff.metal) left = left * (own * (1 - edge) + Colour{1, 1, 1} * edge);
            way = (mirrored + dice.around() * (stuff.rough * stuff.rough * dice() * 1.6f)).unit();
            if (way.dot(normal) <= 0) way = (way - normal * (2 * way.dot(normal))).unit();
            seesLamps = true, from = at + normal * 1e-4f;
            continue;
        }
        left = left * own;
        // one lamp is enough for what is seen in a mirror or lights its neighbour
        const size_t count = shot.lamps.size(), one = bounce && count ? size_t(dice() * float(count)) % count : count;
        for (size_t i = 0; i < count; ++i) {
            if (one < count && i != one) continue;
            const Lamp& lamp = shot.lamps[i];
            const Vec to = (lamp.way.unit() + dice.around() * (lamp.wide * std::sqrt(dice()))).unit();
            const float lit = to.dot(normal);
            const auto sunk = [lit](float deep) { return std::max(0.f, (lit + deep) / (1 + deep)); };
            const float plain = lit > 0 ? lit : -lit * stuff.thin;
            const Colour got =
                stuff.flesh ? Colour{sunk(0.40f), sunk(0.20f), sunk(0.13f)} : Colour{plain, plain, plain};
            if (got.r <= 0) continue;
            Scene::Hit other;
            const float away = stuff.flesh ? 0.008f : lit > 0 ? 2e-3f : -2e-3f;
            if (scene.meets(at + normal * away, to, other, true)) continue;
            sum = sum + left * lamp.light * got * (lamp.wide * lamp.wide * (one < count ? 2.2f * float(count) : 2.2f));
        }
        if (std::max({left.r, left.g, left.b}) < 0.035f) break;
        way = (normal + dice.around() * 0.999f).unit();
        if (dice() < 0.4f * stuff.thin) way = way - normal * (2 * way.dot(normal));
        seesLamps = false, from = at + normal * (way.dot(normal) > 0 ? 1e-4f : -1e-4f);
    }
    const float most = std::max({sum.r, sum.g, sum.b, 1e-6f});
    return {sum * std::min(1.f, 9 / most), opacity, first};
}

}  // namespace

namespace {

float brightness(Colour c) { return (c.r + c.g + c.b) / 3; }

/// So few rays leave grains: each point takes light from those around it that show the same surface, unless they differ
/// by more than chance explains.
std::vector<Light> calmed(const std::vector<Light>& film, int w, int h) {
    std::vector<Light> calm = film;
    constexpr int reach = 4;
    const auto apart = [](Colour a, Colour b) {
        return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b);
    };
    // single points say little about what is there: their neighbourhoods are compared
    std::vector<Light> around = film;
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            Light sum;
            float all = 0;
            for (int py = std::max(0, y - 1); py <= std::min(h - 1, y + 1); ++py)
                for (int px = std::max(0, x - 1); px <= std::min(w - 1, x + 1); ++px)
                    if (const Light& it = film[size_t(py * w + px)]; it.opacity > 0)
                        sum.colour = sum.colour + it.colour, sum.doubt += it.doubt, ++all;
            if (all > 0) around[size_t(y * w + x)].colour = sum.colour * (1 / all);
            if (all > 0) around[size_t(y * w + x)].doubt = sum.doubt / (all * all);
        }
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const Light& me = around[size_t(y * w + x)];
            if (me.opacity <= 0) continue;
            Colour sum;
            float all = 0;
            for (int py = std::max(0, y - reach); py <= std::min(h - 1, y + reach); ++py)
                for (int px = std::max(0, x - reach); px <= std::min(w - 1, x + reach); ++px) {
                    const Light& it = around[size_t(py * w + px)];
                    if (it.opacity <= 0) continue;
                    const Vec turn = it.place.normal - me.place.normal;
                    const float far = apart(it.colour, me.colour) / 3,
                                chance = me.doubt + it.doubt + 1e-5f + 4e-4f * brightness(me.colour);
                    const float share =
                        std::exp(-float((px - x) * (px - x) + (py - y) * (py - y)) / 12 - 30 * turn.dot(turn) -
                                 14 * apart(it.place.own, me.place.own) - 0.5f * far * far / chance);
                    sum = sum + film[size_t(py * w + px)].colour * share, all += share;
                }
            calm[size_t(y * w + x)].colour = sum * (1 / all);
        }
    return calm;
}

}  // namespace

Picture photograph(const Body& body, const Shot& shot) {
    const Scene scene(body);
    const Vec ahead = (shot.at - shot.eye).unit(), right = ahead.cross({0, 1, 0}).unit(), up = right.cross(ahead);
    std::vector<Light> film(size_t(shot.w) * shot.h);
    std::vector<std::function<bool()>> rows;
    for (int y = 0; y < shot.h; ++y)
        rows.push_back([&, y] {
            for (int x = 0; x < shot.w; ++x) {
                Dice dice{uint32_t(x * 9781 + y * 6271 + 77) * 2654435761u | 1};
                for (int i = 0; i < 4; ++i) dice();
                Light& sum = film[size_t(y * shot.w + x)];
                float squares = 0;
                for (int i = 0; i < shot.rays; ++i) {
                    const float px = float(x) + dice() - float(shot.w) * shot.across,
                                py = float(shot.h) * shot.down - float(y) - dice(),
                                scale = shot.lens * 2 / float(shot.h);
                    const Light light =
                        follow(scene, shot, shot.eye, (ahead + right * (px * scale) + up * (py * scale)).unit(), dice,
                               (float(i) + dice()) / float(shot.rays));
                    const Colour c = light.colour * shot.exposure;
                    // bright points would stay single among so few rays
                    const auto seen = [](float v) { return v * (1 + v * 0.10f) / (1 + v * 0.72f); };
                    const Colour got = Colour{seen(c.r), seen(c.g), seen(c.b)} * light.opacity;
                    sum.colour = sum.colour + got, squares += brightness(got) * brightness(got);
                    sum.opacity += light.opacity;
                    sum.place.normal = sum.place.normal + light.place.normal * light.opacity;
                    sum.place.own = sum.place.own + light.place.own * light.opacity;
                }
                if (sum.opacity <= 0) continue;
                const float one = 1 / sum.opacity, mean = brightness(sum.colour) * one;
                sum.doubt = std::max(0.f, squares * one - mean * mean) / float(shot.rays);
                sum.colour = sum.colour * one, sum.place.own = sum.place.own * one;
                sum.place.normal = sum.place.normal * one, sum.opacity /= float(shot.rays);
            }
            return true;
        });
    inParallel(rows);
    film = calmed(film, shot.w, shot.h);
    Picture picture(shot.w, shot.h);
    for (size_t i = 0; i < film.size(); ++i) {
        const auto channel = [](float v) {
            return uint8_t(255 * std::clamp(std::sqrt(std::max(0.f, v)) * 1.04f, 0.f, 1.f) + 0.5f);
        };
        const Colour c = film[i].colour;
        if (film[i].opacity > 0)
            picture.px[i] = {channel(c.r), channel(c.g), channel(c.b), uint8_t(255 * film[i].opacity + 0.5f)};
    }
    return picture;
}

Picture once(const std::string& key, const std::function<Picture()>& photograph) {
    static std::mutex mutex;
    static std::map<std::string, std::shared_future<Picture>> taken;
    std::promise<Picture> mine;
    std::shared_future<Picture> picture;
    {
        const std::lock_guard lock(mutex);
        const auto [it, isNew] = taken.try_emplace(key);
        if (!isNew) picture = it->second;
        else it->second = mine.get_future().share();
    }
    if (picture.valid()) return picture.get();
    Picture fresh = photograph();
    mine.set_value(fresh);
    return fresh;
}

}  // namespace art::studio
