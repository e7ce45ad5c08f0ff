#include "art/sheets/paint/Signs.h"

#include <cairo.h>

#include <cmath>
#include <functional>
#include <map>
#include <tuple>
#include <vector>

#include "art/sheets/paint/Brush.h"

namespace art {
namespace {

constexpr double degree = M_PI / 180;

/// Takes out of the picture what `draw` would add to it.
template <class Draw>
void cut(cairo_t* k, const Draw& draw) {
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), draw();
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}
/// What lies over others leaves a gap around itself: `draw(grow)` makes it so much larger on all sides.
template <class Draw>
void overlay(cairo_t* k, double gap, const Draw& draw) {
    cut(k, [&] { draw(gap); });
    draw(0);
}
void disc(cairo_t* k, double x, double y, double r) {
    cairo_new_path(k), cairo_arc(k, x, y, r, 0, 2 * M_PI), cairo_fill(k);
}
void hole(cairo_t* k, double x, double y, double r) {
    cut(k, [&] { disc(k, x, y, r); });
}
void oval(cairo_t* k, double x, double y, double rx, double ry) {
    cairo_save(k), cairo_translate(k, x, y), cairo_scale(k, rx, ry), cairo_new_path(k);
    cairo_arc(k, 0, 0, 1, 0, 2 * M_PI), cairo_restore(k), cairo_fill(k);
}
/// A disc in a hole that is larger.
void boss(cairo_t* k, double x, double y, double r, double around) { hole(k, x, y, around), disc(k, x, y, r); }

/// A feather from its root; 0 degrees points up.
void feather(cairo_t* k, double x, double y, double degrees, double length, double width, double bend = 0) {
    const auto path = [&](double grow) {
        cairo_save(k);
        cairo_translate(k, x, y), cairo_rotate(k, degrees * degree);
        const double w = width / 2 + grow, l = length + grow;
        cairo_move_to(k, -w * 0.35, grow);
        cairo_curve_to(k, -w * 1.3 + bend * 0.3, -l * 0.35, -w * 1.2 + bend, -l * 0.8, bend, -l);
        cairo_curve_to(k, w * 1.2 + bend, -l * 0.75, w * 1.2 + bend * 0.3, -l * 0.35, w * 0.35, grow);
        cairo_close_path(k);
        cairo_restore(k);
    };
    overlay(k, 1.3, [&](double grow) { path(grow), cairo_fill(k); });
}

struct Girth {
    double x, y, width;
};
/// Many more of them, in a smooth curve through all.
std::vector<Girth> smooth(const std::vector<Girth>& way) {
    const auto through = [](double a, double b, double c, double d, double t) {
        return b + 0.5 * t * (c - a + t * (2 * a - 5 * b + 4 * c - d + t * (3 * (b - c) + d - a)));
    };
    std::vector<Girth> finer{way.front()};
    for (size_t i = 0; i + 1 < way.size(); ++i) {
        const Girth &a = way[i ? i - 1 : 0], &b = way[i], &c = way[i + 1], &d = way[std::min(i + 2, way.size() - 1)];
        for (int step = 1; step <= 16; ++step) {
            const double t = step / 16.;
            finer.push_back({through(a.x, b.x, c.x, d.x, t), through(a.y, b.y, c.y, d.y, t),
                             std::max(0.6, through(a.width, b.width, c.width, d.width, t))});
        }
    }
    return finer;
}

/// A limb, neck or plume that swells and thins along its way, cut free from what lies below it.
void limb(cairo_t* k, const std::vector<Girth>& way, double gap = 1.3) {
    const std::vector<Girth> finer = smooth(way);
    const auto draw = [&](double grow) {
        cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
        for (size_t i = 1; i < finer.size(); ++i) {
            cairo_set_line_width(k, finer[i].width + 2 * grow);
            cairo_move_to(k, finer[i - 1].x, finer[i - 1].y), cairo_line_to(k, finer[i].x, finer[i].y), cairo_stroke(k);
        }
    };
    overlay(k, gap, draw);
}

/// One wing: long quills, a row of short ones over their roots, and the arm that bears them; `side` 1 spreads to the
/// right.
void wing(cairo_t* k, double x, double y, double size, double side, double raise) {
    const double lean = (48 - raise) * degree, reach = size * 0.46;
    for (const auto& [count, length, width] : {std::tuple{9, 0.74, 0.15}, {7, 0.4, 0.13}})
        for (int i = 0; i < count; ++i) {
            const double t = double(i) / (count - 1), along = reach * (1 - 0.85 * t);
            feather(k, x + side * along * std::sin(lean), y - along * std::cos(lean), side * (14 + 112 * t - raise),
                    size * length * (1 - 0.45 * t), size * width, -side * size * 0.04);
        }
    const double far = reach * 1.08;
    limb(k, {{x, y, size * 0.16},
             {x + side * far * 0.5 * std::sin(lean + 0.25), y - far * 0.5 * std::cos(lean + 0.25), size * 0.13},
             {x + side * far * std::sin(lean), y - far * std::cos(lean), size * 0.07}});
}

void curl(cairo_t* k, std::initializer_list<std::pair<double, double>> points, double width) {
    auto p = points.begin();
    cairo_set_line_width(k, width), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
    cairo_move_to(k, p->first, p->second);
    for (++p; p != points.end(); p += 3)
        cairo_curve_to(k, p[0].first, p[0].second, p[1].first, p[1].second, p[2].first, p[2].second);
    cairo_stroke(k);
}

void oneWing(cairo_t* k) { wing(k, 20, 84, 80, 1, 4); }

/// A long tail feather that broadens toward its end, with an eye in it.
void plume(cairo_t* k, std::vector<Girth> way) {
    limb(k, way, 1.1);
    const Girth &before = way[way.size() - 2], &end = way.back();
    const double along = std::atan2(end.x - before.x, before.y - end.y) / degree;
    for (const double lean : {-38., 38., 0.})
        feather(k, end.x, end.y, along + lean, lean != 0 ? 11 : 15, lean != 0 ? 5 : 8.5);
    const double a = along * degree;
    hole(k, end.x + 7 * std::sin(a), end.y - 7 * std::cos(a), 2.1);
}

/// A phoenix' head that looks to the right, from the nape at (0, 0); some 20 wide at size 1.
void crestedHead(cairo_t* k, double x, double y, double size) {
    cairo_save(k), cairo_translate(k, x, y), cairo_scale(k, size, size);
    for (const auto& [lean, length] : {std::pair{-104., 13.}, {-76., 17.}, {-48., 17.}, {-20., 13.}})
        feather(k, 2, -3, lean, length, 4.6, -1.6);
    boss(k, 3.5, 0, 6.3, 7.4);
    cairo_move_to(k, 7, -5.4), cairo_curve_to(k, 13, -6, 19, -3, 20, 5), cairo_curve_to(k, 16, 1.6, 13, 2, 8, 4.4),
        cairo_fill(k);
    feather(k, 8.5, 5, 168, 7.5, 3.4);  // its wattle
    cairo_restore(k);
    hole(k, x + 5 * size, y - 1.2 * size, 1.5 * size);
}

/// Seen from the front, all its feathers spread.
void phoenix(cairo_t* k) {
    for (const double side : {-1., 1.}) {
        plume(k, {{50, 60, 3}, {50 + side * 14, 67, 4}, {50 + side * 27, 68, 4.4}, {50 + side * 36, 75, 4}});
        plume(k, {{50, 62, 3}, {50 + side * 7, 72, 4}, {50 + side * 15, 77, 4.4}, {50 + side * 19, 85, 4}});
        wing(k, 50 + side * 5, 54, 48, side, 4);
    }
    plume(k, {{50, 62, 4}, {50, 72, 4.5}, {50, 79, 4.4}, {50, 84, 4}});
    limb(k, {{50, 70, 4}, {50, 58, 15}, {49, 48, 13}, {46, 37, 8}, {48, 28, 7}, {50, 22, 7}});
    crestedHead(k, 49, 18, 1);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 1.3);
    for (const auto& [y, half] : {std::pair{48., 4.}, {54., 4.8}, {60., 3.6}})
        cairo_new_sub_path(k), cairo_arc(k, 50, y - 2, half, 0.4, M_PI - 0.4), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A broad feather of its train that runs out into a point: a quill, and an eye where it is widest.
void train(cairo_t* k, const std::vector<Girth>& way) {
    limb(k, way, 1.5);
    const std::vector<Girth> quill = smooth(way);
    const size_t at = quill.size() * 3 / 5;
    const Girth& eye = quill[at];
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 1.2);
    for (size_t i = quill.size() / 5; i < at; ++i) cairo_line_to(k, quill[i].x, quill[i].y);
    cairo_stroke(k);
    boss(k, eye.x, eye.y, eye.width * 0.17, eye.width * 0.31);
}

/// In flight, its train drawn around it in a circle, as it is cut into jade.
void phoenixRound(cairo_t* k) {
    train(k, {{50, 57, 4}, {60, 64, 8}, {71, 67, 12}, {82, 64, 9}, {91, 55, 1}});
    train(k, {{38, 57, 4}, {24, 60, 9}, {14, 69, 13}, {11, 80, 10}, {15, 92, 1}});
    train(k, {{46, 59, 4}, {52, 70, 10}, {62, 78, 14}, {74, 80, 10}, {86, 75, 1}});
    train(k, {{40, 59, 4}, {30, 68, 10}, {27, 80, 14}, {33, 91, 10}, {45, 98, 1}});
    train(k, {{43, 60, 4}, {42, 71, 10}, {47, 82, 14}, {58, 90, 10}, {71, 92, 1}});
    wing(k, 58, 48, 42, 1, -30);
    limb(k, {{36, 62, 5}, {46, 56, 17}, {58, 46, 16}, {62, 34, 9}, {58, 25, 7.5}, {61, 19, 7}});
    crestedHead(k, 62, 16, 1.1);
    wing(k, 50, 50, 50, -1, 0);
}

