#include "art/maps/Painting.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <filesystem>
#include <sstream>

#include "art/common/Atlas.h"
#include "art/common/Numbers.h"
#include "art/common/Work.h"
#include "art/maps/Canvas.h"
#include "art/maps/Piece.h"
#include "art/maps/render/Daylight.h"

namespace art {
namespace {

constexpr int sliceWidth = 600, sliceHeight = 400;
constexpr Rgb heat{1, 0.9f, 0.8f};  // of lava, within the colour of the map's flames

/// One strip of one thing, in pixels of the map.
struct Standing {
    int thing, kind, piece;
    int x, y;  // of the sprite's anchor
    int foot;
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

/// A picture's outline in squares of 20 pixels, row by row after their number in a row: '#' is full.
std::string outlineOf(const Picture& picture) {
    constexpr int side = 20;
    const int columns = (picture.w + side - 1) / side, rows = (picture.h + side - 1) / side;
    std::vector<int> full(size_t(columns) * rows);
    for (int y = 0; y < picture.h; ++y)
        for (int x = 0; x < picture.w; ++x) full[size_t(y / side) * columns + x / side] += picture.at(x, y).a > 127;
    std::string text = std::to_string(columns) + ' ';
    for (const int pixels : full) text += pixels > side * side / 4 ? '#' : '.';
    return text;
}

/// No sky reaches the ground below a house, a tent, a wall, which is only seen through them: it shall look like a floor, not
/// like a pit, and be no darker than the shadow beside them.
void layFloor(Shade& shade) {
    constexpr float kBelow = 60, kBeside = 130, kSky = 165, kSun = 60;
    for (size_t i = 0; i < shade.sky.size(); ++i) {
        const float sky = float(shade.sky[i]), sun = float(shade.sun[i]), below = smooth(kBeside, kBelow, sky);
        shade.sky[i] = uint8_t(std::lerp(sky, std::max(sky, kSky), below));
        shade.sun[i] = uint8_t(std::lerp(sun, std::max(sun, kSun), below));
    }
}

/// Everything that maps on one layout share, whatever their light.
class Painting {
public:
    Painting(const Layout& layout, const Land& land, const SpriteStore& store)
        : land_(land),
          ground_(layout),
          beams_(layout.beams),
          windows_(layout.windows),
          w_(land.cols() * int(unitPixels)),
          h_(land.rows() * int(aheadPixels)) {
        std::vector<const Mesh*> meshes;
        for (const auto& kind : land.kinds()) meshes.push_back(&kind.model.mesh);
        sprites_ = store.draw(meshes);
        for (size_t i = 0; i < sprites_.size(); ++i) pieces_.push_back(cutUp(land.kinds()[i], sprites_[i]));
        for (const auto& thing : land.things()) {
            const int x = int(std::lround(thing.at.x * unitPixels)), y = int(std::lround(thing.at.z * aheadPixels));
            for (size_t i = 0; i < pieces_[thing.kind].size(); ++i)
                standing_.push_back(
                    {int(&thing - land.things().data()), thing.kind, int(i), x, y, y + pieces_[thing.kind][i].foot});
            for (const Flame& f : land.kinds()[thing.kind].model.flames)
                fires_.push_back({f.at + thing.at, f.reach, f.colour, {}, f.isLarge, f.isUnseen});
        }
        addHeat(layout);
        std::stable_sort(standing_.begin(), standing_.end(),
                         [](const Standing& a, const Standing& b) { return a.foot < b.foot; });
        raise();
    }

