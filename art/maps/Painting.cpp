#include "art/maps/Painting.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "art/common/Atlas.h"
#include "art/common/Work.h"
#include "art/maps/Piece.h"
#include "art/maps/render/Daylight.h"
#include "art/maps/render/Noise.h"

namespace art {
namespace {

constexpr int sliceWidth = 600, sliceHeight = 400;

/// One strip of one thing, in pixels of the map.
struct Standing {
    int kind, piece;
    int x, y;  // of the sprite's anchor
    int foot;
};

/// The ground in a part of the map, with a rim from which grass leans in.
class Canvas {
public:
    static constexpr int rim = 12;
    Canvas(const Ground& ground, Box box) : box(box), w(box.w + 2 * rim), h(box.h + 2 * rim), colours_(size_t(w) * h) {
        const auto unit = [](int px, float size) { return float(px) / size; };
        const Ground::Part part(ground, unit(box.x - rim, unitPixels), unit(box.y - rim, aheadPixels),
                                unit(box.x + box.w + rim, unitPixels), unit(box.y + box.h + rim, aheadPixels));
        const auto at = [&](int x, int y, float dx, float dy) {
            return part.at((float(box.x + x - rim) + dx) / unitPixels, (float(box.y + y - rim) + dy) / aheadPixels);
        };
        std::vector<float> grass(colours_.size());
        for (int y = 0; y < h; ++y)
            for (int x = 0; x < w; ++x) {
                const FloorSpot spot = at(x, y, 0.5f, 0.5f);
                colours_[size_t(y) * w + x] = spot.colour, grass[size_t(y) * w + x] = spot.grass;
            }
        // sharp edges, such as those of stones, deserve a closer look
        const std::vector<Rgb> first = colours_;
        for (int y = 1; y + 1 < h; ++y)
            for (int x = 1; x + 1 < w; ++x) {
                const size_t i = size_t(y) * w + x;
                const auto differs = [&](size_t k) {
                    return std::abs(first[i].r - first[k].r) + std::abs(first[i].b - first[k].b) > 0.11f;
                };
                if (!differs(i - 1) && !differs(i + 1) && !differs(i - size_t(w)) && !differs(i + size_t(w))) continue;
                colours_[i] = (at(x, y, 0.15f, 0.35f).colour + at(x, y, 0.65f, 0.15f).colour +
                               at(x, y, 0.85f, 0.65f).colour + at(x, y, 0.35f, 0.85f).colour) *
                              0.25f;
            }
        growGrass(grass);
        sun_.assign(colours_.size(), 1), sky_.assign(colours_.size(), 1);
    }

    void shade(const Shade& s, int x, int y) {
        const int left = x + s.x * 2 - box.x + rim, top = y + s.y * 2 - box.y + rim;  // on the canvas
        for (int py = std::max(0, top); py < std::min(h, top + s.h * 2 - 2); ++py)
            for (int px = std::max(0, left); px < std::min(w, left + s.w * 2 - 2); ++px) {
                // halfway between the four nearest cells
                const size_t cell = size_t((py - top) / 2) * s.w + (px - left) / 2;
                const float u = (px - left) % 2 ? 0.75f : 0.25f, v = (py - top) % 2 ? 0.75f : 0.25f;
                const auto mixed = [&](const std::vector<uint8_t>& c) {
                    return std::lerp(std::lerp(float(c[cell]), float(c[cell + 1]), u),
                                     std::lerp(float(c[cell + s.w]), float(c[cell + s.w + 1]), u), v) /
                           255;
                };
                const size_t at = size_t(py) * w + px;
                sun_[at] = std::min(sun_[at], mixed(s.sun)), sky_[at] *= mixed(s.sky);
            }
    }

