#include "gamecore/scene/elements/PlateCrowd.h"

#include <algorithm>
#include <array>
#include <optional>

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/node/Node.h"
#include "gamecore/manager/LayerManager.h"

namespace PlateCrowd {

static constexpr float kMostNames = 64, kMostBars = 30;  // points: three names over each other, or four bars
static constexpr float kMostLoot = 9;                    // farther up it would seem to be its neighbour's

static Rect around(const Rect& a, const Rect& b) {
    if (a.height <= 0) return b;
    if (b.height <= 0) return a;
    return a.joined(b);
}

/// The lowest free place above a box.
static std::optional<float> liftOf(const std::vector<Rect>& taken, const Rect& box, float most) {
    float lift = 0;
    for (size_t i = 0; i < taken.size() && lift <= most; ++i) {
        const Rect& r = taken[i];
        if (!r.intersects({box.x, box.y + lift, box.width, box.height})) continue;
        lift = r.top() - box.y + 1;
        i = size_t(-1);  // it may have come upon another one
    }
    return lift <= most ? std::optional(lift) : std::nullopt;
}

/// A small step out of the way of another one: it stays at the height of its own head.
static float asideOf(const std::vector<Rect>& taken, const Rect& box) {
    constexpr float kMost = 30;
    const auto meets = [&](const Rect& b) {
        return std::find_if(taken.begin(), taken.end(), [&](const Rect& r) { return r.intersects(b); });
    };
    const auto first = meets(box);
    if (first == taken.end()) return 0;
    const float aside = box.center().x > first->center().x ? first->right() + 1 - box.x : first->x - 1 - box.right();
    return std::abs(aside) <= kMost && meets({box.x + aside, box.y, box.width, box.height}) == taken.end() ? aside : 0;
}

/// The shorter way out of the figure, where it is free.
static std::optional<float> besideFigure(const std::vector<Rect>& taken, const Rect& box, const Rect& figure,
                                         float most) {
    if (!box.intersects(figure)) return 0;
    const float left = figure.x - box.right() - 1, right = figure.right() - box.x + 1;
    for (const float aside : {std::abs(left) < right ? left : right, std::abs(left) < right ? right : left}) {
        const Rect there{box.x + aside, box.y, box.width, box.height};
        if (std::abs(aside) <= most &&
            std::none_of(taken.begin(), taken.end(), [&](const Rect& r) { return r.intersects(there); }))
            return aside;
    }
    return {};
}

/// The nearest place, mostly to the side, where it lies on no face and no other name.
static std::optional<Vec2> besideFaces(const std::vector<Rect>& taken, const std::vector<Rect>& faces,
                                       const std::array<Rect, 2>& boxes, Vec2 before) {
    constexpr float kStep = 11, kRow = 15;
    constexpr int kAside = 6, kUp = 3;
    const auto isFree = [&](Vec2 off) {
        const auto isMet = [&boxes, off](const Rect& r) {
            return std::ranges::any_of(boxes, [&](const Rect& box) {
                return box.height > 0 && r.intersects({box.x + off.x, box.y + off.y, box.width, box.height});
            });
        };
        return std::ranges::none_of(taken, isMet) && std::ranges::none_of(faces, isMet);
    };
    // who walks by does not send it from side to side
    for (const Vec2 off : {Vec2{}, before})
        if (isFree(off)) return off;
    for (int up = 0; up <= kUp; ++up)
        for (int i = 1; i <= 2 * kAside; ++i)
            if (const Vec2 off{float(i % 2 ? (i + 1) / 2 : -i / 2) * kStep, float(up) * kRow}; isFree(off)) return off;
    return {};
}

void arrange(std::vector<Plate>& byRank, const Rect& figure) {
    static std::vector<Rect> taken, faces;  // kept: a frame allocates nothing
    taken.clear(), faces.clear();
    for (const Plate& plate : byRank)
        if (plate.face.height > 0)
            faces.push_back(
                {plate.head.x + plate.face.x, plate.head.y + plate.face.y, plate.face.width, plate.face.height});
    bool hasLoot = false;
    for (Plate& plate : byRank) {
        constexpr float kNameAside = 62, kBarAside = 30;  // a bar alone stays over its body
        const auto placed = [&](Rect box, float most, float mostAside) {
            box.x += plate.head.x, box.y += plate.head.y;
            if (plate.isLoot) {
                constexpr float kAside = 4, kOver = 2;
                most = kMostLoot;
                box = {box.x - kAside, box.y - kOver, box.width + 2 * kAside, box.height + 2 * kOver};
            }
            // nor does it lie on its neighbour, unless it is the best of all
            const auto isMet = [&box](const Rect& thing) { return thing.intersects(box); };
            if (plate.isLoot && std::exchange(hasLoot, true) && std::ranges::any_of(faces, isMet)) return false;
            const auto off = plate.isShy ? besideFigure(taken, box, figure, mostAside) : 0;
            if (!off) return false;
            plate.aside = *off;
            if (plate.isShy && *off == 0) plate.aside = asideOf(taken, box);
            box.x += plate.aside;
            const auto lift = liftOf(taken, box, most);
            if (!lift) return plate.aside = 0, false;
            plate.lift = *lift;
            box.y += *lift;
            if (plate.isShy && box.intersects(figure)) return plate.lift = plate.aside = 0, false;
            taken.push_back(box);
            return true;
        };
        const Vec2 before{plate.aside, plate.lift};
        plate.lift = 0;
        if (plate.isPolite) {
            plate.aside = 0;
            const Rect own = around(plate.names, plate.bar);
            const auto on = [&plate](const Rect& r) {
                return Rect{r.x + plate.head.x + plate.aside, r.y + plate.head.y + plate.lift, r.width, r.height};
            };
            const auto free = besideFaces(taken, faces, {on(own), on(plate.sign)}, before);
            if (free) plate.aside = free->x, plate.lift = free->y;
            plate.isNamed = plate.isBarred = free || plate.sign.height > 0;
            if (plate.isNamed) taken.push_back(on(own));
            if (plate.sign.height > 0) taken.push_back(on(plate.sign));
            continue;
        }
        plate.isNamed =
            placed(around(plate.names, plate.bar), kMostNames, plate.names.height > 0 ? kNameAside : kBarAside);
        if (plate.isNoble && !plate.isNamed) {
            plate.isShy = false;
            plate.isNamed = placed(around(plate.names, plate.bar), Screen::size().height, 0);
        }
        plate.isBarred =
            plate.isNamed || (plate.bar.height > 0 && placed(plate.bar, kMostBars, kBarAside)) || !plate.isShy;
    }
}

namespace {
struct Parts {
    std::vector<Ref<>> all;
    std::vector<Rect> shown;  // kept: a frame allocates nothing
};
}  // namespace

void keepOff(Node& part) { singleton<Parts>().all.emplace_back(&part); }

const std::vector<Rect>& shownParts() {
    auto& [all, shown] = singleton<Parts>();
    std::erase_if(all, [](auto& part) { return !part; });
    shown.clear();
    for (const auto& part : all) {
        if (!part->isOnScreen() || !part->isShown()) continue;
        shown.push_back(part->toScreen().box(part->getBox()));
    }
    return shown;
}

Rect newsStrip() {
    const Node* layer = LayerManager().windowLayer;
    const Node* news = layer ? layer->getChildByName("broadcast") : nullptr;
    return news ? news->toScreen().box({0, 0, news->getContentSize().width, news->getContentSize().height}) : Rect{};
}

float hidden(const Rect& body, const std::vector<Rect>& parts) {
    const auto area = [](const Rect& r) { return std::max(r.width, 0.f) * std::max(r.height, 0.f); };
    const Size screen = Screen::size();
    float covered = area(body) - area(body.cutBy({0, 0, screen.width, screen.height}));
    for (const Rect& part : parts) covered += area(body.cutBy(part));
    return std::min(1.f, covered / area(body));
}

/// Beside the part that covers name and bar, or below it: whichever is nearer. False when all of that is too far.
static bool stepOut(Plate& plate, const std::vector<Rect>& parts) {
    constexpr float kFarthest = 160, kClear = 4;
    const Rect strip = newsStrip(), own = around(plate.names, plate.bar);
    const auto partOn = [&](const Rect& box) -> const Rect* {
        const auto part = std::ranges::find_if(parts, [&](const Rect& p) { return p.intersects(box); });
        return part != parts.end() ? &*part : strip.intersects(box) ? &strip : nullptr;
    };
    const Rect box{plate.head.x + plate.aside + own.x - kClear, plate.head.y + plate.lift + own.y,
                   own.width + 2 * kClear, own.height};
    const Rect* part = partOn(box);
    if (!part) return true;
    Vec2 way{kFarthest, 0};
    const auto isMet = [&](Vec2 out) { return partOn({box.x + out.x, box.y + out.y, box.width, box.height}); };
    const auto tryOut = [&](Vec2 out) {
        if (out.length() < way.length() && !isMet(out)) way = out;
    };
    for (Vec2 out :
         {Vec2{part->right() - box.x + 1, 0}, Vec2{part->x - box.right() - 1, 0}, Vec2{0, part->y - box.top() - 1}}) {
        tryOut(out);
        if (const Rect* other = isMet(out)) tryOut({other->right() - box.x + 1, out.y});  // news beside the day's gift
    }
    // what hangs under a button is under the name, too
    Vec2 down;
    while (const Rect* other = -down.y < kFarthest ? isMet(down) : nullptr) down.y = other->y - box.top() - 1;
    tryOut(down);
    if (way.length() >= kFarthest) return false;
    plate.aside += way.x, plate.lift += way.y;
    return true;
}

void hideNamesUnderParts(std::vector<Plate>& plates) {
    constexpr float kHead = 24;                      // whose head is under a part has no name above it
    constexpr float kMostHidden = 0.5f, kClear = 8;  // beside a part; below it a name may hang close
    const std::vector<Rect>& shown = shownParts();
    for (Plate& plate : plates) {
        if (plate.isNoble && stepOut(plate, shown)) continue;
        const float bottom = std::min(plate.names.y + plate.lift, -kHead);
        const Rect names{plate.head.x + plate.aside + plate.names.x - kClear, plate.head.y + bottom,
                         plate.names.width + 2 * kClear, plate.names.y + plate.lift + plate.names.height - bottom};
        if (std::any_of(shown.begin(), shown.end(), [&](const Rect& part) { return names.intersects(part); }))
            plate.isNamed = false;
        // no name floats there without its body
        const Rect body{plate.head.x + plate.body.x, plate.head.y + plate.body.y, plate.body.width, plate.body.height};
        if (body.height > 0 && hidden(body, shown) > kMostHidden) plate.isSeen = plate.isNamed = plate.isBarred = false;
    }
}

}  // namespace PlateCrowd