    /// One folder of pictures for each light.
    bool write(const std::string& assets, const std::vector<Scene>& scenes) {
        std::vector<Lit> lit;
        for (const Scene& scene : scenes) lit.emplace_back(*this, assets + "/map/image/", scene);
        std::vector<std::function<bool()>> jobs;
        for (int y = 0; y < h_; y += sliceHeight)
            for (int x = 0; x < w_; x += sliceWidth)
                jobs.push_back([this, x, y, &lit] {
                    const Box box{x, y, std::min(sliceWidth, w_ - x), std::min(sliceHeight, h_ - y)};
                    Canvas canvas(ground_, box);
                    for (const auto& thing : land_.things())
                        canvas.shade(sprites_[thing.kind].shade, int(std::lround(thing.at.x * unitPixels)),
                                     int(std::lround(thing.at.z * aheadPixels)));
                    return std::all_of(lit.begin(), lit.end(), [&](Lit& one) { return one.writeSlice(canvas); });
                });
        for (Lit& one : lit) {
            jobs.push_back([&] { return one.writeThings(); });
        }
        if (!inParallel(jobs) ||
            !std::all_of(lit.begin(), lit.end(), [](const Lit& one) { return one.writeThumbnail(); }))
            return false;
        for (const Lit& one : lit) one.sweep();
        return true;
    }

private:
    /// Lava lights what is near, and glimmers.
    void addHeat(const Layout& layout) {
        constexpr int step = 4;
        for (const auto& area : layout.areas) {
            if (area.floor != Floor::Lava || !area.outline) continue;
            for (int z = step / 2; z < land_.rows(); z += step)
                for (int x = step / 2 + z / step % 2 * step / 2; x < land_.cols(); x += step) {
                    const auto fx = float(x), fz = float(z);
                    if (isWithin(area.line, fx, fz) && Ground::Part(ground_, fx, fz, fx, fz).isDeep(fx, fz))
                        fires_.push_back({{fx, 0, fz}, 4.5f, heat});
                }
        }
    }

    /// Whether a strip can hide somebody who walks there.
    bool canHide(const Standing& s) const {
        const Sprite& sprite = sprites_[s.kind];
        const Piece& piece = pieces_[s.kind][s.piece];
        // beyond the map's edge the ground is a mirror: a house goes on there as it stands before it
        const bool isAtEdge = isCut(s) && (s.x + piece.left < 0 || s.x + piece.right > w_);
        return std::min(sprite.picture.h, piece.hides - sprite.y) >= 30 &&
               (isAtEdge || hidesWalkers(land_, s, piece, sprite.y));
    }
    bool isCut(const Standing& s) const { return pieces_[s.kind].size() > 1; }

    /// What turns to glass before somebody does so as a whole, and must not stand on the ground's picture, too: he would
    /// be seen upon the roof. Nor does what stands before a house: the house would cover it.
    void raise() {
        isRaised_.resize(land_.things().size());
        const auto canRise = [this](const Standing& s) {
            const auto& kind = land_.kinds()[s.kind];
            return kind.model.deck.empty() && !kind.isUnderfoot();  // else one walks upon it, not behind it
        };
        for (const Standing& s : standing_)
            if (canRise(s) && canHide(s)) isRaised_[s.thing] = true;
        const auto meet = [this](const Standing& a, const Standing& b) {
            const Box one = partOf(a), other = partOf(b);
            const int x = a.x + sprites_[a.kind].x + one.x - b.x - sprites_[b.kind].x - other.x,
                      y = a.y + sprites_[a.kind].y - b.y - sprites_[b.kind].y;
            return x < other.w && -x < one.w && y < other.h && -y < one.h;
        };
        for (bool isSettled = false; !isSettled;) {
            isSettled = true;
            for (auto house = standing_.begin(); house != standing_.end(); ++house)
                for (auto s = house; isRaised_[house->thing] && isCut(*house) && s != standing_.end(); ++s)
                    if (!isRaised_[s->thing] && canRise(*s) && meet(*house, *s))
                        isRaised_[s->thing] = true, isSettled = false;
        }
        std::vector<bool> seenThrough(sprites_.size());
        for (const Standing& s : standing_)
            if (isRaised_[s.thing]) seenThrough[size_t(s.kind)] = true;
        for (size_t i = 0; i < sprites_.size(); ++i)
            if (seenThrough[i]) layFloor(sprites_[i].shade);
    }
    bool isLong(int kind) const {
        constexpr float wall = 4;
        Vec low{9, 0, 9}, high{-9, 0, -9};
        for (const Patch& patch : land_.kinds()[size_t(kind)].model.blocked)
            for (const Vec at : patch)
                low = {std::min(low.x, at.x), 0, std::min(low.z, at.z)},
                high = {std::max(high.x, at.x), 0, std::max(high.z, at.z)};
        return std::max(high.x - low.x, high.z - low.z) > wall;
    }
    /// Where a thing stands below one of its columns, from the anchor: halfway between the strips' foot lines, or light would
    /// change where they meet.
    float footOf(int kind, int x) const {
        const auto& pieces = pieces_[size_t(kind)];
        const auto middle = [](const Piece& p) { return float(p.left + p.right) / 2; };
        const auto next =
            std::find_if(pieces.begin(), pieces.end(), [&](const Piece& p) { return middle(p) > float(x); });
        if (next == pieces.begin()) return float(next->foot);
        const Piece& last = *std::prev(next);
        if (next == pieces.end()) return float(last.foot);
        return std::lerp(float(last.foot), float(next->foot),
                         (float(x) - middle(last)) / (middle(*next) - middle(last)));
    }
    Box partOf(const Standing& s) const {
        const Piece& piece = pieces_[s.kind][s.piece];
        return {piece.left - sprites_[s.kind].x, 0, piece.right - piece.left, sprites_[s.kind].picture.h};
    }