/// Its head alone: a crest of long plumes with eyes, a fine beak, the neck in small feathers.
void phoenixHead(cairo_t* k) {
    for (const auto& [lean, length] : {std::pair{-112., 40.}, {-90., 50.}, {-68., 55.}, {-46., 50.}, {-24., 40.}}) {
        const double a = lean * degree, far = length * 0.8;
        feather(k, 54, 34, lean, length, 13, -6);
        hole(k, 54 + far * std::sin(a) - 5 * std::cos(a), 34 - far * std::cos(a) - 5 * std::sin(a), 2.3);
    }
    for (int row = 0; row < 5; ++row)
        for (int i = 0; i < 4; ++i)
            feather(k, 41 + (9.5 - row) * i + (row % 2) * 4 + row * 1.2, 82 - 9.5 * row, 192 - 8 * i, 18,
                    11.5 - row * 0.8);
    const auto head = [&](double grow) {
        cairo_save(k), cairo_translate(k, 58, 38), cairo_rotate(k, 12 * degree), cairo_scale(k, 16 + grow, 13.5 + grow);
        cairo_arc(k, 0, 0, 1, 0, 2 * M_PI), cairo_restore(k), cairo_fill(k);
    };
    overlay(k, 1.5, head);
    cairo_move_to(k, 68, 29), cairo_curve_to(k, 79, 30, 90, 37, 92, 51), cairo_curve_to(k, 86, 45, 80, 43, 71, 45),
        cairo_fill(k);
    cairo_move_to(k, 70, 46.5), cairo_curve_to(k, 77, 45, 81, 47, 83, 50), cairo_curve_to(k, 77, 53, 72, 52, 66, 49.5),
        cairo_fill(k);
    feather(k, 66, 51, 186, 15, 5.5), feather(k, 70, 51, 168, 11, 4.5);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);  // a long eye that runs out toward the nape
    cairo_move_to(k, 69, 39.5), cairo_curve_to(k, 65, 32, 57, 32, 46, 30), cairo_curve_to(k, 53, 36, 58, 42, 69, 39.5),
        cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    disc(k, 61.5, 36.6, 2.3);
}

/// A tower of three roofs; signs burn in its walls.
void runeTower(cairo_t* k) {
    for (const auto& [y, half] : {std::pair{74., 30.}, {49., 24.}, {26., 18.}}) {
        cairo_rectangle(k, 50 - half * 0.72, y, half * 1.44, y > 70 ? 18 : 17);
        cairo_fill(k);
        cairo_move_to(k, 50 - half * 1.42, y - 4);
        cairo_curve_to(k, 50 - half, y - 1, 50 - half * 0.8, y - 6, 50 - half * 0.55, y - 10);
        cairo_line_to(k, 50 + half * 0.55, y - 10);
        cairo_curve_to(k, 50 + half * 0.8, y - 6, 50 + half, y - 1, 50 + half * 1.42, y - 4);
        cairo_curve_to(k, 50 + half * 1.2, y + 3, 50 + half * 0.9, y + 3, 50 + half * 0.7, y + 3);
        cairo_line_to(k, 50 - half * 0.7, y + 3);
        cairo_curve_to(k, 50 - half * 0.9, y + 3, 50 - half * 1.2, y + 3, 50 - half * 1.42, y - 4);
        cairo_fill(k);
        cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
        cairo_rectangle(k, 50 - half * 0.72, y + 3, half * 1.44, 1.6), cairo_fill(k);
        cairo_set_line_width(k, 2.2);
        for (const double x : {-0.44, 0., 0.44}) {  // three broken lines, each tower floor another sign
            if (x == 0 && y > 70) continue;
            for (int i = 0; i < 3; ++i) {
                const double at = 50 + half * x, line = y + 7.2 + 3 * i, w = half * 0.15;
                cairo_move_to(k, at - w, line), cairo_line_to(k, (i + int(y)) % 2 ? at - w * 0.3 : at + w, line);
                if ((i + int(y)) % 2) cairo_move_to(k, at + w * 0.3, line), cairo_line_to(k, at + w, line);
            }
        }
        cairo_stroke(k);
        if (y > 70)
            cairo_arc(k, 50, 84, 5, M_PI, 2 * M_PI), cairo_line_to(k, 55, 92), cairo_line_to(k, 45, 92), cairo_fill(k);
        cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    }
    cairo_rectangle(k, 24, 92, 52, 5), cairo_fill(k);
    cairo_move_to(k, 50, 0), cairo_line_to(k, 54, 10), cairo_line_to(k, 52, 17), cairo_line_to(k, 48, 17),
        cairo_line_to(k, 46, 10), cairo_fill(k);
}

/// The unicorn of the east: a dragon's head with antlers on the scaled body of a deer, in tongues of fire.
void kylin(cairo_t* k) {
    cairo_translate(k, 50, 50), cairo_scale(k, 0.90, 0.90), cairo_translate(k, -46, -50);
    for (const auto& [lean, length] : {std::pair{-96., 20.}, {-62., 27.}, {-32., 30.}, {-6., 22.}})
        feather(k, 17, 50, lean, length, 9, -5);  // the tail burns
    limb(k, {{30, 58, 13}, {38, 68, 9}, {31, 77, 5.5}, {35, 86, 5}, {35, 92, 5}, {39, 94, 6}});
    limb(k, {{66, 56, 11}, {76, 64, 8}, {72, 74, 5.5}, {69, 80, 5}, {72, 84, 6}});
    limb(k, {{18, 50, 8}, {28, 53, 20}, {42, 52, 18}, {56, 51, 21}, {66, 44, 19}, {72, 34, 13}, {74, 25, 11}});
    limb(k, {{25, 56, 15}, {21, 67, 11}, {13, 75, 6}, {16, 85, 5}, {15, 92, 5}, {20, 94, 6}});
    limb(k, {{62, 54, 13}, {67, 64, 9}, {78, 66, 6}, {88, 64, 5}, {91, 69, 5}, {94, 73, 6}});
    for (const auto& [x, y, lean, length] : {std::tuple{44., 44., -52., 20.},
                                             {52., 41., -48., 23.},
                                             {59., 35., -56., 25.},
                                             {64., 27., -68., 25.},
                                             {67., 20., -82., 22.}})
        feather(k, x, y, lean, length, 8.5, 4);
    limb(k, {{73, 14, 4.6}, {68, 9, 4}, {58, 8, 3.6}, {50, 2, 2}}, 1),
        limb(k, {{64, 8, 3.4}, {64, 4, 3}, {67, 0, 2}}, 0);
    const auto head = [&] {  // brow, long snout, open mouth, jaw
        cairo_move_to(k, 65, 22), cairo_curve_to(k, 66, 12, 76, 9, 81, 14), cairo_curve_to(k, 86, 19, 90, 19, 94, 15);
        cairo_curve_to(k, 100, 15, 102, 23, 98, 27), cairo_line_to(k, 94, 26), cairo_line_to(k, 92, 29),
            cairo_line_to(k, 89, 26);
        cairo_line_to(k, 80, 27), cairo_line_to(k, 88, 33), cairo_line_to(k, 95, 32),
            cairo_curve_to(k, 95, 38, 86, 40, 79, 36);
        cairo_curve_to(k, 72, 38, 65, 32, 65, 22), cairo_close_path(k);
    };
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.4), head(), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER), head(), cairo_fill(k);
    feather(k, 79, 37, 200, 13, 4.5), feather(k, 85, 38, 176, 11, 4);  // its beard
    hole(k, 78, 19, 2);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 1.3);
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 4 - row % 2; ++i)
            cairo_new_sub_path(k), cairo_arc(k, 35 + 7 * i + 3.5 * (row % 2), 46 + 4.6 * row, 3.4, 0.2, M_PI - 0.2);
    cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// The tortoise of the north from above, as old roof tiles show it, with the snake around it.
