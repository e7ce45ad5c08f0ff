#include "art/figures/Mounts.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "art/common/Scale.h"
#include "art/figures/Retouch.h"
#include "art/figures/model/Tack.h"

namespace art {

constexpr float horseBack = 0.86f;  // where riders sit

/// Of who floats over the water, head and tail would throw two spots beside it: the shadow ends where the waves do.
static void gather(Cel& shadow, double reach) {
    for (int y = 0; y < shadow.picture.h; ++y)
        for (int x = 0; x < shadow.picture.w; ++x) {
            const double aside = (shadow.x + x) / reach;
            uint8_t& dark = shadow.picture.at(x, y).a;
            dark = uint8_t(dark * std::max(0., 1 - aside * aside));
        }
}

MountOnStage::MountOnStage(const Puppet& puppet, const Look& look) : puppet_(puppet), look_(look) {
    constexpr double roomWide = 300, roomHigh = 250, sample = 40;
    for (int i = 0; i < frames; ++i) run_.push_back(puppet.pose(puppet.shown(), float(i) / frames));
    stage_.emplace(std::vector<const Portrait*>{&run_[0], &run_[2], &run_[4], &run_[6]}, -0.25f);
    int left = 0, right = 0, top = 0, bottom = 0;
    for (const Portrait& now : run_) {
        const Cel cel = stage_->body(now, sample);
        const Box seen = cel.picture.opaqueBox();
        left = std::min(left, cel.x + seen.x), right = std::max(right, cel.x + seen.x + seen.w);
        top = std::min(top, cel.y + seen.y), bottom = std::max(bottom, cel.y + seen.y + seen.h);
        leaps_.push_back(-(cel.y + seen.y + seen.h) / sample);
    }
    const double floor = *std::ranges::min_element(leaps_);
    for (double& leap : leaps_) leap -= floor;
    pixels_ = 0.01 * detail * sample * std::min(roomWide / (right - left), roomHigh / (bottom - top)) *
              double(puppet.onStage());
}

Cel MountOnStage::draw(int frame) const {
    const Portrait& now = run_[size_t(frame)];
    Cel body = stage_->body(now, pixels_);
    if (look_.halo) body = withHalo(body, *look_.halo);
    body.y -= int(puppet_.lift() * pixels_);  // who swims is seen to
    if (!puppet_.mist())
        body.y += int(0.75 * pixels_ * leaps_[size_t(frame)]);  // floors are no meadows: it hardly leaves them
    Cel ground = stage_->shadow(now, pixels_);
    constexpr float floats = 0.3f;
    if (puppet_.lift() > floats) gather(ground, 1.3 * pixels_);
    // wisps of light, as they trail on maps, would hang about a beast that stays: it has a place of its own below it
    if (puppet_.mist())
        ground = over(ground, stage_->place(puppet_.place(), *puppet_.mist(), float(frame) / frames, pixels_));
    return over(ground, body);
}

MountBelowRider::MountBelowRider(const Puppet& puppet, const Look& look)
    : puppet_(puppet),
      look_(look),
      rise_(puppet.seat() - horseBack),
      ducks_(std::ranges::count(look.mount()->words, "ducks") > 0),
      swims_(std::ranges::count(look.mount()->words, "swims") > 0) {}

int MountBelowRider::seat(double pixels) const { return int(std::lround(rise_ * pixels * 0.866)); }

auto MountBelowRider::at(const Action& action, float moment, int direction) const -> const Moment& {
    if (action.name == "stand") moment = std::min(moment, 1 - moment);  // it breathes
    const bool low = ducks_ && direction == 4;
    const float aside = swims_ && direction == 0 ? 1.05f : 0;  // from behind one sees a tail fin's edge
    const std::string key = action.name + std::to_string(moment) + (low ? "low" : "") + (aside > 0 ? "aside" : "");
    if (const auto it = moments_.find(key); it != moments_.end()) return it->second;
    const Pose pose = ridingPose(action.name, moment);
    const Sculpture rider = heroBody({.splendour = 1}, pose);
    // whose skirt falls wider: what of the mount is before her hides him as well
    const Sculpture lady = heroBody({.cut = Outfit::Cut::Robe, .splendour = 2, .female = true}, pose);
    const float higher = pose.hips.y - ridingPose("stand", 0).hips.y;
    // at a full stride a hoof's flat sole stands upright, as if the drawing were cut off there
    const float stride = action.name == "run" ? moment + 0.5f / float(action.frames) : moment;
    // in the middle of a blow the neck is stretched out, so that the rider is seen over it
    const float stretched = 0.4f + 0.1f * std::sin(2 * std::numbers::pi_v<float> * stride);
    Moment now{low ? puppet_.carry("attack", stretched, higher) : puppet_.carry(action.name, stride, higher, aside),
               rider.triangles(), rider.triangles(0.05f)};
    std::ranges::copy(lady.triangles(0.05f), std::back_inserter(now.fat));
    for (auto* shape : {&now.rider, &now.fat})
        for (auto& triangle : *shape)
            for (Vec& corner : triangle) corner.y += rise_;
    return moments_.emplace(key, std::move(now)).first->second;
}

Cel MountBelowRider::below(const Action& action, float moment, int direction, double pixels) const {
    const Moment& now = at(action, moment, direction);
    const Portrait::View view{.direction = direction, .pixels = pixels};
    Cel ground = now.portrait.drawShadow({direction, pixels, &now.rider});
    if (const auto trail =
            puppet_.trail(action.name, action.name == "stand" ? std::min(moment, 1 - moment) : moment, view))
        ground = over(ground, *trail);
    const Cel body = now.portrait.draw(view);
    return over(ground, look_.halo ? withHalo(body, *look_.halo) : body);
}

Cel MountBelowRider::above(const Action& action, float moment, int direction, double pixels) const {
    const Moment& now = at(action, moment, direction);
    return now.portrait.draw({direction, pixels, &now.fat});
}

/// The mount lies under its rider, and a second figure, named with an "f", over him: what hides a part of him.
bool paintMount(const Folders& folders, const Look& look) {
    const Puppet puppet = groomed(folders.packages, look.mount()->words);
    const MountBelowRider mount(puppet, look);
    Figure below = perform(actsInTheSaddle(), [&](const Action& action, float moment, int direction) {
        return mount.below(action, moment, direction, heroPixels);
    });
    Figure above = perform(actsInTheSaddle(), [&](const Action& action, float moment, int direction) {
        return mount.above(action, moment, direction, heroPixels);
    });
    Figure large;
    const MountOnStage stage(puppet, look);
    for (int i = 0; i < MountOnStage::frames; ++i) large.frame("", large.add(stage.draw(i)), 6);
    const int seat = mount.seat(heroPixels);
    const std::string name = "scene/player/" + look.name;
    return write(folders, std::move(below), look.pictures, {name + "_", "scene/player/", "", 0, true, seat}) &&
           write(folders, std::move(above), look.pictures, {name + "f_", "scene/player/", "f"}) &&
           write(folders, std::move(large), look.pictures,
                 {"effect/" + look.name + "_", "effect/", "_1", 0, false, 0, MountOnStage::detail});
}

}  // namespace art