    /// The same land in one light.
    class Lit {
    public:
        Lit(const Painting& all, const std::string& folder, const Scene& scene)
            : all_(all),
              light_(scene.light),
              relight_(scene.light, all.beams_),
              url_(scene.url),
              folder_(folder + scene.url),
              whole_(all.w_, all.h_) {
            for (const Flames::Fire& f : all.fires_)
                if (!light_.isDay()) fires_.push_back({f.at, f.reach * light_.reach, f.colour * light_.flame});
            for (const auto& beam : all.beams_)
                if (!light_.isDay() && !light_.broken)
                    fires_.push_back({beam.at, beam.radius, light_.sun * 0.9f + light_.sky * 0.6f});
            for (const auto& window : all.windows_)
                if (brightness(light_.window) > 0)
                    fires_.push_back({window.at, window.half.x + window.half.z, light_.window, window.half});
        }

        bool writeSlice(const Canvas& canvas) {
            const Box box = canvas.box;
            const Flames flames(fires_, box);
            Picture slice = canvas.light(light_, relight_, flames);
            drawThings(slice, box, flames, false);
            const bool isSaved = slice.saveWebp(folder_ + "/" + std::to_string(box.x / sliceWidth) + "_" +
                                                    std::to_string(box.y / sliceHeight) + ".webp",
                                                84);
            drawThings(slice, box, flames, true);
            for (int row = 0; row < box.h; ++row) std::copy_n(&slice.at(0, row), box.w, &whole_.at(box.x, box.y + row));
            return isSaved;
        }

        void drawThings(Picture& slice, Box box, const Flames& flames, bool isRaised) {
            for (const Standing& s : all_.standing_) {
                if (all_.isRaised_[s.thing] != isRaised) continue;
                const Sprite& sprite = all_.sprites_[s.kind];
                const Box part = all_.partOf(s);
                const int x = s.x + sprite.x + part.x - box.x, y = s.y + sprite.y + part.y - box.y;
                if (x >= box.w || x + part.w <= 0 || y >= box.h || y + part.h <= 0) continue;
                if (light_.isDay()) slice.draw(sprite.picture, part, x, y);
                else slice.draw(seen(s, part, box, flames), x, y);
            }
        }

        bool writeThumbnail() const {
            constexpr int width = 960;
            return whole_.scaled(width, whole_.h * width / whole_.w).saveJpg(folder_ + "/map.jpg");
        }

