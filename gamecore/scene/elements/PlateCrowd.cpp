#include "gamecore/scene/elements/PlateCrowd.h"

#include <optional>

namespace PlateCrowd {

static constexpr float kMostNames = 64, kMostBars = 30;  // points: three names over each other, or four bars

static Rect around(const Rect& a, const Rect& b) {
    if (a.height <= 0) return b;
    if (b.height <= 0) return a;
    const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
    return {x, y, std::max(a.right(), b.right()) - x, std::max(a.top(), b.top()) - y};
}

/// The lowest free place above a box.
static std::optional<float> liftOf(const std::vector<Rect>& taken, const Rect& box, float most) {
    float lift = 0;
    for (size_t i = 0; i < taken.size() && lift <= most; ++i) {
        const Rect& r = taken[i];
        if (r.x >= box.right() || box.x >= r.right() || r.y >= box.top() + lift || box.y + lift >= r.top()) continue;
        lift = r.top() - box.y + 1;
        i = size_t(-1);  // it may have come upon another one
    }
    return lift <= most ? std::optional(lift) : std::nullopt;
}

void arrange(std::vector<Plate>& byRank) {
    static std::vector<Rect> taken;  // kept: a frame allocates nothing
    taken.clear();
    for (Plate& plate : byRank) {
        const auto placed = [&](Rect box, float most) {
            box.x += plate.head.x, box.y += plate.head.y;
            const auto lift = liftOf(taken, box, most);
            if (!lift) return false;
            plate.lift = *lift;
            box.y += *lift;
            taken.push_back(box);
            return true;
        };
        plate.lift = 0;
        plate.isNamed = placed(around(plate.names, plate.bar), kMostNames);
        if (!plate.isNamed && plate.bar.height > 0) placed(plate.bar, kMostBars);
    }
}

}  // namespace PlateCrowd
