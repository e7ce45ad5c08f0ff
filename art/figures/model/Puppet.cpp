/*
 * Turns a base model and a row of words into one beast whose triangles can be asked for at any
 * action and moment. The constructor reads the words in two passes: first plain settings such as
 * size, lift and skin, then attachments, which cast rays at the idle figure and store hooks in
 * extras_. For a drawing, still() takes the model's triangles and applies the settings, and
 * posed() chooses the motion, sways the body, runs the hooks in their stored order and lays down
 * whoever falls. Hooks find their place again through a Spot, a face index with two weights, so
 * faces must keep their indices from one still to the next. The hide is shared state too: a saddle
 * darkens it while it is added, and later stills wear the result.
 */
#include "art/figures/model/Puppet.h"

#include <algorithm>
#include <array>
#include <map>
#include <sstream>

#include "art/common/Numbers.h"
#include "art/figures/model/Clay.h"
#include "art/figures/model/Horsetail.h"
#include "art/figures/model/LionHead.h"
#include "art/figures/model/Loong.h"
#include "art/figures/model/ManEater.h"
#include "art/figures/model/NineTails.h"
#include "art/figures/model/Pelts.h"
#include "art/figures/model/Phoenix.h"
#include "art/figures/model/SaddleCloth.h"
#include "art/figures/model/Sculpture.h"
#include "art/figures/model/Serpent.h"
#include "art/figures/model/Shapes.h"
#include "art/figures/model/Treant.h"