        /// What this land left behind when it was larger or had pictures of another kind.
        void sweep() const {
            namespace fs = std::filesystem;
            std::error_code ignored;
            for (const auto& entry : fs::directory_iterator(folder_, ignored)) {
                const auto type = entry.path().extension();
                if ((type == ".webp" || type == ".jpg") && entry.last_write_time(ignored) < begun_)
                    fs::remove(entry.path(), ignored);
            }
        }

        bool writeThings() {
            Atlas atlas;
            // the latter: frame, strips of the whole thing, where in it this one begins, outline
            std::ostringstream text, outlines;
            std::vector<std::string> known;
            for (const Standing& s : all_.standing_) {
                if (!all_.isRaised_[s.thing]) continue;
                const auto& kind = all_.land_.kinds()[s.kind];
                const Sprite& sprite = all_.sprites_[s.kind];
                const Box part = all_.partOf(s);
                std::string name = "things/" + kind.name + std::to_string(kind.variant) + "_" +
                                   std::to_string(kind.turn) + "_" + std::to_string(s.piece);
                // by day all of a kind look alike; else each has its own place in the light
                if (!light_.isDay()) name += '_' + std::to_string(s.x) + '_' + std::to_string(s.y);
                name += ".png";
                if (std::find(known.begin(), known.end(), name) == known.end()) {
                    known.push_back(name);
                    const Box place{s.x + sprite.x + part.x, s.y + sprite.y, part.w, part.h};
                    atlas.add("map/image/" + url_ + "/" + name,
                              light_.isDay() ? sprite.picture.cut(part) : seen(s, part, place, Flames(fires_, place)));
                    outlines << name << ' ' << all_.pieces_[s.kind].size() << ' ' << part.x << ' '
                             << outlineOf(sprite.picture.cut(part)) << '\n';
                }
                text << name << ' ' << s.x + sprite.x + part.x << ' ' << s.y + sprite.y << ' ' << s.foot << '\n';
            }
            // where something burns or glimmers: place on the map, height over it, the effect "map…"
            std::ostringstream fires;
            for (const Flames::Fire& f : all_.fires_) {
                if (f.isUnseen) continue;
                const char* kind = f.isLarge                  ? f.colour.b > f.colour.r ? "soul" : "blaze"
                                   : f.colour == heat         ? "heat"
                                   : f.colour == smoke        ? "smoke"
                                   : f.colour == Rgb{1, 1, 1} ? "fire"
                                   : f.colour.b > f.colour.r  ? "crystal"
                                                              : "lamp";
                fires << std::lround(f.at.x * unitPixels) << ' ' << std::lround(f.at.z * aheadPixels) << ' '
                      << std::lround(f.at.y * upPixels) << ' ' << kind << '\n';
            }
            return atlas.write(folder_, "things", 2048, 90) && writeIfChanged(folder_ + "/things.txt", text.str()) &&
                   writeIfChanged(folder_ + "/outlines.txt", outlines.str()) &&
                   writeIfChanged(folder_ + "/fires.txt", fires.str());
        }

    private:
        /// What falls on a thing as a whole, in steps: those far from a fire look alike and share their pictures.
        struct Falling {
            Rgb flames;
            float mist, sun;
            bool isEven;  // else the fires are so near that each side has its own light
        };
        Falling fallingOn(const Standing& s) const {
            const Sprite& sprite = all_.sprites_[s.kind];
            const int left = s.x + sprite.x, right = left + sprite.picture.w, top = s.y + sprite.y;
            const int foot = s.y + int(all_.footOf(s.kind, 0));
            const Flames flames(fires_, {left, top, right - left, std::max(1, foot - top)});
            const auto at = [&](int x, int y) { return flames.at(float(x), float(y), float(foot)); };
            const Rgb all[] = {at(s.x, foot - 40), at(left, foot), at(right, foot), at(s.x, (top + foot) / 2)};
            float most = 0, least = 9;
            for (const Rgb c : all) most = std::max(most, brightness(c)), least = std::min(least, brightness(c));
            const auto step = [](float v, float size) { return std::round(v / size) * size; };
            const Rgb c = (all[0] + all[3]) * 0.5f;
            return {{step(c.r, 0.06f), step(c.g, 0.06f), step(c.b, 0.06f)},
                    step(relight_.mistAt(s.x, s.y), 0.1f),
                    step(relight_.sunAt(s.x, foot), 0.5f),
                    most - least < 0.14f};
        }