void tortoise(cairo_t* k) {
    for (const double s : {-1., 1.}) {
        const auto x = [s](double out) { return 50 + s * out; };
        limb(k, {{x(14), 40, 13}, {x(25), 31, 12}, {x(29), 23, 7}});
        limb(k, {{x(14), 72, 12}, {x(23), 80, 11}, {x(25), 87, 6}});
    }
    limb(k, {{50, 78, 7}, {50, 86, 4}, {47, 90, 1.5}});
    limb(k, {{50, 40, 12}, {50, 30, 12}, {51, 24, 13}, {53, 19, 8}});
    hole(k, 47.5, 25, 1.6), hole(k, 55, 25, 1.6);
    const auto shell = [&](double grow) { oval(k, 50, 57, 25 + grow, 27 + grow); };
    overlay(k, 2, shell);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 1.9);
    const auto corner = [](int i, double far) {
        return std::pair{50 + far * std::sin(i * M_PI / 3), 57 - 1.1 * far * std::cos(i * M_PI / 3)};
    };
    for (int i = 0; i <= 6; ++i) cairo_line_to(k, corner(i, 11.5).first, corner(i, 11.5).second);
    cairo_stroke(k);
    for (int i = 0; i < 6; ++i) {
        cairo_move_to(k, corner(i, 11.5).first, corner(i, 11.5).second);
        cairo_line_to(k, corner(i, 20).first, corner(i, 20).second), cairo_stroke(k);
    }
    cairo_save(k), cairo_translate(k, 50, 57), cairo_scale(k, 20.5, 22.5);
    cairo_arc(k, 0, 0, 1, 0, 2 * M_PI), cairo_restore(k), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    std::vector<Girth> coil;  // its tail crosses the neck, its head looks at the other one
    for (int i = 0; i <= 16; ++i) {
        const double t = i / 16., a = (-100 - 318 * t) * degree, far = 43 + 1.5 * std::sin(9 * a);
        coil.push_back({50 + far * std::cos(a), 53 + far * std::sin(a), 1.5 + 6 * std::min(1., 3 * t)});
    }
    coil.push_back({73, 17, 6.5});
    limb(k, coil, 1.8);
    cairo_move_to(k, 77, 14), cairo_curve_to(k, 74, 6, 65, 7, 59, 13), cairo_curve_to(k, 62, 20, 70, 22, 76, 19),
        cairo_fill(k);
    hole(k, 69, 12.5, 1.6);
}

void friends(cairo_t* k) {  // the largest in front, cut free from those behind
    const auto person = [&](double x, double y, double size) {
        const auto draw = [&](double grow) {
            disc(k, x, y, size * 0.30 + grow);
            cairo_arc(k, x, y + size * 0.98, size * 0.58 + grow, M_PI, 2 * M_PI), cairo_fill(k);
        };
        overlay(k, 4, draw);
    };
    person(24, 34, 42), person(76, 34, 42), person(50, 36, 56);
}

void talk(cairo_t* k) {
    const auto bubble = [&](double x, double y, double rx, double ry, double tail, double grow) {
        oval(k, x, y, rx + grow, ry + grow);
        if (grow == 0)
            cairo_move_to(k, x + tail * rx * 0.25, y + ry * 0.7), cairo_line_to(k, x + tail * rx * 0.85, y + ry * 1.35),
                cairo_line_to(k, x + tail * rx * 0.8, y + ry * 0.4), cairo_fill(k);
    };
    const auto eyes = [&](double x, double y, double gap, double r) {
        cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
        for (const double side : {-1., 0., 1.}) disc(k, x + side * gap, y, r);
        cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    };
    bubble(39, 38, 35, 29, -1, 0), eyes(39, 38, 14, 4);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), bubble(68, 66, 28, 23, 1, 4);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER), bubble(68, 66, 28, 23, 1, 0), eyes(68, 66, 11, 3.2);
}