namespace art {
namespace {

constexpr float circle = 2 * pi;

// An empty word gives no parts at all, while callers read words[0] unasked, so words in a row must
// not be empty. A colon at the very end adds no part, but "a::b" has an empty one in its middle,
// on which the number readers throw.
std::vector<std::string> split(const std::string& word) {  // "saddle:802020:ffcc60"
    std::vector<std::string> parts;
    std::istringstream in(word);
    for (std::string part; std::getline(in, part, ':');) parts.push_back(part);
    return parts;
}

// A missing part takes the default; one that is there is read as hexadecimal, and std::stoul
// throws if it does not begin with a hexadecimal digit.
Colour colourOf(const std::vector<std::string>& words, size_t i, uint32_t otherwise) {
    return Colour::of(i < words.size() ? uint32_t(std::stoul(words[i], nullptr, 16)) : otherwise);
}

// std::stof throws on a part that is no number. So a flag like "nine" or "skin" has to stand
// behind the last number its word reads: "flames:0.4:24:0.68:nine" works, while "flames:nine" ends
// in an exception.
float numberOf(const std::vector<std::string>& words, size_t i, float otherwise) {
    return i < words.size() ? std::stof(words[i]) : otherwise;
}

/// A dragon's skin dyed in two colours: one for the hide, another for the webs between the fingers, which the packages
/// paint green. Ridges catch light, so that his hide stays hard and dark beside a fire.
std::shared_ptr<const Texture> webbed(const Texture& skin, Colour hide, Colour webs) {
    // Has the size of the old picture and is sampled at the middle of each pixel, so the model's
    // texture coordinates still fit.
    Picture picture(skin.width(), skin.height());
    for (int y = 0; y < picture.h; ++y)
        for (int x = 0; x < picture.w; ++x) {
            const auto own = skin.at((float(x) + 0.5f) / float(picture.w), (float(y) + 0.5f) / float(picture.h));
            // The web share grows with green over red: red 0.5 and green 0.4 give 0, all hide,
            // while red 0.3 and green 0.4 give 0.16 * 9, cut to 1, all web. Where red is more than
            // four times green, `blood` keeps the pixel's own colour.
            const float light = 0.3f * own.r + 0.59f * own.g + 0.11f * own.b,
                        web = std::clamp((own.g - 0.80f * own.r) * 9, 0.f, 1.f), blood = own.r > 4 * own.g ? 1.f : 0.f;
            // Squaring the light spreads the hide's contrast: a light of 0.1 gives a factor of
            // about 0.42, one of 0.5 gives about 1.98. The webs follow the light evenly, for thin
            // skin has no such ridges to bring out.
            Colour dyed = hide * (0.35f + 6.5f * light * light) * (1 - web) + webs * (0.15f + 2.1f * light) * web;
            // All three channels shrink by one factor once the brightest exceeds 0.75, which keeps
            // the hue where clipping them one by one would bleach it. The 0.01 saves a black pixel
            // from a division by zero.
            dyed = dyed * std::min(1.f, 0.75f / std::max({dyed.r, dyed.g, dyed.b, 0.01f}));  // gold stays gold
            picture.at(x, y) = pixelOf(Colour{own.r, own.g, own.b} * blood + dyed * (1 - blood));
        }
    return Texture::of(std::move(picture));
}

/// A behemoth's skin with his loincloth dyed. It is as pale as horns and belly, so the places tell where it is painted.
std::shared_ptr<const Texture> clad(const Texture& skin, Colour cloth) {
    Picture picture(skin.width(), skin.height());
    for (int y = 0; y < picture.h; ++y)
        for (int x = 0; x < picture.w; ++x) {
            const float u = (float(x) + 0.5f) / float(picture.w), v = (float(y) + 0.5f) / float(picture.h);
            const auto own = skin.at(u, v);
            // Two patches of the picture hold the cloth. The front one has a slanting upper edge:
            // at u = 0.6 it runs from v = 0.418 to 0.53, at u = 0.8 from 0.35 to 0.47. These
            // numbers belong to one layout of the skin and fit no other.
            const bool behind = u < 0.21f && v > 0.85f,
                       before = u > 0.52f && v > std::max(0.35f, 0.79f - 0.62f * u) && v < (u < 0.65f ? 0.53f : 0.47f);
            // Inside the patches dark pixels stay as they are: the dye starts at a green of 0.30
            // and is full from 0.425 on.
            const float dyed = behind || before ? std::clamp((own.g - 0.30f) * 8, 0.f, 1.f) : 0;
            // The cloth is multiplied by the old green, so that painted folds and shadows show
            // through the new colour.
            picture.at(x, y) = pixelOf(Colour{own.r, own.g, own.b} * (1 - dyed) + cloth * (1.3f * own.g * dyed));
        }
    return Texture::of(std::move(picture));
}

/// Beasts of our own; nothing when the packages have it.
std::shared_ptr<const Model> ownModel(const std::string& name) {
    // Only the loong and ninetail names carry settings behind colons, so they are split before the
    // comparison; the phoenix, maneater and treant must match as a whole. Whatever begins with
    // "serpent" becomes a Serpent, the two longer names merely setting its flags. A null result
    // sends the constructor to the packages.
    if (const auto words = split(name); words[0] == "loong" || words[0] == "loongsteed")
        return std::make_shared<Loong>(words[0] == "loongsteed", numberOf(words, 1, 1));
    if (name == "phoenix" || name == "phoenixsteed") return std::make_shared<Phoenix>(name == "phoenixsteed");
    if (const auto words = split(name); words[0] == "ninetail")
        return std::make_shared<NineTails>(colourOf(words, 1, 0xf0e8ec), colourOf(words, 2, 0xffffff),
                                           colourOf(words, 3, 0xe83c38));
    if (name == "maneater") return std::make_shared<ManEater>();
    if (name == "treant") return std::make_shared<Treant>();
    if (name.starts_with("serpent")) return std::make_shared<Serpent>(name == "serpentmother", name == "serpentking");
    return nullptr;
}

}  // namespace

// row[from] names the model and the words behind it describe it; row.at() throws if there is none.
// Settings are complete before the first attachment is added, because attachments measure the
// figure through still(), which already applies size, lift, shift and the rest. A setting may
// therefore stand behind an attachment in the row.
Puppet::Puppet(const std::string& packages, const std::vector<std::string>& row, size_t from)
    : model_(ownModel(row.at(from))) {
    // Only the bare name sets isLoong_, with which posed() may ask for the " low" motions; a
    // loongsteed never gets them.
    isOurs_ = model_ != nullptr, isLoong_ = row[from] == "loong";
    if (!isOurs_) model_ = Model::load(packages, row[from], {row.begin() + long(from) + 1, row.end()});
    // Exchanged before any face or corner index is taken, since an index found on one mesh means
    // nothing on the other.
    if (row[from].starts_with("fauna/horse")) model_ = refined(model_);
    // Painted on the raw model in its own measure, for size and lift are not read yet. A "fur" or
    // "scales" word further on replaces this skin, whereas "pelt" dyes it.
    if (row[from].starts_with("fauna/tiger")) hide_ = repainted(model_->at("idle", 0), stripedLegs);
    // people of both packages become as tall as ours
    pounces_ = row[from].starts_with("fauna/lion");
    shaven_ = row[from].starts_with("fauna/tiger");
    // An "xNUMBER" word multiplies this instead of replacing it: x1.5 on a fauna beast gives 0.66.
    size_ = row[from].starts_with("units/") || row[from].starts_with("fauna/") ? 0.44f : 1.f;
    // Takes whatever the chain below does not know, including words meant for Model::load. The
    // second pass acts on the names it recognises and passes over the rest in silence, so a
    // misspelt attachment raises no error.
    std::vector<std::vector<std::string>> extras;
    for (size_t i = from + 1; i < row.size(); ++i) {
        const std::string& word = row[i];
        // Settings that overwrite each other follow the row's order: of several skins the last one
        // wins. "pelt" dyes the skin found in hide_, so it needs one before it, from a tiger or
        // from words like "fur" or "scales".
        const auto words = split(word);
        // A digit or a point must follow the x, so that a word which merely begins with that
        // letter is not read as a size.
        if (word[0] == 'x' && word.size() > 1 &&
            std::string_view(".0123456789").find(word[1]) != std::string_view::npos)
            size_ *= std::stof(word.substr(1));
        else if (word == "tilts") tilts_ = true;
        else if (word == "round") rounds_ = 2;
        else if (words[0] == "lift") lift_ = numberOf(words, 1, 0);
        else if (words[0] == "shift") shift_ = numberOf(words, 1, 0);
        else if (words[0] == "neck") neck_ = numberOf(words, 1, 0.5f);
        else if (words[0] == "broad") broad_ = numberOf(words, 1, 1.2f);
        else if (words[0] == "legs") legs_ = numberOf(words, 1, 0.1f), belly_ = numberOf(words, 2, 0.6f);
        else if (words[0] == "stout") stout_ = numberOf(words, 1, 0.02f);
        else if (words[0] == "flaps") wingRoot_ = numberOf(words, 1, 0.3f), wingBeat_ = numberOf(words, 2, 0.5f);
        else if (words[0] == "glow") glow_ = numberOf(words, 1, 0.5f);
        else if (words[0] == "webs")
            hide_ = webbed(*model_->at("idle", 0).coats.at(0).colour, colourOf(words, 1, 0x302830),
                           colourOf(words, 2, 0xb02818));
        else if (words[0] == "cloth")
            hide_ = clad(*model_->at("idle", 0).coats.at(0).colour, colourOf(words, 1, 0x801810));
        else if (words[0] == "fur")
            hide_ = plainFur(*model_->at("idle", 0).coats.at(0).colour, colourOf(words, 1, 0xa05020));
        else if (words[0] == "pelt") hide_ = dyedFur(*hide_, colourOf(words, 1, 0x106050));
        else if (words[0] == "scales")
            hide_ = dragonScales(colourOf(words, 1, 0x500c0c), colourOf(words, 2, 0xb02818),
                                 colourOf(words, 3, 0xd09040), colourOf(words, 4, 0xf0c070));
        else if (words[0] == "burns") {
            // Used at the end of posed(), for coats marked as burning that have no stain of their
            // own.
            const Colour c = colourOf(words, 1, 0xff9500);
            fire_ = {c.r, c.g, c.b};
        } else if (words[0] == "place") place_ = words.at(1);
        else if (word == "paces") shown_ = "walk";
        else if (words[0] == "stage") share_ = numberOf(words, 1, 1);
        else if (words[0] == "trail") trail_ = colourOf(words, 1, 0xffffff);
        else if (words[0] == "stain") {
            // Stored as bare numbers; still() copies the colour and its two strengths into the
            // coats.
            const Colour c = colourOf(words, 1, 0xffffff);
            stain_ = {c.r, c.g, c.b}, stained_ = numberOf(words, 2, 0.8f), evened_ = numberOf(words, 3, 0);
        } else extras.push_back(words);
    }
    // bent_ gets one weight for each corner of the raw model, before still() rounds the mesh.
    // still() must turn the neck before that rounding too, or the weights would fall on other
    // corners.
    if (neck_ != 0) {
        const auto corners = model_->at("idle", 0).corners;
        const auto [tail, nose] = std::ranges::minmax(corners, {}, [](const auto& c) { return c.at.z; });
        for (const auto& corner : corners) {
            // Runs from 0 at the rearmost corner to 1 at the foremost.
            const float along = (corner.at.z - tail.at.z) / (nose.at.z - tail.at.z);
            // The neck starts to bend at 66 % of the length and the head turns fully from 80 % on;
            // at 73 % a corner gets 0.5. Corners below half the height of the nose get 0, which
            // leaves the forelegs alone.
            bent_.push_back(corner.at.y > 0.5f * nose.at.y ? std::clamp((along - 0.66f) / 0.14f, 0.f, 1.f) : 0.f);
        }
    }
    // some beasts lie down after a while, and would do so with every breath
    const auto high = [&](float moment) {
        // The highest corner tells whether the beast still stands, whatever part of it that corner
        // belongs to.
        float top = 0;
        for (const auto& corner : model_->at("idle", moment).corners) top = std::max(top, corner.at.y);
        return top;
    };
    // The share of the idle motion that "stand" plays, at most 1.6 seconds of it: an idle of 4
    // seconds gives 0.4.
    standing_ = std::min(1.f, 1.6f / model_->seconds("idle"));
    // The share shrinks by 0.6, as from 0.4 to 0.24 and 0.144, until the beast at its end is at
    // least 97 % as high as at the start. The floor of 0.01 ends the search for an idle that never
    // gets there.
    if (row[from].starts_with("fauna/"))
        for (const float upright = 0.97f * high(0); standing_ > 0.01f && high(standing_) < upright;) standing_ *= 0.6f;
    else if (lift_ > 0) standing_ *= 0.05f;  // between two breaths raised wings only sink a little
    // Laid before the other attachments, so its hook runs first, while the harness is still the
    // last coat of the figure.
    if (std::ranges::count(row, "root=props/horse/cav_rein_leather")) layBridle();
    // Seats are gathered before any attachment is added, because flames and crests must spare them
    // even when their word comes before the saddle's. The default numbers give a seat from z =
    // -0.37 to 0.25. A depth of 2.5 or more makes a collar, on which nobody sits.
    for (const auto& words : extras)
        if ((words[0] == "saddle" || words[0] == "plates") && numberOf(words, 4, 1.35f) < 2.5f) {
            const float half = numberOf(words, 3, 0.62f) / 2, middle = numberOf(words, 5, -0.06f);
            seats_.emplace_back(middle - half, middle + half);
        }
    // Each call measures the figure now and leaves a hook for later. posed() runs the hooks in the
    // same order, so a word that repaints the hide or pulls corners together works on what the
    // words before it have left.
    for (const auto& words : extras) {
        if (words[0] == "saddle" || words[0] == "plates") addSaddle(words);
        if (words[0] == "horn") addHorns(words);
        if (words[0] == "antlers") addAntlers(words);
        if (words[0] == "hoofs") addHoofs(words);
        if (words[0] == "eyes") addEyes(words);
        if (words[0] == "fangs") addFangs(words);
        if (words[0] == "belly") addBelly(words);
        if (words[0] == "dapples") addDapples(words);
        if (words[0] == "shades") addShades(words);
        if (words[0] == "gills") addGills(words);
        if (words[0] == "tails") addTails(words);
        if (words[0] == "lion") addLionHead(words);
        if (words[0] == "loong") addLoongHead(words);
        if (words[0] == "wings") addWings(words);
        if (words[0] == "flames") addFlames(words);
        if (words[0] == "ice") addIce(words);
        if (words[0] == "load") addLoad(words);
        if (words[0] == "lava") addLava(words);
        if (words[0] == "trunk") addTrunk(words);
        if (words[0] == "regal") addRegalia(words);
    }
}

/// Straps lie on the head, however round it is, and reins on the neck: the package holds them up in the air.
void Puppet::layBridle() {
    // Looks for the skin under each corner of the harness once, at rest, and stores the Spot; the
    // hook then puts the corners onto the same places of the moving body. A corner without skin
    // beneath it keeps its place from the package.
    const Still rest = still("idle", 0);
    const auto bridle = uint32_t(rest.coats.size() - 1);
    const float scale = size_, thick = 0.03f * scale;
    std::map<uint32_t, std::pair<Spot, float>> laid;  // where each corner lies, and how much of it does
    for (const auto& face : rest.faces)
        for (const uint32_t k : face.corners) {
            // Corners are shared by several faces, and one search for each is enough.
            if (face.coat != bridle || laid.contains(k)) continue;
            // `in` is the corner in the model's own measure, with lift, shift and size taken out
            // again, because the limits 2.9, 2.3 and 3.5 are given in it.
            const Vec at = rest.corners[k].at, in = (at - Vec{0, lift_, shift_}) * (1 / scale);
            const bool isRein = in.z < 2.9f;
            // Reins are pushed out from a line that runs lengthwise at height 3.5, through the
            // neck; straps use their own normal. The ray then starts one model unit outside and
            // looks back in.
            const Vec out = isRein ? Vec{in.x, in.y - 3.5f, 0}.unit() : rest.corners[k].normal;
            const auto spot = find(rest, at + out * scale, -out);
            if (!spot) continue;
            // How far the corner floats above the skin. Straps are laid only if they are nearer
            // than the strap's thickness, so rings and other parts that should stand off remain;
            // reins are laid at any distance. Their share fades out from z = 2.3 to 2.9, where
            // they meet the bit.
            const float high = (at - placeOf(rest, *spot).at).dot(out);
            if (isRein || std::abs(high) < thick) laid[k] = {*spot, isRein ? softly(2.9f, 2.3f, in.z) : 1};
        }
    // Holds copies of what it needs, since the locals of this method are gone when it runs. The
    // coat is addressed by number, which holds as long as earlier hooks only append coats.
    extras_.push_back([=](Still& posed, const std::string&, float) {
        posed.coats[bridle].stain = {0.46f, 0.29f, 0.16f}, posed.coats[bridle].stained = 0.8f;  // its studs are no eyes
        for (const auto& [k, place] : laid) {
            const Place p = placeOf(posed, place.first);
            posed.corners[k].at = mix(posed.corners[k].at, p.at + p.normal * thick, place.second);
        }
    });
}

// The order of the steps matters: neck weights belong to the unrounded mesh, so the neck comes
// first; the leg stretch is measured in finished height, so it follows size and lift; the skin is
// exchanged before the stain, which looks for it. Attachments are not included, as posed() adds
// them.
Still Puppet::still(const std::string& motion, float moment) const {
    Still still = model_->at(motion, moment);
    if (neck_ != 0 && motion != "death") {  // the head is carried higher than in the package, its eyes still ahead
        // The pivot is the mean of the corners that bend by less than half, the foot of the neck.
        // Taking it from the present moment lets it travel with the motion.
        Vec root;
        float sum = 0;
        for (size_t i = 0; i < bent_.size(); ++i)
            if (bent_[i] > 0 && bent_[i] < 0.5f) root = root + still.corners[i].at, ++sum;
        // With no such corner the sum is 0, and max() keeps the division defined.
        root = root * (1 / std::max(1.f, sum));
        for (size_t i = 0; i < bent_.size(); ++i) {
            auto& corner = still.corners[i];
            // Each corner turns by its own share of the angle, which makes a curve instead of a
            // kink: with neck_ = 0.5 a corner of weight 0.5 turns by 0.25 radians.
            corner.at = root + turned(corner.at - root, {1, 0, 0}, -neck_ * bent_[i]);
            corner.normal = turned(corner.normal, {1, 0, 0}, -neck_ * bent_[i]);
        }
    }
    if (shaven_)
        std::erase_if(still.faces, [&](const auto& face) {
            // A face goes only if all its corners lie in that rectangle of the skin's picture.
            // Corners are left in place, so corner indices stored elsewhere still hold.
            return std::ranges::all_of(face.corners, [&](uint32_t k) {
                const auto& at = still.corners[k];
                // Coordinates may run beyond 0 to 1 where the picture repeats; only the part
                // behind the whole number counts.
                const float u = at.u - std::floor(at.u), v = at.v - std::floor(at.v);
                return u > 0.48f && u < 0.725f && v > 0.2f && v < 0.385f;
            });
        });
    for (int i = 0; i < rounds_; ++i) still = rounded(still);
    // stout_ pushes the surface out along its normals and then lifts everything by the same
    // amount: a sole at height 0 that faces down goes to -0.02 and back to 0, so a fatter beast
    // does not sink into the floor. broad_ stretches sideways last, padding included.
    for (auto& corner : still.corners)
        corner.at = corner.at * size_ + corner.normal * stout_ + Vec{0, lift_ + stout_, shift_}, corner.at.x *= broad_;
    // Below belly_ the legs are stretched, above it the body rises as a whole. With 0.1 and 0.6 a
    // hoof at 0 stays, a knee at 0.3 rises by 0.05, and what lies above 0.6 by the full 0.1.
    if (legs_ != 0 && motion != "death")
        for (auto& corner : still.corners) corner.at.y += legs_ * std::clamp(corner.at.y / belly_, 0.f, 1.f);
    // Coats are compared by their texture pointer, so that several coats which share the skin
    // change together while harness and hair keep their own.
    auto skin = still.coats.at(0).colour;
    if (hide_) {
        for (Coat& coat : still.coats)
            if (coat.colour == skin) coat.colour = hide_;
        // Without this the test for the stain below would still look for the old skin and find
        // none on one of our own beasts.
        skin = hide_;
    }
    for (Coat& coat : still.coats) {
        coat.glow += glow_;
        if (!isOurs_ || coat.colour == skin)  // horns, manes and eyes keep their colours
            coat.stain = stain_, coat.stained = stained_, coat.evened = evened_;
    }
    return still;
}

// Body motion comes first, then the hooks, then the fall. Hooks thus see the body where it really
// is, and whatever they add, a rider too, falls together with it. `away` matters only to a loong.
Still Puppet::posed(const std::string& action, float moment, bool away) const {
    const std::string manner = isLoong_ && away ? " low" : "";
    Still posed;
    // Death is played if the model has such a motion and "tilts" does not forbid it. Otherwise
    // "dead" ends in the last branch, a still idle, as does "hurt", and the turn at the end of
    // this method does the rest.
    if (action == "dead" && !tilts_ && model_->moves("death")) posed = still("death" + manner, moment);
    else if (action == "attack") posed = still("attack" + manner, moment);
    else if (action == "magic") posed = still((model_->moves("magic") ? "magic" : "attack") + manner, moment);
    else if (action == "walk" || action == "run") posed = still(action + manner, moment);
    else if (action == "stand") posed = still("idle" + manner, moment * standing_);
    else if (action == "coil") posed = still("coil", moment);
    else posed = still("idle" + manner, 0);
    // Has to precede the hooks, or attachments would sit where the body was before it swayed.
    sway(posed, action, moment);
    if (pounces_ && (action == "attack" || action == "magic")) pounce(posed, moment);
    for (const Extra& extra : extras_) extra(posed, action, moment);
    // Coats that a hook has stained already keep their hue, as the flames in nine colours do.
    for (Coat& coat : posed.coats)
        if (coat.burns && fire_ && coat.stained == 0) coat.stain = *fire_, coat.stained = 1;

    // A model that has no death motion falls by being turned. Lift or beating wings mark a flier.
    const bool falls = action == "dead" && (tilts_ || !model_->moves("death")), flies = lift_ > 0 || wingBeat_ > 0;
    // Being hurt tips the body by -0.22 radians around the crosswise axis, whatever the moment. A
    // fall grows with the square of the moment, slow at first, up to 1.45 radians or about 83
    // degrees; a flier turns by 0.3 at most and is pressed to 45 % of its height.
    if (action == "hurt" || falls) {
        // people and beasts fall on their side, what flies drops flat onto the floor
        const float angle = !falls ? -0.22f : moment * moment * (flies ? 0.3f : 1.45f),
                    flat = falls && flies ? 1 - 0.55f * moment : 1;
        const Vec axis = falls ? Vec{0, 0, 1} : Vec{1, 0, 0};
        float lowest = 1e9f;
        for (auto& corner : posed.corners) {
            corner.at = turned(corner.at, axis, angle), corner.normal = turned(corner.normal, axis, angle);
            // Flattened after the turn, so that it shrinks toward the floor and not along the
            // body's own upright.
            corner.at.y *= flat;
            lowest = std::min(lowest, corner.at.y);
        }
        // The lowest corner is set to this height after the turn: to lift_ for a hurt beast, and
        // sinking from lift_ to 0 while it falls. Without it the turned body would cut through the
        // floor.
        const float high = falls ? std::lerp(lift_, 0.f, moment) : lift_;
        for (auto& corner : posed.corners) corner.at.y += high - lowest;
    }
    return posed;
}

Portrait Puppet::pose(const std::string& action, float moment, bool away) const {
    return Portrait(posed(action, moment, away));
}

// Moves the whole beast so that the seat stays where it is at rest, for a rider who is drawn apart
// from it and does not bob along. `higher` raises that seat, and `aside` swings the hindquarters.
Portrait Puppet::carry(const std::string& action, float moment, float higher, float aside) const {
    constexpr float jump = 0.05f;
    const Still rest = still("idle", 0);
    const Spot seat = seatOn(rest);
    Still posed = this->posed(action, moment);
    // The difference between the seat at rest and now; added to each corner it cancels the motion
    // of the back.
    Vec step = placeOf(rest, seat).at - placeOf(posed, seat).at + Vec{0, higher, 0};
    const float lowest = std::ranges::min(posed.corners, {}, [](const auto& c) { return c.at.y; }).at.y;
    // Limits how far the body may follow. If the back rises by 0.1 while the lowest hoof is 0.04
    // above the floor, the step is -0.04 and not -0.1. Upward 0.05 is the most, and `higher`
    // counts toward it.
    step.y = std::clamp(step.y, -std::max(0.f, lowest), jump);  // neither does it sink into the floor nor float
    for (auto& corner : posed.corners) corner.at = corner.at + step;
    if (aside != 0) {
        const auto [low, high] = box();
        // The swing turns about an upright line at 34 % of the length from the tail, measured on
        // the idle figure.
        const Vec root{0, 0, std::lerp(low.z, high.z, 0.34f)};
        for (auto& corner : posed.corners) {
            // 0 at the root and before it, 1 at the tail's end. The angle is full from about 56 %
            // of that way on (1.8 * 0.56), so the hindquarters bend near the root and then swing
            // as one piece.
            const float far = std::clamp((root.z - corner.at.z) / (root.z - low.z), 0.f, 1.f),
                        angle = aside * std::min(1.f, 1.8f * far);
            corner.at = root + turned(corner.at - root, {0, 1, 0}, angle);
            corner.normal = turned(corner.normal, {0, 1, 0}, angle);
        }
    }
    return Portrait(std::move(posed));
}

// Measures the idle figure without attachments, so horns and wings do not change what other
// attachments take as its size. It builds a new still with each call.
std::pair<Vec, Vec> Puppet::box() const {
    // Starts turned inside out, so that the first corner sets all six limits.
    Vec low{1e9f, 1e9f, 1e9f}, high = -low;
    for (const auto& corner : still("idle", 0).corners) {
        low = {std::min(low.x, corner.at.x), std::min(low.y, corner.at.y), std::min(low.z, corner.at.z)};
        high = {std::max(high.x, corner.at.x), std::max(high.y, corner.at.y), std::max(high.z, corner.at.z)};
    }
    return {low, high};
}

// The foremost corner of the body's first coat at 55 % of the blow, when a pouncing beast strikes
// downward. Other coats are passed over, since a rider's weapon or a horn in front would otherwise
// count as a claw.
Vec Puppet::claws() const {
    const Still blow = posed("attack", 0.55f);
    Vec first{0, 0, -9};
    for (const auto& face : blow.faces)
        if (face.coat == 0)
            for (const uint32_t k : face.corners)
                if (blow.corners[k].at.z > first.z) first = blow.corners[k].at;
    return first;
}

// A leap made by bending the mesh: the forequarters rise about the hips and the forelegs swing
// about the shoulder, then both come down. It works on the body alone and so must run before the
// hooks.
void Puppet::pounce(Still& still, float moment) const {
    // `up` grows from 0.02 to 0.30, is held, and fades from 0.44 to 0.62; `down` takes over from
    // 0.44 and is gone at 1. The overlap makes one flowing stroke, and since both are 0 at the
    // ends, the blow begins and ends in the model's own pose.
    const float up = softly(0.02f, 0.30f, moment) * (1 - softly(0.44f, 0.62f, moment)),
                down = softly(0.44f, 0.60f, moment) * (1 - softly(0.70f, 1, moment));
    const auto [low, high] = box();
    const float length = high.z - low.z, tall = high.y;
    // Pivots as shares of the idle box, so they fit any size of beast.
    const Vec hips{0, 0.62f * tall, low.z + 0.32f * length}, shoulder{0, 0.60f * tall, low.z + 0.68f * length};
    for (auto& corner : still.corners) {
        const auto turn = [&](Vec around, float angle) {
            corner.at = around + turned(corner.at - around, {1, 0, 0}, angle);
            corner.normal = turned(corner.normal, {1, 0, 0}, angle);
        };
        // Weights are taken before the corner is turned; computed between the two turns they would
        // shift with the corner and tear the mesh. `ahead` runs from the hips to the shoulder,
        // `leg` picks what is low and in front.
        const float ahead = softly(hips.z, shoulder.z, corner.at.z),
                    leg = softly(0.50f * tall, 0.30f * tall, corner.at.y) *
                          softly(hips.z, shoulder.z - 0.08f * length, corner.at.z),
                    first = corner.at.x > 0 ? 1.f : 0.55f;  // one paw is before the other
        // The leg turns first, while the shoulder is still where the pivot expects it; the turn
        // about the hips then carries leg and shoulder together. At the top of the leap one
        // foreleg swings by -0.95 radians, the other by 0.55 of that, about -0.52.
        turn(shoulder, leg * first * (-0.95f * up - 0.55f * down));
        turn(hips, ahead * (-0.48f * up + 0.10f * down));
    }
}

// Adds what the model's own motions lack: beating wings for a flier, and a rocking body where
// there is no walk or attack to play. It is given the finished still, so its distances are in the
// puppet's measure and not the package's.
void Puppet::sway(Still& still, const std::string& action, float moment) const {
    const bool moves = action == "walk" || action == "run", strikes = action == "attack" || action == "magic";
    // `blow` peaks at a moment of about 0.42 and is back at 0 from 0.83 on, which leaves the end
    // of a strike at rest.
    const float wave = std::sin(circle * moment), blow = std::sin(pi * std::min(1.f, moment * 1.2f));
    if (wingBeat_ > 0) {
        // In a strike the upstroke is more than twice as wide as the downstroke, 1.9 against 0.8;
        // at rest the wings move by 0.45 of a walking beat.
        const float wing = std::sin(circle * moment + 0.6f), blown = wing > 0 ? 1.9f : 0.8f,  // high before a blow
            beat = wingBeat_ *
                   (moves     ? 1.f
                    : strikes ? blown
                              : 0.45f) *
                   wing;
        for (auto& corner : still.corners) {
            // Everything further out than wingRoot_ counts as wing, on either side; the trunk
            // within stays as it is.
            const float out = std::abs(corner.at.x) - wingRoot_, side = corner.at.x < 0 ? -1.f : 1.f;
            if (out > 0) {  // the tips lag behind
                // The angle grows with the distance and is full from 0.5 on, so there is no crease
                // at the root. The last factor holds the outer part back: at a distance of 1 it
                // turns by 0.8 of the beat.
                const float angle = side * beat * std::min(1.f, out * 2) * (1 - 0.2f * out);
                const Vec root{side * wingRoot_, corner.at.y * 0.2f + lift_ + 1.1f, 0};
                const Vec from{corner.at.x - root.x, corner.at.y - root.y, corner.at.z}, axis{0, 0, 1};
                corner.at = turned(from, axis, angle) + Vec{root.x, root.y, 0};
                corner.normal = turned(corner.normal, axis, angle);
            }
            // Squared, so the middle hardly moves while the ends do: at z = 2 the swing is 0.10 *
            // 0.81, about 0.08. The z in the sine shifts the phase along the body.
            const float far = corner.at.z * 0.45f;  // neck and tail swing against each other
            corner.at.x += 0.10f * far * far * std::sin(circle * moment + corner.at.z * 0.9f);
        }
    }
    // "walk" stands for running as well, so a model with a walk is never rocked when it runs.
    const bool stiff = (moves && !model_->moves("walk")) || (strikes && !model_->moves("attack"));
    if (!stiff) return;
    // A strike tips the body ahead and pushes it 0.25 forward at its height; a stride rolls it
    // from side to side and lifts it twice in each cycle, since the lift uses the wave's absolute
    // value.
    const float pitch = strikes ? 0.3f * blow : 0, roll = moves ? 0.07f * wave : 0;
    const Vec step{0, moves ? 0.05f * std::abs(wave) : 0, strikes ? 0.25f * blow : 0};
    for (auto& corner : still.corners) {
        corner.at = turned(turned(corner.at, {1, 0, 0}, pitch), {0, 0, 1}, roll) + step;
        corner.normal = turned(turned(corner.normal, {1, 0, 0}, pitch), {0, 0, 1}, roll);
    }
}

// Paints light around the feet as a flat picture, apart from the mesh. Each wisp's age wraps
// around at 1 and its strength is 0 at birth and at its end, so the loop closes without a jump
// between moment 1 and moment 0.
std::optional<Cel> Puppet::trail(const std::string& action, float moment, const Portrait::View& view) const {
    if (!trail_ || (action != "run" && action != "walk" && action != "stand")) return std::nullopt;
    const auto scale = float(view.pixels);
    // Each step of direction turns the view by 45 degrees, and direction 4 needs no turn. `far` is
    // how much of the ground a wisp falls behind during its life, longest at a run.
    const float angle = float(4 - view.direction) * pi / 4 - view.toward, far = action == "run"    ? 1.5f
                                                                                : action == "walk" ? 0.9f
                                                                                                   : 0.3f;
    const auto reach = int(scale * 2.2f);
    Light light(-reach, -reach, reach, reach);
    // Turns a place on the ground into pixels. The factors 0.5 and 0.866 are the sine and cosine
    // of 30 degrees, the tilt of the view; large pictures look from a flatter angle. The art:: is
    // needed because Spot alone means Puppet::Spot in here.
    const auto onScreen = [&](Vec at) {
        at = turned(at, {0, 1, 0}, angle) * scale;
        return art::Spot{at.x, view.large ? at.z * 0.3f - at.y * 0.954f : at.z * 0.5f - at.y * 0.866f};
    };
    if (place_ == "wave") {  // it parts water: rings run outward, spray stands along both flanks
        const auto [low, high] = box();
        const Colour foam{0.75f, 0.85f, 0.95f};
        for (int i = 0; i < 3; ++i) {
            // Three rings a third of a life apart: at moment 0.5 they are 0.5, 0.83 and 0.17 old.
            // As they age they widen from 0.45 to 1.2 and drift backward.
            const float age = std::fmod(moment + float(i) / 3, 1.f);
            light.ring(onScreen({0, 0, 0.3f - 0.6f * age * far}), (0.45f + 0.75f * age) * scale, 0.5f, 0.13f * scale,
                       *trail_ * (0.42f * std::sin(pi * age)));
        }
        for (int i = 0; i < 44; ++i) {
            // chance() gives each drop its own start, so they do not all appear together. Odd ones
            // go to one flank and even ones to the other, and they spread out and fall behind with
            // age.
            const float age = std::fmod(moment + chance(i), 1.f), side = i % 2 ? 1.f : -1.f,
                        z = std::lerp(0.75f * low.z, 0.75f * high.z, chance(i, 1)) - 0.35f * age * far,
                        strength = std::sin(pi * age);
            const Vec at{side * (0.22f + 0.30f * age), 0.05f + (0.12f + 0.22f * chance(i, 2)) * strength, z};
            // Two of three drops are small bright spray that rises and falls with its strength;
            // the third is a wide, dimmer haze near the water.
            if (i % 3) light.glow(onScreen(at), scale * (0.025f + 0.03f * chance(i, 3)), (*trail_ + foam) * strength);
            else
                light.haze(onScreen({at.x, 0.06f, z}), scale * (0.16f + 0.12f * age),
                           (*trail_ + foam) * (0.45f * strength), float(i), 0.6f);
        }
    }
    for (int i = 0; place_ != "wave" && i < 16; ++i) {  // wisps that rise from the hoofs and stay behind
        const float age = std::fmod(moment + chance(i), 1.f), side = chance(i, 1) - 0.5f;
        // Wisps start anywhere along the body, from z = 0.7 back to -0.8, and rise as they age
        // while the beast leaves them behind.
        const Vec at{side * 0.7f, 0.05f + age * (0.2f + 0.5f * chance(i, 2)), 0.7f - chance(i, 3) * 1.5f - age * far};
        const float strength = std::sin(pi * age) * (0.35f + 0.3f * chance(i, 4));
        light.haze(onScreen(at), scale * (0.10f + 0.16f * age), *trail_ * strength, float(i));
    }
    Cel cel = light.cel();
    for (Pixel& p : cel.picture.px)
        if (p.a < 16) p = {};  // what nobody sees takes no room
    return cel;
}

// Casts a ray against the triangles and returns the nearest hit, or nothing. Attachments call it
// when they are built, and it goes through all faces each time, so it is too slow for a hook that
// runs with each drawing. Distances count in lengths of `way`, and hits behind the start are
// passed over.
std::optional<Puppet::Spot> Puppet::find(const Still& still, Vec from, Vec way) {
    std::optional<Spot> nearest;
    float best = 1e9f;
    for (uint32_t i = 0; i < still.faces.size(); ++i) {
        const auto& [corners, coat] = still.faces[i];
        if (coat != 0) continue;  // neither hair nor harness
        const Vec a = still.corners[corners[0]].at, b = still.corners[corners[1]].at - a,
                  c = still.corners[corners[2]].at - a, p = way.cross(c);
        // The determinant of the ray and the two edges: near 0 the ray runs along the triangle and
        // the divisions below would blow up. Its sign is not tested, so faces are hit from either
        // side.
        const float area = b.dot(p);
        if (std::abs(area) < 1e-9f) continue;
        const Vec t = from - a, q = t.cross(b);
        // The weights of the second and third corner, and the distance along the ray. A point is
        // inside if both weights are at least 0 and their sum is at most 1.
        const float wb = t.dot(p) / area, wc = way.dot(q) / area, distance = c.dot(q) / area;
        if (wb < 0 || wc < 0 || wb + wc > 1 || distance < 0 || distance >= best) continue;
        best = distance, nearest = Spot{i, wb, wc};
    }
    return nearest;
}

// Blends the three corners with the stored weights, the first one taking the remainder: 0.2 and
// 0.3 leave it 0.5. `still` must number its faces as the figure did in which the Spot was found,
// so hooks may append faces but must not remove or reorder them.
Puppet::Place Puppet::placeOf(const Still& still, const Spot& spot) {
    const auto& k = still.faces[spot.face].corners;
    const auto &a = still.corners[k[0]], &b = still.corners[k[1]], &c = still.corners[k[2]];
    const float wa = 1 - spot.b - spot.c;
    return {a.at * wa + b.at * spot.b + c.at * spot.c, (a.normal * wa + b.normal * spot.b + c.normal * spot.c).unit()};
}

// The height of the same point that seat() and carry() hold a rider to, at rest.
float Puppet::seat() const {
    const Still rest = still("idle", 0);
    return placeOf(rest, seatOn(rest)).at.y;
}

// Puts a rider on the back, as one more hook. `rider` is called again for each drawing with the
// same action and moment, and the result is scaled by `size` and added after all hooks that were
// there before.
void Puppet::seat(const std::function<Still(const std::string&, float)>& rider, float size) {
    constexpr float horseBack = 0.88f;
    // A local copy, because [=] would otherwise reach isOurs_ through a pointer to the puppet.
    const bool sinks = isOurs_;  // our dragons lie down flat
    extras_.push_back([=, back = seatOn(still("idle", 0))](Still& posed, const std::string& action, float moment) {
        const Place p = placeOf(posed, back);
        // The lean of the back: an upright normal gives 0, one that points toward +x gives a
        // quarter turn the other way around, which lays the rider over with his mount.
        float roll = action == "dead" ? -std::atan2(p.normal.x, p.normal.y) : 0;  // he falls with it
        Vec slides;
        // Such a mount does not roll over, so the rider tips by himself. The slide is measured to
        // the floor: at moment 1 the height of the seat cancels out and he ends at 0.12.
        if (action == "dead" && sinks)  // … or out of the saddle
            roll = 1.45f * moment, slides = Vec{-0.25f, 0.12f - p.at.y, 0} * moment;
        Still he = rider(action, moment);
        for (auto& corner : he.corners) {
            // The rider's own seat, at height 0.88 in his measure, is moved to the origin first,
            // so that scaling and rolling leave it exactly on the back.
            corner.at = p.at + slides + turned((corner.at - Vec{0, horseBack, -0.04f}) * size, {0, 0, 1}, roll);
            // Keeps limbs from sinking into the floor when he lies down; corners below are pushed
            // up to 0.02.
            corner.at.y = std::max(corner.at.y, 0.02f);
            corner.normal = turned(corner.normal, {0, 0, 1}, roll);
        }
        posed.add(he);
    });
}

// Looks straight down onto the back from above, near the middle. The hit may be anywhere on the
// first coat, so whatever towers over that point would become the seat; without a hit it throws,
// and the puppet cannot be built.
Puppet::Spot Puppet::seatOn(const Still& rest) {
    const auto back = find(rest, {0.012f, 9, -0.04f}, {0, -1, 0});
    if (!back) throw std::runtime_error("no back to sit on");
    return *back;
}

// Bends a strip around the trunk: u runs around it and v along it. Angle 0 is straight up, so a
// cloth from -1.35 to 1.35 has its middle on the spine and its edges on the flanks. Rays come from
// 3 units outside, which the body must not exceed.
void Puppet::wrap(const Still& rest, const Wrap& wrap, const Coat& coat) {
    lay(coat, wrap.off, [&](float u, float v) {
        const float angle = std::lerp(wrap.from, wrap.to, u),
                    z = wrap.middle.z + wrap.ahead(angle) + (v - 0.5f) * wrap.length;
        const Vec out{std::sin(angle), std::cos(angle), 0};
        return find(rest, Vec{wrap.middle.x, wrap.middle.y, z} + out * 3, -out);
    });
}

// Pins a grid of 21 by 11 points to the skin. `under` is asked for the points now, once, and need
// not outlive the call; the hook just evaluates the stored Spots, so the cloth follows the body's
// bending.
void Puppet::lay(const Coat& coat, float off, const std::function<std::optional<Spot>(float u, float v)>& under) {
    constexpr int columns = 20, rows = 10;
    std::vector<std::optional<Spot>> spots;
    for (int y = 0; y <= rows; ++y)
        for (int x = 0; x <= columns; ++x) spots.push_back(under(float(x) / columns, float(y) / rows));
    extras_.push_back([=](Still& posed, const std::string&, float) {
        Still cloth{.coats = {coat}};
        for (int y = 0; y <= rows; ++y)
            for (int x = 0; x <= columns; ++x) {
                const auto& spot = spots[size_t(y) * (columns + 1) + x];
                // A point that missed the body still gets a corner, so that the grid's numbering
                // stays whole; the cells that touch it are left out below.
                const Place p = spot ? placeOf(posed, *spot) : Place{{}, {0, 1, 0}};  // no face shows it
                const float u = float(x) / columns, v = float(y) / rows;
                cloth.corners.push_back({p.at + p.normal * off, p.normal, u, v, u, v});
            }
        for (uint32_t y = 0; y < rows; ++y)
            for (uint32_t x = 0; x < columns; ++x) {
                // `a` and `b` are one above the other in neighbouring rows: in the first cell they
                // are 0 and 21, and its other corners 1 and 22.
                const uint32_t a = y * (columns + 1) + x, b = a + columns + 1;
                const auto lost = [&](uint32_t i) { return !spots[i]; };
                if (lost(a) || lost(a + 1) || lost(b) || lost(b + 1)) continue;
                cloth.faces.push_back({{a, a + 1, b}, 0});
                cloth.faces.push_back({{a + 1, b + 1, b}, 0});
            }
        posed.add(cloth);
    });
}

// Paints a soft shadow into the hide around the edge of a cloth. It works in the skin's picture:
// each triangle of the body is drawn there, and each pixel learns how far its place on the body
// lies from the edge. The result becomes hide_, so several cloths darken it one after another.
void Puppet::shadeAround(const Still& rest, const Wrap& wrap) {
    const auto skin = rest.coats.at(0).colour;
    const int w = skin->width(), h = skin->height();
    const auto lightAt = [&](Vec at) {
        const Vec from = at - wrap.middle;
        // `below` is measured along the curve of the body and `beside` lengthwise. Both are
        // negative under the cloth and positive outside of it.
        const float angle = std::atan2(from.x, from.y),
                    below = (std::abs(angle) - wrap.to) * std::hypot(from.x, from.y),
                    beside = std::abs(from.z - wrap.ahead(angle)) - wrap.length / 2;
        // what it hides stays as light as it is, so that a stain finds the same average
        const float far =
            std::hypot(std::max(0.f, below), std::max(0.f, beside)) + std::max(0.f, -0.06f - std::max(below, beside));
        // The light is 0.45 at the edge and full again about 0.11 away from it, as 9 * 0.11 is 1.
        // Under the cloth the dark band is 0.06 wide before it fades in the same way.
        return std::lerp(0.45f, 1.f, std::min(1.f, 9 * far));
    };
    // where parts share a place of the skin's picture, the lightest one counts: no tail gets rings
    std::vector<float> light(size_t(w) * size_t(h));
    // Only the first coat wears this skin. Triangles that cover almost nothing of the picture are
    // skipped, as their weights cannot be computed.
    for (const auto& [corners, coat] : rest.faces) {
        if (coat != 0) continue;
        const auto &a = rest.corners[corners[0]], &b = rest.corners[corners[1]], &c = rest.corners[corners[2]];
        const auto onSkin = [&](const Still::Corner& k) { return Vec{k.u * float(w), k.v * float(h), 0}; };
        const Vec from = onSkin(a), ab = onSkin(b) - from, ac = onSkin(c) - from;
        const float area = ab.x * ac.y - ab.y * ac.x;
        if (std::abs(area) < 1e-3f) continue;
        // Widens each triangle by about 1.5 pixels. The doubled area divided by an edge's length
        // is the height over that edge, so this turns pixels into a share of it. Without the
        // margin, unshaded pixels would show as lines along the seams.
        const float seam = 1.5f * std::max(ab.length(), ac.length()) / std::abs(area);  // a little beyond its edges
        const auto [left, right] = std::minmax({0.f, ab.x, ac.x});
        const auto [top, bottom] = std::minmax({0.f, ab.y, ac.y});
        for (int y = int(from.y + top) - 1; y <= int(from.y + bottom) + 1; ++y)
            for (int x = int(from.x + left) - 1; x <= int(from.x + right) + 1; ++x) {
                const float dx = float(x) + 0.5f - from.x, dy = float(y) + 0.5f - from.y,
                            wb = (dx * ac.y - dy * ac.x) / area, wc = (ab.x * dy - ab.y * dx) / area;
                if (std::min({wb, wc, 1 - wb - wc}) < -seam) continue;
                // Places outside the picture wrap around to its other side. The second remainder
                // is for negative numbers: with h = 256, row -1 becomes 255.
                float& there = light[size_t((y % h + h) % h) * size_t(w) + size_t((x % w + w) % w)];
                there = std::max(there, lightAt(a.at * (1 - wb - wc) + b.at * wb + c.at * wc));
            }
    }
    Picture picture(w, h);
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            const auto own = skin->at((float(x) + 0.5f) / float(w), (float(y) + 0.5f) / float(h));
            // 0 marks a pixel that no triangle touched, for lightAt() never gives less than 0.45;
            // such a pixel keeps its colour.
            const float there = light[size_t(y) * size_t(w) + size_t(x)], shade = there > 0 ? there : 1;
            Pixel& p = picture.at(x, y) = pixelOf(Colour{own.r, own.g, own.b} * shade);
            // The shaded colour is made from three channels alone, so the skin's own alpha has to
            // be put back for parts that are cut out by it.
            p.a = uint8_t(255 * own.a + 0.5f);
        }
    hide_ = Texture::of(std::move(picture));
}

