// Monsters, townspeople and things: from the art package, or our own beasts and people.
#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numeric>
#include <optional>

#include "art/common/Numbers.h"
#include "art/common/Scale.h"
#include "art/common/Work.h"
#include "art/figures/Creatures.h"
#include "art/figures/Figure.h"
#include "art/figures/Job.h"
#include "art/figures/Retouch.h"
#include "art/figures/Soldiers.h"
#include "art/figures/SourceAnimation.h"
#include "art/figures/Wardrobe.h"
#include "art/figures/beasts/Beasts.h"
#include "art/figures/beasts/Body.h"
#include "art/figures/model/HornedHead.h"
#include "art/figures/model/Minerals.h"
#include "art/figures/model/OnStage.h"
#include "art/figures/model/Puppet.h"
#include "art/figures/model/Stances.h"

namespace art {
namespace {

/// An action of a monster, and which drawings it is made of. A blow is all that they strike with; who is hit lights up.
struct Action {
    // The name is what the game plays; the source is where the drawings come from. Drawings are
    // keyed by source, so two actions with one source share them.
    std::string name, source;
    // Frames of the source in the order they are shown. A frame may come up more than once and is
    // still drawn only once.
    std::vector<int> order;
    // How long each shown frame stays, in 1/60 seconds.
    int interval;
};
using Draw = std::function<Cel(const Action& action, int frame, int direction)>;

// Fits the drawings that exist to the actions the game wants. The length of a pass is fixed, so an
// animation with more frames shows each of them for a shorter time.
std::vector<Action> actionsOf(const SourceAnimation& animation) {
    struct Plan {
        std::string name, source;
        int pass;  // 1/60 seconds from the first frame to the last
    };
    static const std::vector<Plan> plans = {
        {"stand", "stance", 72}, {"walk", "run", 36}, {"run", "run", 32}, {"attack", "swing", 32}, {"dead", "die", 36}};
    std::vector<Action> actions;
    for (const Plan& plan : plans) {
        // Where the package lacks a source, the figure shows its stance instead, but keeps the
        // name and the pace of the action that was asked for.
        Action action{plan.name, animation.frames(plan.source) ? plan.source : "stance", {}, 0};
        const int count = animation.frames(action.source);
        action.order.resize(count);
        std::iota(action.order.begin(), action.order.end(), 0);
        // Both ends are left out on the way back, or they would show twice in a row when it
        // repeats: four frames give 0 1 2 3 2 1. It goes by the plan's name, so a walk that fell
        // back on the stance does not turn around.
        if (plan.name == "stand")  // breathing goes back the way it came
            for (int i = count - 2; i > 0; --i) action.order.push_back(i);
        // A stance of four frames has six steps, and 72 / 6 = 12; a walk of eight has 36 / 8 =
        // 4.5, rounded to 5. The inner max keeps an empty order from dividing by zero, the outer
        // one keeps long animations from showing a frame for less than 2.
        action.interval =
            std::max(2, int(std::lround(double(plan.pass) / double(std::max<size_t>(1, action.order.size())))));
        actions.push_back(std::move(action));
    }
    return actions;
}

/// Models breathe in and out again.
const std::vector<Action>& modelActions() {
    // The highest frame of each action must fit the divisors in momentOfModel. Whoever changes the
    // number of frames here has to change them there as well.
    static const std::vector<Action> actions = {{"stand", "stand", {0, 1, 2, 3, 4, 3, 2, 1}, 10},
                                                {"walk", "walk", {0, 1, 2, 3, 4, 5, 6, 7}, 5},
                                                {"run", "run", {0, 1, 2, 3, 4, 5, 6, 7}, 4},
                                                {"attack", "attack", {0, 1, 2, 3, 4, 5, 6, 7}, 4},
                                                {"dead", "dead", {0, 1, 2, 3, 4, 5}, 6}};
    return actions;
}

/// Companions have twelve frames of each; some stand beside the anchor and circle around it when they strike.
const std::vector<Action>& companionActions() {
    static const std::vector<int> all = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11};
    // A companion's blow is named "attack" but posed and keyed as "magic": what asks for the name
    // sees a blow, what asks for the source does not.
    static const std::vector<Action> actions = {{"stand", "stand", {0, 1, 2, 3, 4, 5, 6, 5, 4, 3, 2, 1}, 12},
                                                {"walk", "walk", all, 5},
                                                {"attack", "magic", all, 4}};
    return actions;
}

// The actions of people from the wardrobe. Frames simply count up, because momentOf turns them
// into a moment, and standing is a full round instead of a way there and back.
const std::vector<Action>& ownActions() {
    static const std::vector<Action> actions = [] {
        const auto frames = [](const std::string& name, int count, int interval) {
            Action action{name, name, std::vector<int>(count), interval};
            std::iota(action.order.begin(), action.order.end(), 0);
            return action;
        };
        return std::vector{frames("stand", 6, 12), frames("walk", 8, 5), frames("run", 8, 4), frames("attack", 7, 4),
                           frames("dead", 6, 6)};
    }();
    return actions;
}

// Turns a frame into a moment of its action. What loops stops short of 1, since 1 looks like 0 and
// would show twice: the last of 6 standing frames is 5/6. What ends must reach its end: the last
// of 6 dying frames is 5/5 = 1. A single frame shows the middle, which also avoids dividing by
// zero.
float momentOf(const Action& action, int frame) {
    const auto count = float(action.order.size());
    if (count == 1) return 0.5f;
    const bool loops = action.name == "stand" || action.name == "walk" || action.name == "run";
    return float(frame) / (loops ? count : count - 1);
}

/// Monsters act in all directions; everything else stands where it is, in an entry named like the figure.
const std::vector<int> everySide = {0, 1, 2, 3, 4}, ahead = {4};
/// Giants are always seen aslant, which costs less than half of the room; they move as slowly as they are heavy.
const std::vector<int> aslant = {1, 3};
// Factor on the interval of each frame, cut down to a whole number: 5 becomes 7, 4 becomes 6.
constexpr double heavy = 1.5;

// The key under which perform remembers a drawing. It holds the source and not the action's name;
// that is how actions come to share drawings.
std::string nameOf(const Action& action, int frame, int direction) {
    return action.source + std::to_string(frame) + "_d" + std::to_string(direction);
}

// Draws what the actions need and enters it into the figure, each drawing once however often it is
// shown. Being a giant counts for monsters only; anything else is seen from ahead.
void perform(Figure& figure, bool isMonster, const std::vector<Action>& actions, const Draw& draw,
             bool isGiant = false) {
    const std::vector<int>& directions = !isMonster ? ahead : isGiant ? aslant : everySide;
    std::map<std::string, int> drawn;
    for (const Action& action : actions) {
        // Drawings of this action that are not yet in the figure. They are gathered first because
        // drawing goes frame by frame, while the entries below go direction by direction.
        std::map<std::pair<int, int>, Cel> cels;
        for (const int frame : action.order)  // one pose serves all directions
            for (const int direction : directions)
                if (!drawn.contains(nameOf(action, frame, direction)) && !cels.contains({direction, frame}))
                    cels[{direction, frame}] = draw(action, frame, direction);
        for (const int direction : directions) {
            const std::string towards = "_d" + std::to_string(direction);
            for (const int frame : action.order) {
                // Inserts a placeholder if the key is new, which is then replaced by the drawing's
                // index in the figure. A second showing finds the index and adds only another
                // frame.
                const auto [it, isNew] = drawn.try_emplace(nameOf(action, frame, direction));
                if (isNew) it->second = figure.add(std::move(cels[{direction, frame}]));
                figure.frame(isMonster ? action.name + towards : "", it->second,
                             isGiant ? int(action.interval * heavy) : action.interval);
            }
        }
        // Things and townspeople have a single entry without a name, so they take the first
        // action, which must be the standing one, and leave out the rest.
        if (!isMonster) return;
    }
}

/// What a line says besides who it is.
struct Extras {
    double size = 1;
    uint32_t tint = 0xffffff;
    std::optional<Pixel> halo;
    int girth = 0;       // of giants
    std::string stance;  // how a person waits