void zither(cairo_t* k) {  // seven strings over a long board
    cairo_translate(k, 50, 50), cairo_rotate(k, -38 * degree), cairo_translate(k, -50, -50);
    cairo_move_to(k, 0, 38), cairo_curve_to(k, 20, 33, 30, 40, 40, 37), cairo_curve_to(k, 55, 33, 80, 32, 96, 35),
        cairo_curve_to(k, 103, 42, 103, 58, 96, 65);
    cairo_curve_to(k, 80, 68, 55, 67, 40, 63), cairo_curve_to(k, 30, 60, 20, 67, 0, 62), cairo_close_path(k),
        cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_set_line_width(k, 1.5);
    for (int i = 0; i < 5; ++i) cairo_move_to(k, 6, 43.5 + 3.3 * i), cairo_line_to(k, 86, 40 + 5 * i);
    cairo_stroke(k);
    cairo_set_line_width(k, 3), cairo_move_to(k, 87, 37), cairo_line_to(k, 87, 63), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

void penguin(cairo_t* k) {
    for (const double side : {-1., 1.}) {
        feather(k, 50 + side * 20, 46, side * 148, 38, 14);
        oval(k, 50 + side * 15, 93, 14, 5.5);
    }
    oval(k, 50, 62, 29, 31), oval(k, 50, 30, 23, 26);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    oval(k, 42, 24, 5, 7.5), oval(k, 58, 24, 5, 7.5), oval(k, 50, 38, 13, 3.6), oval(k, 50, 70, 19, 19);
    cairo_set_line_width(k, 2.4), cairo_move_to(k, 26, 50), cairo_curve_to(k, 40, 58, 60, 58, 74, 50), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    oval(k, 43, 25.5, 2, 3), oval(k, 57, 25.5, 2, 3);
}

void lantern(cairo_t* k) {
    oval(k, 50, 42, 37, 29);
    cairo_rectangle(k, 34, 7, 32, 8), cairo_rectangle(k, 34, 69, 32, 8), cairo_rectangle(k, 48, 0, 4, 8),
        cairo_rectangle(k, 48, 76, 4, 8), cairo_fill(k);
    for (const double lean : {-10., 10., 0.}) feather(k, 50, 82, 180 + lean, 19, 5);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_set_line_width(k, 2.2);
    for (const double wide : {12., 26.})
        for (const double side : {-1., 1.})
            cairo_move_to(k, 50 + side * wide * 0.5, 14),
                cairo_curve_to(k, 50 + side * wide * 1.15, 30, 50 + side * wide * 1.15, 54, 50 + side * wide * 0.5, 70);
    cairo_stroke(k);
    cairo_rectangle(k, 30, 15.5, 40, 2), cairo_rectangle(k, 30, 66.5, 40, 2), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

void firework(cairo_t* k) {
    for (int ring = 0; ring < 2; ++ring)
        for (int i = 0; i < 12; ++i) {
            const double a = 30 * i + 15 * ring, far = ring ? 41 : 28, n = a * degree;
            if (ring) disc(k, 50 + far * std::sin(n), 46 - far * std::cos(n), 3.8);
            else feather(k, 50 + 9 * std::sin(n), 46 - 9 * std::cos(n), a, i % 2 ? 24 : 34, 6.5);
        }
    disc(k, 50, 46, 6);
    curl(k, {{50, 82}, {54, 88}, {46, 94}, {50, 100}}, 3.4);
}

void question(cairo_t* k) {  // written with a broad brush: who is it?
    limb(
        k,
        {{24, 34, 7}, {27, 20, 13}, {42, 10, 17}, {62, 12, 20}, {72, 28, 21}, {62, 44, 17}, {52, 55, 13}, {49, 70, 6}});
    cairo_save(k), cairo_translate(k, 48, 89), cairo_rotate(k, -20 * degree), cairo_scale(k, 9.5, 8);
    cairo_new_path(k), cairo_arc(k, 0, 0, 1, 0, 2 * M_PI), cairo_restore(k), cairo_fill(k);
}

/// Red crackers by pairs on a string, and the burst that runs up it.
void firecrackers(cairo_t* k) {
    cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
    curl(k, {{50, 26}, {51, 14}, {40, 6}, {28, 9}}, 4.5);
    for (int row = 2; row >= 0; --row)
        for (const double side : {-1., 1.}) {
            cairo_save(k);
            cairo_translate(k, 50, 15 + 19 * row), cairo_rotate(k, -side * 52 * degree);
            cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
            cairo_rectangle(k, -9.5, 3, 19, 36), cairo_fill(k);
            cairo_set_operator(k, CAIRO_OPERATOR_OVER);
            cairo_rectangle(k, -7.5, 5, 15, 5), cairo_rectangle(k, -7.5, 12, 15, 17),
                cairo_rectangle(k, -7.5, 31, 15, 5);
            cairo_fill(k);
            cairo_restore(k);
        }
    for (int i = 0; i < 10; ++i) {
        const double n = 36 * i * degree;
        feather(k, 50 + 6 * std::sin(n), 82 - 6 * std::cos(n), 36 * i, i % 2 ? 9 : 15, 6);
    }
}

void spiral(cairo_t* k) {  // a sea of stars that turns
    for (const double turn : {0., M_PI}) {
        for (int edge = 0; edge < 2; ++edge)
            for (int i = 0; i <= 40; ++i) {
                const double t = (edge ? 40 - i : i) / 40.0, a = turn + 4.2 * t,
                             far = 7 + 40 * t + (edge ? 0 : 15 * std::sin(M_PI * std::min(1., t * 1.08)));
                cairo_line_to(k, 50 + far * std::cos(a), 50 + 0.82 * far * std::sin(a));
            }
        cairo_close_path(k), cairo_fill(k);
    }
    disc(k, 50, 50, 11);
    for (const auto& [x, y, r] : {std::tuple{16., 18., 4.}, {86., 80., 4.}, {80., 12., 3.}, {20., 88., 3.}})
        disc(k, x, y, r);
}

void spear(cairo_t* k) {
    cairo_translate(k, 50, 50), cairo_rotate(k, 45 * degree), cairo_translate(k, -50, -50);
    cairo_rectangle(k, 47.4, 14, 5.2, 102), cairo_fill(k);
    for (const double lean : {-24., 24., -9., 9.}) feather(k, 50 + lean * 0.1, 20, 180 - lean, 22, 6);  // the tassel
    cairo_move_to(k, 50, -24), cairo_curve_to(k, 60, -4, 62, 4, 54, 14), cairo_line_to(k, 58, 20),
        cairo_line_to(k, 42, 20), cairo_line_to(k, 46, 14);
    cairo_curve_to(k, 38, 4, 40, -4, 50, -24), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_set_line_width(k, 1.4), cairo_move_to(k, 50, -14), cairo_line_to(k, 50, 11), cairo_stroke(k);
    cairo_rectangle(k, 40, 20.5, 20, 1.6), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A lance whose shaft divides into two blades that wind around each other.
void bident(cairo_t* k) {
    cairo_translate(k, 50, 50), cairo_rotate(k, 45 * degree), cairo_translate(k, -50, -50);
    for (const double side : {-1., 1.})
        limb(k, {{50 + side * 2, 62, 5},
                 {50 - side * 7, 46, 7},
                 {50 + side * 3, 30, 7},
                 {50 + side * 14, 12, 10},
                 {50 + side * 11, -6, 7},
                 {50 + side * 5, -24, 0.6}});
    cairo_rectangle(k, 46.6, 62, 6.8, 54), cairo_fill(k);
    for (const double y : {62., 70.}) cairo_rectangle(k, 42, y, 16, 5), cairo_fill(k);
}

/// From above, with its body between the wings.
void butterfly(cairo_t* k) {
    mirrored(k, 50, [&] {
        cairo_move_to(k, 5, 48), cairo_curve_to(k, 8, 26, 26, 8, 46, 12);
        cairo_curve_to(k, 50, 30, 42, 50, 24, 54), cairo_curve_to(k, 14, 55, 8, 53, 5, 51), cairo_fill(k);
        cairo_move_to(k, 5, 55), cairo_curve_to(k, 14, 59, 24, 59, 34, 60);
        cairo_curve_to(k, 40, 72, 36, 84, 28, 92), cairo_curve_to(k, 24, 82, 10, 76, 5, 59), cairo_fill(k);
        hole(k, 32, 26, 6), hole(k, 21, 40, 3.6), hole(k, 25, 69, 4.6);
        limb(k, {{1, 26, 2.4}, {7, 14, 2.4}, {17, 6, 3}, {19, 5, 5}}, 1);
    });
    limb(k, {{50, 25, 6}, {50, 32, 8}, {50, 40, 9}, {50, 48, 6}, {50, 62, 7}, {50, 80, 2}});
}

/// A knot of one cord with its tassels.
void knot(cairo_t* k) {
    curl(k, {{50, 14}, {44, 8}, {44, 0}, {50, 0}, {56, 0}, {56, 8}, {50, 14}}, 4);
    cairo_save(k), cairo_translate(k, 50, 40), cairo_rotate(k, M_PI / 4);
    cairo_set_line_width(k, 5.5);
    for (int i = -1; i <= 1; ++i)
        cairo_move_to(k, -20, 10. * i), cairo_line_to(k, 20, 10. * i), cairo_move_to(k, 10. * i, -20),
            cairo_line_to(k, 10. * i, 20);
    cairo_stroke(k);
    for (int side = 0; side < 4; ++side, cairo_rotate(k, M_PI / 2))
        for (const double y : {-5., 5.})
            cairo_new_sub_path(k), cairo_arc(k, 20, y, 5, -M_PI / 2, M_PI / 2), cairo_stroke(k);
    cairo_restore(k);
    for (const double side : {-1., 1.}) {
        curl(k, {{50 + side * 3, 68}, {50 + side * 4, 72}, {50 + side * 9, 72}, {50 + side * 9, 77}}, 3.4);
        for (const double lean : {-9., 9., 0.}) feather(k, 50 + side * 9, 76, 180 + lean, 24, 6);
    }
}

/// One of the eight signs of three lines, unbroken ones as bits from below.
template <int lines>
void trigram(cairo_t* k) {
    for (int i = 0; i < 3; ++i) {
        const double y = 70 - 29 * i;
        if (lines >> i & 1) cairo_rectangle(k, 8, y, 84, 17);
        else cairo_rectangle(k, 8, y, 36, 17), cairo_rectangle(k, 56, y, 36, 17);
    }
    cairo_fill(k);
}

void redPacket(cairo_t* k) {  // money for the new year, a coin on its flap
    cairo_rectangle(k, 18, 4, 64, 92), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_set_line_width(k, 2.6), cairo_move_to(k, 18, 28), cairo_curve_to(k, 34, 44, 66, 44, 82, 28), cairo_stroke(k);
    boss(k, 50, 42, 14.5, 17.5);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_rectangle(k, 45, 37, 10, 10), cairo_rectangle(k, 28, 80, 44, 2.6), cairo_rectangle(k, 28, 86, 44, 2.6),
        cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

void potion(cairo_t* k) {  // a gourd with its cord
    disc(k, 50, 66, 31);
    disc(k, 50, 29, 18);
    cairo_rectangle(k, 44, 3, 12, 12), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_rectangle(k, 30, 40, 40, 3), cairo_rectangle(k, 40, 13, 20, 2.4), cairo_fill(k);
    for (const double side : {-1., 1.}) {  // two leaves of a herb
        cairo_move_to(k, 50 + side, 84), cairo_curve_to(k, 50 + side * 2, 70, 50 + side * 8, 56, 50 + side * 22, 55);
        cairo_curve_to(k, 50 + side * 23, 70, 50 + side * 15, 80, 50 + side, 84), cairo_fill(k);
    }
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    curl(k, {{66, 42}, {76, 42}, {80, 34}, {88, 38}}, 3.6);
}

void soul(cairo_t* k) {  // a wisp with a smaller one in its heart
    cairo_move_to(k, 52, 2);
    cairo_curve_to(k, 60, 20, 88, 28, 86, 54), cairo_curve_to(k, 84, 74, 64, 78, 56, 82),
        cairo_curve_to(k, 48, 87, 50, 94, 62, 98);
    cairo_curve_to(k, 40, 100, 32, 90, 32, 80), cairo_curve_to(k, 14, 72, 8, 52, 20, 36),
        cairo_curve_to(k, 22, 44, 28, 46, 32, 44);
    cairo_curve_to(k, 28, 24, 46, 20, 52, 2), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 4.5),
        cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
    cairo_move_to(k, 58, 30), cairo_curve_to(k, 60, 44, 76, 46, 72, 60), cairo_curve_to(k, 68, 72, 48, 72, 43, 62),
        cairo_curve_to(k, 39, 52, 50, 48, 52, 40), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A chain that hangs between two rings, with a padlock at its lowest point.
void hungLock(cairo_t* k) {
    const auto sag = [](double x) { return 20 + 26 * (1 - std::pow((x - 50) / 47, 2)); };
    constexpr int links = 15;
    for (int flat = 1; flat >= 0; --flat)  // every other link is seen from its edge and lies behind
        for (int i = 1 - flat; i < links; i += 2) {
            const double x = 3 + 94. * i / (links - 1), turn = std::atan2(sag(x + 1) - sag(x - 1), 2);
            const auto ring = [&](double rx, double ry) {
                cairo_save(k), cairo_translate(k, x, sag(x)), cairo_rotate(k, turn), cairo_scale(k, rx, ry);
                cairo_arc(k, 0, 0, 1, 0, 2 * M_PI), cairo_restore(k), cairo_fill(k);
            };
            cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), ring(flat ? 6.6 : 7.4, flat ? 3 : 5.6);
            cairo_set_operator(k, CAIRO_OPERATOR_OVER), ring(flat ? 6 : 6.6, flat ? 2.2 : 4.8);
            if (!flat)
                cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), ring(3.4, 1.9), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
        }
    const auto body = [&](double grow) {
        cairo_rectangle(k, 33 - grow, 58 - grow, 34 + 2 * grow, 29 + 2 * grow), cairo_fill(k);
        cairo_set_line_width(k, 5.5 + 2 * grow), cairo_arc(k, 50, 55, 11, M_PI, 2 * M_PI), cairo_line_to(k, 61, 60),
            cairo_move_to(k, 39, 55), cairo_line_to(k, 39, 60), cairo_stroke(k);
    };
    overlay(k, 1.4, body);
    hole(k, 50, 69, 3.6);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_rectangle(k, 48.4, 69, 3.2, 10), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A market stall with a striped awning; nothing lies on its counter.
void stall(cairo_t* k) {
    cairo_rectangle(k, 13, 36, 5, 58), cairo_rectangle(k, 82, 36, 5, 58), cairo_fill(k);
    cairo_rectangle(k, 7, 62, 86, 7), cairo_fill(k);
    for (int i = 0; i < 4; ++i) cairo_rectangle(k, 20.5 + 15 * i, 71, 13.5, 21);
    cairo_fill(k);
    for (int i = 0; i < 6; ++i) {  // its strips widen downwards and end in scallops
        const double top = 18 + 64. * i / 6, next = 18 + 64. * (i + 1) / 6, low = 4 + 92. * i / 6,
                     far = 4 + 92. * (i + 1) / 6;
        cairo_move_to(k, top + 0.8, 8), cairo_line_to(k, next - 0.8, 8), cairo_line_to(k, far - 0.8, 34);
        cairo_arc(k, (low + far) / 2, 34, (far - low) / 2 - 0.8, 0, M_PI), cairo_close_path(k), cairo_fill(k);
    }
}

/// A bangle, set with three stones.
void bangle(cairo_t* k) {
    oval(k, 50, 52, 44, 37);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), oval(k, 50, 45, 33, 23), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    for (const auto& [x, y, r] : {std::tuple{22., 72., 8.}, {78., 72., 8.}, {50., 80., 11.}}) boss(k, x, y, r, r + 1.8);
}

/// The beast that looks out of old bronze: horns that curl, round eyes below heavy brows, fangs, no jaw.
void taotie(cairo_t* k) {
    for (const double side : {-1., 1.}) {
        const auto at = [&](double x, double y, double width) { return Girth{50 + side * x, y, width}; };
        limb(k, {at(10, 28, 8), at(14, 13, 12), at(29, 7, 13), at(43, 14, 12), at(42, 27, 9), at(32, 26, 7),
                 at(30, 20, 4)});
        for (const auto& [x, low, wide] : {std::tuple{9., 92., 4.5}, {21., 97., 6.5}}) {  // fangs hook inwards
            cairo_move_to(k, 50 + side * (x - wide), 78), cairo_line_to(k, 50 + side * (x + wide), 78);
            cairo_curve_to(k, 50 + side * (x + wide), 88, 50 + side * x, low, 50 + side * (x - wide), low);
            cairo_curve_to(k, 50 + side * (x - 1), 90, 50 + side * (x - wide), 86, 50 + side * (x - wide), 78);
            cairo_fill(k);
        }
        limb(k, {at(8, 74, 14), at(22, 75, 15), at(36, 74, 14), at(45, 64, 10), at(42, 54, 6), at(36, 58, 4)});
        boss(k, 50 + side * 23, 51, 12.5, 14.5);
        boss(k, 50 + side * 22, 53, 4, 6.6);
        limb(k, {at(5, 47, 10), at(17, 40, 12), at(33, 34, 11), at(47, 37, 4)});
    }
    limb(k, {{50, 8, 3}, {50, 20, 13}, {50, 34, 10}, {50, 54, 13}, {50, 66, 22}, {50, 71, 24}});
    for (const double side : {-1., 1.}) hole(k, 50 + side * 5.6, 72, 2.8);
}

/// The southern Dipper, one of the 28 mansions of the moon: what heaven grants.
void mansion(cairo_t* k) {
    static constexpr std::tuple<double, double, double> stars[] = {{12, 22, 10}, {34, 34, 8},  {52, 48, 9},
                                                                   {50, 76, 8},  {80, 82, 10}, {86, 52, 8}};
    cairo_set_line_width(k, 3.4), cairo_set_line_join(k, CAIRO_LINE_JOIN_ROUND);
    for (const auto& [x, y, r] : stars) cairo_line_to(k, x, y);
    cairo_line_to(k, 52, 48), cairo_stroke(k);
    for (const auto& [x, y, r] : stars) boss(k, x, y, r, r + 2.4);
}

void mountain(cairo_t* k) {  // it does not move
    for (const auto& [x, top, foot] : {std::tuple{24., 40., 26.}, {78., 34., 24.}, {50., 8., 36.}}) {
        const auto slope = [&, x = x, top = top, foot = foot](double grow) {
            cairo_move_to(k, x - foot - grow, 84), cairo_line_to(k, x - foot * 0.45 - grow, top + (84 - top) * 0.48);
            cairo_line_to(k, x - 3, top - 1.4 * grow), cairo_line_to(k, x + 4, top - 1.4 * grow);
            cairo_line_to(k, x + foot * 0.38 + grow, top + (84 - top) * 0.40), cairo_line_to(k, x + foot + grow, 84);
            cairo_close_path(k), cairo_fill(k);
        };
        overlay(k, 3, slope);
    }
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    for (const auto& [x, y, l] : {std::tuple{52., 24., 34.}, {57., 46., 26.}, {41., 50., 20.}})  // folds of rock
        cairo_move_to(k, x, y), cairo_line_to(k, x - 4, y + l * 0.5), cairo_line_to(k, x + 1, y + l),
            cairo_set_line_width(k, 2.6), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    limb(k, {{4, 88, 4}, {26, 84, 9}, {50, 90, 9}, {74, 84, 9}, {96, 88, 4}}, 2.4);
}

/// The moon's sickle over waves.
void crescent(cairo_t* k) {
    disc(k, 48, 40, 38);
    hole(k, 63, 30, 31);
    limb(k, {{4, 78, 3}, {26, 71, 9}, {50, 79, 9}, {74, 71, 9}, {96, 78, 3}}, 3);
    limb(k, {{18, 94, 3}, {34, 89, 7}, {50, 95, 7}, {66, 89, 7}, {82, 94, 3}}, 2);
}

/// The eight signs, whole and broken, around the two that turn into each other.
void bagua(cairo_t* k) {
    for (int i = 0; i < 8; ++i) {
        cairo_save(k), cairo_translate(k, 50, 50), cairo_rotate(k, i * M_PI / 4);
        cairo_rectangle(k, -16, -49, 32, 8), cairo_fill(k);
        if (i % 2) {
            cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_rectangle(k, -3.5, -50, 7, 10), cairo_fill(k);
            cairo_set_operator(k, CAIRO_OPERATOR_OVER);
        }
        cairo_restore(k);
    }
    symbol(k, "yin-yang", 17, 17, 66);
}

/// A lord's: three tall leaves on a band with stones in it, the outer ones curl away; a pin holds it in his hair.
void guan(cairo_t* k) {
    limb(k, {{0, 86, 3}, {50, 86, 6}, {92, 86, 6}, {99, 80, 9}});
    for (const double side : {-1., 1.}) {
        const auto at = [&](double x, double y, double width) { return Girth{50 + side * x, y, width}; };
        limb(k, {at(22, 72, 20), at(27, 52, 17), at(35, 36, 13), at(45, 25, 9), at(44, 14, 7), at(37, 15, 4)});
    }
    feather(k, 50, 80, 0, 80, 32);
    boss(k, 50, 44, 4.5, 7);
    const auto band = [&](double grow) {
        cairo_rectangle(k, 19 - grow, 67 - grow, 62 + 2 * grow, 28 + grow), cairo_fill(k);
    };
    overlay(k, 3, band);
    for (const double x : {31., 50., 69.}) hole(k, x, 81, 5.5);
}

/// A hall on its terrace, the eaves swept up at both ends.
void palace(cairo_t* k) {
    cairo_move_to(k, 28, 14), cairo_line_to(k, 72, 14), cairo_curve_to(k, 76, 28, 86, 34, 100, 36);
    cairo_curve_to(k, 94, 44, 86, 43, 80, 42), cairo_line_to(k, 20, 42), cairo_curve_to(k, 14, 43, 6, 44, 0, 36);
    cairo_curve_to(k, 14, 34, 24, 28, 28, 14), cairo_fill(k);
    for (const double side : {-1., 1.})  // what guards the ends of the ridge
        limb(k, {{50 + side * 18, 12, 5}, {50 + side * 25, 9, 6}, {50 + side * 24, 2, 2}}, 0);
    for (const double x : {14., 30., 45., 63., 78.}) cairo_rectangle(k, x, 46, 7, 30);
    cairo_rectangle(k, 14, 46, 71, 5), cairo_rectangle(k, 8, 78, 84, 7), cairo_rectangle(k, 1, 87, 98, 9),
        cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 1.6);
    for (const double x : {-16., -8., 0., 8., 16.})
        cairo_move_to(k, 50 + x, 17), cairo_line_to(k, 50 + x * 1.7, 39), cairo_stroke(k);
    cairo_rectangle(k, 36, 87, 2, 9), cairo_rectangle(k, 62, 87, 2, 9), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A general's, with a phoenix' wings beside a tassel.
void helmet(cairo_t* k) {
    for (const double side : {-1., 1.}) wing(k, 50 + side * 22, 54, 40, side, 30);
    for (const double side : {-1., 1.}) {  // what covers neck and ears
        cairo_move_to(k, 50 + side * 15, 62), cairo_line_to(k, 50 + side * 31, 60),
            cairo_line_to(k, 50 + side * 38, 96),
            cairo_curve_to(k, 50 + side * 28, 98, 50 + side * 22, 92, 50 + side * 18, 84), cairo_fill(k);
    }
    const auto bowl = [&](double grow) {
        cairo_move_to(k, 19 - grow, 60 + grow), cairo_curve_to(k, 18 - grow, 34, 36, 28 - grow, 46, 18),
            cairo_line_to(k, 54, 18), cairo_curve_to(k, 64, 28 - grow, 82 + grow, 34, 81 + grow, 60 + grow),
            cairo_fill(k);
    };
    overlay(k, 1.6, bowl);
    feather(k, 50, 20, 0, 20, 8), feather(k, 50, 17, 38, 18, 6), feather(k, 50, 17, -38, 18, 6);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_rectangle(k, 18, 50, 64, 2.4), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER), boss(k, 50, 43, 4.2, 6.5);
}

/// One of a chime, its mouth cut in a curve, with rows of studs.
void bell(cairo_t* k) {
    cairo_set_line_width(k, 6), cairo_arc(k, 50, 14, 9, M_PI, 2 * M_PI), cairo_line_to(k, 59, 24),
        cairo_move_to(k, 41, 14), cairo_line_to(k, 41, 24), cairo_stroke(k);
    cairo_move_to(k, 27, 23), cairo_line_to(k, 73, 23), cairo_line_to(k, 86, 97),
        cairo_curve_to(k, 66, 84, 34, 84, 14, 97), cairo_close_path(k), cairo_fill(k);
    for (int row = 0; row < 3; ++row)
        for (const double x : {-19., -11., 11., 19.}) hole(k, 50 + x * (1 + 0.13 * row), 33 + 10 * row, 2.6);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_rectangle(k, 48.8, 27, 2.4, 32), cairo_rectangle(k, 20, 63, 60, 2.4), cairo_fill(k);
    disc(k, 50, 76, 5.5);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A bronze mirror's back: a knob in a square, beads and a band around it.
void bronzeMirror(cairo_t* k) {
    disc(k, 50, 50, 47);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.6);
    cairo_arc(k, 50, 50, 38, 0, 2 * M_PI), cairo_stroke(k);
    cairo_rectangle(k, 33, 33, 34, 34), cairo_stroke(k);
    for (int i = 0; i < 4; ++i) {
        cairo_save(k), cairo_translate(k, 50, 50), cairo_rotate(k, i * M_PI / 2);
        cairo_move_to(k, 0, -17), cairo_line_to(k, 0, -26), cairo_move_to(k, -7, -26), cairo_line_to(k, 7, -26);
        cairo_stroke(k), cairo_restore(k);
    }
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    for (int i = 0; i < 8; ++i)
        hole(k, 50 + 31 * std::sin((i + 0.5) * M_PI / 4), 50 - 31 * std::cos((i + 0.5) * M_PI / 4), 3);
    boss(k, 50, 50, 7.5, 10);
}

/// The thunder god's: a head ribbed like a melon, a tassel at its end.
void melonHammer(cairo_t* k) {
    cairo_translate(k, 50, 50), cairo_rotate(k, 45 * degree), cairo_translate(k, -50, -50);
    cairo_rectangle(k, 46, 30, 8, 78), cairo_fill(k);
    for (const double lean : {-16., 16., 0.}) feather(k, 50, 104, 180 + lean, 18, 6);
    const auto head = [&](double grow) { oval(k, 50, 12, 30 + grow, 27 + grow); };
    overlay(k, 1.6, head);
    cairo_rectangle(k, 38, 42, 24, 6), cairo_rectangle(k, 44, -22, 12, 9), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.2);
    for (const double x : {-17., -6., 6., 17.})
        cairo_move_to(k, 50 + x * 0.3, -14), cairo_curve_to(k, 50 + x * 1.5, 0, 50 + x * 1.5, 24, 50 + x * 0.3, 38),
            cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// Something straight laid over another: it cuts itself free first.
void across(cairo_t* k, double degrees, double mirrored, const std::function<void(cairo_t*)>& outline,
            const std::function<void(cairo_t*)>& lines) {
    cairo_save(k);
    cairo_translate(k, 50, 52), cairo_rotate(k, degrees * degree), cairo_scale(k, mirrored, 1),
        cairo_translate(k, -50, -50);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 3.2), outline(k), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER), outline(k), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 1.9), lines(k), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    cairo_restore(k);
}
void polygon(cairo_t* k, const std::vector<std::pair<double, double>>& corners) {
    cairo_new_sub_path(k);
    for (const auto& [x, y] : corners) cairo_line_to(k, x, y);
    cairo_close_path(k);
}

