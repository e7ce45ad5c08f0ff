#include "art/maps/Layout.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace art {
namespace {

bool readPlace(const std::string& word, Vec& at) {
    char comma = 0;
    std::istringstream in(word);
    if (!(in >> at.x >> comma >> at.z) || comma != ',' || !in.eof()) return false;
    at.x += 0.5f, at.z += 0.5f;
    return true;
}

bool readPlaces(std::istream& in, std::vector<Vec>& places) {
    for (std::string word; in >> word;)
        if (!readPlace(word, places.emplace_back())) return false;
    return !places.empty();
}

bool readFloor(std::istream& in, Floor& floor) {
    static const std::string names[] = {"grass", "earth",   "sand",   "field", "water",
                                        "canal", "cobbles", "paving", "marble"};
    std::string word;
    in >> word;
    const auto it = std::find(std::begin(names), std::end(names), word);
    floor = Floor(it - std::begin(names));
    return it != std::end(names);
}

/// Where a thing's front looks: the two sides that are seen from the front, or straight ahead.
bool readTurn(const std::string& word, int& turn) {
    if (word == "sw") turn = 7;
    else if (word == "se") turn = 1;
    else if (word == "s") turn = 0;
    else return false;
    return true;
}

bool readLine(const std::string& verb, std::istream& in, Layout& layout) {
    std::string word;
    if (verb == "band" || verb == "land") {  // band FLOOR WIDTH x,y …   land FLOOR x,y x,y x,y …
        Layout::Area area{.outline = verb == "land"};
        if (!readFloor(in, area.floor) || (verb == "band" && !(in >> area.width)) || !readPlaces(in, area.line))
            return false;
        layout.areas.push_back(area);
    } else if (verb == "square") {  // square FLOOR x,y LENGTH LENGTH
        Layout::Area area;
        if (!readFloor(in, area.floor) || !(in >> word >> area.half.x >> area.half.z)) return false;
        area.half = area.half * 0.5f;
        layout.areas.push_back(area);
        return readPlace(word, layout.areas.back().line.emplace_back());
    } else if (verb == "put") {  // put MODEL[:VARIANT] TURN x,y …
        Layout::Thing thing;
        std::vector<Vec> places;
        if (!(in >> thing.model >> word) || !readTurn(word, thing.turn) || !readPlaces(in, places)) return false;
        if (const size_t colon = thing.model.find(':'); colon != std::string::npos) {
            thing.variant = std::atoi(thing.model.c_str() + colon + 1);
            thing.model.resize(colon);
        }
        for (const Vec at : places) thing.at = at, layout.things.push_back(thing);
    } else if (verb == "row") {  // row MODEL TURN STEP x,y x,y: side by side from one place to the other
        Layout::Thing thing;
        float step = 0;
        std::vector<Vec> places;
        if (!(in >> thing.model >> word >> step) || !readTurn(word, thing.turn) || !readPlaces(in, places))
            return false;
        for (size_t i = 1; i < places.size(); ++i) {
            const Vec way = places[i] - places[i - 1];
            const int count = std::max(1, int(std::lround(way.length() / step)));
            for (int k = i > 1; k <= count; ++k) {
                thing.at = places[i - 1] + way * (float(k) / float(count)), thing.variant = k;
                layout.things.push_back(thing);
            }
        }
    } else if (verb == "fill" ||
               verb == "town") {  // fill DISTANCE model=share,… x,y x,y x,y …   town model=share,… x,y …
        Layout::Crowd crowd{.isTown = verb == "town"};
        if ((verb == "fill" && !(in >> crowd.distance)) || !(in >> word) || !readPlaces(in, crowd.outline))
            return false;
        std::istringstream kinds(word);
        for (std::string kind; std::getline(kinds, kind, ',');) {
            const size_t sign = kind.find('=');
            crowd.kinds.push_back(
                {kind.substr(0, sign), sign == std::string::npos ? 1 : std::stof(kind.substr(sign + 1))});
        }
        layout.crowds.push_back(crowd);
    } else {
        return false;
    }
    return true;
}

}  // namespace

std::optional<Layout> Layout::parse(const std::string& text, std::string& error) {
    Layout layout;
    std::istringstream in(text);
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        ++number;
        std::istringstream words(line.substr(0, line.find('#')));
        std::string verb;
        if (words >> verb && !readLine(verb, words, layout)) {
            error = "line " + std::to_string(number) + ": " + line;
            return {};
        }
    }
    return layout;
}

bool isWithin(const std::vector<Vec>& outline, float x, float z) {
    bool inside = false;
    for (size_t i = 0, j = outline.size() - 1; i < outline.size(); j = i++) {
        const Vec a = outline[i], b = outline[j];
        if ((a.z > z) != (b.z > z) && x < (b.x - a.x) * (z - a.z) / (b.z - a.z) + a.x) inside = !inside;
    }
    return inside;
}

}  // namespace art