    Picture light() const {
        Picture result(box.w, box.h);
        for (int y = 0; y < box.h; ++y)
            for (int x = 0; x < box.w; ++x) {
                const size_t at = size_t(y + rim) * w + x + rim;
                const Rgb c = colours_[at] * (sunlight * (sunward.y * sun_[at]) + skylight * (1.05f * sky_[at]));
                result.at(x, y) = {toByte(c.r), toByte(c.g), toByte(c.b), 255};
            }
        return result;
    }

private:
    void growGrass(const std::vector<float>& grass) {
        constexpr int wide = 4, high = 3;  // one blade in each such cell of the map
        const int top = (box.y - rim) / high - 1, left = (box.x - rim) / wide - 1;
        for (int cy = top; cy <= (box.y + box.h + rim) / high; ++cy)
            for (int cx = left; cx <= (box.x + box.w + rim) / wide; ++cx) {
                const int x = cx * wide + int(random(cx, cy, 101) * wide) - box.x + rim;
                const int y = cy * high + int(random(cx, cy, 102) * high) - box.y + rim;
                if (x < 0 || y < 0 || x >= w || y >= h || grass[size_t(y) * w + x] < 0.25f + 0.6f * random(cx, cy, 103))
                    continue;
                const Rgb colour = colours_[size_t(y) * w + x];
                const int length = 3 + int(random(cx, cy, 104) * 6);
                const float lean = random(cx, cy, 105) * 1.2f - 0.6f, tone = 0.9f + 0.5f * random(cx, cy, 106);
                for (int i = 0; i < length; ++i) {
                    const int px = x + int(lean * float(i)), py = y - i;
                    if (px < 0 || py < 0 || px >= w) break;
                    Rgb& under = colours_[size_t(py) * w + px];
                    under = mix(under, colour * (0.72f + (tone - 0.65f) * float(i) / float(length)), 0.75f);
                }
            }
    }

    const Box box;
    const int w, h;
    std::vector<Rgb> colours_;
    std::vector<float> sun_, sky_;
};

/// Whether somebody can stand where the strip would hide him.
bool hidesWalkers(const Land& land, const Standing& s, const Piece& piece, int top) {
    constexpr int tall = 110, wide = 30;
    const int low = std::min(s.foot, s.y + piece.hides + tall);
    for (int ty = (s.y + top) / int(aheadPixels); ty <= low / int(aheadPixels); ++ty)
        for (int tx = (s.x + piece.left - wide) / int(unitPixels); tx <= (s.x + piece.right + wide) / int(unitPixels);
             ++tx)
            if (land.isWalkable(tx, ty) && float(ty) * aheadPixels + aheadPixels / 2 < float(s.foot)) return true;
    return false;
}

class Painting {
public:
    Painting(const Facts& facts, const Layout& layout, const Land& land, const SpriteStore& store,
             const std::string& assets)
        : facts_(facts),
          land_(land),
          ground_(layout),
          folder_(assets + "/map/image/" + facts.url),
          data_(assets + "/map/mcm/" + std::to_string(facts.mapId) + ".mcm"),
          whole_(facts.cols * int(unitPixels), facts.rows * int(aheadPixels)) {
        std::vector<const Mesh*> meshes;
        for (const auto& kind : land.kinds()) meshes.push_back(&kind.model.mesh);
        sprites_ = store.draw(meshes);
        for (size_t i = 0; i < sprites_.size(); ++i) pieces_.push_back(cutUp(land.kinds()[i], sprites_[i]));
        for (const auto& thing : land.things()) {
            const int x = int(std::lround(thing.at.x * unitPixels)), y = int(std::lround(thing.at.z * aheadPixels));
            for (size_t i = 0; i < pieces_[thing.kind].size(); ++i)
                standing_.push_back({thing.kind, int(i), x, y, y + pieces_[thing.kind][i].foot});
        }
        std::stable_sort(standing_.begin(), standing_.end(),
                         [](const Standing& a, const Standing& b) { return a.foot < b.foot; });
    }