/// saddle:CLOTH:HEM:LENGTH:DEPTH:AHEAD — a cloth around the trunk that follows every motion, and the girth that holds it;
/// a collar where it reaches all around the neck. "plates" are the same of METAL:TRIM.
void Puppet::addSaddle(const std::vector<std::string>& words) {
    // Measured once more for each cloth, so a second one finds the skin already darkened by the
    // first.
    const Still rest = still("idle", 0);
    const float length = numberOf(words, 3, 0.62f), low = numberOf(words, 4, 1.35f), z = numberOf(words, 5, -0.06f);
    const auto back = find(rest, {0.012f, 9, z}, {0, -1, 0}), belly = find(rest, {0.012f, -9, z}, {0, 1, 0});
    if (!back || !belly) throw std::runtime_error("no back for a saddle");
    // The axis of the wrap: half way between back and belly at that place, so that rays around it
    // meet the trunk from all sides.
    const Vec middle{0.004f, (placeOf(rest, *back).at.y + placeOf(rest, *belly).at.y) / 2, z};
    const Colour cloth = colourOf(words, 1, 0xa02020), hem = colourOf(words, 2, 0xf0c050);
    // a collar runs down before the forelegs: no stride drags it along
    float slant = 0;
    // Finds the foremost of the low corners, the hoofs, and sets how far ahead the lower end has
    // to go to clear them by half the cloth's length. Below 2.5 the cloth stays straight.
    if (low > 2.5f)
        for (const auto& corner : rest.corners)
            if (corner.at.y < 0.12f * middle.y) slant = std::max(slant, corner.at.z + 0.5f * length - z);
    const Wrap over{middle, -low, low, length, 0.022f, slant};
    // Needs the same Wrap as the cloth, or the shadow would not follow its edge.
    shadeAround(rest, over);
    const bool isArmour = words[0] == "plates";
    // The girth covers the angles that the cloth leaves free, under the belly. With a depth of
    // 1.35 it runs from 1.25 to about 5.03 radians, 0.1 beneath the cloth at both ends. Lying
    // 0.016 off the skin against 0.022, it disappears under the cloth without flicker.
    if (low < 2.5f && length < 1.2f && !isArmour)  // a collar holds by itself, as does what covers the rump
        wrap(rest, {middle - Vec{0, 0, 0.14f * length}, low - 0.1f, circle - low + 0.1f, 0.07f, 0.016f},
             plain(hem * 0.45f));
    wrap(rest, over, Coat{.colour = Texture::of(isArmour ? barding(cloth, hem) : saddleCloth(cloth, hem))});
}

