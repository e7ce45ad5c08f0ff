#include "art/sheets/kinds/Medallion.h"

#include <algorithm>

#include "art/sheets/kinds/Look.h"

namespace art {

using namespace look;

Painted medallion(const Entry& e, const std::function<void(Canvas&, float, float, float)>& face) {
    Canvas c(e.w, e.h, 3);
    const bool chosen = e.has("on"), choice = chosen || e.has("off");
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - (choice ? 8.f : 1.f);
    const Mask shape = c.circle(x, y, r);
    rim(c, shape, r > 45 ? 4 : 3, e.has("off") ? bronze : gold);
    face(c, x, y, r - (r > 45 ? 6.f : 5.f));
    if (chosen) {
        const Mask line = shape - shape.shrunk(5 * float(c.detail()));
        c.glow(line.blurred(4 * float(c.detail())) * 1.3f, Tint(0xffb030));
    } else if (e.has("off"))
        c.color([](Tint p) {
            const float grey = (p.r + p.g + p.b) / 3;
            return Tint((p.r * 0.86f + grey * 0.08f), (p.g * 0.84f + grey * 0.08f), (p.b * 0.83f + grey * 0.08f), p.a);
        });
    return {c.finished(), {}};
}

void paintWithin(Canvas& c, const Mask& disc, const std::function<void(Canvas&)>& paint) {
    Canvas inner(int(c.w()), int(c.h()), c.detail());
    paint(inner);
    const Mask shown = inner.covered() * disc;
    const Picture cut = inner.finished();
    Canvas masked(int(c.w()), int(c.h()), c.detail());
    masked.picture(cut, 0, 0, c.w(), c.h());
    masked.keep(shown);
    c.add(masked);
}

Painted speaking(const Entry& e, const Picture& person) {
    Canvas c(e.w, e.h, 3);
    if (!person.w) return {Picture(e.w, e.h), {}};
    Canvas alone(e.w, e.h, 3);
    alone.picture(person, 0, 0, c.w(), c.h());
    c.fill(alone.covered().blurred(9 * float(c.detail())), Tint(0x000000, 0.5f));
    c.add(alone);
    return {c.finished(), {}};
}

}  // namespace art