    explicit Extras(const std::vector<std::string>& row) {
        // The first two words are the id and the kind; options may stand anywhere after them.
        // Words that are no option are passed over, because the same row also names models,
        // clothes and weapons.
        for (size_t i = 2; i < row.size(); ++i) {
            const std::string& word = row[i];
            if (word.starts_with("tint:")) tint = nameAndColour(word).second;
            if (word.starts_with("halo:")) halo = pixelOf(nameAndColour(word).second);
            if (word.starts_with("stance:")) stance = word.substr(7);
            if (word.starts_with("giant:")) girth = std::stoi(word.substr(6));
            // A size is an x followed by a digit or a point, as in "x1.3" for 1.3. The second
            // character is checked so that a name beginning with x is not taken for a number, on
            // which stod would throw.
            if (word[0] == 'x' && word.size() > 1 &&
                std::string_view(".0123456789").find(word[1]) != std::string_view::npos)
                size = std::stod(word.substr(1));
        }
    }
    // The halo is put around the body before the shadow is laid beneath, so the shadow itself does
    // not glow.
    Cel finish(const Cel& shadow, const Cel& body) const { return over(shadow, halo ? withHalo(body, *halo) : body); }
};

/// Other figures that show the same drawings in another tint.
using Likes = std::vector<std::vector<std::string>>;

/// How a body waits in a window: how far it turns toward whoever looks, and between which moments it breathes.
struct Waiting {
    // As a share of a turn toward the viewer; a negative one turns the other way.
    float toward;
    std::string action = "stand";
    // An end of 0 means no stretch was chosen: modelBreath then takes the ordinary breathing and
    // ignores both the action and the beginning.
    float from = 0, to = 0;
};

/// The side from which one sees at once what it is. People and beasts without a line here need none.
const std::map<std::string, Waiting> bestSides = {
    {"magic/golem", {0.45f, "attack", 0, 0.1f}},  // upright: bent down it is a heap of stones
    {"magic/power_golem", {0.45f, "attack", 0, 0.1f}},
    {"indian/fire_golem", {0.45f, "attack", 0, 0.1f}},
    {"magic/dragon", {0.42f, "magic", 0.60f, 0.62f}},  // its head low between both wings
    {"magic/evil_dragon", {0.42f, "magic", 0.60f, 0.62f}},
    {"fauna/dragon", {0.30f, "attack", 0.14f, 0.19f}},  // its whole neck before a raised wing
    {"fauna/tiger", {0.18f, "walk", 0.20f, 0.24f}},     // toward the viewer, each paw on the floor
    {"fauna/lion", {0.12f, "walk", 0.27f, 0.32f}},      // his mane before the body, all paws on the ground
    {"loong", {0.35f, "coil", 0, 0.5f}},
    {"phoenix", {0.35f}},  // both wings spread
    {"egypt/scarab", {0.4f}},
    {"fauna/deer", {0.10f, "stand", 0.01f, 0.9f}},              // all four legs apart
    {"fauna/horse_pure_black", {0.10f, "run", 0.10f, 0.13f}}};  // a general at full gallop

/// Other beasts of the package, all four paws on the floor.
const Waiting fourSquare{0.18f};

/// Somebody in a window, until he has breathed in.
struct Breath {
    // The number of different drawings, and how long each is shown; how many frames come of them
    // is up to paintLarge.
    int frames, interval;
    // Must be ready to draw at any scale, since larger() first asks for frame 0 at scale 1 to
    // measure it.
    std::function<Cel(int frame, double larger)> draw;
    bool goesOn = false;  // from the last drawing to the first one, instead of back through all