/// A straight sword with two edges, a narrow guard and a round pommel.
void jian(cairo_t* k, double degrees) {
    across(
        k, degrees, 1,
        [](cairo_t* k) {
            polygon(k, {{50, -8}, {57, 3}, {56.5, 66}, {43.5, 66}, {43, 3}});
            polygon(k, {{36, 63}, {43, 67}, {57, 67}, {64, 63}, {62, 73}, {55, 77}, {45, 77}, {38, 73}});
            polygon(k, {{45.5, 76}, {54.5, 76}, {54.5, 96}, {45.5, 96}});
            cairo_new_sub_path(k), cairo_arc(k, 50, 99, 7.5, 0, 2 * M_PI);
        },
        [](cairo_t* k) {
            cairo_move_to(k, 50, 3), cairo_line_to(k, 50, 63);
            for (const double y : {66.5, 81., 86., 91.}) cairo_move_to(k, 44, y), cairo_line_to(k, 56, y);
        });
}
void sword(cairo_t* k) { jian(k, 45); }
void crossedSwords(cairo_t* k) { jian(k, -40), jian(k, 40); }

/// A spearhead and a dagger across the shaft below it, as all soldiers carried them.
void crossedHalberds(cairo_t* k) {
    cairo_translate(k, 50, 50), cairo_scale(k, 0.90, 0.90), cairo_translate(k, -50, -48);
    for (const double side : {-1., 1.})
        across(
            k, 34 * side, side,
            [](cairo_t* k) {
                polygon(k, {{46, 4}, {54, 4}, {54, 108}, {46, 108}});
                polygon(k, {{50, -22}, {57, -6}, {54, 8}, {46, 8}, {43, -6}});
                polygon(k, {{54, 14}, {72, 13}, {92, 22}, {76, 26}, {62, 29}, {59, 52}, {54, 52}});
                polygon(k, {{46, 15}, {28, 13}, {32, 28}, {46, 27}});
            },
            [](cairo_t* k) {
                cairo_move_to(k, 60, 20), cairo_line_to(k, 82, 21), cairo_move_to(k, 54, 8), cairo_line_to(k, 54, 52);
                cairo_move_to(k, 50, -14), cairo_line_to(k, 50, 6);
            });
}