        /// A part of a thing where it stands; only what lies in the box is painted.
        Picture seen(const Standing& s, Box part, Box box, const Flames& flames) const {
            const Sprite& sprite = all_.sprites_[s.kind];
            // walls go on beside each other: what falls on them changes from one column to the next, not at their ends
            const bool isLong = all_.isLong(s.kind);
            Falling falling = isLong ? Falling{} : fallingOn(s);
            Picture result = sprite.picture.cut(part);
            for (int x = 0; x < part.w; ++x) {
                const int mx = s.x + sprite.x + part.x + x;
                if (mx < box.x || mx >= box.x + box.w) continue;
                const float foot = float(s.y) + all_.footOf(s.kind, sprite.x + part.x + x);
                if (isLong) falling.mist = relight_.mistAt(mx, int(foot)), falling.sun = relight_.sunAt(mx, int(foot));
                for (int y = 0; y < part.h; ++y) {
                    Pixel& p = result.at(x, y);
                    const int my = s.y + sprite.y + part.y + y;
                    if (!p.a || my < box.y || my >= box.y + box.h) continue;
                    const Share share = sprite.shares[size_t(part.y + y) * sprite.picture.w + part.x + x];
                    const Rgb c =
                        relight_.thing({fromByte(p.r), fromByte(p.g), fromByte(p.b)}, share,
                                       falling.isEven ? falling.flames : flames.at(float(mx), float(my), foot),
                                       falling.mist, falling.sun);
                    p = {toByte(c.r), toByte(c.g), toByte(c.b), p.a};
                }
            }
            return result;
        }

        const Painting& all_;
        const Light& light_;
        const Relight relight_;
        const std::string url_, folder_;
        std::vector<Flames::Fire> fires_;
        Picture whole_;
        const std::filesystem::file_time_type begun_ =
            std::filesystem::file_time_type::clock::now() - std::chrono::seconds(1);  // files have coarser clocks
    };

    const Land& land_;
    const Ground ground_;
    const std::vector<Layout::Clearing>& beams_;
    const std::vector<Layout::Window>& windows_;
    const int w_, h_;
    std::vector<Sprite> sprites_;
    std::vector<std::vector<Piece>> pieces_;
    std::vector<Standing> standing_;  // from the back to the front
    std::vector<bool> isRaised_;      // each thing: off the ground's picture, to walk behind
    std::vector<Flames::Fire> fires_;
};

}  // namespace

bool paintLand(const Layout& layout, const Land& land, const std::vector<Scene>& scenes, const SpriteStore& store,
               const std::string& assets) {
    return scenes.empty() || Painting(layout, land, store).write(assets, scenes);
}

bool writeMap(const Facts& map, const Land& land, const std::string& assets) {
    std::ostringstream text;
    text << "map " << map.mapId << ' ' << map.cols * int(unitPixels) << ' ' << map.rows * int(aheadPixels) << ' '
         << map.cols << ' ' << map.rows << ' ' << map.url << "\ngrid\n";
    const std::vector<uint8_t> tiles = land.tilesOf(map);
    for (int ty = 0; ty < map.rows; ++ty) {
        for (int tx = 0; tx < map.cols; ++tx)
            text << (!tiles[size_t(ty) * map.cols + tx] ? '#' : map.isSafe ? 's' : land.isWet(tx, ty) ? 'w' : '.');
        text << '\n';
    }
    text << "things\n" << readText(assets + "/map/image/" + map.url + "/things.txt");
    return writeIfChanged(assets + "/map/mcm/" + std::to_string(map.mapId) + ".mcm", text.str());
}

}  // namespace art