/// horn:COLOUR:LENGTH:BACK:SIDE — from the forehead, BACK behind the muzzle; with SIDE there are two.
void Puppet::addHorns(const std::vector<std::string>& words) {
    // The foremost and the highest corner are taken from faces of the first coat, so a mane or a
    // bridle does not move the place where the horn grows.
    const Still rest = still("idle", 0);
    float muzzle = -9, high = -9;
    for (const auto& face : rest.faces)
        if (face.coat == 0)
            for (const uint32_t k : face.corners)
                muzzle = std::max(muzzle, rest.corners[k].at.z), high = std::max(high, rest.corners[k].at.y);
    const float length = numberOf(words, 2, 0.4f), back = numberOf(words, 3, 0.3f), side = numberOf(words, 4, 0);
    Coat coat = plain(colourOf(words, 1, 0xf0e8d0), 0.35f);
    // With SIDE there are two, mirrored; otherwise a single one stands almost in the middle.
    for (const float x : side > 0 ? std::vector{-side, side} : std::vector{0.006f}) {
        const auto root = find(rest, {x, high + 1, muzzle - back}, {0, -1, 0});
        if (!root) throw std::runtime_error("no forehead for a horn");
        extras_.push_back([=](Still& posed, const std::string&, float) {
            const Place p = placeOf(posed, *root);
            // The skin's normal, leaned outward by three times the side distance. A pair points
            // slightly back, a single horn clearly ahead, and both nod with the head as the normal
            // does.
            const Vec way = (p.normal + Vec{x * 3, 0.5f, side > 0 ? -0.2f : 0.45f}).unit();
            std::vector<Vec> points;
            std::vector<float> radii;
            for (int i = 0; i <= 6; ++i) {
                const float t = float(i) / 6;
                const Vec bent = side > 0 ? Vec{x * 1.2f, 0.3f, 0.3f} * (t * t * length) : Vec{};
                // Starts 0.02 inside the skin, so no gap opens at its foot. The bend of a pair
                // grows with the square of the way, which leaves the root straight and curves the
                // tip up and ahead.
                points.push_back(p.at + way * (t * length - 0.02f) + bent),
                    radii.push_back(length * (side > 0 ? 0.12f : 0.075f) * (1 - t) + 0.003f);
            }
            posed.add(tube(points, radii, coat));
        });
    }
}

/// antlers:COLOUR:LENGTH:BACK:SIDE — two crowns of branches that glow toward their tips.
void Puppet::addAntlers(const std::vector<std::string>& words) {
    // Each side gets its own root and its own hook. The old antlers are not cut away but pulled
    // together at the root, which leaves faces and corners their numbers.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const float length = numberOf(words, 2, 0.6f), back = numberOf(words, 3, 0.3f), aside = numberOf(words, 4, 0.05f);
    const Colour colour = colourOf(words, 1, 0xffe090);
    const Coat bone = plain(colour, 0.25f), tip = plain(colour, 0.9f),
               ear = plain(colour * 0.45f + Colour{0.38f, 0.38f, 0.38f});
    for (const float side : {-1.f, 1.f}) {
        const auto root = find(rest, {side * aside, high.y + 1, high.z - back}, {0, -1, 0});
        if (!root) throw std::runtime_error("no forehead for antlers");
        std::vector<uint32_t> shed;  // those that it was born with
        for (uint32_t i = 0; i < rest.corners.size(); ++i)
            if (const Vec& at = rest.corners[i].at; at.y > 0.80f * high.y && side * at.x > 0) shed.push_back(i);
        extras_.push_back([=](Still& posed, const std::string&, float) {
            // Read before the old antlers are pulled in, since the face that it lies on may belong
            // to them.
            const Vec from = placeOf(posed, *root).at;
            // Gives places in shares of LENGTH from the root, with x pointing outward on either
            // side.
            const auto at = [&](float x, float y, float z) { return from + Vec{side * x, y, z} * length; };
            for (const uint32_t i : shed) posed.corners[i].at = mix(from, posed.corners[i].at, 0.08f);
            const std::vector<Vec> beam = smooth({at(0, -0.05f, 0), at(0.16f, 0.22f, -0.16f), at(0.42f, 0.50f, -0.22f),
                                                  at(0.52f, 0.82f, -0.06f), at(0.44f, 1.08f, 0.10f)});
            // ears, which nobody saw among the old ones
            posed.add(leaf({at(0.02f, -0.08f, -0.04f), at(0.16f, -0.02f, -0.06f), at(0.30f, 0.03f, -0.12f)},
                           {0.030f * length, 0.065f * length, 0.003f}, {0, 0.2f, 1}, ear, -0.4f));
            std::vector<float> radii;
            for (size_t i = 0; i < beam.size(); ++i)
                radii.push_back(length * std::lerp(0.050f, 0.008f, float(i) / float(beam.size() - 1)));
            posed.add(tube(beam, radii, bone));
            for (int i = 0; i < 4; ++i) {  // the tines look ahead and up, the outer ones longest
                // The last tine stands at beam[11], so the smoothed beam must keep at least twelve
                // points. From the foremost to the hindmost the forward lean falls from 0.30 to 0.
                const Vec foot = beam[size_t(2 + 3 * i)],
                          way = Vec{side * (0.10f + 0.05f * float(i % 2)), 0.26f, 0.30f - 0.10f * float(i)} * length;
                posed.add(tube({foot, foot + way * 0.55f, foot + way + Vec{0, 0.08f * length, 0}},
                               {0.030f * length, 0.022f * length, 0.004f * length}, tip, 6));
            }
        });
    }
}

// Sorts the low corners, up to 9 % of the height, into four feet: 0 and 1 are rear and front on
// the -x side, 2 and 3 the same on +x. Each face gives only its first corner, so a corner may
// appear twice, and a foot may be empty, which callers have to test.
std::array<std::vector<uint32_t>, 4> Puppet::feetOf(const Still& rest) const {
    const auto [low, high] = box();
    const float ankle = std::lerp(low.y, high.y, 0.09f), middle = 0.5f * (low.z + high.z);
    std::array<std::vector<uint32_t>, 4> feet;
    for (const auto& face : rest.faces)
        if (const auto& at = rest.corners[face.corners[0]].at; face.coat == 0 && at.y < ankle)
            feet[size_t(at.x > 0) * 2 + size_t(at.z > middle)].push_back(face.corners[0]);
    return feet;
}

/// hoofs:LENGTH — fire around its feet.
void Puppet::addHoofs(const std::vector<std::string>& words) {
    const float length = numberOf(words, 1, 0.3f);
    constexpr int tongues = 6;
    for (const auto& foot : feetOf(still("idle", 0)))
        for (int i = 0; i < tongues && !foot.empty(); ++i) {
            // Picks a corner among those of the foot. The loop's test for an empty foot matters
            // here, for size() - 1 would wrap around to a huge number.
            const uint32_t corner = foot[size_t(chance(i, 4) * float(foot.size() - 1))];
            extras_.push_back([=](Still& posed, const std::string& action, float moment) {
                // Tied to a corner and not to a Spot, so the flame goes wherever the hoof goes;
                // the wind bends it back more strongly at a run.
                const auto& at = posed.corners[corner];
                const float wind = action == "run" ? 0.9f : 0.3f;
                posed.add(burning(Tongue::of(at.at, (at.normal * 0.3f + Vec{0, 0.55f, -wind}) * length, 0.16f * length,
                                             moment, chance(i))));
            });
        }
}

/// belly:COLOUR:HIGH — below the shell of a beetle, which is hollow; HIGH is a share of its height.
void Puppet::addBelly(const std::vector<std::string>& words) {
    // Builds an underside from measures of the shell alone: its top, a rim at a share of that
    // height, and how far it reaches to the side, ahead and behind there.
    const Still rest = still("idle", 0);
    const auto back = find(rest, {0.006f, 9, 0}, {0, -1, 0}),
               ahead = find(rest, {0.006f, 9, 0.12f * size_}, {0, -1, 0});
    if (!back || !ahead) throw std::runtime_error("no shell over a belly");
    const float top = placeOf(rest, *back).at.y, rim = top * numberOf(words, 2, 0.6f);
    // Looks inward from 9 units away at the height of the rim and returns the distance of the
    // shell from the middle, or 0.2 if nothing is hit.
    const auto far = [&](Vec way) {
        const auto spot = find(rest, Vec{0.004f, rim, 0.004f} + way * 9, -way);
        return spot ? std::abs(placeOf(rest, *spot).at.dot(way)) : 0.2f;
    };
    const float wide = 0.94f * far({1, 0, 0}), front = 0.80f * far({0, 0, 1}), rear = 0.94f * far({0, 0, -1});
    Picture bands(1, 40);
    const Colour colour = colourOf(words, 1, 0x503020);
    // Repeats every 8 rows: two dark ones, then six that brighten from 0.9 to 1.15, which looks
    // like overlapping rings.
    for (int y = 0; y < bands.h; ++y)
        bands.at(0, y) = pixelOf(colour * (y % 8 < 2 ? 0.45f : 0.8f + 0.05f * float(y % 8)));
    const Coat coat{.colour = Texture::of(std::move(bands))};
    extras_.push_back([=](Still& posed, const std::string& action, float moment) {
        if (action != "dead" || moment < 0.7f) return;  // seen only when it lies on its back
        const Place p = placeOf(posed, *back);
        // Takes its direction from two points of the back and removes what points along the
        // normal, so the frame stays square however the beast has turned over.
        const Vec way = placeOf(posed, *ahead).at - p.at, along = (way - p.normal * way.dot(p.normal)).unit(),
                  side = p.normal.cross(along);
        // With the middle shifted by half the difference and a half length of half the sum, the
        // ball ends exactly at `front` ahead and at `rear` behind.
        posed.add(ball(p.at - p.normal * (top - rim) + along * (0.5f * (front - rear)), p.normal * (0.30f * wide),
                       along * (0.5f * (front + rear)), side * wide, coat));
    });
}

