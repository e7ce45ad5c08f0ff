/*
 * Merges the per-theme tables into one lookup from kind name to painting function, and tells which
 * source a kind came from. Both lookups read the same list of parts, built once on first use.
 */
#include "art/sheets/kinds/Kinds.h"

#include "art/sheets/kinds/Festive.h"
#include "art/sheets/kinds/Occasions.h"
#include "art/sheets/kinds/Ranks.h"

namespace art {

namespace {
struct Part {
    // Path below art/sheets/ without an ending; sourceOf() adds that prefix, so "title/Title"
    // becomes "art/sheets/title/Title".
    std::string source;
    KindTable table;
};
const std::vector<Part>& parts() {
    // Order matters when two parts share a name: the earlier one wins in both kinds() and
    // sourceOf(). A new theme's table must be listed here to be found by either.
    static const std::vector<Part> all = {
        {"kinds/Frames", frameKinds()},       {"kinds/Buttons", buttonKinds()},   {"kinds/Items", itemKinds()},
        {"kinds/Texts", textKinds()},         {"kinds/Hud", hudKinds()},          {"kinds/Icons", iconKinds()},
        {"kinds/Goods", goodsKinds()},        {"kinds/Scenes", sceneKinds()},     {"kinds/Backdrops", backdropKinds()},
        {"kinds/Rooms", roomKinds()},         {"kinds/Pagoda", pagodaKinds()},    {"kinds/Ascent", ascentKinds()},
        {"kinds/Devices", deviceKinds()},     {"kinds/Charts", chartKinds()},     {"kinds/Honours", honourKinds()},
        {"title/Title", titleKinds()},        {"title/Battlefield", duskKinds()}, {"kinds/Absent", absentKinds()},
        {"kinds/Envelopes", envelopeKinds()}, {"kinds/Hoards", hoardKinds()},     {"kinds/Occasions", occasionKinds()},
        {"kinds/Ranks", rankKinds()},         {"kinds/Festive", festiveKinds()},  {"kinds/Chosen", chosenKinds()},
        {"kinds/Lair", lairKinds()},          {"kinds/Carved", carvedKinds()},    {"kinds/Patron", patronKinds()},
        {"kinds/Blades", bladeKinds()}};
    return all;
}
}  // namespace

const std::map<std::string, Kind>& kinds() {
    static const KindTable all = [] {
        KindTable table;
        // insert() leaves an existing key alone, so a later duplicate is dropped silently.
        for (const Part& part : parts()) table.insert(part.table.begin(), part.table.end());
        return table;
    }();
    return all;
}

std::string sourceOf(const std::string& kind) {
    for (const Part& part : parts())
        if (part.table.contains(kind)) return "art/sheets/" + part.source;
    // An unknown kind yields an empty string, not an error.
    return {};
}

}  // namespace art
