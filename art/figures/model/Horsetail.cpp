/*
 * Wraps a horse model and hands its motions through, but bends the tail down while it runs or
 * walks, and rounds the mesh twice. The tail's corners are picked once, from the idle pose, and
 * kept by index, so every motion must number its corners alike.
 */
#include "art/figures/model/Horsetail.h"

#include <algorithm>
#include <cmath>

#include "art/common/Vec.h"

namespace art {
namespace {

class Refined : public Model {
public:
    explicit Refined(std::shared_ptr<const Model> horse) : horse_(std::move(horse)) {
        constexpr float croup = -1.86f;  // nothing but the tail is behind it
        const Still rest = horse_->at("idle", 0);
        for (uint32_t i = 0; i < rest.corners.size(); ++i)
            if (rest.corners[i].at.z < croup) tail_.push_back({i, 0});
        if (tail_.empty()) return;
        const auto high = [&](const Part& part) { return rest.corners[part.corner].at.y; };
        const auto [low, top] = std::ranges::minmax(tail_, {}, high);
        tip_ = low.corner, dock_ = top.corner;
        // The bend grows with the depth below the dock: a corner 0.2 lower follows by half, one
        // 0.4 lower fully, so the tail stays joined to the rump.
        for (Part& part : tail_) part.follows = std::min(1.f, 2.5f * (high(top) - high(part)));
    }
    bool moves(const std::string& motion) const override { return horse_->moves(motion); }
    float seconds(const std::string& motion) const override { return horse_->seconds(motion); }
    Still at(const std::string& motion, float moment) const override {
        Still still = horse_->at(motion, moment);
        // This must come before the rounding, as the indices count the wrapped horse's own
        // corners.
        if (!tail_.empty() && (motion == "run" || motion == "walk")) lowerTail(still);
        return rounded(rounded(still));
    }

private:
    struct Part {
        uint32_t corner;
        float follows;
    };
    void lowerTail(Still& still) const {
        constexpr float highest = -0.65f;  // as an angle; beyond it, the tail still swings a little
        const Vec dock = still.corners[dock_].at, way = still.corners[tip_].at - dock;
        // Zero points straight back and a negative angle hangs. A level tail is lowered by 0.85 *
        // 0.65 = 0.55; one below the limit already is left alone.
        const float angle = std::atan2(way.y, -way.z), lower = 0.85f * std::max(0.f, angle - highest);
        for (const Part& part : tail_) {
            auto& corner = still.corners[part.corner];
            corner.at = dock + turned(corner.at - dock, {1, 0, 0}, -lower * part.follows);
            corner.normal = turned(corner.normal, {1, 0, 0}, -lower * part.follows);
        }
    }

    std::shared_ptr<const Model> horse_;
    std::vector<Part> tail_;
    uint32_t dock_ = 0, tip_ = 0;
};

}  // namespace

std::shared_ptr<const Model> refined(std::shared_ptr<const Model> horse) {
    return std::make_shared<Refined>(std::move(horse));
}

}  // namespace art