    /// As large as the largest stage.
    double larger() const {
        // The tighter side decides: a first drawing of 100 by 170 allows 4.2 and 2, so it becomes
        // 2 times as large. Small figures stop at 3.5, and none is ever made smaller than in play.
        // Only frame 0 is measured, so later ones may reach a little beyond.
        constexpr double widest = 420, highest = 340, most = 3.5;
        const Picture usual = draw(0, 1).picture;
        return std::clamp(std::min(widest / usual.w, highest / usual.h), 1., most);
    }
};

/// Once more as windows show them: breathing, half turned.
bool paintLarge(const Folders& folders, const std::string& id, const Extras& extras, const Likes& likes,
                const Breath& breathing) {
    // Fills a figure of its own, apart from the one for maps, and writes it under the id with "_1"
    // added.
    const double larger = breathing.larger();
    const int breath = breathing.frames, interval = breathing.interval;
    Figure figure;
    std::vector<int> drawings;
    for (int i = 0; i < breath; ++i) drawings.push_back(figure.add(breathing.draw(i, larger)));
    // Five drawings become eight frames, 0 1 2 3 4 3 2 1: at i = 5 the index is 8 - 5 = 3. Neither
    // end is doubled when it starts again. What goes on shows each drawing once and then begins
    // anew.
    for (int i = 0; i < (breathing.goesOn ? breath : 2 * breath - 2); ++i)
        figure.frame("", drawings[i < breath ? i : 2 * breath - 2 - i], interval);
    const auto define = [&](const std::string& who, uint32_t tint) {
        // The detail is in percent of the size in play, so that the enlarged drawings are known to
        // be finer and not the figure bigger.
        return figure.define(folders.assets, who + "_1",
                             {.directional = false, .tint = tint, .detail = int(100 * larger)});
    };
    // The sheets come first, then the entries that show them. The first failure stops the rest.
    // Likes take nothing but the tint from their own line.
    return figure.writeSheets(folders.assets, id + "_1") && define(id, extras.tint) &&
           std::all_of(likes.begin(), likes.end(),
                       [&](const auto& like) { return define(like.at(0), Extras(like).tint); });
}

/// A line of the recipes with all that painting it needs.
struct Order {
    // These are references: the folders, the row and the likes must outlive the order and whatever
    // holds on to it.
    const Folders& folders;
    const std::vector<std::string>& row;
    const Likes& likes;
    // Members are set in the order they are declared. The id and the extras read the row, and the
    // flags below read both, so none of them may move up.
    const std::string& id = row.at(0);
    const Extras extras{row};
    // A companion counts as a monster too, which gives it all directions and named actions.
    const bool isCompanion = id.starts_with("scene/player/"), isTownsman = id.starts_with("scene/npc/"),
               isMonster = isCompanion || id.starts_with("scene/monster/"), isGiant = extras.girth > 0;
    const int detail = isTownsman ? 150 : 100;  // who only stands there takes little room
};

/// Of the armed, every other one sinks to his knees and falls on his face instead of his back; giants would bury whoever
/// fights them.
std::string ownWay(const Order& order, const std::string& action) {
    // The last character's code decides: an id ending in 2 topples, one ending in 3 falls on his
    // back. That way the same figure falls alike each time it is painted, without any chance
    // involved.
    return action == "dead" && !order.isGiant && order.id.back() % 2 == 0 ? "topple" : action;
}

/// Which part of its motion a model shows in a frame.
float momentOfModel(const Action& action, int frame, bool isCompanion) {
    // The frame that would be moment 1. A companion breathes through frames 0 to 6 and reaches 1
    // at the turn; other models end at 4/5. Walking in 8 frames ends at 7/8, just before it
    // repeats, while a death of 6 frames ends at 5/5. The max keeps an action of one frame from
    // dividing by zero.
    const int last = isCompanion                                     ? action.name == "stand" ? 6 : 12
                     : action.name == "stand"                        ? 5
                     : action.name == "walk" || action.name == "run" ? 8
                                                                     : std::max(1, int(action.order.size()) - 1);
    return float(frame) / float(last);
}

/// A beast: from ahead it would have no length.
bool isLong(const Puppet& puppet) {
    // Compares the length along z with the height: 1.6 long and 2.0 high is long, as 1.6 exceeds
    // 1.5.
    const auto [low, high] = puppet.box();
    return high.z - low.z > 0.75f * (high.y - low.y);
}

/// Seen exactly from behind, all four legs in one line, a beast seems to stand upright; so it shows a little of its side.
float asideFor(int direction) { return direction == 0 ? 0.52f : direction == 4 ? -0.33f : 0; }

/// Beasts draw back and leap at whoever stands before them: so far, at that moment of a blow.
float leapAt(float moment) {
    // Both terms share the span from 0.28 to 0.45, so drawing back gives way to the leap without a
    // jump. From 0.70 on it returns, to be in its place when the blow is over.
    const auto softly = [&](float from, float to) { return art::softly(from, to, moment); };
    return -0.16f * softly(0, 0.25f) * (1 - softly(0.28f, 0.45f)) +
           0.40f * softly(0.28f, 0.45f) * (1 - softly(0.70f, 1));
}

// Looks for the kind anywhere in the model's path, so "fauna/tiger" has claws.
bool hasClaws(const std::string& model) {
    return std::ranges::any_of(std::array{"tiger", "lion", "bear", "wolf", "fox", "mastiff"},
                               [&](const char* kind) { return model.find(kind) != std::string::npos; });
}

/// Where `claws` have just torn the air.
Cel gash(const Vec& way, const Vec& claws, float moment) {
    // The marks live from moment 0.36 to 0.78 of the blow; before and after there is an empty
    // drawing.
    const float age = (moment - 0.36f) / 0.42f;
    if (age <= 0 || age >= 1) return {};
    // The power below 1 makes it flare up fast and die slowly: the sine peaks at an age of about
    // 0.31, near moment 0.49.
    const float scale = float(heroPixels), fades = std::sin(float(M_PI) * std::pow(age, 0.6f));
    // From the ground to the picture: depth is halved and height shrinks to 0.866, as seen from 30
    // degrees above, and y grows downward. Claws lower than 0.65 are lifted to that height so the
    // marks don't lie on the floor.
    const Spot at{way.x * claws.z * scale, (way.z * 0.5f * claws.z - 0.866f * std::max(0.65f, claws.y)) * scale};
    const int reach = int((1.7f + claws.z + claws.y) * scale);
    Light light(-reach, -reach, reach, reach);
    // Three claws side by side, each mark a little to the right of and below the one before.
    for (int i = -1; i <= 1; ++i) {
        std::vector<Knot> knots;
        for (int k = 0; k <= 8; ++k) {
            // The marks grow downward as they are torn and have their full length at an age of 1 /
            // 2.4, about 0.42. The bow is 0 at the top and 1 halfway, which bends them and makes
            // them thin and dim toward the ends.
            const float t = float(k) / 8 * std::min(1.f, 2.4f * age), bow = std::sin(float(M_PI) * t);
            knots.push_back({{at.x + scale * (0.17f * float(i) + 0.38f * (0.5f - t) + 0.12f * bow),
                              at.y + scale * (0.75f * t - 0.40f + 0.06f * float(i))},
                             0.075f * scale * bow + 0.6f,
                             fades * (0.25f + 0.75f * bow)});
        }
        light.strand(knots, {1.0f, 0.88f, 0.70f});
    }
    return light.cel();
}

/// In the saddle with a weapon in his hand.
Pose fightingPose(const std::string& action, float moment) {
    // The legs stay in the stirrups whatever he does; anything but walking and running sits as if
    // standing still.
    Pose pose = stirruped(ridingPose(action == "walk" || action == "run" ? action : "stand", moment));
    if (action == "attack" || action == "magic") {
        const Pose blow = poseOf("attack", moment);
        pose.rightHand = blow.rightHand, pose.blade = blow.blade;
        // A seated man can't put his whole body into it, so only part of the twist and lean of a
        // blow on foot is taken over.
        pose.twist = 0.7f * blow.twist, pose.lean = 0.5f * blow.lean;
    } else pose.rightHand = {-0.48f, -0.12f, 0.12f}, pose.blade = {-0.78f, 0.62f, 0.10f}, pose.twist = 0.1f;
    return pose;
}

/// A model with whoever rides it: "rider:BODY+WEAPON:SIZE". From `near` he has fingers and finer folds.
Puppet puppetOf(const Order& order, const std::vector<std::string>& row, bool near = false) {
    // Without a rider the model is returned as it is; otherwise he is seated as a function that
    // sculpts him for each moment.
    Puppet puppet(order.folders.packages, row, 2);
    const auto word = std::ranges::find_if(row, [](const auto& one) { return one.starts_with("rider:"); });
    if (word == row.end()) return puppet;
    // The last colon is wanted, as the first belongs to "rider:". In "rider:knight+lance:0.9" the
    // plus is at 12 and the colon at 18, which leaves "knight", "lance" and "0.9".
    const size_t plus = word->find('+'), colon = word->rfind(':');
    const std::vector<Look> looks = readLooks(order.folders.recipes + "/people.txt");
    const Look *body = findLook(looks, word->substr(6, plus - 6)),
               *held = findLook(looks, word->substr(plus + 1, colon - plus - 1));
    const std::optional<Arms> arms = armsOf(word->substr(plus + 1, colon - plus - 1));
    // What he holds may be a weapon from people.txt or a soldier's arms; one of the two is enough.
    // If a word names both, the arms win below.
    if (!body || (!held && !arms)) throw std::runtime_error("nobody knows " + *word);
    // Outfit and weapon are copied because the looks end with this function, while the puppet
    // keeps the rider's function, which captures by value. A body that is no outfit throws here.
    Outfit outfit = std::get<Outfit>(body->what);
    outfit.close = near;
    Weapon weapon = held ? std::get<Weapon>(held->what) : Weapon{};
    weapon.broad = isBroad(outfit);
    puppet.seat(
        [=](const std::string& action, float moment) {
            if (arms) return soldier(outfit, *arms, action, moment, true).painted();
            const Pose pose = fightingPose(action, moment);
            Sculpture he = heroBody(outfit, pose);
            he.add(heroWeapon(weapon, pose, 3));
            return he.painted();
        },
        std::stof(word->substr(colon + 1)));
    return puppet;
}

// Chooses how a model shows itself in a window and poses it beforehand, so that drawing at any
// scale only needs the finished portraits.
Breath modelBreath(const Order& order, const Puppet& puppet) {
    constexpr int breath = 5;
    const std::vector<std::string>& row = order.row;
    const bool isBeast = isLong(puppet);
    const auto best = bestSides.find(row.at(2));
    const bool walks = isBeast && row.at(2).starts_with("fauna/") && puppet.lift() == 0;
    // A model's own line comes first, then the rule for package beasts that stand on the ground.
    // Of the others, long ones turn away a little and upright ones turn toward the viewer.
    const Waiting waits = best != bestSides.end() ? best->second
                          : walks                 ? fourSquare
                                                  : Waiting{isBeast ? -0.20f : 0.35f};
    std::vector<std::string> slim = row;  // legs are made thick to be seen from afar
    std::erase_if(slim, [](const std::string& word) { return word.starts_with("stout:"); });
    const bool rides = std::ranges::any_of(row, [](const auto& word) { return word.starts_with("rider:"); });
    // A second puppet is built only where it would look different: with a rider, who gets his
    // finer form, or when thick legs were dropped. Otwerwise the one from the map serves.
    const std::optional<Puppet> own =
        rides || slim.size() < row.size() ? std::optional<Puppet>(puppetOf(order, slim, true)) : std::nullopt;
    const Puppet& shown = own ? *own : puppet;
    std::vector<Portrait> breathing;
    // A chosen stretch is walked from end to end, so the tiger goes from 0.20 to 0.24 in steps of
    // 0.01. Ordinary breathing divides by 5 and stops at 0.8, the same moments as on maps.
    for (int i = 0; i < breath; ++i)
        breathing.push_back(waits.to > 0
                                ? shown.pose(waits.action, std::lerp(waits.from, waits.to, float(i) / (breath - 1)))
                                : shown.pose("stand", float(i) / breath));
    const OnStage stage({&breathing.front(), &breathing.back()}, waits.toward);
    // Portraits, stage and extras are captured by value, because the breath is used after this
    // function has returned.
    return {breath, 10, [=, extras = order.extras](int frame, double larger) {
                const double pixels = heroPixels * larger;
                const Portrait& now = breathing[size_t(frame)];
                return extras.finish(stage.shadow(now, pixels), stage.body(now, pixels));
            }};
}

/// A companion that stands beside its hero circles around him when it strikes.
Cel besideHero(const Order& order, Cel cel, const Action& action, float moment) {
    if (std::ranges::find(order.row, "beside") == order.row.end()) return cel;
    // One and a fifth of heroPixels to the right while at rest. During a blow the angle makes one
    // full round, and the height is flattened to 0.7 because the circle lies on the ground: at
    // moment 0.25 it stands straight below the anchor.
    const double aside = std::round(heroPixels * 1.2), angle = action.name == "attack" ? moment * 2 * M_PI : 0;
    cel.x += int(aside * std::cos(angle)), cel.y += int(aside * std::sin(angle) * 0.7);
    return cel;
}

// Paints a model for maps and, unless it is a companion, for windows too. Posing is kept apart
// from drawing, so each pose is worked out once and then seen from all sides.
bool paintModel(const Order& order, Figure& figure) {
    const Puppet puppet = puppetOf(order, order.row);
    std::map<std::string, Portrait> poses;  // each serves all directions
    const bool isBeast = isLong(puppet);
    // rearing up to bite it would stand there like a man, too: away from the viewer it runs at its prey
    const bool rears = isBeast && !order.isGiant && order.row.at(2).starts_with("fauna/");
    const Vec claws = rears ? puppet.claws() : Vec{};
    // Points into the static list of modelActions, which stays as long as the program runs. There
    // must be a "run" in it.
    static const Action& running = *std::ranges::find(modelActions(), "run", &Action::name);
    const Draw draw = [&](const Action& action, int frame, int direction) {
        // Directions 0 and 1 look away from the viewer. The test is on the source, so a
        // companion's "magic" does not rush.
        const bool rushes = rears && action.source == "attack" && direction < 2;
        // Frames of the blow are used as frames of the run, which works because both have eight.
        const Action& shown = rushes ? running : action;
        const bool away = direction < 2 && order.row.at(2) == "loong";
        // Keyed by what is shown, so a rush finds the poses that running has already made. The
        // loong is posed differently when seen from behind and needs a key of its own.
        const std::string key = shown.source + std::to_string(frame) + (away ? "away" : "");
        const float moment = momentOfModel(shown, frame, order.isCompanion);
        auto it = poses.find(key);
        if (it == poses.end()) it = poses.emplace(key, puppet.pose(shown.source, moment, away)).first;
        const Portrait::View view{.direction = direction,
                                  .pixels = heroPixels,
                                  .toward = isBeast && !puppet.flaps() ? asideFor(direction) : 0};
        Cel below = it->second.drawShadow(view);
        // The trail lies on the shadow but under the body, which is put on top in the next step.
        if (const auto trail = puppet.trail(shown.name, moment, view)) below = over(below, *trail);
        Cel cel = order.extras.finish(below, it->second.draw(view));
        if (rushes) {
            // Out and back along a sine: nothing at the start, farthest at moment 0.5, and nearly
            // home in the last frame. It moves right and up in the picture, which is away from the
            // viewer.
            const double ahead = heroPixels * std::sin(M_PI * moment);
            cel.x += int(0.2 * ahead), cel.y -= int(0.17 * ahead);
        }
        if (rears && !rushes && action.source == "attack") {
            // Direction 4 gives an angle of 0 and points at the viewer along z; direction 2 gives
            // a quarter turn and points sideways along x.
            const float turn = float(4 - direction) * float(M_PI) / 4, leap = leapAt(moment);
            const Vec way{std::sin(turn), 0, std::cos(turn)};
            // The marks are added before the drawing is shifted, so they move along with the
            // leaping beast.
            if (hasClaws(order.row.at(2))) cel = over(cel, gash(way, claws, moment));
            // Depth counts half in the picture, as in gash. Only the leap forward lifts it off the
            // ground; while drawing back the max makes the lift 0.
            cel.x += int(heroPixels * leap * way.x),
                cel.y += int(heroPixels * (0.5f * leap * way.z - 0.10f * std::max(0.f, leap)));
        }
        return besideHero(order, std::move(cel), action, moment);
    };
    perform(figure, order.isMonster, order.isCompanion ? companionActions() : modelActions(), draw, order.isGiant);
    return order.isCompanion ||
           paintLarge(order.folders, order.id, order.extras, order.likes, modelBreath(order, puppet));
}

/// Who he is, what he wears on his back and what he holds.
struct Cast {
    // The pointers below lead into this object's own looks, and its breath refers to it as well.
    // So a cast must not be copied, and must outlive the breath it gives.
    const Order& order;
    std::vector<Look> looks = readLooks(order.folders.recipes + "/people.txt");
    const Look* person = findLook(looks, order.row.at(2));
    // Null if the third word is unknown or is no outfit; build and armour then keep their plain
    // values.
    const Outfit* outfit = person ? std::get_if<Outfit>(&person->what) : nullptr;
    std::string build = outfit && isBroad(*outfit) ? "broad" : "";
    bool armed = outfit && outfit->cut == Outfit::Cut::Armour;
    std::string stance = order.extras.stance;

