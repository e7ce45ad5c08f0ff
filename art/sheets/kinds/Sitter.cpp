/*
 * Builds a posed figure from an outfit and draws it as a portrait with the head at a chosen spot.
 * The constructor looks the outfit up and sets the pose, then body and beard are made as two
 * sculptures and turned together. Drawing renders them separately, so that the beard can be
 * blended softly over the face instead of ending in a hard edge. The light along the rim is a step
 * of its own on a finished picture.
 */
#include "art/sheets/kinds/Sitter.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <filesystem>

#include "art/figures/Wardrobe.h"
#include "art/figures/model/Bones.h"
#include "art/figures/model/HornedHead.h"
#include "art/sheets/paint/Brush.h"
#include "art/sheets/paint/Mask.h"

namespace art {
namespace {

constexpr float eyeLevel = -0.42f;  // seen from the height of his eyes, not from above

/// A beard lies over a face as painters lay it: a soft dark mass, fine hairs in it, and no edge anywhere.
void lay(Picture& person, const Picture& beard, float soft) {
    // One index serves both pictures, so they must be of equal size. `body` is taken before
    // anything is blended and keeps the person's own outline.
    Mask hair(beard.w, beard.h), body(beard.w, beard.h);
    std::array<Mask, 3> tone{hair, hair, hair};
    for (size_t i = 0; i < beard.px.size(); ++i) {
        const Pixel p = beard.px[i];
        hair.v[i] = float(p.a) / 255, body.v[i] = float(person.px[i].a) / 255;
        // Colours are weighted by opacity before the blur, so that empty pixels don't darken the
        // edges; dividing by `mass` later takes the weight out again.
        tone[0].v[i] = float(p.r) * hair.v[i], tone[1].v[i] = float(p.g) * hair.v[i],
        tone[2].v[i] = float(p.b) * hair.v[i];
    }
    for (Mask& part : tone) part = part.blurred(soft);  // the light of the window stays on it
    const Mask mass = hair.blurred(soft), shade = hair.blurred(2 * soft).moved(0, int(soft));
    const auto over = [](Pixel& to, const float(&c)[3], float share) {
        // Half cover over a half opaque pixel gives 0.5 + 0.5 * 0.5 = 0.75, of which the new
        // colour holds two thirds. Where both are empty, the return avoids dividing by 0.
        const float a = float(to.a) / 255, all = share + a * (1 - share);
        if (all <= 0) return;
        const auto blend = [&](uint8_t own, float c) {
            return uint8_t(std::clamp((c * share + float(own) * a * (1 - share)) / all, 0.f, 255.f) + 0.5f);
        };
        to = {blend(to.r, c[0]), blend(to.g, c[1]), blend(to.b, c[2]), uint8_t(255 * all + 0.5f)};
    };
    for (size_t i = 0; i < beard.px.size(); ++i) {
        // A mass of 0.22 or less counts as nothing, 0.84 as full, and 0.53 gives one half, with a
        // smooth course between.
        const float dense = std::clamp((mass.v[i] - 0.22f) / 0.62f, 0.f, 1.f), thick = dense * dense * (3 - 2 * dense);
        const Pixel p = beard.px[i];
        // Shadow first, then the soft mass, then the hairs. Multiplying by `body` keeps the shadow
        // off the empty background.
        over(person.px[i], {24, 12, 10}, 0.34f * shade.v[i] * body.v[i]);
        const float all = 0.85f / std::max(mass.v[i], 0.01f);
        over(person.px[i], {tone[0].v[i] * all, tone[1].v[i] * all, tone[2].v[i] * all}, 0.75f * thick);
        over(person.px[i], {float(p.r), float(p.g), float(p.b)}, hair.v[i] * (0.42f + 0.33f * thick));
    }
}

}  // namespace

// Both lists are read once, at the first call. People come before players: a name found there ends
// the search, even when its look is no Outfit and the answer is null.
const Outfit* outfitOf(const std::string& name) {
    static const std::vector<Look> people = readLooks(
                                       std::filesystem::path(supplies().looks).replace_filename("people.txt")),
                                   players = readLooks(supplies().looks);
    for (const auto* looks : {&people, &players})
        if (const Look* look = findLook(*looks, name)) return std::get_if<Outfit>(&look->what);
    return nullptr;
}

void edge(Picture& person, float strength) {
    Mask body(person.w, person.h);
    for (size_t i = 0; i < body.v.size(); ++i) body.v[i] = float(person.px[i].a) / 255;
    const int wide = std::max(1, person.w / 130);
    // The body less a shifted copy of itself leaves a thin strip along its outline. A picture 260
    // wide shifts by 2 and 1.
    const Mask rim = (body - body.moved(wide, wide / 2)).blurred(float(wide) * 0.5f);
    for (size_t i = 0; i < body.v.size(); ++i) {
        const float t = strength * rim.v[i];
        Pixel& p = person.px[i];
        // Moves a channel towards 255: 155 with lamp 1 and t = 0.5 becomes 205. Blue gains least,
        // which makes the light warm, and the alpha stays, so empty pixels remain empty.
        const auto lit = [&](uint8_t c, float lamp) { return uint8_t(255 - (255 - float(c)) * (1 - lamp * t) + 0.5f); };
        p = {lit(p.r, 1.0f), lit(p.g, 0.78f), lit(p.b, 0.52f), p.a};
    }
}

Sitter::Sitter(const std::string& who, float turn, float look, Hands hands) {
    const Outfit* known = outfitOf(who);
    // An unknown name leaves both sculptures empty, which is what isKnown() reports.
    if (!known) return;
    Pose pose = poseOf("stand", 0);
    // The whole figure is turned by `turn` afterwards, so the neck gets only the rest: turn 0.5
    // and look 0.2 give -0.3.
    pose.look = look - turn;
    pose.rightHand = {-0.20f, -0.52f, 0.04f}, pose.leftHand = {0.20f, -0.52f, 0.04f};  // nothing spreads aside
    Outfit outfit = *known;
    if (hands != Hands::Hang) {
        const float high = hands == Hands::Lay ? -0.155f : -0.20f;
        pose.rightHand = {-0.03f, high, 0.43f}, pose.leftHand = {0.03f, high, 0.43f};
        outfit.ornaments["hands"] = hands == Hands::Lay ? "open" : "offering";
    }
    sit(outfit, pose, turn);
}

void Sitter::sit(Outfit outfit, const Pose& pose, float turn) {
    outfit.close = outfit.portrait = outfit.shaven = true;
    person_.add(heroBody(outfit, pose)), beard_ = heroBeard(outfit, pose);
    person_.shade();
    const Bones bones(pose, outfit.female);
    head_ = bones.head, turn_ = turn;
    // Both parts turn about the same point, the head, which keeps the beard on the face and head_
    // valid for placing the picture. The turn about the upright axis must come before the tilt.
    for (Sculpture* part : {&person_, &beard_}) {
        part->turn({0, 1, 0}, turn, head_);
        part->turn({1, 0, 0}, eyeLevel, head_);
    }
}

void Sitter::join(const Sitter& other, float apart) {
    Sculpture beside = other.person_;
    // Only x is aligned, so that the heads end up `apart` from each other. The other's beard is
    // not taken along.
    beside.shift({apart + head_.x - other.head_.x, 0, 0});
    person_.add(beside);
}

Picture Sitter::seen(int w, int h, float pixels, float x, float y) const {
    // Projects the head to pixels and subtracts where it should appear: a head at 0 with x = 0.5
    // and w = 200 gives left = -100. The factors 0.5 and 0.866 have to agree with the projection
    // in Sculpture::draw.
    const int left = int(std::lround(head_.x * pixels - x * float(w))),
              top = int(std::lround((head_.z * 0.5f - head_.y * 0.866f) * pixels - y * float(h)));
    const auto drawn = [&](const Sculpture& part, const Sculpture* hider) {
        const Cel cel =
            part.draw({.direction = 4, .pixels = pixels, .hider = hider, .part = {left, top, w, h}, .portrait = true});
        // The cel has its own size and offset; copying it into a full picture gives lay() two of
        // equal size.
        Picture whole(w, h);
        whole.draw(cel.picture, cel.x - left, cel.y - top);
        return whole;
    };
    Picture result = drawn(person_, nullptr);
    if (beard_.count()) lay(result, drawn(beard_, &person_), pixels * 0.008f);
    return result;
}

}  // namespace art