/// With shoulders and a waist, a boss in its middle.
void shieldEdge(cairo_t* k) {
    mirrored(k, 50, [&] {
        cairo_move_to(k, 0, 1);
        cairo_curve_to(k, 10, 1, 17, 5, 18, 15);
        cairo_curve_to(k, 24, 18, 38, 20, 40, 29);
        cairo_curve_to(k, 40, 38, 30, 44, 30, 54);
        cairo_curve_to(k, 30, 66, 40, 78, 41, 97);
        cairo_line_to(k, 0, 97);
        cairo_close_path(k);
    });
}
void rimmedShield(cairo_t* k) {
    shieldEdge(k), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 3);
    cairo_save(k), cairo_translate(k, 50, 52), cairo_scale(k, 0.80, 0.84), cairo_translate(k, -50, -50), shieldEdge(k);
    cairo_restore(k), cairo_stroke(k), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}
void tallShield(cairo_t* k) {
    rimmedShield(k);
    boss(k, 50, 54, 10.5, 14);
}

void plainShield(cairo_t* k) {  // without the ridge
    rimmedShield(k);
    cairo_rectangle(k, 47, 13, 6, 77), cairo_fill(k);
}

/// Another sign, cut out of what is there.
void cutOut(cairo_t* k, const char* what, float x, float y, float size) {
    cairo_push_group(k), symbol(k, what, x, y, size);
    cairo_pattern_t* sign = cairo_pop_group(k);
    cairo_set_source(k, sign), cairo_set_operator(k, CAIRO_OPERATOR_DEST_OUT), cairo_paint(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER), cairo_set_source_rgb(k, 1, 1, 1), cairo_pattern_destroy(sign);
}

/// With what such a shield protects from in its middle.
template <const char* const& what>
void shieldAgainst(cairo_t* k) {
    plainShield(k), cutOut(k, what, 27, 34, 46);
}
constexpr const char *kFlame = "flame", *kSnow = "snowflake-1", *kBolt = "power-lightning", *kEye = "beast-eye",
                     *kCloud = "spiral";