    bool write() {
        std::vector<std::function<bool()>> jobs;
        for (int y = 0; y < whole_.h; y += sliceHeight)
            for (int x = 0; x < whole_.w; x += sliceWidth)
                jobs.push_back([this, x, y] {
                    const Box box{x, y, std::min(sliceWidth, whole_.w - x), std::min(sliceHeight, whole_.h - y)};
                    const Picture slice = paint(box);
                    for (int row = 0; row < box.h; ++row) std::copy_n(&slice.at(0, row), box.w, &whole_.at(x, y + row));
                    return slice.saveJpg(folder_ + "/" + std::to_string(x / sliceWidth) + "_" +
                                         std::to_string(y / sliceHeight) + ".jpg");
                });
        return inParallel(jobs) && inParallel({[this] { return writeThumbnail(); }, [this] { return writeThings(); }});
    }

private:
    Picture paint(Box box) const {
        Canvas canvas(ground_, box);
        for (const auto& thing : land_.things())
            canvas.shade(sprites_[thing.kind].shade, int(std::lround(thing.at.x * unitPixels)),
                         int(std::lround(thing.at.z * aheadPixels)));
        Picture picture = canvas.light();
        for (const Standing& s : standing_) {
            const Sprite& sprite = sprites_[s.kind];
            const Piece& piece = pieces_[s.kind][s.piece];
            if (s.x + piece.left < box.x + box.w && s.x + piece.right > box.x)
                picture.draw(sprite.picture, {piece.left - sprite.x, 0, piece.right - piece.left, sprite.picture.h},
                             s.x + piece.left - box.x, s.y + sprite.y - box.y);
        }
        return picture;
    }

    bool writeThumbnail() const {
        constexpr int width = 960;
        return whole_.scaled(width, whole_.h * width / whole_.w).saveJpg(folder_ + "/map.jpg");
    }

    bool writeThings() const {
        Atlas atlas;
        std::vector<std::vector<int>> tops(sprites_.size());  // of the strips that are in the atlas; 0: not yet
        for (size_t i = 0; i < sprites_.size(); ++i) tops[i].resize(pieces_[i].size());
        std::ostringstream text;
        text << "map " << facts_.mapId << ' ' << whole_.w << ' ' << whole_.h << ' ' << facts_.cols << ' ' << facts_.rows
             << ' ' << facts_.url << "\ngrid\n";
        for (int ty = 0; ty < facts_.rows; ++ty) {
            for (int tx = 0; tx < facts_.cols; ++tx)
                text << (!land_.isWalkable(tx, ty) ? '#' : facts_.isSafe ? 's' : '.');
            text << '\n';
        }
        text << "things\n";
        for (const Standing& s : standing_) {
            const auto& kind = land_.kinds()[s.kind];
            const Sprite& sprite = sprites_[s.kind];
            const Piece& piece = pieces_[s.kind][s.piece];
            const int height = std::min(sprite.picture.h, piece.hides - sprite.y);
            if (height < 30 || !hidesWalkers(land_, s, piece, sprite.y)) continue;
            const std::string name = "things/" + kind.name + std::to_string(kind.variant) + "_" +
                                     std::to_string(kind.turn) + "_" + std::to_string(s.piece) + ".png";
            if (int& top = tops[s.kind][s.piece]; !top) {
                top = 1;
                atlas.add("map/image/" + facts_.url + "/" + name,
                          sprite.picture.cut({piece.left - sprite.x, 0, piece.right - piece.left, height}));
            }
            text << name << ' ' << s.x + piece.left << ' ' << s.y + sprite.y << ' ' << s.foot << '\n';
        }
        return atlas.write(folder_, "things") && writeIfChanged(data_, text.str());
    }

    const Facts& facts_;
    const Land& land_;
    const Ground ground_;
    const std::string folder_, data_;
    std::vector<Sprite> sprites_;
    std::vector<std::vector<Piece>> pieces_;
    std::vector<Standing> standing_;  // from the back to the front
    Picture whole_;
};

}  // namespace

bool paintMap(const Facts& facts, const Layout& layout, const Land& land, const SpriteStore& store,
              const std::string& assets) {
    return Painting(facts, layout, land, store, assets).write();
}

}  // namespace art
