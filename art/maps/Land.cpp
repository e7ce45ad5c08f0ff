/*
 * Places a layout's things on its ground and works out where one can walk. The constructor runs it
 * all in a fixed order: the ground is sampled into cells of bit flags, the fixed things are put,
 * the crowds are settled around them, and the tiles are judged last. These steps share the cells,
 * and each reads what the earlier ones marked there, so swapping two of them changes the land.
 * What is wrong in the data is gathered as faults instead of being thrown.
 */
#include "art/maps/Land.h"

#include <algorithm>
#include <cmath>

#include "art/common/Numbers.h"
#include "art/common/Work.h"
#include "art/maps/render/Daylight.h"

namespace art {

// In radians: a turn of 2 is a quarter of a circle.
static constexpr float eighth = 0.78539816f;

// The layout must outlive the land, which keeps references to it and its clearings. An empty list
// of maps throws at the first initializer, before anything reads maps[0].
Land::Land(const std::vector<Facts>& maps, const Layout& layout)
    : cols_(maps.at(0).cols),
      rows_(maps[0].rows),
      clearings_(layout.clearings),
      ground_(layout),
      cells_(size_t(cols_) * fine * rows_ * fine) {
    for (const Facts& map : maps) {
        places_.insert(places_.end(), map.places.begin(), map.places.end());
        if (map.cols != cols_ || map.rows != rows_)
            faults_.push_back("map " + std::to_string(map.mapId) + " differs in size from map " +
                              std::to_string(maps[0].mapId) + ", whose land it shares");
    }
    // Maps of different size have no common grid. Nothing is placed then and the tiles stay empty,
    // so look at faults() before asking for tiles.
    if (!faults_.empty()) return;
    survey();
    // Fixed things are put without asking fits(); only crowds give way.
    for (const auto& thing : layout.things)
        if (const int kind = kindOf(thing.model, thing.variant, thing.turn); kind >= 0) put(kind, thing.at);
    int seed = 0;
    for (const auto& crowd : layout.crowds) settle(crowd, ++seed);
    makeTiles(maps);
}

// Gives the index of a kind and builds it at first use. Indices stay valid because kinds_ only
// grows, but references into it may not survive a call that adds a kind. An unknown name gives -1
// and is noted as a fault just once, however many things use it.
int Land::kindOf(const std::string& name, int variant, int turn) {
    const int variants = variantsOf(name);
    if (!variants) {
        const std::string fault = "no model " + name;
        if (std::find(faults_.begin(), faults_.end(), fault) == faults_.end()) faults_.push_back(fault);
        return -1;
    }
    // Callers may pass a number beyond the last variant: with 5 variants, 17 becomes 2. This has
    // to come before the search, or equal kinds would be built twice.
    variant %= variants;
    for (size_t i = 0; i < kinds_.size(); ++i)
        if (kinds_[i].name == name && kinds_[i].variant == variant && kinds_[i].turn == turn) return int(i);
    Kind kind{name, variant, turn, makeThing(name, variant), {1e9f, 1e9f, 1e9f}, {-1e9f, -1e9f, -1e9f}};
    kind.model.mesh.turn(eighth * float(turn));
    // Footprints and flames turn along with the mesh, or the marked cells would not match what is
    // seen.
    for (auto* patches : {&kind.model.blocked, &kind.model.deck})
        for (Patch& patch : *patches)
            for (Vec& corner : patch) corner = turned(corner, {0, 1, 0}, eighth * float(turn));
    for (Flame& flame : kind.model.flames) flame.at = turned(flame.at, {0, 1, 0}, eighth * float(turn));
    // The bounds are taken from the turned mesh, since hidesSomebody() compares them with
    // directions on the map.
    for (const auto& triangle : kind.model.mesh.triangles)
        for (const auto& c : triangle.corners) {
            kind.low = {std::min(kind.low.x, c.at.x), std::min(kind.low.y, c.at.y), std::min(kind.low.z, c.at.z)};
            kind.high = {std::max(kind.high.x, c.at.x), std::max(kind.high.y, c.at.y), std::max(kind.high.z, c.at.z)};
        }
    kinds_.push_back(std::move(kind));
    return int(kinds_.size()) - 1;
}

// Calls fn for the cells whose middle lies in the patch, moved to a place and grown by a margin,
// until fn returns false. Cells beyond the map are passed on too, so fn must check the range
// before it indexes.
template <typename Fn>
void Land::eachCell(const Patch& patch, Vec at, float margin, Fn&& fn) const {
    Vec low = patch[0], high = low, middle;
    for (const Vec c : patch) {
        low = {std::min(low.x, c.x), 0, std::min(low.z, c.z)}, high = {std::max(high.x, c.x), 0, std::max(high.z, c.z)};
        middle = middle + c * (1 / float(patch.size()));
    }
    Patch grown;
    // A square's corner moved out by 1.41 margins along its diagonal moves both its sides out by
    // about one margin. The middle must be complete first, hence the second loop.
    for (const Vec c : patch) grown.push_back(c + (c - middle).unit() * (margin * 1.41f) + at);
    const int x0 = int(std::floor((low.x - margin + at.x) * fine)),
              x1 = int(std::ceil((high.x + margin + at.x) * fine));
    const int z0 = int(std::floor((low.z - margin + at.z) * fine)),
              z1 = int(std::ceil((high.z + margin + at.z) * fine));
    for (int z = z0; z <= z1; ++z)
        for (int x = x0; x <= x1; ++x)
            if (isWithin(grown, (float(x) + 0.5f) / fine, (float(z) + 0.5f) / fine))
                if (!fn(x, z)) return;
}

/// Streets, water and the places that must stay free.
void Land::survey() {
    const int w = cols_ * fine;
    std::vector<std::function<bool()>> jobs;
    // Each job writes only its own band of 8 rows, so the jobs share cells_ without a lock.
    for (int row = 0; row < rows_; row += 8)
        jobs.push_back([this, row, w] {
            for (int column = 0; column < cols_; column += 8) {
                const Ground::Part part(ground_, float(column), float(row), float(column) + 8, float(row) + 8);
                for (int z = row * fine; z < std::min(row + 8, rows_) * fine; ++z)
                    for (int x = column * fine; x < std::min(column + 8, cols_) * fine; ++x) {
                        const float px = (float(x) + 0.5f) / fine, pz = (float(z) + 0.5f) / fine;
                        // The order decides: deep ground wins over a street, and a puddle counts
                        // only where neither is. Street here also takes in earth, ice, the steps
                        // of a dais and a rim of 0.4 around them, all of which isBuiltFree()
                        // refuses.
                        cells_[size_t(z) * w + x] = part.isDeep(px, pz)         ? Water
                                                    : !part.isBuiltFree(px, pz) ? Street
                                                    : part.isWet(px, pz)        ? Wet
                                                                                : 0;
                    }
            }
            return true;
        });
    inParallel(jobs);
    // Kept is added after the jobs, for they assign whole cells and would wipe it out.
    const auto keep = [&](float radius, Vec at) {
        eachCell(circle(0, 0, radius), at, 0, [&](int x, int z) {
            if (x >= 0 && z >= 0 && x < w && z < rows_ * fine) cells_[size_t(z) * w + x] |= Kept;
            return true;
        });
    };
    for (const auto& place : places_)
        keep(place.keepsClear ? 2.2f : 1.3f, {float(place.tx) + 0.5f, 0, float(place.ty) + 0.5f});
    for (const auto& clearing : clearings_) keep(clearing.radius, clearing.at);
}

// Marks a thing's cells so that whatever is settled later keeps away from it. It checks nothing
// itself.
void Land::put(int kind, Vec at) {
    const int w = cols_ * fine, h = rows_ * fine;
    const auto mark = [&](const Patch& patch, uint8_t add, uint8_t remove) {
        eachCell(patch, at, 0, [&](int x, int z) {
            if (x >= 0 && z >= 0 && x < w && z < h) {
                uint8_t& cell = cells_[size_t(z) * w + x];
                cell = uint8_t((cell | add) & ~remove);
            }
            return true;
        });
    };
    // A deck makes water walkable: a cell with Water and Kept, 10, becomes Street and Kept, 9.
    // Built is not removed, so what blocks the way on a deck still does.
    for (const Patch& patch : kinds_[kind].model.deck) mark(patch, Street, Water | Wet);
    for (const Patch& patch : kinds_[kind].model.blocked) mark(patch, Built, 0);
    things_.push_back({kind, at});
}

// Tells whether no cell under the grown footprint has one of the flags in against. Cells beyond
// the map count as free, so things may stand over its edge.
bool Land::fits(const Kind& kind, Vec at, float margin, uint8_t against) const {
    const int w = cols_ * fine, h = rows_ * fine;
    static const std::vector<Patch> spot{circle(0, 0, 0.5f)};  // flowers block nothing, but don't grow on streets
    bool free = true;
    for (const Patch& patch : kind.model.blocked.empty() ? spot : kind.model.blocked)
        eachCell(patch, at, margin, [&](int x, int z) {
            return free = free && (x < 0 || z < 0 || x >= w || z >= h || !(cells_[size_t(z) * w + x] & against));
        });
    return free;
}

bool Land::hidesSomebody(const Kind& kind, Vec at) const {
    return std::any_of(places_.begin(), places_.end(), [&](const Facts::Place& place) {
        const float x = float(place.tx) + 0.5f - at.x, z = float(place.ty) + 0.5f - at.z;
        // A tall thing covers the ground behind it, toward smaller z, and the higher it is, the
        // further. The factor 0.8 leaves out the last fifth of that stretch, so a place behind the
        // very top is allowed.
        const float top = kind.low.z - kind.high.y * upPixels / aheadPixels * 0.8f;
        return x > kind.low.x - 0.3f && x < kind.high.x + 0.3f && z < kind.high.z && z > top;
    });
}

void Land::settle(const Layout::Crowd& crowd, int seed) {
    Vec low{1e9f, 0, 1e9f}, high{-1e9f, 0, -1e9f};
    for (const Vec c : crowd.outline)
        low = {std::min(low.x, c.x), 0, std::min(low.z, c.z)}, high = {std::max(high.x, c.x), 0, std::max(high.z, c.z)};
    float all = 0;
    for (const auto& kind : crowd.kinds) all += kind.share;
    Random dice(seed);
    const float step = crowd.isTown ? 1 : crowd.distance;
    const Vec middle = (low + high) * 0.5f;
    // Half the diagonal of the box: a grid this large still covers the whole box when turned by 45
    // degrees.
    const float reach = (high - low).length() / 2;
    // rows along the streets, which run at 45 degrees
    for (float v = -reach; v < reach; v += step) {
        for (float u = -reach; u < reach; u += step) {
            const float du = crowd.isTown ? 0 : dice(-0.5f, 0.5f) * step,
                        dv = crowd.isTown ? 0 : dice(-0.5f, 0.5f) * step;
            const Vec at{middle.x + (u + du - v - dv) * 0.70710678f, 0, middle.z + (u + du + v + dv) * 0.70710678f};
            // All dice are thrown before a spot can be refused, so a refusal does not shift the
            // throws for later spots.
            float pick = dice() * all;
            const int variant = dice.below(60), side = dice.below(2);
            if (!isWithin(crowd.outline, at.x, at.z)) continue;
            // Picks by share: with shares 3 and 1, a pick of 2 stays at the first, while 3.4
            // leaves 0.4 and moves on to the second. The last kind takes whatever remains.
            size_t chosen = 0;
            while (chosen + 1 < crowd.kinds.size() && (pick -= crowd.kinds[chosen].share) > 0) ++chosen;
            const std::string& name = crowd.kinds[chosen].model;
            // Houses face one diagonal or the other; the dice only say which is tried first, and
            // the second is tried if the first is refused.
            for (const int turn : crowd.isTown ? std::vector<int>{side ? 1 : 7, side ? 7 : 1} : std::vector<int>{0}) {
                const int kind = kindOf(name, variant, turn);
                if (kind < 0) return;
                const Kind& k = kinds_[kind];
                // streets behind a house stay in sight
                const bool isFlat = k.model.blocked.empty();  // one walks over it
                // Wet is not among the flags, so things may stand in puddles. Flat gravel and
                // litter may also lie on Kept ground, as they are in nobody's way.
                const auto against = uint8_t(Street | Water | Built |
                                             (isFlat && (k.name.ends_with("gravel") || k.name == "litter") ? 0 : Kept));
                if (!fits(k, at, crowd.isTown ? 0.7f : 0.15f, against) || (!k.isUnderfoot() && hidesSomebody(k, at)) ||
                    (crowd.isTown && !fits(k, at + Vec{0, 0, -2.5f}, 0, Street)))
                    continue;
                put(kind, at);
                break;
            }
        }
    }
}

void Land::makeTiles(const std::vector<Facts>& maps) {
    std::vector<uint8_t> free(size_t(cols_) * rows_);
    for (int ty = 0; ty < rows_; ++ty)
        for (int tx = 0; tx < cols_; ++tx) {
            int taken = 0;
            for (int i = 0; i < fine * fine; ++i) {
                const uint8_t cell = cells_[size_t(ty * fine + i / fine) * cols_ * fine + tx * fine + i % fine];
                // Only Built and Water take away room; the limit is 32 / 5 = 6 in whole numbers,
                // so a tile with 5 of its 16 cells taken is free and one with 6 is not.
                taken += (cell & (Built | Water)) != 0;
            }
            free[size_t(ty) * cols_ + tx] = taken < fine * fine * 2 / 5;
        }
    // no slits: every tile belongs to a free square of 2 × 2
    open_.assign(free.size(), 0), tiles_ = open_;
    // A passage one tile wide holds no such square and stays closed, even though its tiles are
    // free. The loops end one tile early because the square reaches one further.
    for (int ty = 0; ty + 1 < rows_; ++ty)
        for (int tx = 0; tx + 1 < cols_; ++tx) {
            const size_t i = size_t(ty) * cols_ + tx;
            if (free[i] && free[i + 1] && free[i + cols_] && free[i + cols_ + 1])
                open_[i] = open_[i + 1] = open_[i + cols_] = open_[i + cols_ + 1] = 1;
        }
    for (const Facts& map : maps) {
        // Needs open_ to be complete. A tile counts as walkable if at least one map reaches it,
        // but each map's places are checked against its own reach.
        const std::vector<uint8_t> reached = tilesOf(map);
        for (size_t i = 0; i < reached.size(); ++i) tiles_[i] |= reached[i];
        const std::string where = maps.size() > 1 ? " of map " + std::to_string(map.mapId) : "";
        for (const auto& place : map.places) {
            const std::string tile =
                place.what + where + " at " + std::to_string(place.tx) + "," + std::to_string(place.ty);
            if (place.tx < 0 || place.ty < 0 || place.tx >= cols_ || place.ty >= rows_)
                faults_.push_back(tile + " lies outside the map");
            else if (!isOpen(open_, place.tx, place.ty)) faults_.push_back(tile + " is not on walkable ground");
            else if (!isOpen(reached, place.tx, place.ty)) faults_.push_back(tile + " cannot be reached");
        }
    }
}

// More than 8 of the 16 cells must be wet. The tile must lie within the map, as nothing checks it
// here.
bool Land::isWet(int tx, int ty) const {
    int wet = 0;
    for (int z = ty * fine; z < (ty + 1) * fine; ++z)
        for (int x = tx * fine; x < (tx + 1) * fine; ++x) wet += (cells_[size_t(z) * cols_ * fine + x] & Wet) != 0;
    return wet > fine * fine / 2;
}

// Floods the open tiles from the map's first place, which must exist, in four directions. If that
// place is not open, nothing is reached.
std::vector<uint8_t> Land::tilesOf(const Facts& map) const {
    std::vector<uint8_t> reached(open_.size());
    std::vector<std::pair<int, int>> next{{map.places[0].tx, map.places[0].ty}};
    while (!next.empty()) {
        const auto [tx, ty] = next.back();
        next.pop_back();
        // This one test drops tiles that are outside, closed or already seen, so neighbours can be
        // pushed unchecked and the loop still ends.
        if (!isOpen(open_, tx, ty) || reached[size_t(ty) * cols_ + tx]) continue;
        reached[size_t(ty) * cols_ + tx] = 1;
        for (const auto& [dx, dy] : {std::pair{1, 0}, {-1, 0}, {0, 1}, {0, -1}}) next.push_back({tx + dx, ty + dy});
    }
    return reached;
}

}  // namespace art