/// A bolt has split it from its upper edge; `apart` is how far.
template <int apart>
void splitShield(cairo_t* k) {
    plainShield(k);
    const std::vector<std::pair<double, double>> crack = {{54, -2}, {46, 24}, {57, 38}, {42, 62}, {53, 74}, {47, 102}};
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    for (const auto& [x, y] : crack) cairo_line_to(k, x - apart, y);
    for (auto it = crack.rbegin(); it != crack.rend(); ++it) cairo_line_to(k, it->first + apart, it->second);
    cairo_close_path(k), cairo_fill(k), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// Full, with the hare that lives in it; a cloud passes before its foot.
void moon(cairo_t* k) {
    disc(k, 50, 49, 46);
    cutOut(k, "rabbit", 27, 17, 50);
    limb(k, {{8, 78, 2}, {26, 72, 9}, {50, 79, 9}, {74, 73, 8}, {97, 78, 2}}, 2.4);
}

void shieldOnWings(cairo_t* k) {
    for (const double side : {-1., 1.}) wing(k, 50 + side * 7, 72, 72, side, 2);
    cairo_push_group(k), cairo_translate(k, 50, 60), cairo_scale(k, 0.6, 0.6), cairo_translate(k, -50, -50);
    tallShield(k);
    cairo_pattern_t* shield = cairo_pop_group(k);
    const auto lay = [&](double dx, double dy) {
        cairo_save(k), cairo_translate(k, dx, dy), cairo_set_source(k, shield), cairo_paint(k), cairo_restore(k);
    };
    cairo_set_operator(k, CAIRO_OPERATOR_DEST_OUT);  // a gap around it
    for (int i = 0; i < 12; ++i) lay(2.6 * std::cos(i * M_PI / 6), 2.6 * std::sin(i * M_PI / 6));
    cairo_set_operator(k, CAIRO_OPERATOR_OVER), lay(0, 0), cairo_pattern_destroy(shield);
}

/// The pennants of two armies.
void crossedPennants(cairo_t* k) {
    cairo_translate(k, 50, 50), cairo_scale(k, 0.77, 0.77), cairo_translate(k, -50, -44);
    for (const double side : {-1., 1.})
        across(
            k, 28 * side, side,
            [](cairo_t* k) {
                polygon(k, {{46.5, -4}, {53.5, -4}, {53.5, 110}, {46.5, 110}});
                polygon(k, {{50, -22}, {56, -10}, {53, -2}, {47, -2}, {44, -10}});
                cairo_new_sub_path(k);
                cairo_move_to(k, 53, 0), cairo_curve_to(k, 70, -4, 84, 10, 108, 22);
                cairo_curve_to(k, 88, 26, 76, 50, 53, 52), cairo_close_path(k);
            },
            [](cairo_t* k) {
                cairo_move_to(k, 54, 0), cairo_line_to(k, 54, 52);
                cairo_move_to(k, 61, 8), cairo_line_to(k, 86, 21), cairo_line_to(k, 61, 41), cairo_close_path(k);
            });
}

/// Who bears it commands: clouds roll up at its head, a cord goes through them.
void tablet(cairo_t* k) {
    mirrored(k, 50, [&] {
        cairo_move_to(k, 0, 6);
        cairo_curve_to(k, 7, 6, 12, 10, 14, 15);
        cairo_curve_to(k, 24, 10, 33, 16, 32, 26);
        cairo_curve_to(k, 31, 33, 27, 35, 24, 36);
        cairo_line_to(k, 27, 84);
        cairo_curve_to(k, 18, 84, 8, 86, 0, 94);
        cairo_close_path(k);
    });
    cairo_fill(k);
    hole(k, 50, 19, 4);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_rectangle(k, 34, 38, 32, 40), cairo_set_line_width(k, 3);
    cairo_stroke(k), cairo_move_to(k, 42, 50), cairo_line_to(k, 58, 50), cairo_move_to(k, 50, 44),
        cairo_line_to(k, 50, 72);
    cairo_move_to(k, 41, 61), cairo_line_to(k, 59, 61), cairo_move_to(k, 39, 71), cairo_line_to(k, 61, 71),
        cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A pearl on its band, held by clouds.
void pearlRing(cairo_t* k) {
    cairo_set_line_width(k, 9), cairo_arc(k, 50, 62, 31, 0, 2 * M_PI), cairo_stroke(k);
    for (const double side : {-1., 1.})
        limb(k, {{50 + side * 10, 36, 9}, {50 + side * 24, 34, 10}, {50 + side * 30, 24, 7}, {50 + side * 22, 18, 3}});
    boss(k, 50, 21, 15.5, 18);
}

/// A cauldron on three legs: who wins a land wins it.
void ding(cairo_t* k) {
    cairo_set_line_width(k, 7.5);
    for (const double x : {25., 75.})
        cairo_move_to(k, x - 10, 30), cairo_line_to(k, x - 10, 16), cairo_arc(k, x, 14, 10, M_PI, 2 * M_PI),
            cairo_line_to(k, x + 10, 30), cairo_stroke(k);
    polygon(k, {{7, 27}, {93, 27}, {93, 37}, {7, 37}}), cairo_fill(k);
    for (const double side : {-1., 1.})
        limb(k,
             {{50 + side * 28, 62, 18}, {50 + side * 31, 76, 13}, {50 + side * 28, 88, 9}, {50 + side * 32, 97, 13}});
    limb(k, {{50, 68, 13}, {50, 80, 9}, {50, 90, 11}});
    const auto belly = [&](double grow) {
        cairo_move_to(k, 13 - grow, 40 - grow), cairo_curve_to(k, 12 - grow, 66 + grow, 28, 74 + grow, 50, 74 + grow),
            cairo_curve_to(k, 72, 74 + grow, 88 + grow, 66 + grow, 87 + grow, 40 - grow), cairo_close_path(k),
            cairo_fill(k);
    };
    overlay(k, 1.6, belly);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.4);
    for (const double y : {46., 62.}) cairo_move_to(k, 18, y), cairo_line_to(k, 82, y);
    for (const double x : {30., 50., 70.}) cairo_move_to(k, x, 46), cairo_line_to(k, x, 62);
    cairo_stroke(k);
    for (const double x : {40., 60.}) cairo_new_path(k), cairo_arc(k, x, 54, 4, 0, 2 * M_PI), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A shoe whose toe turns up, riding on a cloud.
void cloudShoe(cairo_t* k) {
    cairo_move_to(k, 46, 4), cairo_line_to(k, 82, 4), cairo_curve_to(k, 78, 24, 78, 42, 86, 56);
    cairo_curve_to(k, 90, 64, 88, 68, 82, 68), cairo_line_to(k, 28, 68), cairo_curve_to(k, 8, 68, 2, 50, 14, 40);
    cairo_curve_to(k, 14, 50, 22, 53, 32, 49), cairo_curve_to(k, 46, 43, 50, 28, 46, 4), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.6);
    cairo_move_to(k, 46, 13), cairo_line_to(k, 82, 13), cairo_move_to(k, 14, 60), cairo_line_to(k, 88, 60),
        cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    // not on rolls but on a cloud that trails behind it
    limb(k, {{4, 82, 2}, {24, 77, 9}, {48, 82, 8}, {72, 77, 8}, {98, 70, 2}});
    limb(k, {{16, 96, 2}, {36, 91, 7}, {58, 95, 7}, {84, 88, 2}});
    for (const double y : {20., 34.}) limb(k, {{92, y, 3}, {99, y - 1, 1}});
}

/// With a stag's antlers, a mane and long whiskers.
void loongHead(cairo_t* k) {
    cairo_translate(k, 50, 50), cairo_scale(k, 0.88, 0.88), cairo_translate(k, -46, -50);
    for (const auto& [x, y, way, length] : {std::tuple{30., 38., -62., 34.},
                                            {28., 44., -84., 36.},
                                            {27., 52., -100., 36.},
                                            {28., 60., -116., 36.},
                                            {31., 68., -134., 36.},
                                            {38., 75., -152., 32.},
                                            {48., 80., -172., 24.}})
        feather(k, x, y, way, length, 11, -7);
    limb(k, {{50, 34, 10}, {40, 22, 9}, {24, 16, 7}, {8, 20, 5}, {0, 14, 2}});
    limb(k, {{32, 18, 7}, {32, 8, 6}, {42, -2, 2}});
    limb(k, {{38, 66, 22}, {56, 78, 15}, {72, 79, 10}, {84, 72, 3}});
    limb(k, {{38, 50, 34}, {54, 47, 29}, {68, 50, 19}, {80, 48, 17}, {90, 43, 14}});
    limb(k, {{44, 38, 8}, {56, 31, 9}, {68, 36, 3}});
    limb(k, {{90, 53, 5}, {99, 62, 5}, {94, 76, 4}, {100, 88, 1}});
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    polygon(k, {{51, 40}, {66, 43}, {59, 49}, {51, 47}}), cairo_fill(k);
    disc(k, 89, 41, 2.6);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    for (const double x : {66., 80.}) polygon(k, {{x - 4, 55}, {x + 4, 55}, {x + 1, 67}}), cairo_fill(k);
}

void writingBrush(cairo_t* k) {
    cairo_save(k), cairo_translate(k, 95, 6), cairo_rotate(k, 45 * degree);
    limb(k, {{0, 0, 6}, {0, 6, 8.5}, {0, 40, 9}, {0, 68, 11}}, 3.5);
    const auto hairs = [&](double grow) {  // full of ink, they close to a point
        const double w = 7 + grow;
        cairo_move_to(k, -w, 73 - grow), cairo_curve_to(k, -w - 4, 88, -w - 4, 98, 4, 127 + 2 * grow);
        cairo_curve_to(k, w + 1, 108, w + 6, 92, w, 73 - grow), cairo_close_path(k), cairo_fill(k);
    };
    overlay(k, 3.5, hairs);
    cairo_restore(k);
}

/// It lies across bamboo slips, which two cords hold together.
void brushOnSlips(cairo_t* k) {
    cairo_save(k), cairo_translate(k, 53, 50), cairo_rotate(k, -10 * degree);
    for (const double x : {-34., -23., -12., -1., 10., 21.})
        limb(k, {{x + 5, -41, 9.6}, {x + 5, 0, 9.6}, {x + 5, 41, 9.6}}, 0);
    for (const double y : {-25., 25.}) limb(k, {{-36, y, 4}, {0, y, 4}, {38, y, 4}}, 1);
    cairo_restore(k);
    writingBrush(k);
}

/// A steed's head in its bridle, the wind in its mane.
void bridledHorse(cairo_t* k) {
    for (const auto& [x, y, far, drop] : {std::tuple{34., 76., 30., 20.},
                                          {34., 66., 33., 16.},
                                          {36., 56., 35., 12.},
                                          {39., 46., 37., 8.},
                                          {43., 37., 39., 4.},
                                          {48., 28., 41., 0.}})
        limb(k, {{x, y, 13},
                 {x - far * 0.35, y - 6 + drop * 0.2, 12},
                 {x - far * 0.7, y - 2 + drop * 0.6, 8},
                 {x - far, y - 8 + drop, 1}});
    limb(k, {{54, 30, 22}, {46, 44, 27}, {42, 60, 29}, {47, 76, 26}, {58, 90, 14}, {70, 97, 1}});
    feather(k, 50, 22, -16, 21, 9), feather(k, 58, 21, 6, 21, 9);
    limb(k, {{55, 31, 25}, {66, 43, 24}, {77, 56, 19}, {88, 69, 19}});
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 3);
    cairo_move_to(k, 73, 26), cairo_line_to(k, 53, 50), cairo_move_to(k, 92, 52), cairo_line_to(k, 68, 72);
    cairo_move_to(k, 59, 44), cairo_line_to(k, 77, 62), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    hole(k, 71, 42, 3), hole(k, 90, 67, 2.2);
}

void board(cairo_t* k, const std::vector<std::pair<double, double>>& corners) {
    cairo_new_path(k), polygon(k, corners), cairo_fill(k);
}