/// shades:BACK:BELLY[:FEET:HORNS] — dark above and pale below, as most beasts are; feet of a third colour, and horns
/// from that share of its height upward.
void Puppet::addShades(const std::vector<std::string>& words) {
    // Works out a paleness for each corner at rest and sorts out the faces of the feet; the hook
    // then only copies them. The shading thus belongs to the body and does not change when it
    // rolls over.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    // Without FEET the limit lies far below the beast, so no face is taken. Without HORNS the
    // share is 2, which is above its highest point.
    const float hoof = words.size() > 3 ? std::lerp(low.y, high.y, 0.045f) : -1e9f,
                horns = std::lerp(low.y, high.y, numberOf(words, 4, 2));
    std::vector<float> pale;
    for (const auto& corner : rest.corners)
        pale.push_back(corner.at.y > horns ? 0.6f : std::clamp(0.30f - 0.85f * corner.normal.y, 0.f, 1.f));
    std::vector<uint32_t> feet;
    for (uint32_t i = 0; i < rest.faces.size(); ++i)
        if (rest.faces[i].coat == 0 && rest.corners[rest.faces[i].corners[0]].at.y < hoof) feet.push_back(i);
    const auto vec = [](Colour c) { return Vec{c.r, c.g, c.b}; };
    const Vec back = vec(colourOf(words, 1, 0x404040)), belly = vec(colourOf(words, 2, 0xf0f0f0)),
              dark = vec(colourOf(words, 3, 0x201810));
    extras_.push_back([=](Still& posed, const std::string&, float) {
        Coat& coat = posed.coats[0];
        // Replaces the stain that still() has set. The paleness of each corner travels in u2,
        // which chooses between the two colours.
        coat.stain = back, coat.pale = belly, coat.stained = 0.85f, coat.shade = nullptr;
        for (size_t i = 0; i < pale.size(); ++i) posed.corners[i].u2 = pale[i];
        // Copied from the finished coat, so the feet keep skin and glow and differ only in their
        // one dark colour.
        Coat hoofs = coat;
        hoofs.stain = dark, hoofs.pale.reset();
        posed.coats.push_back(std::move(hoofs));
        // The number is taken when the hook runs, because hooks before this one may have added
        // coats.
        for (const uint32_t i : feet) posed.faces[i].coat = uint32_t(posed.coats.size() - 1);
    });
}

/// A dark maw on the skin, `off` it, with teeth along both of its edges. Each column of the mouth runs from below upward.
Still Puppet::jaws(const Still& posed, const std::vector<std::vector<Spot>>& mouth, float off) {
    // Builds a mouth on the posed skin from a grid of Spots, which must have at least two columns
    // and two rows. Corners are stored column by column and teeth are appended behind them, so the
    // numbering of the maw is not disturbed.
    Still jaws{.coats = {plain({0.20f, 0.02f, 0.04f}), plain({0.97f, 0.96f, 0.90f}, 0.25f)}};
    const auto corner = [&](Vec at, Vec normal) {
        jaws.corners.push_back({at, normal});
        return uint32_t(jaws.corners.size() - 1);
    };
    for (const auto& spots : mouth)
        for (const Spot& spot : spots) {
            const Place p = placeOf(posed, spot);
            corner(p.at + p.normal * off, p.normal);
        }
    const auto wide = uint32_t(mouth.size() - 1), deep = uint32_t(mouth[0].size() - 1);
    for (uint32_t i = 0; i < wide; ++i)
        for (uint32_t k = 0; k < deep; ++k) {
            const uint32_t one = i * (deep + 1) + k, next = one + deep + 1;
            jaws.faces.push_back({{one, next, one + 1}, 0});
            jaws.faces.push_back({{next, next + 1, one + 1}, 0});
        }
    // `root` is the lower or the upper edge and deep - root the opposite one. A tooth spans two
    // neighbouring columns, hence the start at 1 and the end before the last.
    for (size_t i = 1; i < wide; ++i)
        for (const size_t root : {size_t(0), size_t(deep)}) {
            const Place from = placeOf(posed, mouth[i][root]), to = placeOf(posed, mouth[i + 1][root]),
                        tip = placeOf(posed, mouth[i][deep - root]);
            // Twice the distance of the maw from the skin, so that the teeth stand before it.
            const Vec out = from.normal * (2 * off), middle = (from.at + to.at) * 0.5f;
            const uint32_t first = corner(from.at + out, from.normal);
            corner(to.at + out, from.normal);
            // Upper teeth reach half way across the opening, lower ones 36 %, so they shrink and
            // grow with the gape at that place.
            corner(mix(middle, tip.at, root ? 0.50f : 0.36f) + out, from.normal);
            jaws.faces.push_back({{first, first + 1, first + 2}, 1});
        }
    return jaws;
}

/// A slanted eye that glows, on that side of a head; `length` is that of the whole beast.
Still Puppet::glare(const Place& p, float side, float length, const Coat& iris) {
    // Multiplying by `side` makes `ahead` point to the nose on both flanks, and `slant` dips it
    // toward there for the angry look. The skin must not face straight up or down here, or the
    // cross product would have no direction.
    const Vec ahead = p.normal.cross({0, side, 0}).unit(), up = ahead.cross(p.normal) * side,
              slant = (ahead - up * 0.5f).unit(), across = p.normal.cross(slant);
    Still eye;
    const auto add = [&](float wide, float high, float out, const Coat& coat) {
        eye.add(ball(p.at, slant * (wide * length), across * (high * length), p.normal * (out * length), coat));
    };
    // Three flat balls around one point: each is smaller than the one before but stands out
    // further, 0.004, 0.006 and 0.0075 of the length, so they show as a dark rim, an iris and a
    // bright core.
    add(0.0220f, 0.0105f, 0.004f, plain({0.01f, 0.01f, 0.02f})), add(0.0195f, 0.0078f, 0.006f, iris);
    add(0.0125f, 0.0042f, 0.0075f, plain({1, 0.92f, 0.55f}, 2));
    return eye;
}

/// gills:EYES — a shark's slits behind the head, slanted eyes that glow, and a mouth full of teeth.
void Puppet::addGills(const std::vector<std::string>& words) {
    // All rays are cast here, at rest. For each side the slits, the socket and the mouth become
    // Spots, and the hook merely places them on the moving skin.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const float length = high.z - low.z;
    const Coat slit = plain({0.01f, 0.05f, 0.08f}), iris = plain(colourOf(words, 1, 0xff7020), 0.9f);
    // Three rays for each place: two find back and belly at that distance from the tail, the third
    // looks from the side at a height between them. So positions are shares of the body at that
    // very place and stay on it where it tapers.
    const auto flank = [&](float side, float along, float up) {  // a place between belly and back
        const float z = low.z + along * length;
        const auto top = find(rest, {0.01f, 9, z}, {0, -1, 0}), under = find(rest, {0.01f, -9, z}, {0, 1, 0});
        if (!top || !under) throw std::runtime_error("no head for gills");
        const float y = std::lerp(placeOf(rest, *under).at.y, placeOf(rest, *top).at.y, up);
        const auto spot = find(rest, {side * 9, y, z}, {-side, 0, 0});
        if (!spot) throw std::runtime_error("no flank for gills");
        return *spot;
    };
    for (const float side : {-1.f, 1.f}) {
        std::vector<std::array<Spot, 4>> slits;
        for (int i = 0; i < 5; ++i) {
            std::array<Spot, 4> spots;
            // Middle points lie 0.003 back and the outer ones 0.009, which bows each slit toward
            // the head. The five start 1.7 % of the length apart.
            for (int k = 0; k < 4; ++k)
                spots[size_t(k)] = flank(side, 0.700f + 0.017f * float(i) - 0.006f * std::abs(float(k) - 1.5f),
                                         0.40f + 0.085f * float(k));
            slits.push_back(spots);
        }
        const Spot socket = flank(side, 0.880f, 0.60f);
        constexpr int wide = 13, deep = 4;  // the mouth gapes from its corner to below the snout
        std::vector<std::vector<Spot>> mouth;
        for (int i = 0; i <= wide; ++i) {
            // The opening is narrow at the corner, about 0.05, widest at some 63 % of the way, and
            // still open at the front, where the sine has not come back to 0.
            const float t = float(i) / wide, gape = 0.27f * std::pow(std::sin(pi * (0.03f + 0.75f * t)), 0.7f);
            mouth.emplace_back();
            for (int k = 0; k <= deep; ++k)
                mouth.back().push_back(
                    flank(side, std::lerp(0.830f, 0.980f, t), 0.24f + 0.14f * t + gape * (float(k) / deep - 0.5f)));
        }
        extras_.push_back([=](Still& posed, const std::string&, float) {
            for (const auto& spots : slits) {
                std::vector<Vec> way;
                for (const Spot& spot : spots) way.push_back(placeOf(posed, spot).at);
                posed.add(tube(way, {0.001f * length, 0.0035f * length, 0.0035f * length, 0.001f * length}, slit));
            }
            posed.add(jaws(posed, mouth, 0.002f * length));
            posed.add(glare(placeOf(posed, socket), side, length, iris));
        });
    }
}

/// load:WOOD:CLOTH:SIZE — chests on both flanks and a bale across its back, roped together.
void Puppet::addLoad(const std::vector<std::string>& words) {
    // The load is modelled once around a seat at the origin and painted; the hook copies it onto
    // the back. Its measures are independent of the beast, so SIZE has to fit it.
    const Colour wood = colourOf(words, 1, 0x7c4c28), cloth = colourOf(words, 2, 0xa83020);
    const float size = numberOf(words, 3, 1);
    Sculpture load;
    const Surface chest = [=](float u, float v) {  // planks with iron at their edges
        // `rim` is the distance to the nearest edge of a face. `plank` grows toward 0.5 at the
        // joints of four planks, where the wood is darkened.
        const float rim = std::min({u, 1 - u, v, 1 - v}), plank = std::abs(std::fmod(v * 4, 1.f) - 0.5f);
        if (rim < 0.10f || std::abs(u - 0.5f) < 0.06f) return Finish{{0.86f, 0.64f, 0.28f}, 0.8f, 0, 0.01f};
        return Finish{wood * (plank > 0.44f ? 0.45f : 0.85f + 0.3f * mottle(u * 6, v * 40, 3)), 0.3f};
    };
    // Makes the six faces of a box, two for each axis, from its middle and half its sides.
    const auto box = [&](Vec middle, Vec half) {
        const auto at = [&](float x, float y, float z) { return middle + Vec{x * half.x, y * half.y, z * half.z}; };
        for (const float k : {-1.f, 1.f}) {
            load.facet(at(k, -1, -1), at(k, -1, 1), at(k, 1, 1), at(k, 1, -1), middle, chest);
            load.facet(at(-1, -1, k), at(1, -1, k), at(1, 1, k), at(-1, 1, k), middle, chest);
            load.facet(at(-1, k, -1), at(1, k, -1), at(1, k, 1), at(-1, k, 1), middle, chest);
        }
    };
    // A chest on each flank, then a third one in front on the back, before the bales.
    for (const float side : {-1.f, 1.f}) box({side * 0.46f, -0.16f, 0}, {0.15f, 0.20f, 0.30f});
    box({0, 0.15f, 0.20f}, {0.24f, 0.13f, 0.15f});
    const Surface bale = [=](float u, float v) {
        // Three ropes around each bale: near the middle of each third of its length the cloth
        // gives way to the colour of rope.
        const bool isRope = std::abs(std::fmod(v * 3, 1.f) - 0.5f) < 0.07f;
        return Finish{isRope ? Colour{0.88f, 0.74f, 0.46f} : cloth * (0.85f + 0.25f * mottle(u * 12, v * 9, 4)), 0.15f,
                      0, isRope ? 0.f : 0.02f};
    };
    load.limb({{-0.34f, 0.14f, -0.16f}, {-0.28f, 0.15f, -0.16f}, {0.28f, 0.15f, -0.16f}, {0.34f, 0.14f, -0.16f}},
              {0.05f, 0.155f, 0.155f, 0.05f}, bale);
    load.limb({{-0.22f, 0.38f, 0.02f}, {-0.17f, 0.38f, 0.02f}, {0.17f, 0.38f, 0.02f}, {0.22f, 0.38f, 0.02f}},
              {0.04f, 0.115f, 0.115f, 0.04f}, bale);
    load.shade();
    const Still still = load.painted();
    extras_.push_back([=, back = seatOn(this->still("idle", 0))](Still& posed, const std::string& action, float) {
        const Place p = placeOf(posed, back);
        // The same lean that seat() gives a rider, so the load goes over with the beast.
        const float roll = action == "dead" ? -std::atan2(p.normal.x, p.normal.y) : 0;
        Still now = still;
        for (auto& corner : now.corners) {
            corner.at = p.at + turned(corner.at * size, {0, 0, 1}, roll),
            corner.normal = turned(corner.normal, {0, 0, 1}, roll);
            corner.at.y = std::max(corner.at.y, 0.02f);
        }
        posed.add(now);
    });
}

/// Of the deer of nine colours.
constexpr std::array<uint32_t, 9> nineColours = {0xe03428, 0xf07818, 0xf4bc20, 0x50b030, 0x10a48c,
                                                 0x1c8ce4, 0x3c4cd8, 0x8c38d0, 0xe04098};

/// Dapples of light that run into each other, painted into its very hide: gold at the breast, rose over the flanks, violet
/// on the haunches. Its face, belly and legs stay white.
void Puppet::addNineColours() {
    // Taken from posed() and not from still(), so the painting sees what earlier hooks have done
    // to the hide. Words that change it must come before this one in the row.
    const Still rest = posed("stand", 0);
    const auto [low, high] = box();
    const float length = high.z - low.z, step = 0.078f * length;
    constexpr std::array<uint32_t, 9> hues = {0x4c30dc, 0x6030e0, 0x7c34e0, 0xa43cd4, 0xd444b0,
                                              0xec5484, 0xf47c54, 0xf8a430, 0xf8c02c};
    const auto painted = [&](Vec at, Colour own) {
        const float along = (at.z - low.z) / length, up = (at.y - low.y) / (high.y - low.y);
        // The colours reach from the tail to 80 % of the length. At 40 % `where` is 4, the fifth
        // hue. The limit of 0.999 keeps the next index within the nine.
        const float where = std::clamp(along / 0.80f, 0.f, 0.999f) * float(hues.size() - 1);
        const Colour hue = clay::mixed(Colour::of(hues[size_t(where)]), Colour::of(hues[size_t(where) + 1]),
                                       where - std::floor(where));
        float clear = 1;  // what no dapple covers
        const int column = int(std::floor(at.z / step)), row = int(std::floor(at.y / step));
        // Dapples are shifted at random out of their cells, so those two cells away may still
        // reach this point; leaving them out would cut dapples off at cell borders.
        for (int i = column - 2; i <= column + 2; ++i)
            for (int k = row - 2; k <= row + 2; ++k) {
                const float z = step * (float(i) + 0.5f * float(k & 1) + 0.5f * chance(i + 64, k)),
                            y = step * (float(k) + 0.5f * chance(i + 64, k + 40)),
                            wide = step * (0.34f + 0.14f * chance(i + 64, k + 80));
                // The squared distance in units of the dapple's radius, stretched a little
                // lengthwise. Raised to 1.5 in the exponent, it gives a full middle with a soft
                // rim.
                const float off = ((at.z - z) * (at.z - z) / 1.3f + (at.y - y) * (at.y - y)) / (wide * wide);
                // Multiplying what is left free lets neighbours merge without a visible border. In
                // the middle of one dapple 0.08 remains.
                clear *= 1 - 0.92f * std::exp(-off * std::sqrt(off));
            }
        // Fades the colours out below 46 % of the height and beyond 80 % of the length, which
        // spares belly, legs and face.
        const float body = softly(0.34f, 0.46f, up) * (1 - softly(0.80f, 0.90f, along));
        // Between dapples, where `clear` is 1, a tint of 14 % remains; in the middle of one it is
        // about 93 %.
        return clay::mixed(own, hue, body * (1 - 0.86f * clear));
    };
    extras_.push_back([colour = repainted(rest, painted)](Still& posed, const std::string&, float) {
        // The painting holds the finished colours, so a stain set earlier must be switched off or
        // it would dye them again.
        Coat& coat = posed.coats[0];
        coat.colour = colour, coat.stained = 0, coat.glow = 0.08f;
    });
}

