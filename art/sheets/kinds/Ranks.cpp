/*
 * Paints a badge of rank out of cairo paths that become masks, which the canvas then shades as
 * raised metal. `tier` reads the rank and chooses the ornaments; the Smith lays each of them on
 * the shared canvas. Nothing is sorted by depth, so the order of calls is the order of layers:
 * wings, swords and clouds go behind the mirror, then come its sign and rivets, and dragons and
 * crown lie in front. Lengths derive from the shorter side of the picture, so a badge keeps its
 * proportions at other sizes.
 */
#include <cairo.h>

#include <cmath>
#include <vector>

#include "art/sheets/kinds/Look.h"
#include "art/sheets/kinds/Ranks.h"
#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

using namespace look;

/// A bronze mirror with eight lobes around (x, y).
Mask mirror(const Canvas& c, float x, float y, float r) {
    // The arcs share one path, and cairo joins the end of each to the start of the next by a short
    // straight line, which makes the notch. With centres at 0.72 r and a radius of 0.29 r the
    // lobes reach 1.01 r, and the notches lie at about 0.86 r.
    return c.shape([&](cairo_t* k) {
        for (int i = 0; i < 8; ++i) {  // each bows out between two notches
            const double middle = M_PI / 4 * i, far = 0.72 * r;
            cairo_arc(k, x + far * std::cos(middle), y + far * std::sin(middle), 0.29 * r, middle - 1.25,
                      middle + 1.25);
        }
        cairo_close_path(k), cairo_fill(k);
    });
}

/// Beaten metal on the canvas, piece by piece: each lies over the last and throws its shadow there.
class Smith {
public:
    // The shorter side sets the breadth of shadows and outlines, so a small piece casts the same
    // shadow as a large one.
    explicit Smith(Canvas& canvas) : c_(canvas), size_(std::min(canvas.w(), canvas.h())) {}

