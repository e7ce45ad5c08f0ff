/*
 * Turns the text of a plan into a Layout, one statement to a line. Layout::parse cuts off
 * comments, skips blank lines and hands the rest to one Reader, which chooses a branch by the
 * first word and adds to the lists of the Layout. The Reader is kept for the whole text, because
 * the origin it last read shifts places on later lines. The first line that fails ends the parsing
 * without any Layout, so a branch may leave a half-checked entry behind. isWithin stands apart and
 * tests a point against an outline.
 */
#include "art/maps/Layout.h"

#include <algorithm>
#include <cmath>
#include <sstream>

#include "art/maps/Light.h"

namespace art {
namespace {

class Reader {
public:
    bool line(std::istream& in, Layout& layout);

private:
    bool place(std::istream& in, Vec& at) const;
    bool places(std::istream& in, std::vector<Vec>& all) const;
    bool things(std::istream& in, std::vector<Layout::Thing>& kinds) const;
    bool put(std::istream& in, Layout& layout, bool inRows) const;
    bool fill(std::istream& in, Layout& layout, bool isTown) const;

    Vec origin_;
};

// The word's index becomes the enum value, so list and enum must keep one order: sand is entry 3,
// as is Floor::Sand. An unknown word leaves floor one past the last value; use it only after true.
bool readFloor(std::istream& in, Floor& floor) {
    static const std::string names[] = {"grass",  "yard",   "earth",    "sand",   "field", "dune", "snow",  "ice",
                                        "mud",    "ash",    "soot",     "basalt", "ember", "rock", "cave",  "crystal",
                                        "water",  "bog",    "lava",     "abyss",  "canal", "sky",  "void",  "cobbles",
                                        "paving", "marble", "polished", "brick",  "slate", "jade", "relic", "planks",
                                        "drill",  "gilded", "redstone", "carpet", "emblem"};
    std::string word;
    in >> word;
    const auto it = std::find(std::begin(names), std::end(names), word);
    floor = Floor(it - std::begin(names));
    return it != std::end(names);
}

bool readInk(const std::string& word, Ink& ink) {
    static const std::string names[] = {"gilt", "chalk", "blood", "moss", "frost", "soul", "lava"};
    // A seal without an ink passes an empty word, which takes the first entry, gilt.
    const auto it = word.empty() ? std::begin(names) : std::find(std::begin(names), std::end(names), word);
    ink = Ink(it - std::begin(names));
    return it != std::end(names);
}

/// Of a single letter beyond the western ones; else 0.
char32_t signOf(const std::string& text) {
    const auto part = [&](size_t i) { return char32_t(uint8_t(text[i]) & 0x3f); };
    // Takes just three bytes of UTF-8 whose lead is 1110xxxx. For 武, bytes e6 ad a6, the parts 6,
    // 2d and 26 join to 6b66.
    if (text.size() != 3 || (uint8_t(text[0]) & 0xf0) != 0xe0) return 0;
    return char32_t(uint8_t(text[0]) & 0x0f) << 12 | part(1) << 6 | part(2);
}

bool Reader::place(std::istream& in, Vec& at) const {
    char sign = 0;
    if (!(in >> at.x >> sign >> at.z)) return false;
    // A comma gives the middle of a tile: 3,4 becomes 3.5 and 4.5. With the origin at 10.5, 10.5,
    // the steps 0:2 give x 10.5 - 1.414 and z 10.5 + 1.414.
    if (sign == ',') at = at + Vec{0.5f, 0, 0.5f};
    else at = origin_ + Vec{at.x - at.z, 0, at.x + at.z} * 0.70710678f;
    return sign == ',' || sign == ':';
}

bool Reader::places(std::istream& in, std::vector<Vec>& all) const {
    // Reads up to the end of the line, so places must be the last operand. Blanks are eaten before
    // the test for the end, lest trailing ones count as a broken place.
    while (in >> std::ws && !in.eof())
        if (!place(in, all.emplace_back())) return false;
    return !all.empty();
}

/// MODEL[:VARIANT],… TURN
bool Reader::things(std::istream& in, std::vector<Layout::Thing>& kinds) const {
    static const std::pair<std::string, int> turns[] = {{"s", 0}, {"se", 1}, {"e", 2}, {"ne", 3}, {"sw", 7}};
    std::string models, word;
    if (!(in >> models >> word)) return false;
    const auto turn = std::find_if(std::begin(turns), std::end(turns), [&](auto& t) { return t.first == word; });
    if (turn == std::end(turns)) return false;
    std::istringstream list(models);
    for (Layout::Thing thing; std::getline(list, thing.model, ',');) {
        // The loop reuses one thing, so both fields are set anew for each name; -1 marks a variant
        // that put has to number.
        thing.variant = -1, thing.turn = turn->second;
        if (const size_t colon = thing.model.find(':'); colon != std::string::npos) {
            thing.variant = std::atoi(thing.model.c_str() + colon + 1);
            thing.model.resize(colon);
        }
        kinds.push_back(thing);
    }
    return !kinds.empty();
}

bool Reader::put(std::istream& in, Layout& layout, bool inRows) const {
    std::vector<Layout::Thing> kinds;
    std::vector<Vec> spots;
    float step = 0;
    if (!things(in, kinds) || (inRows && !(in >> step)) || !places(in, spots)) return false;
    int count = 0;
    const auto add = [&](Vec at) {
        // Kinds take turns over the spots, and the same count numbers the variants that were not
        // named.
        Layout::Thing next = kinds[size_t(count) % kinds.size()];
        next.at = at;
        if (next.variant < 0) next.variant = count;
        layout.things.push_back(next), ++count;
    };
    if (!inRows) return std::for_each(spots.begin(), spots.end(), add), true;
    for (size_t i = 1; i < spots.size(); ++i) {
        const Vec way = spots[i] - spots[i - 1];
        // The step is adjusted so that things stand on both ends: 10 tiles at step 4 round to 3
        // parts of 3.33 each.
        const int steps = std::max(1, int(std::lround(way.length() / step)));
        // Later stretches begin at k = 1, since the stretch before has already filled their shared
        // corner.
        for (int k = i > 1; k <= steps; ++k) add(spots[i - 1] + way * (float(k) / float(steps)));
    }
    return true;
}

bool Reader::fill(std::istream& in, Layout& layout, bool isTown) const {
    Layout::Crowd crowd{.kinds = {}, .isTown = isTown, .outline = {}};
    std::string word;
    if ((!isTown && !(in >> crowd.distance)) || !(in >> word) || !places(in, crowd.outline)) return false;
    std::istringstream kinds(word);
    for (std::string kind; std::getline(kinds, kind, ',');) {
        const size_t sign = kind.find('=');
        // A kind without a share counts as 1, so tree=3,boulder gives 3 and 1.
        crowd.kinds.push_back(
            {kind.substr(0, sign), sign == std::string::npos ? 1 : float(std::atof(kind.c_str() + sign + 1))});
    }
    layout.crowds.push_back(crowd);
    return true;
}

bool Reader::line(std::istream& in, Layout& layout) {
    std::string verb;
    in >> verb;
    if (verb == "origin") return place(in, origin_);
    if (verb == "light") return bool(in >> layout.light) && lightNamed(layout.light);
    if (verb == "put" || verb == "row") return put(in, layout, verb == "row");
    if (verb == "fill" || verb == "town") return fill(in, layout, verb == "town");
    if (verb == "clear" || verb == "beam") {
        float radius = 0;
        std::vector<Vec> spots;
        if (!(in >> radius) || !places(in, spots)) return false;
        for (const Vec at : spots) (verb == "beam" ? layout.beams : layout.clearings).push_back({at, radius});
        return true;
    }
    if (verb == "window") {
        Vec half;
        std::vector<Vec> spots;
        if (!(in >> half.x >> half.z) || !places(in, spots)) return false;
        for (const Vec at : spots) layout.windows.push_back({at, half * 0.5f});
        return true;
    }
    Layout::Area area{.outline = verb == "land"};
    if (verb == "seal") {
        std::string word;
        if (!(in >> word)) return false;
        std::istringstream words(word);
        std::string sign, ink, wear;
        std::getline(words, sign, ':'), std::getline(words, ink, ':'), std::getline(words, wear);
        if (!readInk(ink, area.ink)) return false;
        // Wear is written in tenths, 6 for 0.6; left out, the default of the area stays.
        if (!wear.empty()) area.wear = 0.1f * float(std::atoi(wear.c_str()));
        if (!(in >> std::hex >> area.bed >> std::dec >> area.half.x) || !places(in, area.line)) return false;
        area.floor = Floor::Emblem, area.half = {area.half.x / 2, 0, area.half.x / 2}, area.sign = signOf(sign),
        area.steps = 1;
        layout.areas.push_back(area);
        // signOf gives 0 for what it cannot read, and an emblem with sign 0 would show another
        // picture, so a seal must have a sign.
        return area.sign && area.line.size() == 1;
    }
    if (!readFloor(in, area.floor)) return false;
    if (verb == "base") {
        constexpr float far = 400;  // beyond any map
        area.line = {{-far, 0, -far}, {far, 0, -far}, {far, 0, far}, {-far, 0, far}}, area.outline = true;
        // Goes to the front, because later areas lie over earlier ones; a base may thus stand on
        // any line of the plan.
        layout.areas.insert(layout.areas.begin(), area);
        return true;
    }
    if (verb == "band" && !(in >> area.width)) return false;
    if (verb == "dais" && !(in >> area.steps)) return false;
    const bool isSquare = verb == "square" || verb == "dais";
    if (isSquare && !(in >> area.half.x >> area.half.z)) return false;
    area.half = area.half * 0.5f;
    if (!places(in, area.line)) return false;
    layout.areas.push_back(area);
    // A square or dais has exactly one middle and a land at least three corners; a band is content
    // with what places demands.
    return isSquare ? area.line.size() == 1 : verb == "band" || area.line.size() > 2;
}

}  // namespace

std::optional<Layout> Layout::parse(const std::string& text, std::string& error) {
    Layout layout;
    Reader reader;
    std::istringstream in(text);
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        std::istringstream words(line.substr(0, line.find('#')));
        if (words >> std::ws && !words.eof() && !reader.line(words, layout)) {
            error = "line " + std::to_string(number) + ": " + line;
            return {};
        }
    }
    return layout;
}

bool isWithin(const std::vector<Vec>& outline, float x, float z) {
    bool inside = false;
    // Each edge met on the way toward larger x flips the answer. In a square from 0,0 to 4,4, the
    // point 1,2 meets only the edge at x = 4 and is inside. An empty outline skips the loop and
    // gives false.
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        const Vec a = outline[i], b = outline[j];
        // Only edges with one end above z pass the first test, so the division never sees equal
        // heights.
        if ((a.z > z) != (b.z > z) && x < (b.x - a.x) * (z - a.z) / (b.z - a.z) + a.x) inside = !inside;
    }
    return inside;
}

}  // namespace art