    /// He fights as his weapon is held, whatever he wears.
    School school() const {
        // The first weapon on the line decides, and without any he fights as with a sword.
        for (const std::string& word : order.row)
            if (const Look* look = findLook(looks, word); look && std::holds_alternative<Weapon>(look->what))
                return look->school();
        return School::Sword;
    }
    Cel draw(Shot shot) const {
        shot.bearer = outfit;
        Cel whole;
        // Later words are laid over earlier ones, so the order on the line is the order of the
        // layers. Options such as a tint name no look and are skipped.
        for (size_t i = 2; i < order.row.size(); ++i) {
            const bool left = order.row[i].starts_with("left:");
            const Look* look = findLook(looks, order.row[i].substr(left ? 5 : 0));
            if (!look) continue;
            const Cel part = left ? inTheLeftHand(*look, shot) : look->draw(shot);
            // wings are whole in windows, and lie behind him
            whole = look->isWings() && !shot.onMap ? over(part, whole) : over(whole, part);
        }
        return whole;
    }
    static Cel inTheLeftHand(const Look& look, Shot shot) {
        // A left hand is a right hand seen in a mirror: pose and direction are mirrored, the thing
        // is drawn as usual, and the picture is mirrored back. Direction 3 becomes 5; 4, straight
        // ahead, stays 4.
        shot.pose = mirrored(shot.pose), shot.direction = 8 - shot.direction;
        Cel cel = look.draw(shot);
        // The left edge is reflected about the anchor: a drawing from -10 to 20 is 30 wide and
        // comes to lie from -20 to 10.
        cel.x = -cel.x - cel.picture.w, cel.picture = cel.picture.mirrored();
        return cel;
    }
    /// On his map.
    Cel act(const Action& action, int frame, int direction, double pixels) const {
        const float moment = momentOf(action, frame);
        // A stance of his own replaces only the waiting; he still walks and fights like the
        // others.
        const bool waits = action.name == "stand" && !stance.empty();
        Pose pose = waits ? stanceOf(stance, moment)
                          : poseOf(order.isMonster ? ownWay(order, action.name) : "rest", moment, school());
        pose.whirl = moment;
        return draw({.pose = pose, .direction = direction, .pixels = pixels, .build = build});
    }
    Breath breath() const {
        // With the storm about his legs he must not breathe backward, or it would whirl back. So
        // he gets six drawings, a whole round from 0 to 5/6, that go on into the first. Others get
        // four, up to moment 0.5, and return through them.
        const bool whirls = outfit && outfit->wears("legs") == "storm";
        return {whirls ? 6 : 4, 12,
                [this](int frame, double larger) {
                    const float moment = float(frame) / 6;
                    const std::string waits = !order.isMonster ? "rest" : armed ? "mighty" : "proud";
                    Pose pose = stance.empty() ? poseOf(waits, moment, school()) : stanceOf(stance, moment);
                    pose.whirl = moment;
                    return draw({.pose = pose,
                                 .pixels = heroPixels * order.extras.size * larger,
                                 .onMap = false,
                                 .threatens = order.isMonster,
                                 .poised = !stance.empty(),
                                 .build = build});
                },
                whirls};
    }
};

bool paintPerson(const Order& order, Figure& figure) {
    const Cast cast{order};
    // More detail means more pixels here, and the entry on the map names the same detail: a
    // townsman at 150 is drawn one and a half times as large.
    const double sharp = heroPixels * order.extras.size * order.detail / 100;
    perform(
        figure, order.isMonster, order.isCompanion ? companionActions() : ownActions(),
        [&](const Action& action, int frame, int direction) { return cast.act(action, frame, direction, sharp); },
        order.isGiant);
    return paintLarge(order.folders, order.id, order.extras, order.likes, cast.breath());
}

/// Somebody of people.txt with arms of his own kind; from near he has fingers and finer folds.
Beast soldierOf(const Order& order, bool near) {
    const std::vector<Look> looks = readLooks(order.folders.recipes + "/people.txt");
    const Look* look = findLook(looks, order.row.at(2));
    if (!look) throw std::runtime_error("nobody knows " + order.row.at(2));
    // Throws if the fourth word names no arms, as the line above does for an unknown person.
    const Arms arms = armsOf(order.row.at(3)).value();
    Outfit outfit = std::get<Outfit>(look->what);
    outfit.close = near;
    // The function keeps its own copy of the order, but that copy still refers to the caller's row
    // and folders, which have to stay.
    return [=, size = float(order.extras.size)](const std::string& action, float moment) {
        Sculpture he = soldier(outfit, arms, ownWay(order, action), moment);
        he.shade();
        he.scale({}, size);
        return he;
    };
}

/// What is sculpted anew for each moment: its drawings on maps, and breathing in a window.
struct Sculpted {
    const Order& order;
    // Must stand before the two beasts, which ask it while they are being set up. Both are
    // functions that sculpt on demand, the near one with finer work.
    const bool isPerson = order.row.at(1) == "soldier";
    Beast beast = isPerson ? soldierOf(order, false) : sculptedBeast(order.row, 2, false),
          near = isPerson ? soldierOf(order, true) : sculptedBeast(order.row, 2, true);