/// trunk:CURL — an elephant's is never stiff: the straighter it hangs, the more it is bent ahead.
void Puppet::addTrunk(const std::vector<std::string>& words) {
    // Finds the trunk's corners by their place in the model's own measure, so the limits fit one
    // particular model. `along` is 0 at height 4.9 and 1 at the tip.
    const Still rest = still("idle", 0);
    std::vector<std::pair<uint32_t, float>> trunk;  // how far along it each corner lies
    for (uint32_t i = 0; i < rest.corners.size(); ++i) {
        const Vec at = (rest.corners[i].at - Vec{0, lift_, shift_}) * (1 / size_);
        const bool hangs = at.y > 2.3f;
        if (std::abs(at.x) > 0.46f || at.y > 4.9f || at.z < (hangs ? 5.15f : 4.2f)) continue;
        // Height is used down to 1.5; below 2.3 the way back toward the feet is added, for there
        // the trunk curls under. A tip at height 1.5 and z = 4.2 gives (3.4 + 1.15) / 4.55, which
        // is 1.
        trunk.emplace_back(i, (4.9f - std::max(at.y, 1.5f) + (hangs ? 0 : std::max(0.f, 5.35f - at.z))) / 4.55f);
    }
    if (trunk.empty()) throw std::runtime_error("no trunk");
    const auto [first, last] = std::ranges::minmax(trunk, {}, [](const auto& part) { return part.second; });
    const float whole = 4.3f * size_, curl = numberOf(words, 1, 1);
    extras_.push_back([=, root = first.first, tip = last.first](Still& posed, const std::string&, float) {
        constexpr size_t joints = 24;
        const Vec from = posed.corners[root].at, way = posed.corners[tip].at - from, axis{1, 0, 0};
        // Compares the straight distance from root to tip with the trunk's whole length. A trunk
        // already bent by its own motion is shorter than 87 % and is left alone; a fully stretched
        // one gets the whole curl.
        const float stiff = softly(0.87f, 0.98f, way.length() / whole);
        const auto angle = [&](float t) { return -curl * stiff * t * t; };
        std::array<Vec, joints + 1> bent{from};
        // Adds up 24 short pieces, each turned by the angle at its own middle, so the trunk bends
        // without getting longer or shorter.
        for (size_t i = 0; i < joints; ++i)
            bent[i + 1] = bent[i] + turned(way, axis, angle((float(i) + 0.5f) / joints)) * (1.f / joints);
        for (const auto& [i, along] : trunk) {
            auto& corner = posed.corners[i];
            // A corner at the very tip, with `along` 1, would ask for joint 24; the limit gives it
            // the end of the last piece instead.
            const size_t joint = std::min(size_t(along * joints), joints - 1);
            // A corner is split into its place on the straight line and its offset from it; the
            // place moves onto the curve and the offset turns with it. Without any curl both add
            // up to where the corner was.
            corner.at = mix(bent[joint], bent[joint + 1], along * joints - float(joint)) +
                        turned(corner.at - from - way * along, axis, angle(along));
            corner.normal = turned(corner.normal, axis, angle(along));
        }
    });
}

/// regal:METAL:GEM — an elephant's plate on the forehead, and rings around its tusks.
void Puppet::addRegalia(const std::vector<std::string>& words) {
    const Still rest = still("idle", 0);
    const Colour metal = colourOf(words, 1, 0xe0a030), gem = colourOf(words, 2, 0xd02020);
    // From the model's own measure into the puppet's, the reverse of what addTrunk() does to its
    // corners.
    const auto placed = [&](Vec at) { return at * size_ + Vec{0, lift_, shift_}; };
    // The plate is a shield: at the top it is 0.76 wide to either side and at the bottom 0.04,
    // between heights 8.0 and 5.6. Rays come from the front, so it lies on the brow and not on the
    // back of the head.
    lay({.colour = Texture::of(browPlate(metal, gem))}, 0.02f, [&](float u, float v) {
        const float wide = 0.72f * std::pow(1 - v, 0.6f) + 0.04f;
        return find(rest, placed({(2 * u - 1) * wide + 0.004f, std::lerp(8.0f, 5.6f, v), 9}), {0, 0, -1});
    });
    for (const float side : {-1.f, 1.f}) {
        addTuskRing(placed({side * 0.70f, 4.35f, 5.53f}), 0.21f * size_, plain(metal, 0.3f));
        addTuskRing(placed({side * 0.76f, 3.79f, 5.94f}), 0.18f * size_, plain(metal, 0.3f));
    }
}

// A ring follows the mean of the corners around its place, as the tusk may have no face of the
// first coat to hold a Spot.
void Puppet::addTuskRing(Vec place, float thick, const Coat& gold) {
    const Still rest = still("idle", 0);
    // Corners on the other side of the middle get -9, so each ring points toward the tip of its
    // own tusk.
    const auto ahead = [&](const Still::Corner& corner) { return place.x * corner.at.x > 0 ? corner.at.z : -9; };
    const auto tip = size_t(std::ranges::max_element(rest.corners, {}, ahead) - rest.corners.begin());
    std::vector<uint32_t> around;
    for (uint32_t i = 0; i < rest.corners.size(); ++i)
        if ((rest.corners[i].at - place).length() < 0.20f * size_) around.push_back(i);
    if (around.empty()) throw std::runtime_error("no tusk for a ring");
    extras_.push_back([=](Still& posed, const std::string&, float) {
        Vec middle;
        for (const uint32_t i : around) middle = middle + posed.corners[i].at * (1 / float(around.size()));
        // The direction from ring to tip, taken anew for each drawing, so that the ring stays
        // square to the tusk when the head moves.
        const Vec half = (posed.corners[tip].at - middle).unit() * (0.45f * thick);
        // The end points are doubled with radius 0, which closes both ends with flat faces.
        posed.add(tube({middle - half, middle - half, middle + half, middle + half}, {0, thick, thick, 0}, gold, 14));
    });
}

/// lava:ROCK:EMBER — a rhinoceros of the underworld: rock that glows through its cracks, with another head and a crest.
void Puppet::addLava(const std::vector<std::string>& words) {
    // Repaints the hide and then adds crest, toes and head as separate hooks. Their order is kept:
    // the crest finds its places before the head's hook pulls the old neck and head together.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const Colour rock = colourOf(words, 1, 0x2c2630);
    const LavaRhino rhino(rock, colourOf(words, 2, 0xff7818));
    const auto hide = repainted(rest, [&, low = low, high = high](Vec at, Colour) {
        // The share of the height; what lies in the lowest 15 % gets the full second value, the
        // back only a quarter or little more. The absolute x makes both flanks alike.
        const float up = (at.y - low.y) / (high.y - low.y);
        return rhino.hideAt({std::abs(at.x), at.y, at.z}, std::clamp(1.15f - up, 0.25f, 1.f));
    });
    extras_.push_back([hide](Still& posed, const std::string&, float) {
        Coat& coat = posed.coats[0];
        coat.colour = hide, coat.stained = 0, coat.glow = 0.9f;
    });
    addCrest(rhino, 0.32f * high.y);
    addToes(plain(rock * 0.55f));
    addLavaHead(rhino, 0.72f * high.y);
}

/// Three broad ones on each foot.
void Puppet::addToes(const Coat& horn) {
    // The toes stand in a row across the front of each foot, measured from its leftmost and
    // rightmost corner.
    const Still rest = still("idle", 0);
    const float size = 0.038f * box().second.y;
    for (const auto& foot : feetOf(rest)) {
        if (foot.empty()) continue;
        const auto at = [&](uint32_t i) { return rest.corners[i].at; };
        const auto [left, right] = std::ranges::minmax(foot, {}, [&](uint32_t i) { return at(i).x; });
        const float middle = 0.5f * (at(left).x + at(right).x), wide = at(right).x - at(left).x;
        for (const float side : {-0.34f, 0.f, 0.34f}) {
            // Looks back from one foot's width ahead, low above the floor. A toe whose ray meets
            // nothing is left out without an error.
            const auto root = find(rest, {middle + side * wide, 0.7f * size, at(left).z + wide}, {0, 0, -1});
            if (!root) continue;
            extras_.push_back([=](Still& posed, const std::string&, float) {
                const Place p = placeOf(posed, *root);
                const Vec across = p.normal.cross({0, 1, 0}).unit(), up = across.cross(p.normal);
                posed.add(ball(p.at, across * (0.95f * size), up * size, p.normal * (0.6f * size), horn));
            });
        }
    }
}

void Puppet::addLavaHead(const LavaRhino& rhino, float size) {
    // The old head is not removed but shrunk into the neck, where the new one covers it. That
    // leaves the numbering of the mesh alone.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const float poll = std::lerp(low.z, high.z, 0.70f);
    const auto crown = find(rest, {0.004f, 9, poll}, {0, -1, 0}), throat = find(rest, {0.004f, -9, poll}, {0, 1, 0});
    if (!crown || !throat) throw std::runtime_error("no neck for a head");
    std::vector<std::pair<uint32_t, float>> own;  // what the new head replaces, and how far it shrinks
    uint32_t muzzle = 0;
    for (uint32_t i = 0; i < rest.corners.size(); ++i) {
        const Vec at = rest.corners[i].at;
        // Corners are drawn in more and more around the poll, up to 80 %, which avoids a hard edge
        // at the neck. Those below a fifth of the height are the forefeet and stay.
        if (const float deep = softly(poll - 0.25f, poll + 0.02f, at.z); deep > 0 && at.y > 0.2f * high.y)
            own.emplace_back(i, 0.8f * deep);
        // The foremost corner of the lower half serves as a pointer: it tells where the old head
        // looks in each motion.
        if (at.z > rest.corners[muzzle].at.z && at.y < 0.5f * high.y) muzzle = i;
    }
    extras_.push_back([=, head = rhino.head()](Still& posed, const std::string&, float) {
        // Crown, throat and muzzle are read before the loop below pulls them together; afterwards
        // the direction would be lost.
        const Vec top = placeOf(posed, *crown).at, middle = mix(placeOf(posed, *throat).at, top, 0.55f),
                  ahead = (posed.corners[muzzle].at - middle + (top - middle) * 0.15f).unit(),
                  side = (top - middle).cross(ahead).unit(), up = ahead.cross(side);
        const auto turn = [&](Vec v) { return side * v.x + up * v.y + ahead * v.z; };
        for (const auto& [i, deep] : own) posed.corners[i].at = mix(posed.corners[i].at, middle, deep);
        Still now = head;
        for (auto& corner : now.corners)
            corner.at = middle + turn(corner.at + Vec{0, 0.13f, 0.04f}) * size, corner.normal = turn(corner.normal);
        posed.add(now);
    });
}

/// Blades along its spine from the nape to the tail, but not where somebody sits, with lower ones beside them.
void Puppet::addCrest(const LavaRhino& rhino, float length) {
    // Five rows around the spine with eight blades each. Odd rows are shifted by half a step, so
    // the blades stand in the gaps of their neighbours.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const Vec middle{0.004f, 0.5f * high.y, 0};
    for (int row = -2; row <= 2; ++row)
        for (int i = 0; i < 8; ++i) {
            const float along = 0.08f + 0.075f * (float(i) + 0.5f * float(row & 1)), angle = 0.50f * float(row),
                        z = std::lerp(low.z, high.z, along);
            const Vec out{std::sin(angle), std::cos(angle), 0};
            // Seats were gathered before any attachment was added, and the margin of 0.05 keeps
            // blades off the saddle's edge too.
            const bool isTaken = std::ranges::any_of(
                seats_, [&](const auto& seat) { return z > seat.first - 0.05f && z < seat.second + 0.05f; });
            const auto root = find(rest, Vec{middle.x, middle.y, z} + out * 3, -out);
            if (isTaken || !root) continue;
            // The middle row is longest, its neighbours have 78 % and the outer rows 56 %; behind
            // 40 % of the length all shrink to 0.7. A length of 0.5 thus gives 0.5 * 0.7 * 0.78,
            // about 0.27, for a neighbour near the rump.
            const float reach = length * (along > 0.4f ? 1 : 0.7f) * (1 - 0.22f * std::abs(float(row)));
            // Copies `rhino`, although it came in by reference, because the original ends with
            // addLava().
            extras_.push_back([=](Still& posed, const std::string&, float) {
                const Place p = placeOf(posed, *root);
                posed.add(rhino.blade(p.at, (p.normal + Vec{0, 0.5f, 0}).unit(), reach));
            });
        }
}

/// dapples:COLOUR — rows of light spots on both flanks; "nine" colours glow all over it.
void Puppet::addDapples(const std::vector<std::string>& words) {
    // Has to return before the colour is read, for "nine" is no hexadecimal number.
    if (words.back() == "nine") return addNineColours();
    const Still rest = still("idle", 0);
    const auto back = find(rest, {0.012f, 9, 0}, {0, -1, 0}), belly = find(rest, {0.012f, -9, 0}, {0, 1, 0});
    if (!back || !belly) throw std::runtime_error("no flanks for dapples");
    const float high = placeOf(rest, *back).at.y, deep = high - placeOf(rest, *belly).at.y;
    const Coat coat = plain(colourOf(words, 1, 0xf8ecd8));
    std::vector<std::pair<Spot, float>> spots;
    for (const float side : {-1.f, 1.f})
        for (int row = 0; row < 4; ++row)
            for (int i = -5; i <= 4; ++i) {
                // A number between -1 and 1 that looks random but depends only on row, column and
                // side; it moves each spot and changes its size. The rows lie about 10, 25, 40 and
                // 55 % below the back.
                const float uneven = std::sin(7.f * float(i * i) + 5.f * float(row) + side),
                            z = 0.19f * deep * (float(i) + 0.5f * float(row % 2) + 0.38f * uneven),
                            y = high - deep * (0.10f + 0.15f * float(row) + 0.045f * uneven);
                // Rays that pass before the chest or behind the rump find nothing, and those spots
                // are dropped.
                if (const auto spot = find(rest, {side * 9, y, z}, {-side, 0, 0}))
                    spots.emplace_back(*spot, deep * (0.034f + 0.008f * uneven));
            }
    extras_.push_back([=](Still& posed, const std::string&, float) {
        Still marks{.coats = {coat}};
        for (const auto& [spot, size] : spots) {
            const Place p = placeOf(posed, spot);
            // `up` is the upright with the normal's part removed, so the spot lies flat on the
            // skin; it has no direction where the skin faces straight up.
            const Vec up = (Vec{0, 1, 0} - p.normal * p.normal.y).unit(), along = up.cross(p.normal);
            const auto first = uint32_t(marks.corners.size());
            for (int i = 0; i < 8; ++i) {
                const float a = 2 * pi * float(i) / 8;
                marks.corners.push_back(
                    {p.at + p.normal * 0.009f + up * (size * std::sin(a)) + along * (1.3f * size * std::cos(a)),
                     p.normal});
            }
            // An octagon as a fan of six triangles from its first corner, 0.009 above the skin so
            // that it does not flicker with it.
            for (uint32_t i = 1; i < 7; ++i) marks.faces.push_back({{first, first + i, first + i + 1}, 0});
        }
        posed.add(marks);
    });
}

