/*
 * Turns meshes into shaded pictures seen from a slant, with a map of the light that reaches the
 * ground around them, and keeps both on disk under a hash of the mesh. SpriteStore::draw first
 * tries to load a sprite; those it can't load go through drawAll, which builds a Tracer and a
 * frame for each mesh and then fills pictures and shades in bands of rows on parallel jobs. Bands
 * write to separate rows of vectors sized beforehand, so they need no lock. Softening and saving
 * must wait until the bands are done.
 */
#include "art/maps/render/Sprite.h"

#include <algorithm>
#include <cstring>
#include <filesystem>
#include <memory>
#include <sstream>

#include "art/common/Numbers.h"
#include "art/common/Work.h"
#include "art/maps/render/Daylight.h"
#include "art/maps/render/Tracer.h"

namespace art {
namespace {

// Tracer::hit takes four rays at once, here one row of samples, so this must stay 4;
// Tracer::isHole counts on the same 4 × 4 grid.
constexpr int fine = 4;   // samples along each side of a pixel
constexpr int band = 48;  // rows drawn in one go

/// Numbers that fill the square evenly, another order for each pixel.
struct Even {
    float u, v;
    Even(int x, int y, int which) : u(random(x, y, which)), v(random(x, y, which + 1)) {}
    // Both steps are below 1, so taking off 1 once is enough to get back under it: 0.5 becomes
    // 1.2549 and then 0.2549.
    void next() {
        u += 0.7548777f, v += 0.5698403f;
        u -= u >= 1, v -= v >= 1;
    }
};

/// What the rays of one pixel found.
struct Dot {
    // own is the mean colour of the surface. Kept apart from sky, it lets drawRows share sky among
    // neighbours without blurring the texture.
    Rgb sun, glow, own, sky;  // sky: how much of its light arrives, whatever colour lies there
    Vec normal;
    float distance = 0, relief = 0;
    int hits = 0;
};

// Averages the 16 samples of a pixel, up to 8 for each source. Normal, relief, glow and own are
// divided by the sky hits alone, because Tracer::light leaves them empty for the sun; the distance
// counts for both. Callers tell an empty Dot by its hits of 0.
Dot traced(const Tracer& tracer, const Sprite& sprite, int x, int y) {
    // like the squares of a chessboard, half of the samples ask the sun and half the sky
    Even chance[2]{{x, y, 1}, {x, y, 5}};
    Dot dot;
    Rgb sum[2];
    int hits[2]{};
    std::array<Rgb, fine * fine / 2> colours[2];
    std::array<Tracer::Ray, fine * fine / 2> rays[2];
    for (int row = 0; row < fine; ++row) {
        std::array<Vec, fine> starts;
        for (int i = 0; i < fine; ++i) {
            const float px = float(sprite.x + x) + (float(i) + 0.5f) / fine;
            const float py = float(sprite.y + y) + (float(row) + 0.5f) / fine;
            starts[i] = Vec{px / unitPixels, 0, py / aheadPixels} + viewer * 40;
        }
        const auto found = tracer.hit(starts, -viewer);
        for (int i = 0; i < fine; ++i) {
            const int source = (i + row) % 2;
            // what lies below the floor isn't seen
            if (found[i].triangle < 0 || starts[i].y - viewer.y * found[i].distance < -0.002f) continue;
            Even& e = chance[source];
            const auto light = tracer.light(starts[i], -viewer, found[i], Tracer::Source(source), e.u, e.v);
            // Hits are packed without gaps, so that bit i of blocked below belongs to colour i,
            // however many samples missed.
            colours[source][hits[source]] = light.colour, rays[source][hits[source]] = light.ray;
            dot.glow += light.glow, dot.own += light.own;
            dot.normal = dot.normal + light.normal, dot.distance += found[i].distance, dot.relief += light.relief;
            ++hits[source], e.next();
        }
    }
    dot.hits = hits[0] + hits[1];
    if (!dot.hits) return dot;
    for (const int source : {0, 1}) {
        const uint32_t blocked = tracer.blocked({rays[source].data(), size_t(hits[source])});
        for (int i = 0; i < hits[source]; ++i)
            sum[source] += colours[source][i] * (blocked >> i & 1 ? source ? Tracer::shadySky : 0 : 1);
    }
    const float each = 1 / float(std::max(1, hits[1]));
    dot.sun = sum[0] * (1 / float(std::max(1, hits[0])));
    dot.relief *= each;
    dot.glow = dot.glow * each, dot.own = dot.own * each;
    // Divides the surface colour out again: a mean of 0.3 on a surface of 0.5 means that 0.6
    // arrived. The limit of 1e-3 keeps a black surface from dividing by 0.
    const auto arrived = [each](float light, float own) { return light * each / std::max(own, 1e-3f); };
    dot.sky = {arrived(sum[1].r, dot.own.r), arrived(sum[1].g, dot.own.g), arrived(sum[1].b, dot.own.b)};
    dot.normal = dot.normal.unit(), dot.distance /= float(dot.hits);
    return dot;
}

/// How far a pixel stands out from what is around it; below 0 it lies in a hollow. `at` finds a neighbour.
template <typename At>
float standing(const Dot& dot, const At& at) {
    static const Vec right{1, 0, 0}, up{0, viewer.z, -viewer.y};
    float sum = 0;
    for (const auto& [far, weight] : {std::pair{1, 0.5f}, {3, 0.35f}, {6, 0.3f}}) {
        for (const auto& [x, y] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) {
            const Dot* near = at(x * far, y * far);
            if (!near || !near->hits) continue;
            const float behind = near->distance - dot.distance, step = float(far) / unitPixels;
            // A gap in distance beyond three times the sideways step counts as an edge between two
            // things, a smaller one as the slope of a single surface. With all twelve neighbours
            // in front the sum is -0.5 × 4 × 1.15 = -2.3, with all of them behind 1.15.
            if (behind < -3 * step - 0.05f) sum -= 0.5f * weight;  // it stands before this one and takes its light
            else if (behind > 3 * step + 0.05f) sum += 0.25f * weight;
            else sum += weight * (near->normal - dot.normal).dot(right * float(x) - up * float(y));
        }
    }
    return sum;
}

void drawRows(const Tracer& tracer, Sprite& sprite, int from, int to) {
    // so few rays to the sky leave grain: pixels of the same surface share theirs
    constexpr int reach = 2, around = 6;
    // Rows beside the band are traced too, though not drawn, since standing looks 6 pixels away.
    // If around were smaller than that, or than reach, seams would show between bands.
    const int w = sprite.picture.w, first = std::max(0, from - around), last = std::min(sprite.picture.h, to + around);
    std::vector<Dot> dots;
    dots.reserve(size_t(w) * (last - first));
    for (int y = first; y < last; ++y)
        for (int x = 0; x < w; ++x) dots.push_back(traced(tracer, sprite, x, y));
    for (int y = from; y < to; ++y)
        for (int x = 0; x < w; ++x) {
            const Dot& dot = dots[size_t(y - first) * w + x];
            if (!dot.hits) continue;
            Rgb sky;
            float sum = 0;
            for (int ny = std::max(first, y - reach); ny <= std::min(last - 1, y + reach); ++ny)
                for (int nx = std::max(0, x - reach); nx <= std::min(w - 1, x + reach); ++nx) {
                    const Dot& near = dots[size_t(ny - first) * w + nx];
                    const float alike = near.normal.dot(dot.normal), apart = std::abs(near.distance - dot.distance);
                    // Leaves out pixels that face another way or lie at another depth, and those
                    // with a single hit, which may lack a sky sample. The pixel itself is let in
                    // with weight 1, so sum can't be 0.
                    if (&near != &dot && (near.hits < 2 || alike < 0.8f || apart > 0.2f)) continue;
                    const float weight = &near == &dot ? 1 : (alike - 0.8f) * 5;
                    sky += near.sky * weight, sum += weight;
                }
            float worn = 1;
            if (dot.relief > 0) {
                const float out = standing(dot, [&](int dx, int dy) -> const Dot* {
                    const int nx = x + dx, ny = y + dy;
                    return nx < 0 || nx >= w || ny < first || ny >= last ? nullptr : &dots[size_t(ny - first) * w + nx];
                });
                // With a relief of 0.45, an out of -2.3 is held at -0.7 and gives 0.685, and one
                // of 1.15 is held at 0.5 and gives 1.225.
                worn = 1 + dot.relief * (out < 0 ? std::max(-0.7f, 0.9f * out) : std::min(0.5f, 0.45f * out));
            }
            const Rgb sun = dot.sun * worn, light = sun + dot.own * sky * (worn / sum) + dot.glow;
            sprite.picture.at(x, y) = {toByte(light.r), toByte(light.g), toByte(light.b),
                                       uint8_t(255 * dot.hits / (fine * fine))};
            // The sun's share is taken of the light without glow, the glow's share of the whole.
            // If the brightness is 0.8, with 0.4 from the sun and 0.2 from glow, rest is 0.6 and
            // the shares are about 170 and 63.
            const float whole = std::max(1e-4f, brightness(light)),
                        rest = std::max(1e-4f, whole - brightness(dot.glow));
            sprite.shares[size_t(y) * w + x] = {uint8_t(255 * std::min(1.f, brightness(sun) / rest)),
                                                uint8_t(255 * std::min(1.f, brightness(dot.glow) / whole))};
        }
}

void drawShade(const Tracer& tracer, Shade& shade, int from, int to) {
    constexpr int rays = 16;
    for (int y = from; y < to; ++y) {
        for (int x = 0; x < shade.w; ++x) {
            const Vec at{(float(shade.x + x) + 0.5f) * 2 / unitPixels, 0.003f,
                         (float(shade.y + y) + 0.5f) * 2 / aheadPixels};
            Even sun(x, y, 11), sky(x, y, 15);
            std::array<Tracer::Ray, rays> toSun, toSky;
            for (int i = 0; i < rays; ++i, sun.next(), sky.next()) {
                toSun[i] = {at, towardSun(sun.u, sun.v), Tracer::sunReach};
                toSky[i] = {at, scattered({0, 1, 0}, sky.u, sky.v), Tracer::skyReach};
            }
            const uint32_t noSun = tracer.blocked(toSun), noSky = tracer.blocked(toSky);
            float sunny = 0, open = 0;
            for (int i = 0; i < rays; ++i)
                sunny += noSun >> i & 1 ? 0 : 1, open += noSky >> i & 1 ? Tracer::shadySky : 1;
            // the last bit of dimness fades out before the frame ends
            const float rim = smooth(0, 14, float(std::min({x, y, shade.w - 1 - x, shade.h - 1 - y})));
            shade.sun[size_t(y) * shade.w + x] = uint8_t(255 * std::lerp(1, sunny / rays, rim));
            shade.sky[size_t(y) * shade.w + x] = uint8_t(255 * std::lerp(1, open / rays, rim));
        }
    }
}

/// Evens out what single rays leave behind.
void soften(std::vector<uint8_t>& cells, int w, int h) {
    // Reads from a copy, or cells already softened would leak into the next. The weights 4, 2 and
    // 1 add up to 16, and the 8 rounds: a lone 0 amid 255 becomes (3060 + 8) / 16 = 191. Cells on
    // the border keep their value.
    const std::vector<uint8_t> from = cells;
    for (int y = 1; y + 1 < h; ++y)
        for (int x = 1; x + 1 < w; ++x) {
            const uint8_t* c = &from[size_t(y) * w + x];
            const int cross = c[-1] + c[1] + c[-w] + c[w], corners = c[-w - 1] + c[-w + 1] + c[w - 1] + c[w + 1];
            cells[size_t(y) * w + x] = uint8_t((4 * c[0] + 2 * cross + corners + 8) / 16);
        }
}

Sprite frame(const Tracer& t) {
    Sprite s;
    s.x = int(std::floor(t.low.x * unitPixels)) - 1;
    const int right = int(std::ceil(t.high.x * unitPixels)) + 1;
    // A point shows at z * aheadPixels - y * upPixels, so the highest point farthest back bounds
    // the top. The bottom needs just the front at height 0, as traced skips what lies below the
    // floor.
    s.y = int(std::floor(t.low.z * aheadPixels - t.high.y * upPixels)) - 1;
    const int bottom = int(std::ceil(t.high.z * aheadPixels)) + 1;
    s.picture = Picture(right - s.x, bottom - s.y);
    s.shares.resize(s.picture.px.size());

    // With high.y at 4 and a sunward of (-0.6, 0.8, 0) the factor is -5, and the shadow falls at x
    // = 3.
    const Vec far = sunward * (-t.high.y / sunward.y);  // where the shadow of the highest point falls
    constexpr float near = 1.6f;
    Shade& h = s.shade;
    h.x = int(std::floor((t.low.x - near) * unitPixels / 2));
    h.y = int(std::floor((t.low.z + std::min(-near, far.z)) * aheadPixels / 2));
    h.w = int(std::ceil((t.high.x + std::max(near, far.x)) * unitPixels / 2)) - h.x;
    h.h = int(std::ceil((t.high.z + near) * aheadPixels / 2)) - h.y;
    h.sun.resize(size_t(h.w) * h.h), h.sky.resize(size_t(h.w) * h.h);
    return s;
}

void drawAll(const std::vector<const Mesh*>& meshes, const std::vector<Sprite*>& sprites) {
    std::vector<std::unique_ptr<Tracer>> tracers(meshes.size());
    std::vector<std::function<bool()>> jobs;
    for (size_t i = 0; i < meshes.size(); ++i)
        jobs.push_back([&, i] {
            tracers[i] = std::make_unique<Tracer>(*meshes[i]);
            *sprites[i] = frame(*tracers[i]);
            return true;
        });
    // The frames must be finished here, because the next loop cuts its bands by their heights.
    inParallel(jobs);
    jobs.clear();
    for (size_t i = 0; i < meshes.size(); ++i) {
        Sprite& s = *sprites[i];
        for (int y = 0; y < s.picture.h; y += band)
            jobs.push_back([&, i, y] { return drawRows(*tracers[i], s, y, std::min(y + band, s.picture.h)), true; });
        for (int y = 0; y < s.shade.h; y += band)
            jobs.push_back(
                [&, i, y] { return drawShade(*tracers[i], s.shade, y, std::min(y + band, s.shade.h)), true; });
    }
    inParallel(jobs);
    for (Sprite* s : sprites)
        soften(s->shade.sun, s->shade.w, s->shade.h), soften(s->shade.sky, s->shade.w, s->shade.h);
}

/// The picture, its shares, its shade (red: sun, green: sky or glow), and last where they belong.
bool save(const Sprite& s, const std::string& path) {
    Picture shade(s.shade.w, s.shade.h);
    for (size_t i = 0; i < shade.px.size(); ++i) shade.px[i] = {s.shade.sun[i], s.shade.sky[i], 0, 255};
    Picture shares(s.picture.w, s.picture.h);
    for (size_t i = 0; i < shares.px.size(); ++i)
        if (s.picture.px[i].a) shares.px[i] = {s.shares[i].sun, s.shares[i].glow, 0, 255};
    std::ostringstream places;
    places << s.x << ' ' << s.y << ' ' << s.shade.x << ' ' << s.shade.y;
    // load starts with the text, so it is written last: if saving a new sprite breaks off among
    // the pictures, there is no text yet and the sprite gets drawn again.
    return s.picture.savePng(path + ".png") && shares.savePng(path + "l.png") && shade.savePng(path + "s.png") &&
           writeIfChanged(path, places.str());
}

// Returns false if a file can't be read or if shares and picture differ in size; s may then hold a
// changed place, but drawAll replaces it with a new frame. The shade must come in empty, since its
// cells are appended.
bool load(Sprite& s, const std::string& path) {
    std::istringstream places(readText(path));
    if (!(places >> s.x >> s.y >> s.shade.x >> s.shade.y)) return false;
    auto picture = Picture::load(path + ".png");
    const auto shade = Picture::load(path + "s.png"), shares = Picture::load(path + "l.png");
    if (!picture || !shade || !shares || shares->px.size() != picture->px.size()) return false;
    s.shares.clear();
    for (const Pixel p : shares->px) s.shares.push_back({p.r, p.g});
    s.picture = std::move(*picture);
    s.shade.w = shade->w, s.shade.h = shade->h;
    for (const Pixel p : shade->px) s.shade.sun.push_back(p.r), s.shade.sky.push_back(p.g);
    return true;
}

}  // namespace

// An FNV-1a hash, fed mostly with words of four bytes. The order of triangles counts. Coats aren't
// read, so meshes that differ there need different sources to get different marks.
std::string markOf(const Mesh& mesh) {
    uint64_t hash = 14695981039346656037u;
    const auto add = [&hash](const void* data, size_t bytes) {
        for (size_t i = 0; i < bytes; i += 4) {
            uint32_t word;
            std::memcpy(&word, static_cast<const char*>(data) + i, 4);
            hash = (hash ^ word) * 1099511628211u;
            // Multiplying carries a change only to higher bits; this brings it back down.
            hash ^= hash >> 29;
        }
    };
    // add reads whole words, so with a size that is no multiple of 4 the last one would run past
    // the end.
    static_assert(sizeof(Mesh::Triangle) % 4 == 0 && sizeof(Skin) % 4 == 0);
    add(mesh.triangles.data(), mesh.triangles.size() * sizeof(Mesh::Triangle));
    add(mesh.skins.data(), mesh.skins.size() * sizeof(Skin));
    for (const char c : mesh.source) hash = (hash ^ uint64_t(c)) * 1099511628211u;
    return std::to_string(hash);
}

SpriteStore::SpriteStore(std::string folder, const std::string& mark) : folder_(std::move(folder)), mark_(mark) {
    if (isFresh(folder_ + "/mark", mark)) return;
    std::error_code ignored;
    // Emptying comes before the mark is written, or the mark would go too. With the error code a
    // failure doesn't throw.
    std::filesystem::remove_all(folder_, ignored);
    remember(folder_ + "/mark", mark);
}

std::vector<Sprite> SpriteStore::draw(const std::vector<const Mesh*>& meshes) const {
    std::vector<Sprite> sprites(meshes.size());
    std::vector<std::string> paths(meshes.size());
    // Bytes and not bool, as vector<bool> packs its bits and jobs writing to neighbours at once
    // would disturb each other.
    std::vector<uint8_t> known(meshes.size());
    std::vector<std::function<bool()>> jobs;
    for (size_t i = 0; i < meshes.size(); ++i)
        jobs.push_back([&, i] {
            paths[i] = folder_ + "/" + markOf(*meshes[i]);
            known[i] = load(sprites[i], paths[i]);
            return true;
        });
    inParallel(jobs);
    std::vector<const Mesh*> due;
    std::vector<Sprite*> results;
    jobs.clear();
    for (size_t i = 0; i < meshes.size(); ++i)
        if (!known[i]) {
            // These pointers stay valid because sprites isn't resized again. The saving jobs are
            // merely gathered here and run once drawAll has filled the sprites.
            due.push_back(meshes[i]), results.push_back(&sprites[i]);
            // another painter with newer code may have emptied the folder meanwhile
            jobs.push_back([&, i] { return isFresh(folder_ + "/mark", mark_) && save(sprites[i], paths[i]); });
        }
    drawAll(due, results);
    inParallel(jobs);  // without a store the next run only takes longer
    return sprites;
}

}  // namespace art