    /// A bevel of half its breadth gives a ridge, as blades and leaves have.
    void lay(const Mask& shape, const Ramp& of, float bevel, float light) {
        // Shadow, then a dark outline, then the metal: the shape covers the middle of both and
        // leaves their edges showing. The growth of the outline is multiplied by `detail()`, the
        // lengths of the shadow are not.
        c_.shadow(shape, size_ * 0.012f, size_ * 0.002f, size_ * 0.008f, 0.75f);
        c_.fill(shape.grown(size_ * 0.0035f * float(c_.detail())), Tint(0x120806, 0.8f));
        c_.raise(shape, {.ramp = of,
                         .bevel = bevel,
                         .light = light,
                         .contrast = 1.15f,
                         .slope = 0.22f,
                         .shine = 0.22f,
                         .grain = 0.06f});
    }
    /// A leaf or a feather from its stalk at (x, y) on, turned by `turn` from upright; `bow` bends its tip aside.
    void leaf(float x, float y, float length, float width, float turn, float bow, const Ramp& of, float light) {
        // Moved first and turned second, so that paths can be written with the stalk at (0, 0) and
        // the tip towards negative y. A positive turn leans the tip to the right, since y grows
        // downwards.
        const auto draw = [&](const std::function<void(cairo_t*)>& path) {
            return c_.shape([&](cairo_t* k) {
                cairo_translate(k, x, y);
                cairo_rotate(k, turn);
                path(k);
            });
        };
        // `w` is half the width, and `b` is how far the tip is moved aside; the sides take part of
        // it so that the whole leaf curves.
        const float l = length, w = width / 2, b = bow * length;
        lay(draw([&](cairo_t* k) {
                cairo_move_to(k, 0, 0);
                cairo_curve_to(k, -w * 1.3, -l * 0.22, -w * 1.2 + b * 0.4, -l * 0.7, b, -l);
                cairo_curve_to(k, w * 1.2 + b * 0.5, -l * 0.66, w * 1.3, -l * 0.2, 0, 0);
                cairo_fill(k);
            }),
            of, w * 0.9f, light);
        // The rib stops short of stalk and tip, at 0.06 and 0.86 of the length, and follows the
        // bow. Its least width keeps it visible on tiny leaves.
        const Mask rib = draw([&](cairo_t* k) {
            cairo_move_to(k, 0, -l * 0.06);
            cairo_curve_to(k, 0, -l * 0.3, b * 0.3, -l * 0.6, b * 0.8, -l * 0.86);
            cairo_set_line_width(k, std::max(0.3f, width * 0.07f));
            cairo_stroke(k);
        });
        c_.fill(rib, of.at(0.12f).with(0.75f));
    }
    /// A phoenix' wing, spread upwards from its shoulder at (x, y): long quills, shorter ones over their roots, and gold
    /// where they grow out of it.
    void wing(float x, float y, float length, float side, const Ramp& of, const Ramp& trim) {
        // Rows from back to front. Turns are in radians from upright: the long quills fan from
        // 0.42, about 24 degrees, to 1.92, about 110 degrees and thus a little below the level. A
        // row needs at least two feathers, as its steps are divided by one less than their number.
        const struct {
            int feathers;
            float from, to, longest, shortest, width, light;
            const Ramp& metal;
        } rows[] = {{9, 0.42f, 1.92f, 1, 0.50f, 0.19f, 0.36f, of},
                    {7, 0.50f, 1.84f, 0.70f, 0.38f, 0.18f, 0.52f, of},
                    {6, 0.56f, 1.76f, 0.42f, 0.26f, 0.16f, 0.60f, trim}};
        // Counting down puts the steepest feather, number 0, on top of its row.
        for (const auto& row : rows)
            for (int i = row.feathers - 1; i >= 0; --i) {
                // Squaring `t` keeps the upper quills long and shortens the lower ones quickly:
                // the middle one of the first row has t = 0.5 and a length of 1 - 0.5 * 0.25 =
                // 0.875. The roots move inwards and down as `t` grows.
                const float t = float(i) / float(row.feathers - 1);
                quill(x + side * length * 0.10f * (1 - t), y + length * 0.16f * t,
                      length * std::lerp(row.longest, row.shortest, t * t), length * row.width,
                      side * std::lerp(row.from, row.to, t), side, row.metal, row.light);
            }
    }
    /// A feather with a round end that bends outwards; its barbs part here and there.
    void quill(float x, float y, float length, float width, float turn, float side, const Ramp& of, float light) {
        const double l = length, w = width / 2;
        // The mirroring by `side` acts on the path before the turn, so it flips the feather's
        // shape and not its direction; `wing` therefore hands over a turn that already has its
        // sign.
        const auto draw = [&](const std::function<void(cairo_t*)>& path) {
            return c_.shape([&](cairo_t* k) {
                cairo_translate(k, x, y), cairo_rotate(k, turn), cairo_scale(k, side, 1);
                path(k);
            });
        };
        const Mask whole = draw([&](cairo_t* k) {
            cairo_move_to(k, -w * 0.3, 0),
                cairo_curve_to(k, -w * 0.9, -l * 0.3, -w * 1.1, -l * 0.62, -w * 0.5, -l * 0.88);
            cairo_curve_to(k, -w * 0.2, -l * 0.99, w * 0.7, -l * 1.03, w * 1.05, -l * 0.95);
            cairo_curve_to(k, w * 1.35, -l * 0.82, w * 1.1, -l * 0.4, w * 0.3, 0), cairo_fill(k);
        });
        lay(whole, of, width * 0.4f, light);
        // Shaft and barbs are stroked apart because their widths differ, and a stroke empties the
        // path in between. Barbs run out past the edge, to a full `w` aside and more, and the
        // product with `whole` trims them to the feather.
        c_.fill(draw([&](cairo_t* k) {
                    cairo_move_to(k, 0, 0), cairo_curve_to(k, -w * 0.1, -l * 0.4, 0, -l * 0.7, w * 0.5, -l * 0.93);
                    cairo_set_line_width(k, std::max(0.3, w * 0.13)), cairo_stroke(k);
                    for (int i = 0; i < 7; ++i)
                        for (const double aside : {-1., 1.}) {
                            const double from = -l * (0.34 + 0.08 * i);
                            cairo_move_to(k, w * 0.03 * i, from),
                                cairo_line_to(k, w * (0.05 * i + aside), from - l * 0.10);
                        }
                    cairo_set_line_width(k, std::max(0.2, w * 0.05)), cairo_stroke(k);
                }) * whole,
                of.at(0.08f).with(0.6f));
    }
    /// A bank of clouds that rolls out to one side from (x, y), each of them curled in.
    void clouds(float x, float y, float reach, float side, const Ramp& of) {
        // Listed in the order of painting, not of place: the roll at 0.62 comes last and so
        // overlaps its neighbours at 0.36 and 0.84. A positive `up` lowers a roll, since y grows
        // downwards.
        const struct {
            float along, up, r;
        } rolls[] = {{1.04f, 0.07f, 0.10f},
                     {0.84f, -0.02f, 0.16f},
                     {0.16f, 0.06f, 0.16f},
                     {0.36f, -0.01f, 0.21f},
                     {0.62f, 0.02f, 0.19f}};
        for (const auto& roll : rolls) {
            const float cx = x + side * roll.along * reach, cy = y + roll.up * reach, r = roll.r * reach;
            lay(c_.circle(cx, cy, r), of, r * 0.5f, 0.56f);
            c_.fill(c_.shape([&](cairo_t* k) {
                // A spiral of 3.1 half turns that shrinks from 0.78 r to 0.12 r. `side` reverses
                // its sense, which makes the two banks mirror images. The first line has no point
                // to start from, so cairo takes it as a move.
                for (int i = 0; i <= 40; ++i) {
                    const double t = i / 40., turn = -0.5 * M_PI + side * (0.6 + t * 3.1 * M_PI);
                    const double far = r * (0.78 - 0.66 * t);
                    cairo_line_to(k, cx + far * std::cos(turn), cy + far * std::sin(turn));
                }
                cairo_set_line_width(k, std::max(0.5f, r * 0.12f)), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
                cairo_stroke(k);
            }),
                    of.at(0.06f).with(0.85f));
        }
    }
    /// A straight sword, its middle at (x, y), with a ring at its end.
    void sword(float x, float y, float length, float turn, const Ramp& blade, const Ramp& hilt) {
        // `l` is half the length and `w` half the breadth of the blade. The tip is at -l and the
        // ring near +l, so for a length of 100 the blade is 5 wide and its tip 50 from (x, y).
        const float l = length / 2, w = length * 0.025f;
        const auto part = [&](const Ramp& of, float bevel, float light, const std::function<void(cairo_t*)>& path) {
            lay(c_.shape([&](cairo_t* k) {
                cairo_translate(k, x, y), cairo_rotate(k, turn);
                path(k);
            }),
                of, bevel, light);
        };
        part(blade, w, 0.62f, [&](cairo_t* k) {
            cairo_move_to(k, -w, l * 0.52), cairo_line_to(k, -w * 0.86, -l * 0.86), cairo_line_to(k, 0, -l);
            cairo_line_to(k, w * 0.86, -l * 0.86), cairo_line_to(k, w, l * 0.52), cairo_fill(k);
        });
        c_.fill(c_.shape([&](cairo_t* k) {  // its ridge
            cairo_translate(k, x, y), cairo_rotate(k, turn), cairo_move_to(k, 0, l * 0.5),
                cairo_line_to(k, 0, -l * 0.93);
            cairo_set_line_width(k, std::max(0.3, w * 0.22)), cairo_stroke(k);
        }),
                blade.at(0.12f).with(0.7f));
        part(ramp("red"), w * 0.7f, 0.45f,
             [&](cairo_t* k) { cairo_rectangle(k, -w * 0.62, l * 0.56, w * 1.24, l * 0.30), cairo_fill(k); });
        // The ring reaches from about 0.845 l to 0.995 l, and so it meets the end of the grip at
        // 0.86 l.
        part(hilt, w * 0.5f, 0.6f, [&](cairo_t* k) {
            cairo_arc(k, 0, l * 0.92, w * 1.1, 0, 2 * M_PI), cairo_set_line_width(k, w * 0.8), cairo_stroke(k);
        });
        // The guard comes last because it hides the gap between the blade, which ends at 0.52 l,
        // and the grip, which begins at 0.56 l.
        part(hilt, w * 0.7f, 0.6f, [&](cairo_t* k) {
            cairo_move_to(k, -w * 2.9, l * 0.47), cairo_curve_to(k, -w, l * 0.52, w, l * 0.52, w * 2.9, l * 0.47);
            cairo_curve_to(k, w * 2.6, l * 0.60, w, l * 0.62, 0, l * 0.62);
            cairo_curve_to(k, -w, l * 0.62, -w * 2.6, l * 0.60, -w * 2.9, l * 0.47), cairo_fill(k);
        });
    }
    /// A dragon that rises out of the clouds on one side of (x, y), winds along what stands there, and looks at it from
    /// above. `r` is how far it keeps away.
    void dragon(float x, float y, float r, float side, const Ramp& of, const Ramp& mane) {
        // Places on the way from tail to head, in units of `r` from (x, y), with y downwards: it
        // starts below, at 1.02, and ends above, at -1.16. `side` mirrors the first number of
        // each.
        static constexpr std::pair<float, float> kWay[] = {{0.55f, 1.02f},  {0.92f, 1.06f},  {1.28f, 0.88f},
                                                           {1.42f, 0.52f},  {1.10f, 0.16f},  {1.06f, -0.22f},
                                                           {1.40f, -0.50f}, {1.50f, -0.88f}, {1.20f, -1.16f}};
        constexpr int kSpans = int(std::size(kWay)) - 1, kLinks = 72;
        struct Link {
            float x, y, turn, girth;
        };
        std::vector<Link> body;
        for (int i = 0; i <= kLinks; ++i) {  // a smooth way through all those places
            const float t = float(i) / kLinks, along = t * kSpans;
            // The last link has along = 8, which would start a ninth span; held at span 7 it gets
            // u = 1 and ends exactly on the last place.
            const int span = std::min(int(along), kSpans - 1);
            const float u = along - float(span);
            // The first and the last place stand in for the neighbours they lack.
            const auto& [ax, ay] = kWay[std::max(0, span - 1)];
            const auto& [bx, by] = kWay[span];
            const auto& [cx, cy] = kWay[span + 1];
            const auto& [dx, dy] = kWay[std::min(kSpans, span + 2)];
            // A Catmull-Rom cubic: it gives `b` at u = 0 and `c` at u = 1, and its slope there
            // comes from the places on either side, so spans join without a kink.
            const auto at = [u](float a, float b, float c, float d) {
                return 0.5f * (2 * b + (c - a) * u + (2 * a - 5 * b + 4 * c - d) * u * u +
                               (3 * b - a - 3 * c + d) * u * u * u);
            };
            const float px = x + side * r * at(ax, bx, cx, dx), py = y + r * at(ay, by, cy, dy);
            // A link's direction is known once the next one is found, so it is filled in
            // afterwards; the last link keeps that of the one before it. This must happen before
            // the push, which reads it.
            if (!body.empty()) body.back().turn = std::atan2(py - body.back().y, px - body.back().x);
            // The girth starts at about 0.12 r at the tail, swells to 0.20 r where the sine peaks,
            // near t = 0.57, and leaves about 0.16 r for the neck.
            body.push_back({px, py, body.empty() ? 0 : body.back().turn,
                            r * (0.05f + 0.15f * std::sqrt(std::sin(float(M_PI) * (0.08f + 0.74f * t))))});
        }
        // The mane is laid before the body, which hides the roots: they sit 0.6 of the girth from
        // the middle, while the body reaches 0.82. A leaf at turn 0 points up, so a quarter turn
        // is added to make it follow `out`, and half a radian is taken off to lean it towards the
        // head.
        for (int i = 4; i < kLinks - 2; i += 2) {  // its back is the outer side
            const auto& [px, py, turn, girth] = body[size_t(i)];
            const float out = turn + side * float(M_PI) / 2;  // away from what it winds along
            leaf(px + 0.6f * girth * std::cos(out), py + 0.6f * girth * std::sin(out), girth * 1.05f, girth * 0.62f,
                 out + float(M_PI) / 2 - side * 0.5f, 0, mane, 0.5f);
        }
        // Link 41 of 72 has t = 0.57, between the places (1.10, 0.16) and (1.06, -0.22), where the
        // body is thickest. The number belongs to `kLinks` and `kWay` and has to be chosen anew if
        // either changes.
        const Link& hip = body[41];  // where it winds away, a leg with four claws
        const float knee = hip.x + side * r * 0.24f, foot = knee + side * r * 0.10f, down = hip.y + r * 0.20f;
        // Claws, then leg, then body: each covers where the one before is joined to it.
        for (int claw = -1; claw <= 2; ++claw)
            leaf(foot, down, r * 0.16f, r * 0.055f, side * (float(M_PI) * 0.5f + 0.45f * float(claw) - 0.2f), 0,
                 ramp("silver"), 0.7f);
        lay(c_.shape([&](cairo_t* k) {
            cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND), cairo_set_line_join(k, CAIRO_LINE_JOIN_ROUND);
            cairo_set_line_width(k, r * 0.115);
            cairo_move_to(k, hip.x, hip.y), cairo_line_to(k, knee, hip.y), cairo_line_to(k, foot, down),
                cairo_stroke(k);
        }),
            of, r * 0.05f, 0.46f);
        // Every link needs a stroke of its own, as cairo has one width for a whole stroke; round
        // caps close the joints. All of them go into one mask, so that the body gets a single
        // bevel and shadow instead of one for each link.
        const Mask whole = c_.shape([&](cairo_t* k) {
            cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
            for (size_t i = 1; i < body.size(); ++i) {
                cairo_set_line_width(k, 1.64 * body[i].girth);
                cairo_move_to(k, body[i - 1].x, body[i - 1].y), cairo_line_to(k, body[i].x, body[i].y), cairo_stroke(k);
            }
        });
        lay(whole, of, r * 0.14f, 0.5f);
        c_.fill(c_.shape([&](cairo_t* k) {  // scales, row after row
            for (size_t i = 2; i + 1 < body.size(); ++i) {
                const auto& [px, py, turn, girth] = body[i];
                for (int row = -1; row <= 1; ++row) {
                    // Every other link moves its three scales by half a step, from -0.25 to +0.25,
                    // so that rows interlock like tiles.
                    const float off = (float(row) + (i % 2 ? 0.25f : -0.25f)) * girth * 0.55f;
                    // Without a new sub-path cairo would draw a line from the last scale to this
                    // one.
                    cairo_new_sub_path(k);
                    cairo_arc(k, px - off * std::sin(turn), py + off * std::cos(turn), girth * 0.30, turn - M_PI / 2,
                              turn + M_PI / 2);
                }
            }
            cairo_set_line_width(k, std::max(0.4f, r * 0.012f)), cairo_stroke(k);
        }) * whole,
                of.at(0.08f).with(0.62f));
        // The head is laid last, over the end of the neck. The symbol is used as it is on the left
        // and mirrored on the right, so that the two heads answer each other.
        const float head = r * 0.74f;
        lay(c_.shape([&](cairo_t* k) {
            cairo_translate(k, body.back().x, body.back().y - head * 0.06f), cairo_scale(k, -side, 1);
            symbol(k, "dragon-head", -head / 2, -head / 2, head);
        }),
            of, r * 0.05f, 0.62f);
    }