/// eyes:COLOUR:HIGH:SIDE:SIZE[:PUPIL] — that glow, in the measure of the model itself; a beast's have pupils.
void Puppet::addEyes(const std::vector<std::string>& words) {
    // Numbers are in the model's measure and multiplied by size_, so an "x" word resizes the eyes
    // with the beast. The ray comes from the front at each side.
    const Still rest = still("idle", 0);
    const float high = numberOf(words, 2, 1.5f) * size_, size = numberOf(words, 4, 0.05f) * size_;
    const float pupil = numberOf(words, 5, 0) * size;
    const Coat coat = plain(colourOf(words, 1, 0xffd040), 1), dark = plain({0.03f, 0.02f, 0.02f});
    for (const float side : {-1.f, 1.f}) {
        const auto socket = find(rest, {side * numberOf(words, 3, 0.1f) * size_, high + lift_, 9}, {0, 0, -1});
        if (!socket) throw std::runtime_error("no face for eyes");
        extras_.push_back([=](Still& posed, const std::string&, float) {
            const Place p = placeOf(posed, *socket);
            const Vec right = p.normal.cross({0, 1, 0}).unit(), up = right.cross(p.normal);
            // Its upward axis leans outward by 0.35, mirrored on the two sides, which gives the
            // eyes their slant.
            posed.add(ball(p.at, right * size, (up + right * (0.35f * side)) * (size * 0.55f), p.normal * (size * 0.4f),
                           coat));
            // The pupil's middle lies 0.25 of the size out and it is 0.18 thick, so it reaches
            // 0.43 and just stands out before the eye's 0.4. Size 0, the default, leaves it away.
            if (pupil > 0)
                posed.add(
                    ball(p.at + p.normal * (size * 0.25f), right * pupil, up * pupil, p.normal * (size * 0.18f), dark));
        });
    }
}

/// fangs:LENGTH:HIGH:BACK — two sabres from the upper lip, HIGH above its feet and BACK behind its nose before it grew.
void Puppet::addFangs(const std::vector<std::string>& words) {
    // HIGH and BACK are scaled by size_, and the height also gets the lift, so they point at the
    // same place of the lip however large the beast is.
    const Still rest = still("idle", 0);
    const float length = numberOf(words, 1, 0.4f) * size_, high = numberOf(words, 2, 1.7f) * size_ + lift_,
                lip = box().second.z - numberOf(words, 3, 0.2f) * size_;
    Picture ivory(1, 16);
    // Darker at the root and ivory from the tenth row on.
    for (int y = 0; y < ivory.h; ++y)
        ivory.at(0, y) = pixelOf(clay::mixed(Colour::of(0xc89048), Colour::of(0xfff4d4), std::min(1.f, float(y) / 9)));
    const Coat coat{.colour = Texture::of(std::move(ivory)), .glow = 0.12f};
    const auto left = find(rest, {9, high, lip}, {-1, 0, 0}), right = find(rest, {-9, high, lip}, {1, 0, 0}),
               bridge = find(rest, {0.01f, 9, lip}, {0, -1, 0});
    if (!left || !right || !bridge) throw std::runtime_error("no lip for fangs");
    extras_.push_back([=](Still& posed, const std::string&, float) {
        // The frame comes from three places of the head: both lips give the crosswise direction,
        // and the line from the bridge of the nose down between them gives the other. So the fangs
        // turn with the head, even in death.
        const Vec l = placeOf(posed, *left).at, r = placeOf(posed, *right).at, across = (l - r).unit(),
                  down = (mix(l, r, 0.5f) - placeOf(posed, *bridge).at).unit(), ahead = down.cross(across);
        for (const float side : {-1.f, 1.f}) {
            // t runs from -0.1, inside the lip, to 1 at the tip. The teeth spread slightly outward
            // and curve back with the square of t.
            const auto at = [&](float t) {
                return (side > 0 ? l : r) +
                       (down * t + across * (side * (0.16f * t - 0.05f)) - ahead * (0.16f * t * t)) * length;
            };
            posed.add(tube({at(-0.1f), at(0.15f), at(0.4f), at(0.7f), at(1)},
                           {0.065f * length, 0.065f * length, 0.056f * length, 0.038f * length, 0.003f * length}, coat,
                           9, 1.6f));
        }
    });
}

/// tails:COLOUR:TIP:COUNT:LENGTH — a fan of bushy tails instead of a plain one.
void Puppet::addTails(const std::vector<std::string>& words) {
    // A fifth number, -0.62 if absent, says where along the body the tails grow; what lies more
    // than 0.13 behind it counts as the old tail.
    const Still rest = still("idle", 0);
    const int count = int(numberOf(words, 3, 9));
    const float length = numberOf(words, 4, 1);
    const float behind = numberOf(words, 5, -0.62f);
    const auto rump = find(rest, {0.01f, 9, behind}, {0, -1, 0});
    if (!rump) throw std::runtime_error("no rump for tails");
    std::vector<bool> plain;  // the one that it was born with
    for (const auto& corner : rest.corners) plain.push_back(corner.at.z < behind - 0.13f);
    const Colour root = colourOf(words, 1, 0xf8f4f8), tip = colourOf(words, 2, 0xff9060);
    // Each column of the picture is a strand. Shifting it by up to 7 rows makes the tip's colour
    // begin at row 29 for one and at row 36 for another, which gives a ragged border.
    const auto coatOf = [&](float light) {
        Picture fur(24, 48);
        for (int y = 0; y < fur.h; ++y)
            for (int x = 0; x < fur.w; ++x) {
                const float along = float(y) + 7 * chance(x, 3);  // strands end where they like
                const float dipped = std::clamp((along - 36) / 7, 0.f, 1.f), strand = 0.84f + 0.16f * chance(x, y / 9);
                fur.at(x, y) =
                    pixelOf((root * (1 - dipped) + tip * dipped) * (light * strand * (0.72f + 0.28f * along / 50)));
            }
        return Coat{.colour = Texture::of(fur)};
    };
    const Coat coats[] = {coatOf(1), coatOf(0.78f)};  // those behind lie in the shade of the others
    extras_.push_back([=](Still& posed, const std::string& action, float moment) {
        // Read before the old tail is pulled in, as the face under it may share corners with that
        // tail.
        const Vec base = placeOf(posed, *rump).at - Vec{0, 0.05f, 0};
        // All corners of the old tail meet in one point inside the rump, so its faces have no area
        // and vanish while their numbers stay.
        for (size_t i = 0; i < plain.size(); ++i)
            if (plain[i]) posed.corners[i].at = base - Vec{0, 0.15f, 0};
        const float flat = action == "run" ? 0.5f : 1;
        for (int i = 0; i < count; ++i) {
            // From -1 to 1 across the fan: of nine the first is -1 and the fifth 0. A single tail
            // stands in the middle, which also avoids dividing by 0.
            const float spread = count > 1 ? float(i) / float(count - 1) * 2 - 1 : 0;
            // One full swing for each cycle, so it loops; the shift by i lets a wave run through
            // the fan. The outer tails rise less high than the middle ones.
            const float sway = 0.1f * std::sin(circle * moment + float(i) * 1.3f),
                        high = (1.05f - 0.5f * std::abs(spread)) * flat;
            const bool isBehind = i % 2;
            std::vector<Vec> points;
            std::vector<float> radii;
            for (int k = 0; k <= 14; ++k) {
                const float t = float(k) / 14, curl = t * t * t;
                points.push_back(base +
                                 Vec{spread * (0.70f * t + 0.6f * curl) + sway * t * t,
                                     (0.2f * t + 1.7f * t * t - 0.65f * curl) * high,
                                     -(0.55f + 0.25f * std::abs(spread) + 0.2f * float(isBehind)) * t + 0.25f * t * t} *
                                     length);
                // Thin at the root, thickest a little beyond the middle and almost a point at the
                // end.
                radii.push_back(length * (0.003f + 0.022f * (1 - t) + 0.13f * std::sin(pi * std::pow(t, 1.1f))));
            }
            posed.add(tube(points, radii, coats[isBehind]));
        }
    });
}

/// loong:DEEP:BRIGHT:RIM:MANE:TIPS:SIZE — the head of a dragon instead of the model's.
void Puppet::addLoongHead(const std::vector<std::string>& words) {
    // SIZE is a share of the beast's height, and the neck is cut at 16 % of the length behind the
    // nose.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const float poll = high.z - 0.16f * (high.z - low.z), size = numberOf(words, 6, 0.5f) * high.y;
    const auto crown = find(rest, {0.004f, 9, poll}, {0, -1, 0});
    if (!crown) throw std::runtime_error("no neck for a head");
    std::vector<uint32_t> hidden;
    for (uint32_t i = 0; i < rest.corners.size(); ++i)
        if (rest.corners[i].at.z > poll && rest.corners[i].at.y > 0.5f * high.y) hidden.push_back(i);
    const Colour rim = colourOf(words, 3, 0xe8b84c);
    const LoongHead head({colourOf(words, 1, 0x083430), colourOf(words, 2, 0x12705c), rim, rim,
                          colourOf(words, 4, 0x5c1408), colourOf(words, 5, 0xe07018)});
    extras_.push_back([=](Still& posed, const std::string& action, float moment) {
        // Computed before the loop moves the old head, for the crown's face may have corners among
        // the hidden ones. These shrink to a fifth around this point and disappear in the new
        // head.
        const Vec skull = placeOf(posed, *crown).at + Vec{0, -0.10f, 0.06f} * size;
        for (const uint32_t i : hidden) posed.corners[i].at = mix(skull, posed.corners[i].at, 0.2f);
        Still own;
        head.addTo(own, {{}, 0, -0.28f, action == "attack" ? 0.25f : 0.10f, moment});
        for (auto& corner : own.corners) corner.at = skull + corner.at * size;
        posed.add(own);
    });
}

/// lion:HIDE:MANE:TIPS:SIZE:cold — our own head instead of the model's, in a mane of fire; a cold one is of hair alone,
/// a "horned" one has a horn.
void Puppet::addLionHead(const std::vector<std::string>& words) {
    // Two places at the neck, on top and below, hold the head between them. The old head shrinks
    // toward the middle, and fire is hung on the old tail, which is kept.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const float length = high.z - low.z, size = numberOf(words, 4, 0.4f) * high.y, neck = high.z - 0.24f * length;
    const auto crown = find(rest, {0.004f, 9, neck + 0.08f * length}, {0, -1, 0}),
               throat = find(rest, {0.004f, -9, neck + 0.08f * length}, {0, 1, 0});
    if (!crown || !throat) throw std::runtime_error("no neck for a head");
    const auto tail = size_t(std::min_element(rest.corners.begin(), rest.corners.end(),
                                              [](const auto& a, const auto& b) { return a.at.z < b.at.z; }) -
                             rest.corners.begin());
    std::vector<bool> hidden;
    for (const auto& corner : rest.corners) hidden.push_back(corner.at.z > neck && corner.at.y > 0.5f * high.y);
    // Only the last part is looked at, so "cold" and "horned" exclude each other, and a horned
    // lion burns.
    const bool burns = words.back() != "cold";
    std::vector<uint32_t> knots;  // tip, middle and root of his tail
    // Starting from the hindmost corner, it looks for the corners nearest to two places higher up
    // and further ahead, in the model's measure. With the tip they make a line of three points
    // that bends as the tail does.
    for (const float high : {0.f, 1.10f, 1.63f}) {
        const Vec there = rest.corners[tail].at + Vec{0, high, 0.23f * high} * size_;
        const auto off = [&](const auto& corner) { return (corner.at - there).length(); };
        knots.push_back(uint32_t(std::ranges::min_element(rest.corners, {}, off) - rest.corners.begin()));
    }
    const LionHead own(colourOf(words, 1, 0xb05020), colourOf(words, 2, 0x501008), colourOf(words, 3, 0xff9020), burns,
                       words.back() == "horned");
    extras_.push_back([=](Still& posed, const std::string& action, float moment) {
        // Both are read before the old head is pulled together, since their faces may belong to
        // it.
        const Vec top = placeOf(posed, *crown).at, middle = mix(top, placeOf(posed, *throat).at, 0.5f);
        for (size_t i = 0; i < hidden.size(); ++i)
            if (hidden[i]) posed.corners[i].at = mix(middle, posed.corners[i].at, 0.3f);
        Still head = own.at(moment, action == "run" ? 1.f : action == "walk" ? 0.4f : 0.f);
        const float roll = action == "dead" ? -1.25f * moment : 0;  // it sinks down with him
        for (auto& corner : head.corners) {
            // Turned and scaled around the middle of the neck, so a dying lion's head rolls over
            // in its place, by 1.25 radians in the end.
            corner.at = middle + turned(corner.at + Vec{0, 0.22f, 0.05f}, {0, 0, 1}, roll) * size;
            corner.normal = turned(corner.normal, {0, 0, 1}, roll);
        }
        posed.add(head);
        const Vec end = posed.corners[tail].at;
        for (int i = 0; burns && i < 7; ++i) {
            const Vec way{0.5f * chance(i, 1) - 0.25f, 0.30f + 0.3f * chance(i, 2), -0.25f - 0.3f * chance(i, 3)};
            posed.add(burning(Tongue::of(end + Vec{0, 0, 0.06f * size}, way * size, 0.07f * size, moment, chance(i))));
        }
        for (int i = 0; burns && i < 9; ++i) {
            // The whole part of `along` chooses one of two pieces of the tail and the rest a place
            // within it. It ends at 16 / 9, about 1.78, so knot(2) is the last one asked for.
            const float along = 2 * float(i) / 9, part = along - std::floor(along);
            const auto knot = [&](int k) { return posed.corners[knots[size_t(k)]].at; };
            const Vec way{0.2f * chance(i, 4) - 0.1f, 0.28f + 0.16f * chance(i, 5), -0.34f};
            posed.add(burning(Tongue::of(mix(knot(int(along)), knot(int(along) + 1), part), way * size, 0.06f * size,
                                         moment, chance(i, 6))));
        }
    });
}

// Shared by both kinds of wings: a place on the back at a share of the length, and the span as a
// share of the height. It throws if there is no back above that place.
Puppet::WingRoot Puppet::wingRoot(const std::vector<std::string>& words) const {
    const auto [low, high] = box();
    const float shoulder = std::lerp(low.z, high.z, numberOf(words, 4, 0.60f));
    const auto back = find(still("idle", 0), {0.004f, 9, shoulder}, {0, -1, 0});
    if (!back) throw std::runtime_error("no back for wings");
    return {*back, numberOf(words, 3, 0.9f) * high.y};
}

