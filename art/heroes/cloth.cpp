// Drapes cloth for robes.py: points joined by threads, moved in many small steps (position based dynamics).
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <unordered_map>
#include <vector>

namespace {
struct V {
    double x, y, z;
    V operator+(V o) const { return {x + o.x, y + o.y, z + o.z}; }
    V operator-(V o) const { return {x - o.x, y - o.y, z - o.z}; }
    V operator*(double s) const { return {x * s, y * s, z * s}; }
    double dot(V o) const { return x * o.x + y * o.y + z * o.z; }
    V cross(V o) const { return {y * o.z - z * o.y, z * o.x - x * o.z, x * o.y - y * o.x}; }
    double length() const { return std::sqrt(dot(*this)); }
};

// Which points lie in which cube of space.
struct Grid {
    double cell;
    std::unordered_map<int64_t, std::vector<int>> cubes;
    // Unique while each index lies from -9999 to 10000, which with cubes of 0.03 is about 300 to
    // either side.
    int64_t key(int64_t i, int64_t j, int64_t k) const { return ((i + 9999) * 20000 + j + 9999) * 20000 + k + 9999; }
    int64_t at(double a) const { return static_cast<int64_t>(std::floor(a / cell)); }
    Grid(const V* p, int n, double size) : cell(size) {
        for (int i = 0; i < n; ++i) cubes[key(at(p[i].x), at(p[i].y), at(p[i].z))].push_back(i);
    }
    // Looks into 27 cubes: this finds all points within one `cell` of p and some beyond it, so the
    // visitor must measure for itself.
    template <class F>
    void near(V p, F&& visit) const {
        for (int i = -1; i < 2; ++i)
            for (int j = -1; j < 2; ++j)
                for (int k = -1; k < 2; ++k) {
                    auto found = cubes.find(key(at(p.x) + i, at(p.y) + j, at(p.z) + k));
                    if (found != cubes.end())
                        for (int q : found->second) visit(q);
                }
    }
};

struct Thread {
    int a, b;
};
struct Touch {
    int a, b;
    double least;
};
}  // namespace

struct Cloth {
    int points, threads, faces;
    V* x;                 // places
    V* v;                 // speeds
    const V* apart;       // places in the unfolded cloth: neighbours may touch
    const double* loose;  // 0 where the cloth is held
    const Thread* thread;
    const double* rest;  // each thread's length
    const double* soft;  // and how much it yields
    const int* face;
};
// `way` must have length 1, as depth is measured along it, and it does not turn during the frame.
struct Body {  // or a cloth that is worn below
    int spots;
    const V* before;  // middles of its faces, at the frame's start and end
    const V* after;
    const V* way;  // out of it
};
struct Air {
    V wind;
    double drag, still, grip, thick, gap, fall, time;
    int steps;
};

