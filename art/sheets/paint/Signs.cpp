#include "art/sheets/paint/Signs.h"

#include <cairo.h>

#include <cmath>
#include <map>

namespace art {
namespace {

constexpr double degree = M_PI / 180;

/// A feather from its root; 0 degrees points up. What lies over others leaves a gap around itself.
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
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), path(1.3), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER), path(0), cairo_fill(k);
}

/// One wing in three layers, the tips first; `side` 1 spreads to the right.
void wing(cairo_t* k, double x, double y, double size, double side, double raise) {
    struct Row {
        int count;
        double from, to, length, width, along;
    };
    for (const Row& row :
         {Row{9, 12, 128, 1.0, 0.135, 0.42}, {8, 16, 122, 0.66, 0.125, 0.36}, {6, 22, 112, 0.38, 0.115, 0.28}})
        for (int i = row.count - 1; i >= 0; --i) {
            const double t = double(i) / (row.count - 1), angle = row.from + (row.to - row.from) * t - raise;
            const double root = size * row.along * (1 - t);  // the arm of the wing rises outwards
            feather(k, x + side * root * std::sin((50 - raise) * degree), y - root * std::cos((50 - raise) * degree),
                    side * angle, size * row.length * (0.92 - 0.42 * t * t) * (i == 0 ? 0.92 : 1), size * row.width,
                    -side * size * 0.035);
        }
}

void curl(cairo_t* k, std::initializer_list<std::pair<double, double>> points, double width) {
    auto p = points.begin();
    cairo_set_line_width(k, width), cairo_set_line_cap(k, CAIRO_LINE_CAP_ROUND);
    cairo_move_to(k, p->first, p->second);
    for (++p; p != points.end(); p += 3)
        cairo_curve_to(k, p[0].first, p[0].second, p[1].first, p[1].second, p[2].first, p[2].second);
    cairo_stroke(k);
}

void oneWing(cairo_t* k) { wing(k, 12, 74, 76, 1, 0); }

void phoenix(cairo_t* k) {
    for (const double side : {-1., 1.}) {  // tail feathers, each with its eye
        for (const auto& [lean, length] : {std::pair{34., 42.}, {17., 50.}}) {
            feather(k, 50 + side * 2, 56, side * (180 - lean), length, 7, -side * 5);
            const double a = (180 - lean) * degree, x = 50 + side * (std::sin(a) * length + 6),
                         y = 56 - std::cos(a) * length * 0.93;
            cairo_arc(k, x, y, 4.6, 0, 2 * M_PI), cairo_fill(k);
        }
        wing(k, 50 + side * 6, 56, 47, side, 12);
    }
    feather(k, 50, 54, 180, 45, 8);
    cairo_arc(k, 50, 95, 4.6, 0, 2 * M_PI), cairo_fill(k);
    feather(k, 50, 66, 0, 40, 16);  // breast and neck
    curl(k, {{50, 44}, {49, 34}, {56, 32}, {53, 24}}, 7);
    cairo_arc(k, 52, 21, 5.5, 0, 2 * M_PI), cairo_fill(k);
    cairo_move_to(k, 55, 17), cairo_line_to(k, 66, 23), cairo_line_to(k, 55, 25), cairo_fill(k);
    for (const double lean : {-62., -36., -10.}) feather(k, 50, 18, lean, 15, 4);
}