/// Three pillars with their capitals, the highest in the middle, a pearl above it.
void podium(cairo_t* k) {
    for (const auto& [x, top] : {std::pair{19., 52.}, {50., 30.}, {81., 62.}}) {
        board(k, {{x - 15, top}, {x + 15, top}, {x + 15, top + 7}, {x - 15, top + 7}});
        board(k, {{x - 11, top + 10}, {x + 11, top + 10}, {x + 11, 90}, {x - 11, 90}});
        cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.6);
        for (const double groove : {-4., 4.}) cairo_move_to(k, x + groove, top + 16), cairo_line_to(k, x + groove, 84);
        cairo_stroke(k), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    }
    board(k, {{1, 93}, {99, 93}, {99, 99}, {1, 99}});
    disc(k, 50, 16, 11), hole(k, 46, 12, 3);
}

/// A sceptre of good wishes: a cloud for its head on a bent handle.
void ruyi(cairo_t* k) {
    limb(k, {{8, 94, 7}, {24, 84, 9}, {42, 66, 8}, {52, 46, 8}, {64, 34, 10}});
    hole(k, 17, 88, 2);
    cairo_save(k), cairo_translate(k, 70, 27), cairo_rotate(k, 42 * degree);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    for (const auto& [x, y, r] : {std::tuple{-17., 3., 12.}, {17., 3., 12.}, {0., -8., 16.}}) disc(k, x, y, r);
    board(k, {{-16, 10}, {16, 10}, {0, 20}});
    cairo_restore(k);
    hole(k, 58, 17, 3.4), hole(k, 81, 41, 3.4), hole(k, 75, 21, 5);
}

/// Two boards that close around a prisoner's neck and hands, with an iron lock.
void cangue(cairo_t* k) {
    board(k, {{4, 20}, {96, 20}, {96, 80}, {4, 80}});
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.6);
    cairo_move_to(k, 0, 50), cairo_line_to(k, 100, 50);
    for (const double x : {12., 88.}) cairo_move_to(k, x, 18), cairo_line_to(k, x, 82);
    cairo_stroke(k), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    hole(k, 50, 50, 17), hole(k, 24, 50, 7), hole(k, 76, 50, 7);
    limb(k, {{50, 74, 4}, {42, 82, 4}, {50, 90, 4}, {58, 82, 4}, {50, 74, 4}});
    board(k, {{38, 84}, {62, 84}, {60, 100}, {40, 100}}), hole(k, 50, 91, 2.6);
}

/// Somebody in a wide robe sits with crossed legs, hands in his sleeves.
void meditation(cairo_t* k) {
    limb(k, {{50, 1, 5}, {50, 8, 9}});
    disc(k, 50, 21, 12);
    cairo_move_to(k, 43, 36), cairo_line_to(k, 57, 36), cairo_curve_to(k, 72, 38, 78, 50, 80, 70);
    cairo_curve_to(k, 92, 74, 99, 82, 97, 91), cairo_curve_to(k, 70, 97, 30, 97, 3, 91);
    cairo_curve_to(k, 1, 82, 8, 74, 20, 70), cairo_curve_to(k, 22, 50, 28, 38, 43, 36), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.8);
    cairo_move_to(k, 42, 34), cairo_line_to(k, 54, 54), cairo_move_to(k, 58, 34), cairo_line_to(k, 47, 50);
    for (const double side : {-1., 1.}) {
        const auto x = [&](double far) { return 50 + side * far; };
        cairo_move_to(k, x(20), 52), cairo_curve_to(k, x(20), 62, x(12), 68, x(1), 70);
        cairo_move_to(k, x(30), 72), cairo_curve_to(k, x(20), 80, x(10), 80, x(1), 77);
        cairo_move_to(k, x(38), 84), cairo_curve_to(k, x(20), 91, x(-4), 90, x(-12), 82);
    }
    cairo_stroke(k), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A robe on its rack: wide sleeves, a crossed collar, a sash.
void clothes(cairo_t* k) {
    board(k, {{38, 6},
              {62, 6},
              {78, 14},
              {99, 46},
              {99, 66},
              {84, 62},
              {71, 44},
              {68, 52},
              {83, 98},
              {17, 98},
              {32, 52},
              {29, 44},
              {16, 62},
              {1, 66},
              {1, 46},
              {22, 14}});
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 3);
    cairo_move_to(k, 38, 4), cairo_line_to(k, 60, 46), cairo_move_to(k, 62, 4), cairo_line_to(k, 50, 26);
    cairo_move_to(k, 30, 48), cairo_line_to(k, 70, 48), cairo_move_to(k, 30, 57), cairo_line_to(k, 70, 57);
    cairo_move_to(k, 44, 59), cairo_line_to(k, 36, 99), cairo_move_to(k, 56, 59), cairo_line_to(k, 64, 99);
    for (const double side : {-1., 1.}) cairo_move_to(k, 50 + side * 50, 57), cairo_line_to(k, 50 + side * 33, 52);
    cairo_stroke(k), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// A box of lacquer on feet, tied with a cord.
void present(cairo_t* k) {
    board(k, {{10, 56}, {90, 56}, {87, 90}, {94, 99}, {80, 99}, {76, 93}, {24, 93}, {20, 99}, {6, 99}, {13, 90}});
    board(k, {{18, 32}, {82, 32}, {96, 52}, {4, 52}});
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), cairo_set_line_width(k, 2.6);
    for (const double side : {-1., 1.}) {
        const auto x = [&](double far) { return 50 + side * far; };
        cairo_move_to(k, x(5), 34), cairo_line_to(k, x(6), 92);
        cairo_move_to(k, x(12), 63), cairo_line_to(k, x(31), 63), cairo_line_to(k, x(30), 84),
            cairo_line_to(k, x(17), 84), cairo_line_to(k, x(17), 72), cairo_line_to(k, x(24), 72);
    }
    cairo_stroke(k), cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    for (const double side : {-1., 1.}) {
        const auto x = [&](double far) { return 50 + side * far; };
        limb(k, {{x(2), 26, 5}, {x(14), 8, 5}, {x(27), 10, 5}, {x(22), 24, 5}, {x(4), 27, 5}});
        limb(k, {{x(3), 28, 5}, {x(10), 40, 5}, {x(11), 54, 7}}, 1.8);
    }
    disc(k, 50, 26, 7);
}

}  // namespace

Sign ownSign(const std::string& name) {
    static const std::map<std::string, Sign> signs = {{"wing", oneWing},
                                                      {"broadsword", sword},
                                                      {"writing-brush", writingBrush},
                                                      {"brush-on-slips", brushOnSlips},
                                                      {"bridled-horse", bridledHorse},
                                                      {"crossed-swords", crossedSwords},
                                                      {"crossed-halberds", crossedHalberds},
                                                      {"tall-shield", tallShield},
                                                      {"fire-shield", shieldAgainst<kFlame>},
                                                      {"ice-shield", shieldAgainst<kSnow>},
                                                      {"lightning-shield", shieldAgainst<kBolt>},
                                                      {"eye-shield", shieldAgainst<kEye>},
                                                      {"shield-reflect", shieldAgainst<kCloud>},
                                                      {"cracked-shield", splitShield<2>},
                                                      {"broken-shield", splitShield<5>},
                                                      {"podium", podium},
                                                      {"ruyi", ruyi},
                                                      {"present", present},
                                                      {"clothes", clothes},
                                                      {"manacles", cangue},
                                                      {"meditation", meditation},
                                                      {"crossed-pennants", crossedPennants},
                                                      {"shield-on-wings", shieldOnWings},
                                                      {"ding", ding},
                                                      {"pearl-ring", pearlRing},
                                                      {"tablet", tablet},
                                                      {"cloud-shoe", cloudShoe},
                                                      {"dragon-head", loongHead},
                                                      {"phoenix", phoenix},
                                                      {"phoenix-head", phoenixHead},
                                                      {"phoenix-round", phoenixRound},
                                                      {"rune-tower", runeTower},
                                                      {"kylin", kylin},
                                                      {"tortoise-snake", tortoise},
                                                      {"friends", friends},
                                                      {"talk", talk},
                                                      {"zither", zither},
                                                      {"penguin", penguin},
                                                      {"lantern", lantern},
                                                      {"question", question},
                                                      {"firecrackers", firecrackers},
                                                      {"firework", firework},
                                                      {"spiral", spiral},
                                                      {"spear", spear},
                                                      {"bident", bident},
                                                      {"butterfly", butterfly},
                                                      {"knot", knot},
                                                      {"soul", soul},
                                                      {"hung-lock", hungLock},
                                                      {"stall", stall},
                                                      {"bangle", bangle},
                                                      {"taotie", taotie},
                                                      {"mansion", mansion},
                                                      {"mountain", mountain},
                                                      {"crescent", crescent},
                                                      {"bagua", bagua},
                                                      {"guan", guan},
                                                      {"palace", palace},
                                                      {"helmet", helmet},
                                                      {"bell", bell},
                                                      {"bronze-mirror", bronzeMirror},
                                                      {"melon-hammer", melonHammer},
                                                      {"red-packet", redPacket},
                                                      {"potion", potion},
                                                      {"moon", moon},
                                                      {"qian", trigram<7>},
                                                      {"dui", trigram<3>},
                                                      {"li", trigram<5>},
                                                      {"zhen", trigram<1>},
                                                      {"xun", trigram<6>},
                                                      {"kan", trigram<2>},
                                                      {"gen", trigram<4>},
                                                      {"kun", trigram<0>}};
    const auto sign = signs.find(name);
    return sign == signs.end() ? nullptr : sign->second;
}

}  // namespace art