    // A turn toward the viewer above 0 means a window: the near form and its own shadow. With 0 or
    // less it is the plain drawing as on maps.
    Cel draw(const std::string& action, float moment, const Sculpture::View& view, float toward) const {
        Sculpture now = (toward > 0 ? near : beast)(action, moment);
        now.turn({0, 1, 0}, -toward);
        if (toward <= 0) return order.extras.finish(now.drawShadow(view), now.draw(view));
        std::vector<std::array<Vec, 3>> shape = now.triangles();  // in a window the lamp hangs over it
        // The shadow is cast from bare triangles, which know nothing of the view, so they are
        // turned into it first: direction 4 by nothing, direction 3 by 45 degrees.
        for (auto& triangle : shape)
            for (Vec& corner : triangle) corner = Turn(float(4 - view.direction) * float(M_PI) / 4)(corner);
        const Cel floor = over(shadowOf(shape, view.pixels, Vec{0.12f, 1, -0.1f}.unit()), touchOf(shape, view.pixels));
        return order.extras.finish(floor, now.draw(view));
    }
    Breath breath() const {
        // Moments 0 to 0.5 in four steps, and back again. The turn of 0.2 is what selects the form
        // for windows.
        return {4, 12, [this](int frame, double larger) {
                    return draw("stand", float(frame) / 6, {.direction = 3, .pixels = heroPixels * larger}, 0.2f);
                }};
    }
};

bool paintSculpted(const Order& order, Figure& figure) {
    const Sculpted it{order};
    const bool isBeast =
        std::ranges::any_of(std::array{"quadruped", "mastiff", "brute", "walrus", "tortoise", "crocodile", "wader"},
                            [&](const char* family) { return order.row.at(2) == family; });
    // Sculpting is the same for all sides, so it is done once for each source and frame.
    std::map<std::string, Sculpture> moments;  // each serves all directions
    perform(
        figure, order.isMonster, order.isCompanion ? companionActions() : modelActions(),
        [&](const Action& action, int frame, int direction) {
            const std::string key = action.source + std::to_string(frame);
            const float moment = momentOfModel(action, frame, order.isCompanion);
            auto found = moments.find(key);
            if (found == moments.end()) found = moments.emplace(key, it.beast(action.source, moment)).first;
            const Sculpture::View view{.direction = direction, .pixels = heroPixels};
            // A copy, because turning changes the sculpture and the kept one has to serve the next
            // direction unturned.
            Sculpture now = found->second;
            if (isBeast) now.turn({0, 1, 0}, -asideFor(direction));
            return besideHero(order, order.extras.finish(now.drawShadow(view), now.draw(view)), action, moment);
        },
        order.isGiant);
    return order.isCompanion || paintLarge(order.folders, order.id, order.extras, order.likes, it.breath());
}

// Stones don't move: one frame, shaded once and then only seen from different sides. Shading
// changes the thing, so it is done before and not inside the drawing function.
void paintMineral(const Order& order, Figure& figure, Sculpture& thing) {
    static const std::vector<Action> still = {{"stand", "stand", {0}, 60}};
    thing.shade();
    perform(figure, order.isMonster, still, [&](const Action&, int, int direction) {
        const Sculpture::View view{.direction = direction, .pixels = heroPixels * order.extras.size};
        return order.extras.finish(thing.drawShadow(view), thing.draw(view));
    });
}

bool paintDrawings(const Order& order, Figure& figure) {
    // For all other kinds the second word is the name of drawings in the package. If they can't be
    // loaded, painting fails before anything is written.
    const auto animation = SourceAnimation::load(order.folders.drawings(), order.row.at(1));
    if (!animation) return false;
    perform(figure, order.isMonster, actionsOf(*animation), [&](const Action& action, int frame, int direction) {
        // Those who are no monsters are drawn from direction 3, though perform asks for 4; its
        // number serves only as a key for them.
        Cel body = animation->cel(action.source, frame, order.isMonster ? direction : 3);
        // The shadow is taken out of the picture before it is brightened, so only the body becomes
        // lighter. Both keep the same place and are enlarged apart, the shadow softly.
        const Cel ground{takeShadow(body.picture), body.x, body.y};
        brighten(body.picture, 1.3f);  // painted for dungeons; ours is a sunny land
        const double scale = figureScale * order.extras.size;
        return order.extras.finish(enlargedSoftly(ground, scale), enlarged(body, scale));
    });
    return true;
}

bool paintBody(const Order& order, Figure& figure) {
    const std::string& kind = order.row.at(1);
    if (kind == "mesh") return paintModel(order, figure);
    if (kind == "person") return paintPerson(order, figure);
    if (kind == "beast" || kind == "soldier") return paintSculpted(order, figure);
    // For a mineral the halo's colour is also the colour of the stone, white if none is given.
    // Channels go from 0..255 to 0..1, so 51 becomes 0.2.
    const Pixel p = order.extras.halo.value_or(Pixel{255, 255, 255, 255});
    // Gives nothing for a kind it does not know, and then the word is tried as drawings of the
    // package.
    if (auto thing = mineral(kind, {float(p.r) / 255, float(p.g) / 255, float(p.b) / 255})) {
        paintMineral(order, figure, *thing);
        return true;
    }
    return paintDrawings(order, figure);
}

bool paint(const Folders& folders, const std::vector<std::string>& row, const Likes& likes) {
    // Refers to the parameters, which outlast it, as everything is painted before this function
    // returns.
    const Order order{folders, row, likes};
    Figure figure;
    const auto define = [&](const std::string& who, uint32_t tint) {
        return figure.define(
            folders.assets, who,
            {.directional = order.isMonster, .tint = tint, .detail = order.detail, .girth = order.extras.girth});
    };
    // Each step runs only if the one before succeeded: paint, write the sheets, then enter the
    // figure and its likes, which show the same sheets in their own tint.
    return paintBody(order, figure) && figure.writeSheets(folders.assets, order.id, Figure::Seen::OnMaps) &&
           define(order.id, order.extras.tint) && std::all_of(likes.begin(), likes.end(), [&](const auto& like) {
               return define(like.at(0), Extras(like).tint);
           });
}

}  // namespace