/// wings:HIDE:EDGE:SPAN:AHEAD:skin — a dragon's: skin between long fingers.
void Puppet::addSkinWings(const std::vector<std::string>& words) {
    // Lays out each wing from an elbow, a wrist and five tips, hangs four sails between them and
    // adds bones. All points are computed anew for each drawing, so the skin stays taut while the
    // wing beats.
    const auto [back, span] = wingRoot(words);
    const Colour hide = colourOf(words, 1, 0x401010), edge = colourOf(words, 2, 0xff9040);
    constexpr int size = 48;
    Picture web(size, size);  // lit through at its rim, veins run along it
    for (int y = 0; y < size; ++y)
        for (int x = 0; x < size; ++x) {
            const float t = (float(y) + 0.5f) / size, across = std::abs((float(x) + 0.5f) / size * 2 - 1),
                        vein = mottle(float(x) * 0.35f, t * 5, 6) - 0.5f;
            // Grows with the third power of t, so just the outer rim glows in the edge's colour;
            // the veins disturb it a little.
            const float shine = std::clamp(0.10f + 0.55f * t * t * t + 0.25f * vein, 0.f, 1.f);
            web.at(x, y) = pixelOf((hide * (1 - shine) + edge * shine) * (t > 0.95f ? 1.3f : 1.05f - 0.35f * across));
        }
    Coat skin{.colour = Texture::of(std::move(web)), .alpha = Coat::Alpha::Holes, .yields = true};
    skin.glow = 0.12f;
    Coat bone = plain(hide * 0.6f + edge * 0.4f);
    bone.yields = true;
    extras_.push_back([=, back = back, span = span](Still& posed, const std::string& action, float moment) {
        const Vec root = placeOf(posed, back).at - Vec{0, 0.10f * span, 0};
        const bool moves = action == "run" || action == "walk", strikes = action == "attack" || action == "magic";
        const bool falls = action == "dead";  // then they lie spread on the ground
        // In a fall the wings sink instead of beating and are down at a moment of about 0.83.
        const float reach = moves     ? 0.30f
                            : strikes ? 0.35f
                                      : 0.10f,
                    beat = falls ? -std::min(1.f, 1.2f * moment) : reach * std::sin(circle * moment);
        for (const float side : {-1.f, 1.f}) {
            // the one behind the body is swept ahead: seen from before or from the side, it would show its edge alone
            const float swept = side > 0 ? 0.42f : -0.35f;
            // Takes places in shares of the span, first turned by the beat and then mirrored to
            // the side, so both wings rise together. When the dragon falls, nothing gets below
            // 0.03 and the wings lie on the ground.
            const auto at = [&](float out, float up, float behind) {
                const Vec v = turned({out, up, swept * out - behind}, {0, 0, 1}, beat);
                const Vec to = root + Vec{side * v.x, v.y, v.z} * span;
                return falls ? Vec{to.x, std::max(to.y, 0.03f), to.z} : to;
            };
            const Vec elbow = at(0.34f, 0.42f, 0.10f), wrist = at(0.62f, 0.92f, 0.16f);
            const std::array<Vec, 5> tips = {at(1.42f, 1.26f, 0.42f), at(1.52f, 0.70f, 0.62f), at(1.22f, 0.20f, 0.74f),
                                             at(0.76f, -0.06f, 0.80f), at(0.14f, -0.02f, 0.72f)};
            const auto roots = [&](size_t i) { return i < 4 ? wrist : elbow; };  // the last one hangs from the arm
            for (size_t finger = 0; finger + 1 < tips.size(); ++finger) {
                constexpr uint32_t across = 8, along = 8;
                Still sail{.coats = {skin}};
                const Vec face = (tips[finger] - wrist).cross(tips[finger + 1] - wrist).unit();
                for (uint32_t y = 0; y <= along; ++y)
                    for (uint32_t x = 0; x <= across; ++x) {
                        // 0 along both fingers and 1 half way between them. It draws the rim in by
                        // a fifth there and lets the skin belly out, so neighbouring sails still
                        // meet exactly at the finger they share.
                        const float u = float(x) / across, v = float(y) / along, bow = std::sin(pi * u);
                        const Vec from = mix(roots(finger), roots(finger + 1), u),
                                  to = mix(tips[finger], tips[finger + 1], u);
                        sail.corners.push_back(
                            {mix(from, to, v * (1 - 0.20f * bow * v)) + face * (0.05f * span * bow * v * side),
                             (face + (tips[finger + 1] - tips[finger]).unit() * (0.6f * (u - 0.5f))).unit(), u, v, u,
                             v});
                    }
                for (uint32_t y = 0; y < along; ++y)
                    for (uint32_t x = 0; x < across; ++x) {
                        const uint32_t a = y * (across + 1) + x, b = a + across + 1;
                        sail.faces.push_back({{a, a + 1, b}, 0});
                        sail.faces.push_back({{a + 1, b + 1, b}, 0});
                    }
                posed.add(sail);
                posed.add(tube({wrist, mix(wrist, tips[finger], 0.5f) + Vec{0, 0.03f * span, 0}, tips[finger]},
                               {0.030f * span, 0.022f * span, 0.004f * span}, bone, 6));
            }
            posed.add(tube({root, elbow, wrist, wrist + Vec{0.02f * side, 0.16f, 0.07f} * span},
                           {0.070f * span, 0.050f * span, 0.040f * span, 0.002f}, bone));
        }
    });
}

/// wings:FEATHER:TIP:SPAN:AHEAD — of a great bird, raised from the shoulders; "swept" back and up over its rump;
/// swept:2 beats twice as wide at a run.
void Puppet::addWings(const std::vector<std::string>& words) {
    // The last part decides, before anything else is read; a dragon's wings share only the root
    // with the ones below.
    if (words.back() == "skin") return addSkinWings(words);
    const auto [back, span] = wingRoot(words);
    const Colour feather = colourOf(words, 1, 0xf0f0f8), tip = colourOf(words, 2, 0xa0a0c0);
    // `from` is the share of the feather at which the tip's colour begins. The shaft in the middle
    // is brighter, and a fine checked pattern stands for the barbs.
    const auto coat = [&](float from, float light) {
        constexpr int size = 32;
        Picture vane(size, size);
        for (int y = 0; y < size; ++y)
            for (int x = 0; x < size; ++x) {
                const float v = (float(y) + 0.5f) / size, across = std::abs((float(x) + 0.5f) / size * 2 - 1),
                            t = std::clamp((v - from) / (1 - from), 0.f, 1.f);
                vane.at(x, y) = pixelOf((feather * (1 - t) + tip * t) *
                                        (across < 0.12f ? 1.25f : light * (0.94f + 0.08f * float((x + y) % 4 / 2))));
            }
        Coat one{.colour = Texture::of(std::move(vane))};
        one.glow = 0.10f, one.yields = true;
        return one;
    };
    // The three textures are made here, once, and shared by all drawings. "swept" counts only as
    // the part right behind AHEAD, and the number after it widens the beat.
    extras_.push_back([=, isSwept = words.size() > 5 && words[5] == "swept", wide = numberOf(words, 6, 1), back = back,
                       span = span, great = coat(0.3f, 0.85f), middle = coat(0.5f, 1),
                       small = coat(0.7f, 1.12f)](Still& posed, const std::string& action, float moment) {
        const Vec root = placeOf(posed, back).at - Vec{0, 0.06f * span, 0};
        // a dragon comes toward the viewer in the middle of a blow
        const bool moves = action == "run" || action == "walk" || (wide > 1 && action == "attack");
        const float beat = (moves ? 0.22f * wide : 0.08f) * std::sin(circle * moment);
        for (const float side : {-1.f, 1.f}) {
            // the one behind the body is swept ahead: all drawings look from the same side, and would see its edge alone
            const float raised = 0.70f + beat, swept = side > 0 ? 0.50f : -0.50f;
            // `up` has its part along `out` removed so that the feathers stand square to the arm,
            // and `face` changes the order of its factors with the side, which turns both faces
            // the same way.
            const Vec out = (isSwept ? side > 0 ? Vec{0.72f, 0.45f + 1.5f * beat, -0.35f}
                                                : Vec{-0.52f, 0.42f + 1.5f * beat, -0.74f}
                                     : Vec{side * std::cos(raised), 0.45f * std::sin(raised), swept * std::sin(raised)})
                                .unit(),
                      up = (Vec{0, 1, -0.30f} - out * out.dot({0, 1, -0.30f})).unit(),
                      face = side > 0 ? out.cross(up) : up.cross(out);
            // The arm's line is an arch: it rises to about 0.42 of the span at t = 0.8 and ends at
            // 0.39, 0.66 further out.
            const auto bone = [&](float t) {
                return root + Vec{side * 0.10f * span, 0, 0} +
                       (out * (0.66f * t) + up * (1.05f * t - 0.66f * t * t)) * span;
            };
            // Three rows lie over each other, the longest feathers at an offset of 0.030 and the
            // shortest at 0, so that they do not cut through one another.
            addPlumage(posed, bone, {out, up, face},
                       {{{0.80f * span, 0.070f * span, 0.030f, great},
                         {0.46f * span, 0.062f * span, 0.015f, middle},
                         {0.25f * span, 0.052f * span, 0, small}}});
            posed.add(tube({bone(0), bone(0.3f), bone(0.65f), bone(1)},
                           {0.055f * span, 0.045f * span, 0.034f * span, 0.012f * span}, small, 9));
        }
    });
}

/// flames:LENGTH:COUNT:AHEAD — fire along the back, that streams behind whoever runs; up to that share of its length. In
/// "nine" colours it ends in a tail; when it is "flowing", mane and spine stream with water.
void Puppet::addFlames(const std::vector<std::string>& words) {
    // Throws rays down at random places of the back and keeps those that land well. Each hit
    // becomes a hook of its own.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const float length = numberOf(words, 1, 0.4f);
    const int count = int(numberOf(words, 2, 24));
    const float ahead = numberOf(words, 3, 0.68f);
    const bool isColourful = words.back() == "nine", flows = words.back() == "flowing";
    const float wide =
        (flows ? 0.6f : 1) * std::min(0.5f * (high.x - low.x), 0.22f * (high.y - low.y));  // not on the wings
    // Up to eight tries for each flame wanted; a narrow back or a large saddle may leave fewer
    // than `count`, which is no error.
    for (int i = 0, found = 0; i < 8 * count && found < count; ++i) {
        const auto spot =
            find(rest, {wide * (2 * chance(i, 1) - 1), high.y + 1, std::lerp(low.z, high.z, ahead * chance(i, 2))},
                 {0, -1, 0});
        // A hit in the lower half is a leg or a low tail and not the back.
        if (!spot || placeOf(rest, *spot).at.y < std::lerp(low.y, high.y, 0.5f)) continue;
        const float luck = chance(i, 3), reach = length * (0.6f + 0.8f * luck), z = placeOf(rest, *spot).at.z;
        // Flames stream toward -z, so one that starts ahead of the seat must keep a distance in
        // its own length: with a reach of 0.5 and a seat that ends at 0.25, places up to z = 0.65
        // are refused.
        if (std::ranges::any_of(
                seats_, [&](const auto& seat) { return z > seat.first - 0.04f && z < seat.second + 0.8f * reach; }))
            continue;  // it would stream over the saddle
        ++found;
        // mane and tail run through all of them
        const float along = (high.z - z) / (high.z - low.z),
                    part = along < 0.5f ? (along - 0.12f) / 0.26f : (along - 0.66f) / 0.34f,
                    grows = isColourful && along > 0.84f ? 2.1f : 1.f;
        const Colour hue = Colour::of(nineColours[size_t(std::clamp(part, 0.f, 0.999f) * float(nineColours.size()))]);
        extras_.push_back([=](Still& posed, const std::string& action, float moment) {
            const Place p = placeOf(posed, *spot);
            const float wind = action == "run" ? 1 : 0.45f;
            // Straight back, with the normal's part removed, so that flowing fire clings to the
            // skin; the other kind rises and bends with the wind.
            const Vec back{0, 0, -1}, along = (back - p.normal * back.dot(p.normal)).unit(),
                                      way = flows ? along * 1.1f + p.normal * 0.15f - Vec{0, 0.12f, 0}
                                                  : p.normal * 0.45f + Vec{0, 0.5f, -wind};
            Still fire = burning(Tongue::of(p.at - p.normal * (0.1f * reach), way * (reach * grows),
                                            (flows ? 0.10f : 0.15f) * reach, moment, luck));
            // A full stain also keeps posed() from dyeing these flames with the colour of "burns".
            if (isColourful) fire.coats[0].stain = {hue.r, hue.g, hue.b}, fire.coats[0].stained = 1;
            posed.add(fire);
        });
    }
}

/// ice:DEEP:EDGE:LENGTH:BROAD — blades of it that have grown over the shoulders, the longest on the withers; slender ones
/// differ more.
void Puppet::addIce(const std::vector<std::string>& words) {
    // LENGTH is a share of the height. The seven blades on each side are placed by rays, as shares
    // of half the width and of the length.
    const Still rest = still("idle", 0);
    const auto [low, high] = box();
    const float length = numberOf(words, 3, 0.3f) * high.y, wide = 0.5f * (high.x - low.x),
                broad = numberOf(words, 4, 1);
    Picture facets(8, 32);  // clear at its root, white where it breaks the light
    const Colour deep = colourOf(words, 1, 0x3c80b8), edge = colourOf(words, 2, 0xe8f8ff);
    for (int y = 0; y < facets.h; ++y)
        for (int x = 0; x < facets.w; ++x) {
            // Neighbouring columns are shifted by 0.30 against each other, so the facets meet in
            // hard edges instead of one smooth blend.
            const float t = std::clamp(float(y) / 30 + (x % 2 ? 0.18f : -0.12f), 0.f, 1.f);
            facets.at(x, y) = pixelOf(deep * (1 - t) + edge * t);
        }
    Coat coat{.colour = Texture::of(std::move(facets))};
    coat.glow = 0.05f;
    for (const float side : {-1.f, 1.f})
        for (int i = 0; i < 7; ++i) {  // each a slab, leaning back over the next
            // Three blades in the first row, three in the second and one in the third, each row
            // further back.
            const float out = float(i % 3), row = float(i / 3);
            const auto spot = find(rest,
                                   {side * wide * (0.16f + 0.27f * out + 0.10f * row), high.y + 1,
                                    std::lerp(low.z, high.z, 0.64f - 0.10f * row - 0.02f * out)},
                                   {0, -1, 0});
            if (!spot || placeOf(rest, *spot).at.y < std::lerp(low.y, high.y, 0.5f)) continue;
            // Shorter outward by a tenth and backward by a fifth for each step. The random part
            // depends on BROAD: at 1 it changes the length by up to 15 % either way, at 0.5 by up
            // to 30 %.
            const float reach = length * (1 - 0.10f * out - 0.20f * row) *
                                (1 + (0.9f - 0.6f * broad) * (chance(i, side > 0 ? 1 : 2) - 0.5f));
            extras_.push_back([=](Still& posed, const std::string&, float) {
                const Place p = placeOf(posed, *spot);
                const Vec way = (p.normal + Vec{0.30f * side, 0.40f, -0.50f}).unit();
                // The first point lies a fifth of the reach inside the body, so that the blade
                // looks grown out of it even when the skin stretches.
                posed.add(tube({p.at - way * (0.20f * reach), p.at + way * (0.20f * reach),
                                p.at + way * (0.60f * reach), p.at + way * reach},
                               {0.24f * broad * reach, 0.30f * broad * reach, 0.20f * broad * reach, 0.01f * reach},
                               coat, 5));
            });
        }
}

/// ring:COLOUR:RADIUS — a wheel of light behind the head.
}  // namespace art