// A film's picture later; held points travel to `pins`.
extern "C" void cloth_frame(const Cloth* c, const Body* bodies, int count, const V* pins, const Air* air) {
    const int n = c->points;
    V* x = c->x;
    std::vector<std::vector<int>> spots(count, std::vector<int>(n, -1));  // the nearest on each body
    for (int b = 0; b < count; ++b) {
        // Chosen once, from where both stand at the frame's start; -1 stays where nothing is near,
        // and that body is then skipped.
        const Grid skin(bodies[b].before, bodies[b].spots, 0.03);
        for (int i = 0; i < n; ++i) {
            double best = 0.05 * 0.05;
            skin.near(x[i], [&](int s) {
                const V d = x[i] - bodies[b].before[s];
                if (d.dot(d) < best) {
                    best = d.dot(d);
                    spots[b][i] = s;
                }
            });
        }
    }
    std::vector<Touch> touches;
    // Wider than the cloth is thick, as the list must also hold pairs that come together in the
    // ten steps before it is made anew.
    const double reach = air->thick * 1.6;
    const auto meet = [&] {
        touches.clear();
        const Grid cloth(x, n, reach);
        for (int i = 0; i < n; ++i)
            cloth.near(x[i], [&](int j) {
                // Takes each pair once. Two held points are left out, since their weights add up
                // to 0 and would be divided by later.
                if (j <= i || c->loose[i] + c->loose[j] == 0) return;
                // The least distance stays below that in the unfolded cloth, or neighbours would
                // be pushed apart against their threads: points 0.005 apart need to keep at most
                // 0.0045.
                const V d = x[i] - x[j];
                if (d.dot(d) < reach * reach)
                    touches.push_back({i, j, std::min(air->thick, 0.9 * (c->apart[i] - c->apart[j]).length())});
            });
    };

    std::vector<V> old(n), start(x, x + n), normal(n);
    const double dt = air->time / air->steps;
    for (int s = 1; s <= air->steps; ++s) {
        const double t = static_cast<double>(s) / air->steps;
        // Steps 1, 11, 21 and so on; the first must be among them, as `touches` is still empty.
        // The same holds for `normal` below.
        if (s % 10 == 1) meet();
        if (s % 4 == 1) {
            std::fill(normal.begin(), normal.end(), V{0, 0, 0});
            for (int f = 0; f < c->faces; ++f) {
                const int* k = c->face + 3 * f;
                const V m = (x[k[1]] - x[k[0]]).cross(x[k[2]] - x[k[0]]);
                for (int e = 0; e < 3; ++e) normal[k[e]] = normal[k[e]] + m;
            }
            for (V& m : normal) m = m * (1 / std::max(m.length(), 1e-12));
        }
        for (int i = 0; i < n; ++i) {
            old[i] = x[i];
            if (c->loose[i] == 0) {
                x[i] = start[i] * (1 - t) + pins[i] * t;
                continue;
            }
            // Wind pushes only across the cloth. The normal enters twice, so it does not matter to
            // which side it points.
            V v = c->v[i] + (V{0, 0, -air->fall} + normal[i] * ((air->wind - c->v[i]).dot(normal[i]) * air->drag)) * dt;
            // Speed alone may carry a point no further than 0.3 of the cloth's thickness in a
            // step, or folds could pass through each other.
            const double most = 0.3 * air->thick / dt;
            v = v * std::min(1.0, most / std::max(v.length(), 1e-9));
            x[i] = x[i] + v * dt;
        }
        for (int k = 0; k < c->threads; ++k) {
            const auto [a, b] = c->thread[k];
            const double wa = c->loose[a], wb = c->loose[b];
            if (wa + wb == 0) continue;
            const V d = x[a] - x[b];
            const double now = d.length() + 1e-12;
            // Each end moves by its looseness. With rest 0.01, now 0.012, both at 1 and soft = 0,
            // each moves 0.001; a held end stays and the other goes the whole way. A greater
            // `soft` mends less.
            const V m = d * ((c->rest[k] - now) / (now * (wa + wb + c->soft[k] / (dt * dt))));
            x[a] = x[a] + m * wa;
            x[b] = x[b] - m * wb;
        }
        for (const auto& [a, b, least] : touches) {
            const V d = x[a] - x[b];
            const double now = d.length() + 1e-12;
            if (now >= least) continue;
            const double wa = c->loose[a], wb = c->loose[b];
            const V m = d * ((least - now) / (now * (wa + wb)));
            x[a] = x[a] + m * wa;
            x[b] = x[b] - m * wb;
        }
        for (int i = 0; i < n; ++i) {
            if (c->loose[i] == 0) continue;
            for (int b = 0; b < count; ++b) {
                const int k = spots[b][i];
                if (k < 0) continue;
                const Body& body = bodies[b];
                const V travel = body.after[k] - body.before[k], w = body.way[k];
                const V away = x[i] - body.before[k] - travel * t;
                const double deep = air->gap - away.dot(w);
                if (deep <= 0) continue;
                if (b > 0 && (deep > 0.02 || (away - w * away.dot(w)).length() > 0.012)) continue;  // beyond a hem
                // A deep point is lifted over several steps, and only a fifth of each push turns
                // into speed.
                const double push = std::min(deep, 0.002);
                x[i] = x[i] + w * push;
                old[i] = old[i] + w * (0.8 * push);  // it is put there, not thrown
                V slide = x[i] - old[i] - travel * (1.0 / air->steps);
                slide = slide - w * slide.dot(w);
                // Friction: what slips along the body is taken back, up to `grip` times the push
                // and never more than the whole slip.
                x[i] = x[i] - slide * std::min(1.0, air->grip * push / std::max(slide.length(), 1e-12));
            }
            // The speed comes from the whole way of this step, so what threads and folds have
            // mended counts too.
            c->v[i] = (x[i] - old[i]) * ((1 - air->still) / dt);
        }
    }
}
