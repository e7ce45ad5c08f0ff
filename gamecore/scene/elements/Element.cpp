#include "gamecore/scene/elements/Element.h"

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/map/MapView.h"

void Element::setTile(Tile tile) {
    const bool solid = solid_;
    setSolid(false);
    if (getGridDistance(tile_, tile) > 1) shift_ = {};
    tile_ = tile;
    setSolid(solid);
    place(gridToPixel_22(tile));
}
void Element::setSolid(bool solid) {
    if (std::exchange(solid_, solid) == solid) return;
    if (solid) ElementsManager::inccell(tile_, id);
    else if (ElementsManager::getRoleByPos(tile_) == id)
        ElementsManager::descell(tile_);  // else somebody came after it
}
void Element::place(Vec2 exact) {
    exact_ = exact;
    const float scale = Screen::pixelsPerPoint() * MapView::nearness();
    const Vec2 shown = exact + shift_;
    setPosition(std::round(shown.x * scale) / scale, std::round(shown.y * scale) / scale);
}

void Element::leaveAlone() { leftAloneUntil_ = Clock::seconds() + (leftAloneFor_ *= 2); }
bool Element::isLeftAlone() const { return Clock::seconds() < leftAloneUntil_; }

void Walker::walk(Tile from, std::string_view path) {
    if (getGridDistance(tile_, from) > 6) setTile(from);  // lost sight of it: no run across half the map
    steps_.clear();
    for (size_t i = 0; i + 1 < path.size(); i += 2) steps_.push_back({uint8_t(path[i]), uint8_t(path[i + 1])});
    // it may be further already than the news of it
    while (steps_.size() > 1 &&
           getGridDistance(tile_, steps_[steps_.size() - 2]) <= getGridDistance(tile_, steps_.back()))
        steps_.pop_back();
    if (steps_.empty()) return;
    // begins where it is now; what it is behind it makes up for on the way
    const int behind = getGridDistance(tile_, from);
    hurry_ = 1 + std::min(0.5f, 0.12f * float(behind));
}

void Walker::stop() {
    if (steps_.empty()) return;
    // the step in progress is finished: nobody stands between two tiles
    steps_.erase(steps_.begin(), steps_.end() - 1);
}

void Walker::correct(Tile to, int direction) {
    const int off = getGridDistance(tile_, to);
    if (off == 0 && steps_.empty()) dir = direction;
    else if (off > 4) steps_.clear(), setTile(to);
    else if (getGoal() != to) steps_ = {to};
}

void Walker::wade() {
    if (std::exchange(wadedAt_, tile_) == tile_) return;
    const bool isWet = SceneModule::isWet(tile_.x, tile_.y);
    if (isWet && !rings_) {
        constexpr float kMan = 90;
        rings_ = AnimationManager::showEffect(&getBody(), {.id = "wading", .z = -1});
        rings_->setScale(std::clamp(getHeight() / kMan, 0.8f, 2.f));
    }
    if (rings_) rings_->setVisible(isWet);
}

void Walker::step(float dt) {
    wade();
    if (isBusy()) return;
    if (steps_.empty()) {
        // news of the next stretch may be late: nobody stops his legs for that
        if (rest_ > 0 && (rest_ -= dt) <= 0) play("stand");
        return;
    }
    // ground is twice as deep as it looks
    float way = float(moveSpeed) * hurry_ * dt;
    while (!steps_.empty()) {
        const Vec2 to = gridToPixel_22(steps_.back()), left = to - exact_;
        const float length = std::sqrt(left.x * left.x + 4 * left.y * left.y);
        if (length > 0.01f) dir = getDirectionByPixel(exact_, to);
        if (length > way) {
            place(exact_ + left * (way / length));
            return play("run");
        }
        way -= length;
        setTile(steps_.back());
        steps_.pop_back();
        onTile();  // may set out anew
    }
    hurry_ = 1;
    rest_ = patience();
    if (rest_ <= 0) play("stand");
    onArrived();
}
