/*
 * Sets faces into entries: in a ring, cut to a disc, or before a soft shadow. Each function paints
 * on canvases of its own and returns the finished picture or adds it to the caller's canvas.
 */
#include "art/sheets/kinds/Medallion.h"

#include <algorithm>

#include "art/sheets/kinds/Look.h"

namespace art {

using namespace look;

Painted medallion(const Entry& e, const std::function<void(Canvas&, float, float, float)>& face) {
    Canvas c(e.w, e.h, 3);
    const float x = c.w() / 2, y = c.h() / 2, r = std::min(x, y) - 1;
    rim(c, c.circle(x, y, r), r > 45 ? 4 : 3);
    // The face gets 40 both at r 45 and at r 46, where the heavier ring begins.
    face(c, x, y, r - (r > 45 ? 6.f : 5.f));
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
    // Without a person the entry still gets an empty picture of its full size.
    if (!person.w) return {Picture(e.w, e.h), {}};
    Canvas alone(e.w, e.h, 3);
    alone.picture(person, 0, 0, c.w(), c.h());
    c.fill(alone.covered().blurred(9 * float(c.detail())), Tint(0x000000, 0.5f));
    c.add(alone);
    return {c.finished(), {}};
}

}  // namespace art
