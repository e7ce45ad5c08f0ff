// 花雨: petals over the whole screen.
#include "gamecore/modules/miscActivity/misc/flower/FallingFlowers.h"

#include <algorithm>
#include <random>

#include "engine/app/Clock.h"
#include "engine/app/Screen.h"
#include "engine/draw/Painter.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/ui/ViewRegistry.h"

namespace {

constexpr float kPi = 3.14159265f, kPause = 0.1f, kLastFall = 10, kEarly = 0.5f;  // seconds
// The highest number of a look. pictures_ has one place more, so a look is its own index and the
// numbers nobody uses stay empty.
constexpr int kLooks = 11;
constexpr Color kShadow{10, 16, 20, 66};

/// Which flowers fall for an announcement; who stands there twice comes twice as often.
std::vector<int> looksOf(int type) {
    switch (type) {
        case 408:
        case 411:
            return {5, 7};
        case 409:
            // Look 6 stands there three times in five and so makes up about three fifths of the
            // flowers.
            return {5, 6, 7, 6, 6};
        case 412:
            return {5, 6, 7};
        case 413:
            return {4, 5, 6, 7};
        case 424:
        case 428:
        case 431:
            return {8, 9, 10, 11};
        default:
            return {4, 5, 6, 7, 4, 6};
    }
}
/// Single petals: they fall faster, drift less and rock.
bool isLight(int look) { return look == 5 || look == 7 || look == 10 || look == 11; }

Affine turned(float angle) { return {std::cos(angle), std::sin(angle), -std::sin(angle), std::cos(angle)}; }

/// Not the game's dice.
float any(float from, float to) {
    // It starts from its default seed, so each start of the program sees the same row of numbers.
    static std::minstd_rand random;
    return std::uniform_real_distribution(from, to)(random);
}

}  // namespace

FallingFlowers::FallingFlowers(int type, int time)
    : Node(Screen::size()), looks_(looksOf(type)), pictures_(kLooks + 1), end_(float(time)) {
    setName("fallingFlowers");
    shade_ = Pictures::find("#common/shadow.png");  // soft: they are high above the land
    // Only the looks that can fall here are fetched. A look listed twice just fills its place
    // again.
    for (const int look : looks_)
        pictures_[size_t(look)] = Pictures::find("#flowerActivity/petal" + std::to_string(look) + ".png");
}

void FallingFlowers::onEnter() {
    Clock::frames().connect(scope, [this](float dt) { step(dt); });
}

FallingFlowers::Flower FallingFlowers::fresh() const {
    // The 0.01 keeps the index inside the list even if rounding yields the upper bound: two looks
    // give 0 … 1.99, thus 0 or 1. In the same way the steps come out as 1 to 4.
    Flower flower{.look = looks_[size_t(any(0, float(looks_.size()) - 0.01f))],
                  .steps = int(any(1, kMostSteps + 0.99f))};
    const bool light = isLight(flower.look);
    const float drift = light ? 60 : 120;
    flower.fall = light ? 5 : 10;
    flower.near = any(0, 1);
    flower.x[0] = any(10, getContentSize().width);
    // Each turning point is measured from the first, not from the one before, so the drift doesn't
    // add up and a flower stays within 60 or 120 of where it began.
    for (int i = 1; i <= flower.steps; ++i) flower.x[i] = flower.x[0] + any(-drift, drift);
    return flower;
}

void FallingFlowers::step(float dt) {
    age_ += dt;
    // Nothing of the node may be used after this, hence the return.
    if (age_ >= end_ - kEarly) return removeSelf();
    for (Flower& flower : flowers_) flower.age += dt;
    std::erase_if(flowers_, [](const Flower& flower) { return flower.age >= flower.fall; });
    // The slowest flowers take these ten seconds, so the last to start are nearly down when the
    // node goes. A shower of ten seconds or less lets none fall.
    if (age_ > end_ - kLastFall) return;
    // What is left of the time is carried over, so the number doesn't depend on the frame rate: a
    // frame of 0.25 seconds brings two flowers and leaves 0.05 for the next.
    for (due_ += dt; due_ >= kPause; due_ -= kPause) flowers_.push_back(fresh());
}