// A trial sheet, with nothing written to the assets. An unknown name, or a kind that is neither
// person, beast, soldier nor mesh, leaves the bare background.
Picture tryCreature(const Folders& folders, const std::string& name) {
    constexpr int wide = 440, high = 400, part = 190;
    static const std::vector<std::pair<const char*, float>> moments = {
        {"stand", 0}, {"walk", 0.4f}, {"attack", 0.3f}, {"attack", 0.45f}, {"attack", 0.6f}, {"dead", 1}};
    Picture picture(wide, high + 4 * part);
    for (Pixel& p : picture.px) p = {62, 52, 46, 255};
    const auto stand = [&](const Cel& cel, int x, int y) { picture.draw(cel.picture, x + cel.x, y + cel.y); };
    eachRecipe(folders.recipes + "/creatures.txt", [&](const std::vector<std::string>& row) {
        if (nameOf(row.at(0)) != name) return;
        const Order order{folders, row, {}};
        /// Large, and below it six moments as on maps.
        const auto show = [&](const Breath& breath, const std::function<Cel(const std::string&, float, int)>& act) {
            // Frame 0 of the window, at the scale it really gets there, with its anchor at 220,
            // 360.
            stand(breath.draw(0, breath.larger()), wide / 2, high - 40);
            for (int i = 0; const auto& [action, moment] : moments) {
                // Two in a row, three rows: the first stands at 110, 550 and the sixth at 330,
                // 930.
                stand(act(action, moment, 3), wide / 4 + i % 2 * (wide / 2), high + (i / 2 + 1) * part - 40);
                ++i;
            }
            // The last row shows it standing with its back to the viewer, in directions 0 and 1.
            for (const int away : {0, 1})
                stand(act("stand", 0, away), wide / 4 + away * (wide / 2), high + 4 * part - 40);
        };
        if (row.at(1) == "person") {
            const Cast cast{order};
            show(cast.breath(), [&](const std::string& action, float moment, int direction) {
                // People are drawn by frame, so the moment is turned into the nearest one: 0.45 of
                // a blow with seven frames is 0.45 * 6 = 2.7, which is frame 3.
                const Action& act = *std::ranges::find(ownActions(), action, &Action::name);
                return cast.act(act, int(std::lround(moment * float(act.order.size() - 1))), direction,
                                heroPixels * order.extras.size);
            });
        } else if (row.at(1) == "beast" || row.at(1) == "soldier") {
            const Sculpted it{order};
            show(it.breath(), [&](const std::string& action, float moment, int direction) {
                return it.draw(action, moment, {.direction = direction, .pixels = heroPixels}, 0);
            });
        } else if (row.at(1) == "mesh") {
            const Puppet puppet = puppetOf(order, row);
            show(modelBreath(order, puppet), [&](const std::string& action, float moment, int direction) {
                const Portrait now = puppet.pose(action, moment, direction < 2);
                const bool turns = isLong(puppet) && !puppet.flaps();
                const Portrait::View view{
                    .direction = direction, .pixels = heroPixels, .toward = turns ? asideFor(direction) : 0};
                return order.extras.finish(now.drawShadow(view), now.draw(view));
            });
        }
    });
    return picture;
}