private:
    // Borrowed, not owned: the canvas has to outlive its smith.
    Canvas& c_;
    float size_;
};

/// What a ruler wears: a board over his cap, from whose edge strings of jade hang; the higher he is, the more.
void boardCrown(Smith& smith, const Canvas& c, float x, float y, float wide, int strings) {
    const Ramp &gold = ramp("gold"), &red = ramp("red");
    // Paths are written in hundredths of `wide` around (x, y) and are filled here, so a path
    // function must not fill by itself. The board runs from -58 to 58, which makes the crown 1.16
    // times as broad as `wide`.
    const auto part = [&](const Ramp& of, float bevel, float light, const std::function<void(cairo_t*)>& path) {
        smith.lay(c.shape([&](cairo_t* k) {
            cairo_translate(k, x, y), cairo_scale(k, wide / 100, wide / 100);
            path(k), cairo_fill(k);
        }),
                  of, wide * bevel, light);
    };
    const auto balls = [](cairo_t* k, double aside, double down, double r) {
        for (const double side : {-1., 1.}) cairo_new_sub_path(k), cairo_arc(k, side * aside, down, r, 0, 2 * M_PI);
    };
    part(red, 0.16f, 0.3f, [](cairo_t* k) {
        cairo_move_to(k, -33, 42), cairo_curve_to(k, -42, 20, -40, -14, -33, -24), cairo_line_to(k, 33, -24);
        cairo_curve_to(k, 40, -14, 42, 20, 33, 42);
    });
    part(gold, 0.03f, 0.66f, [&](cairo_t* k) { cairo_rectangle(k, -54, 15, 108, 5), balls(k, 54, 17.5, 6); });
    part(red, 0.05f, 0.6f, [&](cairo_t* k) { balls(k, 54, 34, 5); });
    part(gold, 0.05f, 0.68f, [](cairo_t* k) { cairo_rectangle(k, -37, 30, 74, 14); });
    // Strings are spread evenly from -46 to 46: five of them stand 23 apart, nine 11.5. There must
    // be at least two, because the spacing is divided by `strings - 1`. Each bead is laid alone
    // and so has its own shadow.
    for (int string = 0; string < strings; ++string)
        for (int bead = 0; bead < 4; ++bead)
            part(ramp("silver"), 0.03f, 0.8f, [&](cairo_t* k) {
                cairo_arc(k, 92. * string / (strings - 1) - 46, -11 + bead * 8.4, 3.7, 0, 2 * M_PI);
            });
    part(gold, 0.04f, 0.6f, [](cairo_t* k) {
        cairo_move_to(k, -40, -46), cairo_curve_to(k, -20, -50, 20, -50, 40, -46), cairo_line_to(k, 58, -24);
        cairo_line_to(k, 58, -15), cairo_curve_to(k, 30, -20, -30, -20, -58, -15), cairo_line_to(k, -58, -24);
    });
    // Smaller than the golden board beneath it, which stays visible as a rim.
    part(red, 0.03f, 0.34f, [](cairo_t* k) {
        cairo_move_to(k, -36, -42), cairo_curve_to(k, -18, -46, 18, -46, 36, -42), cairo_line_to(k, 49, -26);
        cairo_curve_to(k, 26, -30, -26, -30, -49, -26);
    });
}

