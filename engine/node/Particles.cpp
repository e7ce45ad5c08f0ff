/*
 * Sends out, moves and draws particles that are plain structs in one vector, not nodes. While the
 * node is on screen, `step` runs with the frames: it adds newborns from `born`, ages and moves all
 * that fly, then drops the dead. `draw` works out size and color from the age of each. When
 * nothing more is to be sent and the last one has gone, the node removes itself.
 */
#include "engine/node/Particles.h"

#include <random>
#include <sstream>

#include "engine/app/Clock.h"
#include "engine/draw/Painter.h"
#include "engine/files/Files.h"

static constexpr float kDegree = 3.14159265f / 180;
static Vec2 towards(float angle) { return {std::cos(angle * kDegree), std::sin(angle * kDegree)}; }

/// Not the game's dice: what sparks do must not change what happens.
static float any(Particles::Spread s) {
    // One generator with the default seed serves every instance. The fraction runs from just above
    // 0 to 1, so {90, 15} gives 75 to 105.
    static std::minstd_rand random;
    return s.mean + s.by * (float(random()) / float(std::minstd_rand::max()) * 2 - 1);
}

Particles::Particles(Options options) : options_(std::move(options)) {
    setAdditive(options_.additive);
    flying_.reserve(size_t(std::max(options_.count, 0)));
}

void Particles::onEnter() {
    Node::onEnter();
    Clock::frames().connect(scope, [this](float dt) { step(dt); });
}

Particles::Particle Particles::born() const {
    const Options& o = options_;
    Particle p{};
    // `step` and `draw` divide by the life, so it must stay above 0 however far the spread strays.
    p.life = std::max(any(o.life), 0.05f);
    p.size = std::max(any(o.size), 0.f);
    p.endSize = o.endSize.mean < 0 ? p.size : std::max(any(o.endSize), 0.f);
    p.spin = any(o.spin);
    p.at = {any({0, o.area.x}), any({0, o.area.y})};
    p.angle = any(o.angle);
    p.speed = towards(p.angle) * any(o.speed);
    p.outward = any(o.outward);
    p.radius = std::max(any(o.startRadius), 0.f);
    p.endRadius = std::max(any(o.endRadius), 0.f);
    return p;
}

void Particles::step(float dt) {
    const Options& o = options_;
    const bool sending = o.count > 0 && (o.seconds < 0 || age_ < o.seconds);
    if (sending) {
        const float during = o.seconds < 0 ? dt : std::min(dt, o.seconds - age_);
        // An endless one spreads `count` over a mean life: 50 with a life of 2 seconds makes 25 a
        // second, so about 50 fly at once. A timed one spreads it over `seconds`, and its last
        // frame counts only up to the end.
        due_ += during * float(o.count) / std::max(o.seconds < 0 ? o.life.mean : o.seconds, 0.01f);
        // Fractions wait in `due_` for later frames; the limit just under 1 keeps rounding from
        // swallowing the last particle.
        for (; due_ >= 0.999f; due_ -= 1) flying_.push_back(born());
    }
    age_ += dt;
    for (Particle& p : flying_) {
        p.age += dt;
        p.rotation += p.spin * dt;
        if (o.circling) {
            // on the far side of the middle, so that `angle` is where it flies to when it closes in
            p.angle += o.turn * dt;
            // Without a turn, `angle` 90 and radius 100 start it at (0, -100), and it rises to the
            // middle as the radius shrinks to 0.
            p.at = towards(p.angle) * -(p.radius + (p.endRadius - p.radius) * std::min(p.age / p.life, 1.f));
            continue;
        }
        const float far = p.at.length();
        p.speed += (o.gravity + (far > 0 ? p.at * (p.outward / far) : Vec2{})) * dt;
        p.at += p.speed * dt;
    }
    std::erase_if(flying_, [](const Particle& p) { return p.age >= p.life; });
    if (!sending && flying_.empty()) removeSelf();
}

void Particles::draw(Painter& painter) {
    if (!options_.picture) return;
    const Size whole = options_.picture->size;
    for (const Particle& p : flying_) {
        const float t = p.age / p.life, size = p.size + (p.endSize - p.size) * t, scale = size / whole.width;
        // Rotation counts clockwise, `towards` against the clock, hence the minus. The scale comes
        // from the width alone: size 32 of a picture 64 wide halves its height too.
        const Vec2 x = towards(-p.rotation) * scale;
        const Painter::State outside = painter.enter({x.x, x.y, -x.y, x.x, p.at.x, p.at.y}, 255, false, false);
        painter.picture(*options_.picture, {-whole.width / 2, -whole.height / 2, whole.width, whole.height},
                        options_.color.mixedWith(options_.endColor, t));
        painter.leave(outside);
    }
}

std::optional<Particles::Options> Particles::read(std::string_view file) {
    const std::string text = Files::readText(file);
    if (text.empty()) return {};
    Options o;
    const std::pair<std::string_view, Spread*> spreads[] = {
        {"life", &o.life},          {"angle", &o.angle}, {"size", &o.size},       {"endSize", &o.endSize},
        {"spin", &o.spin},          {"speed", &o.speed}, {"outward", &o.outward}, {"startRadius", &o.startRadius},
        {"endRadius", &o.endRadius}};
    std::istringstream lines(text);
    for (std::string line; std::getline(lines, line);) {
        std::istringstream words(line);
        std::string name, picture;
        words >> name;
        const auto color = [&](Color& c) {
            uint32_t rgba = 0;
            // Eight digits, alpha last: ffcc00ff is red 255, green 204, blue 0, opaque. The stream
            // stays in hex, which ends with the line.
            words >> std::hex >> rgba;
            c = {uint8_t(rgba >> 24), uint8_t(rgba >> 16), uint8_t(rgba >> 8), uint8_t(rgba)};
        };
        if (name == "picture") words >> picture, o.picture = Pictures::find(picture);
        if (name == "count") words >> o.count;
        if (name == "seconds") words >> o.seconds;
        if (name == "area") words >> o.area.x >> o.area.y;
        if (name == "gravity") words >> o.gravity.x >> o.gravity.y;
        if (name == "turn") words >> o.turn;
        if (name == "circling") o.circling = true;
        if (name == "additive") o.additive = true;
        if (name == "color") color(o.color);
        if (name == "endColor") color(o.endColor);
        for (auto& [known, spread] : spreads)
            if (name == known) words >> spread->mean >> spread->by;
    }
    return o;
}