// Reads all lines before making any job, since a figure's job must also know the likes that follow
// it.
std::vector<Job> creatureJobs(const Folders& folders) {
    std::vector<Job> jobs;
    const std::vector<Look> people = readLooks(folders.recipes + "/people.txt");
    std::vector<std::vector<std::string>> rows;
    std::map<std::string, Likes> likes;  // by the figure whose drawings they share
    eachRecipe(folders.recipes + "/creatures.txt", [&](const std::vector<std::string>& row) {
        if (row.at(1) != "like") return rows.push_back(row);
        // A like must come after the line it refers to, and may not refer to another like, since
        // those are never put among the rows.
        if (std::none_of(rows.begin(), rows.end(), [&](const auto& other) { return other[0] == row.at(2); }))
            throw std::runtime_error("like whom?");
        likes[row.at(2)].push_back(row);
    });
    for (const auto& row : rows) {
        // The recipe gathers all text the painting depends on: the line itself, the looks it names
        // and its likes. A change in any of them changes the recipe.
        std::string recipe = joined(row);
        for (size_t i = 2; (row[1] == "person" || row[1] == "soldier") && i < row.size(); ++i)
            if (const Look* look = findLook(people, row[i].substr(row[i].starts_with("left:") ? 5 : 0)))
                recipe += look->recipe;
        // Makes an empty list for those without likes. A map's entries stay where they are, so the
        // reference holds; the job below copies the list.
        const Likes& same = likes[row[0]];
        for (const auto& like : same) recipe += joined(like);
        // The sources that draw this kind, replaced below by what fits. Minerals and drawings from
        // the package keep this one.
        std::vector<std::string> code = {"model/Minerals"};
        if (row.at(1) == "person") code = {"Wardrobe", "model/Stances"};
        if (row.at(1) == "soldier") code = {"Soldiers"};
        // The family's name with a capital letter is its file, so "cart" leads to "beasts/Cart".
        if (row.at(1) == "beast")
            code = {"beasts/Beasts",
                    "beasts/" + std::string(1, char(std::toupper(row.at(2)[0]))) + row.at(2).substr(1)};
        if (row.at(1) == "beast" && row.at(2) == "cart") code.push_back("beasts/Brute");  // an ox draws it
        if (row.at(1) == "beast" && row.at(2) == "wader") code.push_back("beasts/Raptor");
        if (row.at(1) == "mesh") code = {"model/Puppet", "model/OnStage"};
        // A rider's clothes and weapon are part of the recipe too. Any look whose name occurs in
        // the word is taken, which may be one too many but misses none that he wears by name.
        for (const std::string& word : row)
            if (word.starts_with("rider:")) {
                code.push_back("Wardrobe");
                for (const Look& look : people)
                    if (word.find(look.name) != std::string::npos) recipe += look.recipe;
            }
        // Captures by value, as the rows and likes are gone by the time the job runs.
        jobs.push_back({row[0], recipe, [=] { return paint(folders, row, same); }, code});
    }
    return jobs;
}

}  // namespace art