void FallingFlowers::draw(Painter& painter) {
    for (const Flower& flower : flowers_) {
        const Picture* picture = pictures_[size_t(flower.look)].get();
        if (!picture) continue;
        const float way = flower.age / flower.fall * float(flower.steps);  // in steps
        // Held below the last step because x[i + 1] is read. With 3 steps and half the fall done,
        // way is 1.5, i is 1 and sway is one half.
        const int i = std::min(int(way), flower.steps - 1);
        // A cosine makes it slow down at each turning point, where it may change its direction.
        const float sway = (1 - std::cos((way - float(i)) * kPi)) / 2;
        const Vec2 at{flower.x[i] + (flower.x[i + 1] - flower.x[i]) * sway,
                      getContentSize().height * (1 - flower.age / flower.fall)};
        const float swing = std::abs(std::remainder(way - 1, 2.f));  // 1 … 0 … 1: it turns its edge to us and back
        // The square keeps most flowers small: from 0.25 for the farthest on edge to 1.04 for the
        // nearest in full view.
        const float size = (0.5f + 0.3f * swing) * (0.5f + 0.8f * flower.near * flower.near);
        const auto opacity = uint8_t(150 + 95 * flower.near);
        // Petals rock by 0.35 radians to either side, once in 3.2 seconds; whole flowers turn
        // slowly one way.
        const float turn = isLight(flower.look) ? 0.35f * std::sin(flower.age * kPi / 1.6f) : 0.12f * flower.age;
        // it tumbles: its face turns from us and back, about an axis of its own
        const float axis = flower.x[0], face = 0.35f + 0.65f * std::abs(std::cos(flower.age * 0.9f + axis));
        // Squeezed along the tilted axis only. With face at 1 the two turns by axis cancel out and
        // just `turn` and `size` remain.
        const Affine tumbled = turned(turn + axis) * Affine{size, 0, 0, size * face} * turned(-axis);
        const Size whole = picture->size;
        const Rect box{-whole.width / 2, -whole.height / 2, whole.width, whole.height};
        const auto placed = [&](Vec2 where) {
            return Affine{tumbled.a, tumbled.b, tumbled.c, tumbled.d, where.x, where.y};
        };
        // the nearer, the farther its shadow falls on the land
        const Vec2 shadow = Vec2{10, -16} * (1 + flower.near);
        const Painter::State outside = painter.enter(placed(at + shadow), 255, false, false);
        constexpr float kSoft = 1.3f;  // it fades toward its edge
        if (shade_)
            painter.picture(*shade_, {kSoft * box.x, kSoft * box.y, kSoft * box.width, kSoft * box.height}, kShadow);
        painter.leave(outside);
        // The shadow is drawn first to lie under its flower. The state before both is the same, so
        // `outside` serves to leave this one too.
        painter.enter(placed(at), opacity, false, false);
        painter.picture(*picture, box);
        painter.leave(outside);
    }
}

MODULE(fallingFlowers) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_FLOWER_EFFECT_VIEW, [](const FlowerEffect& how) {
        static constexpr int kOverMap = 5;
        // It is empty again once the node has removed itself, and this is what lets the next
        // shower begin. A request to close doesn't stop one that is falling.
        static Ref<FallingFlowers> shower;  // one at a time, and it ends by itself
        if (how.close || shower) return;
        shower =
            LayerManager().sceneLayer->addChild(make<FallingFlowers>(how.type ? how.type : FallingFlowers::kUsual,
                                                                     how.time ? how.time : FallingFlowers::kUsualTime),
                                                kOverMap);
    });
}

SHOW_VIEW(FallingFlowers) {
    auto* shower = LayerManager().sceneLayer->addChild(make<FallingFlowers>());
    // Nine seconds in advance, so that the picture is full at once: ninety have started, and the
    // light ones among them that are older than five seconds are gone.
    for (int i = 0; i < 90; ++i) shower->step(0.1f);
}