/// How high somebody has climbed: a mirror that gets swords, clouds, a phoenix' wings and a crown, one after the
/// other; around the highest wind dragons. Who is `unarmed` has clouds at once.
Painted tier(const Entry& e) {
    Canvas c(e.w, e.h);
    const auto rank = int(e.number("rank", 1));
    const Ramp &metal = ramp(e.value("ramp", "gold")), &gold = ramp("gold"), &steel = ramp("silver");
    // From the fifth rank on the middle sits lower, to leave room for the crown.
    const float size = std::min(c.w(), c.h()), x = c.w() / 2, y = c.h() * (rank >= 5 ? 0.57f : 0.53f),
                s = float(c.detail());
    const bool isSmall = size < 80, isArmed = !e.has("unarmed");
    // The mirror shrinks as ornaments gather around it, and the sign shrinks along with it.
    const float r = size * (rank == 1 ? 0.38f : rank == 2 ? 0.32f : rank == 3 ? 0.30f : 0.27f);
    Smith smith(c);
    if (rank == 4 || rank == 5)
        for (const float side : {-1.f, 1.f})
            smith.wing(x + side * r * 0.55f, y - r * 0.05f, size * 0.385f, side, metal, gold);
    if (rank >= 2 && rank <= 5 && isArmed)
        for (const float side : {-1.f, 1.f}) {
            // At the second rank the swords cross in the middle and show whole. From the third
            // they sit 0.10 higher, and their lower ends come to 0.5 * cos 0.66 - 0.10 = 0.295 of
            // the size below the middle, at the height of the clouds, which are painted next and
            // cover them.
            const bool stands = rank >= 3;  // with its hilt in the clouds
            smith.sword(x, y - size * (stands ? 0.10f : 0), size * (stands ? 1.0f : 1.12f), side * 0.66f, steel, gold);
        }
    const auto bank = [&](float side) {
        smith.clouds(x, y + size * (rank >= 4 ? 0.30f : 0.29f), size * 0.42f, side, rank >= 4 ? steel : gold);
    };
    // The sixth rank is left out here, since its clouds have to come after the dragons.
    if (rank >= (isArmed ? 3 : 2) && rank < 6) bank(-1), bank(1);

    // a rim of metal, a groove, a rim of gold, enamel in it
    const Mask whole = mirror(c, x, y, r), inner = mirror(c, x, y, r * 0.86f), bed = mirror(c, x, y, r * 0.78f);
    c.shadow(whole, size * 0.03f, 0, size * 0.018f, 0.9f);
    c.fill(whole.grown(size * 0.006f * s), Tint(0x0c0706, 0.9f));
    c.raise(whole,
            {.ramp = metal, .bevel = r * 0.08f, .light = 0.5f, .contrast = 1.15f, .slope = 0.4f, .shine = 0.35f});
    c.fill(inner.grown(size * 0.003f * s), Tint(0x0c0706, 0.7f));
    c.raise(inner, {.ramp = rank >= 3 ? gold : metal,
                    .bevel = r * 0.045f,
                    .light = 0.6f,
                    .contrast = 1.1f,
                    .slope = 0.35f,
                    .shine = 0.3f});
    c.fade(bed, mix(metal.at(0.42f), Tint(0x0c0706), 0.25f), mix(metal.at(0.06f), Tint(0x0c0706), 0.5f));
    // The glow has a canvas of its own so that `keep` trims it to the bed without cutting away
    // what is already painted.
    Canvas light(e.w, e.h);  // it arches towards whoever looks at it
    light.spot(x - r * 0.2f, y - r * 0.35f, r * 0.9f, mix(metal.at(0.75f), Tint(0xffffff), 0.1f).with(0.55f));
    light.keep(bed);
    c.add(light);
    c.innerShadow(bed, size * 0.028f, 0, size * 0.014f, 0.95f);
    // Half of this is 0.56 r, which keeps the sign's sides within the bed, whose notches lie at
    // about 0.67 r.
    const float w = r * 1.12f;
    const Mask sign = c.shape([&](cairo_t* k) { symbol(k, e.value("symbol", "lion"), x - w / 2, y - w * 0.5f, w); });
    c.shadow(sign, size * 0.014f, 0, size * 0.012f, 0.9f);
    c.fill(sign.grown(size * 0.005f * s), Tint(0x080404, 0.8f));
    c.raise(sign, {.ramp = rank >= 3 ? gold : metal,
                   .bevel = size * 0.016f,
                   .swell = 0.4f,
                   .light = 0.72f,
                   .contrast = 1.1f,
                   .slope = 0.35f,
                   .shine = 0.3f});
    if (!isSmall)
        for (int i = 0; i < 8; ++i) {  // it is riveted
            // Rivets sit at the middle of each lobe, and at 0.93 r halfway between the outer edge
            // and the inner rim at 0.86 r.
            const float turn = float(M_PI) / 4 * float(i);
            smith.lay(c.circle(x + 0.93f * r * std::cos(turn), y + 0.93f * r * std::sin(turn), r * 0.04f), gold,
                      r * 0.04f, 0.7f);
        }
    // Each bank follows its dragon and hides where the tail begins: that is 1.02 * 0.275 = 0.28 of
    // the size below the middle, close to the clouds at 0.30.
    if (rank >= 6)
        for (const float side : {-1.f, 1.f}) smith.dragon(x, y, size * 0.275f, side, gold, metal), bank(side);
    // Last of all, so that it lies over wings or dragons. On a square picture its middle is 0.57 -
    // 0.345 = 0.225 from the top; the larger crown rises about 0.18 above that and still fits.
    if (rank >= 5) boardCrown(smith, c, x, y - size * 0.345f, size * (rank == 5 ? 0.27f : 0.36f), rank == 5 ? 5 : 9);
    return {c.finished(), {}};
}

}  // namespace

KindTable rankKinds() { return {{"tier", tier}}; }

}  // namespace art
