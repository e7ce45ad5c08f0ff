/*
 * Reads a recipe file into looks and draws a look for a given `Shot`. `readLooks` turns rows that
 * begin with a kind into a `Look` through `parse`; other rows add picture ids to a look named
 * further up. `Look::draw` dresses a body through `dressed` and puts a shadow below it where one
 * is due, or draws a weapon or wings, for which a body serves as hider. Bodies come from `bodyOf`,
 * which remembers the last two per thread, so its references are short-lived.
 */
#include "art/figures/Wardrobe.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <optional>
#include <set>
#include <stdexcept>

#include "art/figures/Job.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/HeroWear.h"
#include "art/figures/model/HornedHead.h"

namespace art {
namespace {

Colour colourOf(const std::string& word) { return Colour::of(uint32_t(std::stoul(word, nullptr, 16))); }

/// What a body may wear besides its clothes; colours have no list.
const std::map<std::string, std::set<std::string>> ornaments = {
    {"helm", {"none", "band", "iron", "tassel", "phoenix", "pheasant", "dragon", "linen"}},
    {"crown", {"none", "scarf", "lotus", "plum", "phoenix", "lofty", "board", "official", "kerchief", "hat"}},
    {"shoulders", {"none", "plates", "lamellar", "beast", "wings", "dragon", "cloud", "flames", "feathers"}},
    {"chest", {"leather", "lamellar", "mirrors", "beast", "linen", "stole", "beads"}},
    {"collar", {"none", "high", "cloud", "fur"}},
    {"cape", {"none", "short", "long", "flame", "crane", "torn", "snow"}},
    {"back", {"none", "hat", "sheath", "whisk", "flags", "swords", "trigrams", "crags", "orbits", "arms"}},
    {"ribbon", {"none", "floating"}},
    {"hands", {"open", "offering"}},
    {"beard", {"short", "full", "long"}},
    {"hair", {"buns", "bun", "shorn"}},
    {"legs", {"serpent", "storm"}},
    {"skirt", {"short"}},
    {"build", {"broad", "hero", "stout"}},
    {"plate", {}},
    {"trim", {}},
    {"gem", {}},
    {"plume", {}},
    {"fur", {}},
    {"silk", {}},
    {"scarf", {}}};

/// body NAME cut splendour cloth under metal hair / weapon NAME kind splendour steel handle / wings NAME form feather
/// tip
Look parse(const std::vector<std::string>& row) {
    // A word that is missing from these tables makes `at` throw, so a misspelt recipe stops the
    // reading instead of giving some other look.
    static const std::map<std::string, Outfit::Cut> cuts = {
        {"armour", Outfit::Cut::Armour}, {"robe", Outfit::Cut::Robe}, {"coat", Outfit::Cut::Coat}};
    static const std::map<std::string, Weapon::Kind> kinds = {
        {"sword", Weapon::Kind::Sword},     {"staff", Weapon::Kind::Staff},   {"blade", Weapon::Kind::Blade},
        {"axe", Weapon::Kind::Axe},         {"maul", Weapon::Kind::Maul},     {"glaive", Weapon::Kind::Glaive},
        {"hammer", Weapon::Kind::Hammer},   {"spear", Weapon::Kind::Spear},   {"broom", Weapon::Kind::Broom},
        {"cane", Weapon::Kind::Cane},       {"scroll", Weapon::Kind::Scroll}, {"book", Weapon::Kind::Book},
        {"posy", Weapon::Kind::Posy},       {"basket", Weapon::Kind::Basket}, {"tray", Weapon::Kind::Tray},
        {"lantern", Weapon::Kind::Lantern}, {"fan", Weapon::Kind::Fan},       {"mortar", Weapon::Kind::Mortar},
        {"whisk", Weapon::Kind::Whisk}};
    static const std::map<std::string, Wings::Form> forms = {
        {"feathers", Wings::Form::Feathers}, {"hawk", Wings::Form::Hawk},     {"butterfly", Wings::Form::Butterfly},
        {"phoenix", Wings::Form::Phoenix},   {"shards", Wings::Form::Shards}, {"cloud", Wings::Form::Cloud},
        {"sun", Wings::Form::Sun},           {"flames", Wings::Form::Flames}, {"dragon", Wings::Form::Dragon},
        {"roc", Wings::Form::Roc},           {"seraph", Wings::Form::Seraph}};
    Look look{.name = row.at(1), .recipe = joined(row)};
    const auto colour = [&](size_t i) { return colourOf(row.at(i)); };
    const auto has = [&](const char* word) { return std::find(row.begin(), row.end(), word) != row.end(); };
    // The comma makes both assignments one statement; with a semicolon after the first, the `else`
    // would no longer belong to this `if`.
    if (row[0] == "body")
        look.what = Outfit{cuts.at(row.at(2)), std::stoi(row.at(3)), colour(4),   colour(5), colour(6),
                           colour(7),          has("woman"),         has("beard")},
        look.behind = has("behind");
    else if (row[0] == "weapon")
        look.what = Weapon{kinds.at(row.at(2)), std::stoi(row.at(3)), colour(4), colour(5), {}, has("rich")};
    else if (row[0] == "mount") look.what = Steed{{row.begin() + 2, row.end()}};
    else look.what = Wings{forms.at(row.at(2)), colour(3), colour(4)};
    for (const std::string& word : row) {
        if (word.starts_with("halo:")) look.halo = pixelOf(nameAndColour(word).second);
        if (auto* weapon = std::get_if<Weapon>(&look.what); weapon && word.starts_with("light:"))
            weapon->light = colourOf(word.substr(6));
        if (auto* weapon = std::get_if<Weapon>(&look.what); weapon && word.starts_with("size:"))
            weapon->size = std::stof(word.substr(5));
        if (auto* outfit = std::get_if<Outfit>(&look.what)) {
            const size_t colon = word.find(':');
            // Words read by their position, and flags such as `woman`, have no colon and were
            // dealt with above.
            if (colon == std::string::npos || word.starts_with("halo:")) continue;
            if (word.starts_with("face:")) outfit->face = word.substr(5);
            else {
                // `he:helm:iron` is looked up as `helm`, from 3 to the colon at 7, and gives the
                // kind `iron`, but it is stored under `he:helm`, so the prefix is kept for whoever
                // reads the ornaments.
                const size_t own = word.starts_with("he:") ? 3 : 0, end = word.find(':', own);
                const auto& known = ornaments.at(word.substr(own, end - own));
                const std::string kind = word.substr(end + 1);
                if (!known.empty() && !known.contains(kind)) throw std::runtime_error("nobody knows " + word);
                outfit->ornaments[word.substr(0, end)] = kind;
            }
        }
    }
    return look;
}

}  // namespace

// The first look of that name, or null. The pointer goes into `looks` and is void once the vector
// grows or goes away.
const Look* findLook(const std::vector<Look>& looks, const std::string& name) {
    const auto it = std::find_if(looks.begin(), looks.end(), [&](const Look& look) { return look.name == name; });
    return it == looks.end() ? nullptr : &*it;
}

/// 1021003-1021005 stands for all three; ":ffd0a0" tints, "/2" is for sex 2 alone.
static void addPictures(std::vector<Look::Shown>& shown, const std::vector<std::string>& row, size_t from) {
    for (size_t i = from; i < row.size(); ++i) {
        const auto [ids, tint] = nameAndColour(row[i]);
        const size_t dash = ids.find('-'), slash = ids.find('/');
        // `std::stoi` stops at the first sign that is no digit, so `1021003-1021005/2` gives first
        // 1021003, last 1021005 and, from behind the slash, sex 2: three entries. A last id below
        // the first adds nothing.
        const int first = std::stoi(ids), last = dash == std::string::npos ? first : std::stoi(ids.substr(dash + 1));
        const int sex = slash == std::string::npos ? 0 : std::stoi(ids.substr(slash + 1));
        for (int id = first; id <= last; ++id) shown.push_back({std::to_string(id), tint, sex});
    }
}

std::vector<Look> readLooks(const std::string& file) {
    std::vector<Look> looks;
    // Places, not pointers, because `looks` moves its elements when it grows.
    std::map<std::string, size_t> named;
    eachRecipe(file, [&](const std::vector<std::string>& row) {
        if (row[0] == "body" || row[0] == "weapon" || row[0] == "wings" || row[0] == "mount") {
            named[row.at(1)] = looks.size();
            looks.push_back(parse(row));
            return;
        }
        const bool rides = row[0] == "riding";
        // The look must have been declared further up, or `at` throws. A `riding` row has the name
        // as its second word and the ids after it; otherwise the first word itself is the name.
        Look& look = looks[named.at(row.at(rides ? 1 : 0))];
        look.recipe += joined(row);
        addPictures(rides ? look.riders : look.pictures, row, rides ? 2 : 1);
    });
    return looks;
}

/// The same body is asked for from all sides, one after the other. What only hides a weapon or wings needs no shade.
static const Sculpture& bodyOf(const Outfit& outfit, const Pose& pose, bool shaded) {
    // Slot 0 holds the unshaded body, slot 1 the shaded one, so a hider does not push out the body
    // that was drawn. Both belong to the thread and need no lock. The reference handed out is good
    // until this thread asks for another outfit or pose with the same `shaded`.
    thread_local struct {
        Outfit outfit;
        Pose pose;
        std::optional<Sculpture> body;
    } both[2];
    auto& last = both[shaded];
    if (!last.body || !(last.outfit == outfit) || !(last.pose == pose)) {
        last.outfit = outfit, last.pose = pose;
        last.body = heroBody(outfit, pose);
        if (shaded) last.body->shade(outfit.close ? 0.32f : 0);  // from near, unlit folds look sooty
    }
    return *last.body;
}

/// Each pixel of a shadow as dark as the nine around it.
static void soften(Picture& shadow) {
    // The sums read from a copy, or pixels already softened would leak into the next ones. The
    // outermost pixels stay as they are; a lone pixel of 255 becomes nine of 28.
    const Picture sharp = shadow;
    for (int y = 1; y + 1 < sharp.h; ++y)
        for (int x = 1; x + 1 < sharp.w; ++x) {
            int sum = 0;
            for (int i = 0; i < 9; ++i) sum += sharp.at(x + i % 3 - 1, y + i / 3 - 1).a;
            shadow.at(x, y).a = uint8_t(sum / 9);
        }
}

/// Where somebody stands in a window: without a shadow he would hang before the picture behind him. The light of a hall
/// draws no outlines, and comes from above.
static Cel floorBelow(const Sculpture& body, const Sculpture::View& view) {
    constexpr double soft = 6;
    static const Vec lamp = Vec{0.26f, 0.95f, 0.10f}.unit();
    // Drawn at a sixth of the size, so that two passes of `soften`, each reaching one small pixel,
    // blur about twelve pixels of the full picture at little cost.
    Cel shadow = body.drawShadow({.direction = view.direction, .pixels = view.pixels / soft}, lamp);
    for (int pass = 0; pass < 2; ++pass) soften(shadow.picture);  // or its few pixels would be seen as steps
    shadow = enlargedSoftly(shadow, soft);
    return over(over(shadow, shadow), body.drawTouch(view));  // floors are dark there
}

/// The clothes, or those of whoever holds the weapon.
static Outfit::Cut cutOf(const Look& look) {
    if (const auto* outfit = std::get_if<Outfit>(&look.what)) return outfit->cut;
    const auto* weapon = std::get_if<Weapon>(&look.what);
    // Wings and mounts say nothing about clothes and count as armour.
    if (!weapon) return Outfit::Cut::Armour;
    return weapon->kind == Weapon::Kind::Staff                       ? Outfit::Cut::Robe
           : weapon->kind == Weapon::Kind::Blade || weapon->isTool() ? Outfit::Cut::Coat
                                                                     : Outfit::Cut::Armour;
}

// Follows from `cutOf` alone: a staff stands for a robe and so for `School::Staff`, a blade or
// tool for a coat and `School::Blade`, the rest for `School::Sword`.
School Look::school() const {
    const Outfit::Cut cut = cutOf(*this);
    return cut == Outfit::Cut::Robe ? School::Staff : cut == Outfit::Cut::Coat ? School::Blade : School::Sword;
}

/// How somebody stands in his clothes where they are shown.
static std::pair<Outfit, Pose> dressed(const Outfit& outfit, const Shot& shot, bool behind) {
    Outfit worn = outfit;
    // The order matters: a shot may turn the wearer into a woman, and the beard goes by the
    // result.
    worn.female |= shot.female, worn.beard &= !worn.female;
    worn.close = shot.pixels > 100;
    worn.unarmed = shot.unarmed;
    Pose pose = shot.pose;
    if (shot.unarmed) pose.rightHand = {-0.285f, -0.475f, 0.07f};
    // The tests below run one after the other and a later one overwrites an earlier: `hands` beats
    // the hero's sleeve, a horned head beats both. On the map, from behind or when poised, the
    // left hand stays where the shot's pose has it.
    const bool gestures = !shot.onMap && !behind && !shot.poised;  // an arm before the breast looks lost from behind
    // Leaves a man's left hand as the pose has it; for a woman the test for `female` comes first
    // and still moves hers.
    const bool threatens = shot.threatens && worn.cut == Outfit::Cut::Armour;
    if (gestures && worn.cut != Outfit::Cut::Armour) pose.raised = 1;
    if (gestures && worn.female)  // a hand at the hip, or raised before her so that the sleeve falls open
        pose.leftHand = worn.cut == Outfit::Cut::Armour ? Vec{0.225f, -0.36f, 0.10f} : Vec{0.27f, -0.06f, 0.20f};
    else if (gestures && !threatens)  // a fist at the belt, a hand that holds a spell, two fingers raised
        pose.leftHand = worn.cut == Outfit::Cut::Armour ? Vec{0.200f, -0.375f, 0.115f}
                        : worn.cut == Outfit::Cut::Robe ? Vec{0.32f, -0.05f, 0.24f}
                                                        : Vec{0.19f, 0.02f, 0.33f};
    if (gestures && isHero(worn) && worn.cut == Outfit::Cut::Coat)  // his sleeve hangs down before him
        pose.raised = 0.35f, pose.leftHand = {0.06f, -0.17f, 0.34f};
    if (gestures && !worn.wears("hands").empty())  // who never fights holds out a hand
        pose.raised = 0.3f, pose.leftHand = {0.36f, -0.24f, 0.22f};
    if (gestures && isHorned(worn)) pose.raised = 1, pose.leftHand = {0.40f, 0.10f, 0.12f};  // a fist
    return {worn, pose};
}

Cel Look::draw(const Shot& shot) const {
    Sculpture::View view{.direction = shot.direction, .pixels = shot.pixels, .portrait = !shot.onMap};
    const auto shine = [&](const Cel& cel) { return halo ? withHalo(cel, *halo) : cel; };
    if (const auto* outfit = std::get_if<Outfit>(&what)) {
        const auto [worn, pose] = dressed(*outfit, shot, behind);
        const Sculpture& body = bodyOf(worn, pose, true);
        const Cel cel = shine(body.draw(view));
        if (!shot.onMap) return over(floorBelow(body, view), cel);
        return shot.rides ? cel : over(body.drawShadow(view), cel);
    }
    // A weapon or wings have no body of their own, so a plain one in fitting clothes is set up
    // merely to hide what lies behind it.
    Outfit bearer{.cut = cutOf(*this), .female = shot.female};
    if (!isWings() || shot.build == "broad") bearer.ornaments["build"] = shot.build;  // women wear the same wings
    // When the wearer is known, his real clothes and gestures do the hiding, so the cut follows
    // the outline he is drawn with.
    if (shot.bearer && !isWings()) {
        const auto [worn, pose] = dressed(*shot.bearer, shot, false);
        view.hider = &bodyOf(worn, pose, false);
    } else view.hider = &bodyOf(bearer, shot.pose, false);
    if (const auto* wings = std::get_if<Wings>(&what)) {
        Wings worn = *wings;
        worn.close = shot.pixels > 100;
        // In a window the pair is drawn whole, without a cut.
        if (!shot.onMap) view.hider = nullptr;
        Sculpture pair = heroWings(worn, shot.pose);
        if (worn.close) pair.shade(0.3f);  // each row of feathers lies in the shade of the one before it
        return shine(pair.draw(view));
    }
    // Bodies and wings have returned by now. A mount must not come here: `std::get` would throw.
    Weapon held = std::get<Weapon>(what);
    held.female = shot.female, held.broad = shot.build == "broad", held.alone = shot.alone;
    held.low = shot.threatens && !shot.onMap;
    if (shot.alone) view.hider = nullptr;
    return shine(heroWeapon(held, shot.pose, shot.direction).draw(view));
}

}  // namespace art