/// Its head alone, with the crest of five plumes.
void phoenixHead(cairo_t* k) {
    for (const auto& [lean, length] : {std::pair{-96., 44.}, {-72., 50.}, {-48., 48.}, {-24., 42.}, {0., 32.}})
        feather(k, 50, 34, lean, length, 11, -3);
    for (int row = 0; row < 3; ++row)
        for (int i = 0; i < 4; ++i) feather(k, 33 + 9 * i - 3 * row, 92 - 15 * row, 176 + 9 * i - 14, 22, 12);
    cairo_move_to(k, 32, 78), cairo_curve_to(k, 42, 62, 34, 50, 36, 38), cairo_curve_to(k, 40, 20, 66, 18, 72, 34),
        cairo_curve_to(k, 86, 36, 94, 42, 96, 56);
    cairo_curve_to(k, 86, 48, 78, 50, 70, 50), cairo_curve_to(k, 62, 58, 66, 70, 68, 80), cairo_close_path(k),
        cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_arc(k, 59, 35, 4, 0, 2 * M_PI), cairo_fill(k);
    cairo_set_line_width(k, 2), cairo_move_to(k, 72, 42), cairo_curve_to(k, 82, 41, 88, 44, 95, 52), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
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

/// The unicorn of the east: a dragon's head with antlers on the body of a deer, in tongues of fire.
void kylin(cairo_t* k) {
    for (const double lean : {-70., -44., -18.}) feather(k, 24, 50, lean, 30, 9, -4);
    curl(k, {{24, 56}, {14, 62}, {12, 70}, {18, 76}, {20, 80}, {16, 86}, {14, 92}},
         5.5);  // the legs behind, then before
    curl(k, {{30, 60}, {26, 70}, {36, 74}, {34, 82}, {33, 88}, {32, 90}, {32, 94}}, 6);
    curl(k, {{62, 60}, {58, 70}, {62, 78}, {60, 84}, {59, 88}, {58, 90}, {58, 94}}, 5.5);
    curl(k, {{66, 56}, {76, 58}, {86, 58}, {84, 66}, {82, 72}, {78, 74}, {76, 78}}, 6);
    curl(k, {{30, 54}, {42, 50}, {54, 56}, {64, 52}}, 21);
    curl(k, {{64, 50}, {72, 44}, {70, 34}, {73, 28}}, 14);
    cairo_move_to(k, 66, 22), cairo_curve_to(k, 72, 14, 82, 15, 86, 21), cairo_line_to(k, 97, 24),
        cairo_line_to(k, 98, 30), cairo_line_to(k, 87, 31);
    cairo_line_to(k, 94, 36), cairo_line_to(k, 84, 38), cairo_curve_to(k, 76, 40, 68, 36, 66, 22), cairo_fill(k);
    curl(k, {{85, 38}, {86, 43}, {82, 46}, {84, 50}}, 3);
    curl(k, {{74, 17}, {72, 10}, {64, 12}, {61, 3}}, 3.6), curl(k, {{69, 11}, {72, 8}, {72, 6}, {71, 2}}, 3);
    for (int i = 0; i < 5; ++i)
        feather(k, 66 - 7 * i + (i > 1 ? -2 : 0), 28 + 6 * std::min(i, 3), -58 + 6 * i, 21 - i, 7.5,
                3);  // its mane burns
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_arc(k, 79, 23, 2.3, 0, 2 * M_PI), cairo_fill(k);
    cairo_set_line_width(k, 1.6);
    for (int row = 0; row < 2; ++row)  // scales
        for (int i = 0; i < 5; ++i)
            cairo_new_sub_path(k), cairo_arc(k, 33 + 7 * i + 3.5 * row, 50 + 6 * row, 3.4, 0.2, M_PI - 0.2);
    cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

/// The tortoise of the north with the snake around it.
void tortoise(cairo_t* k) {
    for (const double x : {24., 72.})
        cairo_move_to(k, x - 7, 74), cairo_line_to(k, x + 8, 74), cairo_line_to(k, x + 10, 92),
            cairo_line_to(k, x - 9, 92), cairo_fill(k);
    curl(k, {{78, 70}, {90, 72}, {90, 60}, {90, 52}}, 11);
    cairo_arc(k, 90, 50, 7, 0, 2 * M_PI), cairo_fill(k);
    cairo_move_to(k, 8, 76), cairo_curve_to(k, 12, 34, 76, 34, 82, 76), cairo_close_path(k), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_set_line_width(k, 2.2);
    for (const double x : {30., 58.}) {
        for (int i = 0; i < 7; ++i) cairo_line_to(k, x + 10 * std::sin(i * M_PI / 3), 60 - 9 * std::cos(i * M_PI / 3));
        cairo_stroke(k);
    }
    cairo_move_to(k, 9, 72), cairo_line_to(k, 81, 72), cairo_stroke(k);
    curl(k, {{6, 88}, {-4, 60}, {34, 66}, {42, 48}, {50, 30}, {16, 34}, {30, 16}, {38, 6}, {54, 10}, {60, 20}}, 11);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    curl(k, {{6, 88}, {-4, 60}, {34, 66}, {42, 48}, {50, 30}, {16, 34}, {30, 16}, {38, 6}, {54, 10}, {60, 20}}, 7);
    cairo_move_to(k, 55, 12), cairo_curve_to(k, 66, 10, 74, 18, 76, 25), cairo_line_to(k, 62, 28),
        cairo_line_to(k, 54, 22), cairo_fill(k);
    cairo_set_line_width(k, 1.8), cairo_move_to(k, 73, 25), cairo_line_to(k, 82, 29), cairo_move_to(k, 77, 27),
        cairo_line_to(k, 79, 33), cairo_stroke(k);
}

void royalCrown(cairo_t* k) {
    cairo_move_to(k, 12, 76);
    for (const auto& [x, y] : {std::pair{4., 30.}, {28., 50.}, {50., 14.}, {72., 50.}, {96., 30.}, {88., 76.}})
        cairo_line_to(k, x, y);
    cairo_close_path(k), cairo_fill(k);
    for (const auto& [x, y, r] : {std::tuple{4., 26., 6.}, {50., 11., 8.}, {96., 26., 6.}})
        cairo_arc(k, x, y, r, 0, 2 * M_PI), cairo_fill(k);
    cairo_rectangle(k, 10, 80, 80, 13), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_arc(k, 50, 56, 7, 0, 2 * M_PI), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

void friends(cairo_t* k) {  // the largest in front, cut free from those behind
    const auto person = [&](double x, double y, double size) {
        const auto draw = [&](double grow) {
            cairo_arc(k, x, y, size * 0.30 + grow, 0, 2 * M_PI), cairo_fill(k);
            cairo_arc(k, x, y + size * 0.98, size * 0.58 + grow, M_PI, 2 * M_PI), cairo_fill(k);
        };
        cairo_set_operator(k, CAIRO_OPERATOR_CLEAR), draw(4);
        cairo_set_operator(k, CAIRO_OPERATOR_OVER), draw(0);
    };
    person(24, 34, 42), person(76, 34, 42), person(50, 36, 56);
}

void talk(cairo_t* k) {
    const auto bubble = [&](double x, double y, double rx, double ry, double tail, double grow) {
        cairo_save(k), cairo_translate(k, x, y), cairo_scale(k, rx + grow, ry + grow);
        cairo_arc(k, 0, 0, 1, 0, 2 * M_PI), cairo_restore(k), cairo_fill(k);
        if (grow == 0)
            cairo_move_to(k, x + tail * rx * 0.25, y + ry * 0.7), cairo_line_to(k, x + tail * rx * 0.85, y + ry * 1.35),
                cairo_line_to(k, x + tail * rx * 0.8, y + ry * 0.4), cairo_fill(k);
    };
    const auto eyes = [&](double x, double y, double gap, double r) {
        cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
        for (const double side : {-1., 0., 1.}) cairo_arc(k, x + side * gap, y, r, 0, 2 * M_PI), cairo_fill(k);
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
        cairo_save(k), cairo_translate(k, 50 + side * 15, 93), cairo_scale(k, 14, 5.5),
            cairo_arc(k, 0, 0, 1, 0, 2 * M_PI), cairo_restore(k), cairo_fill(k);
    }
    const auto oval = [&](double x, double y, double rx, double ry) {
        cairo_save(k), cairo_translate(k, x, y), cairo_scale(k, rx, ry), cairo_arc(k, 0, 0, 1, 0, 2 * M_PI),
            cairo_restore(k), cairo_fill(k);
    };
    oval(50, 62, 29, 31), oval(50, 30, 23, 26);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    oval(42, 24, 5, 7.5), oval(58, 24, 5, 7.5), oval(50, 38, 13, 3.6), oval(50, 70, 19, 19);
    cairo_set_line_width(k, 2.4), cairo_move_to(k, 26, 50), cairo_curve_to(k, 40, 58, 60, 58, 74, 50), cairo_stroke(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    oval(43, 25.5, 2, 3), oval(57, 25.5, 2, 3);
}

void lantern(cairo_t* k) {
    cairo_save(k), cairo_translate(k, 50, 42), cairo_scale(k, 37, 29), cairo_arc(k, 0, 0, 1, 0, 2 * M_PI),
        cairo_restore(k), cairo_fill(k);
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
            if (ring) cairo_arc(k, 50 + far * std::sin(n), 46 - far * std::cos(n), 3.8, 0, 2 * M_PI), cairo_fill(k);
            else feather(k, 50 + 9 * std::sin(n), 46 - 9 * std::cos(n), a, i % 2 ? 24 : 34, 6.5);
        }
    cairo_arc(k, 50, 46, 6, 0, 2 * M_PI), cairo_fill(k);
    curl(k, {{50, 82}, {54, 88}, {46, 94}, {50, 100}}, 3.4);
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
    cairo_arc(k, 50, 50, 11, 0, 2 * M_PI), cairo_fill(k);
    for (const auto& [x, y, r] : {std::tuple{16., 18., 4.}, {86., 80., 4.}, {80., 12., 3.}, {20., 88., 3.}})
        cairo_arc(k, x, y, r, 0, 2 * M_PI), cairo_fill(k);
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
    cairo_arc(k, 50, 42, 17.5, 0, 2 * M_PI), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    cairo_arc(k, 50, 42, 14.5, 0, 2 * M_PI), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_rectangle(k, 45, 37, 10, 10), cairo_rectangle(k, 28, 80, 44, 2.6), cairo_rectangle(k, 28, 86, 44, 2.6),
        cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

void potion(cairo_t* k) {  // a gourd with its cord
    cairo_arc(k, 50, 66, 31, 0, 2 * M_PI), cairo_fill(k);
    cairo_arc(k, 50, 29, 18, 0, 2 * M_PI), cairo_fill(k);
    cairo_rectangle(k, 44, 3, 12, 12), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    cairo_rectangle(k, 30, 40, 40, 3), cairo_rectangle(k, 40, 13, 20, 2.4), cairo_fill(k);
    cairo_rectangle(k, 45, 52, 10, 30), cairo_rectangle(k, 35, 62, 30, 10), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
    curl(k, {{66, 42}, {76, 42}, {80, 34}, {88, 38}}, 3.6);
}

void soul(cairo_t* k) {  // a wisp that looks back
    cairo_move_to(k, 52, 2);
    cairo_curve_to(k, 60, 20, 88, 28, 86, 54), cairo_curve_to(k, 84, 74, 64, 78, 56, 82),
        cairo_curve_to(k, 48, 87, 50, 94, 62, 98);
    cairo_curve_to(k, 40, 100, 32, 90, 32, 80), cairo_curve_to(k, 14, 72, 8, 52, 20, 36),
        cairo_curve_to(k, 22, 44, 28, 46, 32, 44);
    cairo_curve_to(k, 28, 24, 46, 20, 52, 2), cairo_fill(k);
    cairo_set_operator(k, CAIRO_OPERATOR_CLEAR);
    for (const double side : {-1., 1.}) {
        cairo_save(k), cairo_translate(k, 50 + side * 13, 53), cairo_rotate(k, side * 0.4), cairo_scale(k, 5, 8),
            cairo_arc(k, 0, 0, 1, 0, 2 * M_PI), cairo_restore(k), cairo_fill(k);
    }
    cairo_set_operator(k, CAIRO_OPERATOR_OVER);
}

}  // namespace

Sign ownSign(const std::string& name) {
    static const std::map<std::string, Sign> signs = {{"wing", oneWing},
                                                      {"phoenix", phoenix},
                                                      {"phoenix-head", phoenixHead},
                                                      {"rune-tower", runeTower},
                                                      {"kylin", kylin},
                                                      {"tortoise-snake", tortoise},
                                                      {"royal-crown", royalCrown},
                                                      {"friends", friends},
                                                      {"talk", talk},
                                                      {"zither", zither},
                                                      {"penguin", penguin},
                                                      {"lantern", lantern},
                                                      {"firework", firework},
                                                      {"spiral", spiral},
                                                      {"spear", spear},
                                                      {"knot", knot},
                                                      {"soul", soul},
                                                      {"red-packet", redPacket},
                                                      {"potion", potion},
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
