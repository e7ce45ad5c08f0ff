#include "art/maps/models/Legends.h"

#include <iterator>
#include <sstream>

#include "art/common/Numbers.h"
#include "art/figures/beasts/Beasts.h"
#include "art/figures/model/Loong.h"
#include "art/figures/model/ManEater.h"
#include "art/figures/model/Phoenix.h"
#include "art/figures/model/Serpent.h"
#include "art/figures/model/Statue.h"
#include "art/maps/models/Palette.h"
#include "art/maps/models/Sculpted.h"
#include "art/maps/models/Wonders.h"

namespace art {
namespace {

/// One of the beasts that art/figures/creatures.txt explains.
Mesh beast(const std::string& words, const std::string& action, float moment, float scale,
           const std::optional<Skin>& stone = {}) {
    std::istringstream in(words);
    const std::vector<std::string> row(std::istream_iterator<std::string>(in), {});
    return sculpted(sculptedBeast(row, 0, true)(action, moment), scale, stone);
}

/// A dragon in other scales than jade.
Still inScales(Still dragon, const std::shared_ptr<const Texture>& scales) {
    const auto jade = dragon.coats[0].colour;
    for (Coat& coat : dragon.coats)
        if (coat.colour == jade) coat.colour = scales;
    return dragon;
}

/// Coins on a hill that is `high` in its middle.
void goldHeap(Mesh& mesh, float radius, float high, Random& dice) {
    const Skin coin = metal(Rgb(0xdda02a), 0.1f), pale = metal(Rgb(0xf4c64e), 0.14f);
    const auto hill = [&](float r) { return high * std::pow(std::max(0.f, 1 - r / radius), 0.8f); };
    mesh.sheet(
        30, 8,
        [&](float u, float t) {
            const float a = -2 * pi * u, r = radius * t * (1 + 0.1f * std::sin(3 * a) + 0.06f * std::sin(7 * a));
            return Vec{r * std::cos(a), hill(radius * t) - 0.03f, 0.8f * r * std::sin(a)};
        },
        metal(Rgb(0xb87d1e), 0.06f));
    for (int i = 0; i < 900; ++i) {
        const float a = dice(0, 2 * pi), r = radius * 1.08f * std::sqrt(dice()), lean = dice(-0.5f, 0.5f);
        Mesh one;
        one.lathe({}, {{0.12f, 0}, {0.12f, 0.045f}, {0, 0.05f}}, i % 4 ? coin : pale, 9);
        for (auto& triangle : one.triangles)
            for (auto& c : triangle.corners)
                c.at = turned(c.at, {1, 0, 0}, lean), c.normal = turned(c.normal, {1, 0, 0}, lean);
        mesh.add(one, {r * std::cos(a), hill(r) + 0.02f, 0.8f * r * std::sin(a)}, dice(0, 6));
    }
}

}  // namespace

Thing lavaGiant() {
    Thing model;
    model.mesh.add(beast("golem lava hide:3c2420 edge:804028 light:ff7818", "attack", 0.16f, 3.5f), {0, -1.35f, 0},
                   -0.35f);
    std::erase_if(model.mesh.triangles, [](const Mesh::Triangle& t) {
        return std::max({t.corners[0].at.y, t.corners[1].at.y, t.corners[2].at.y}) < 0;
    });
    for (auto& triangle : model.mesh.triangles)
        for (auto& c : triangle.corners) c.at.y = std::max(0.f, c.at.y);
    model.blocked = {circle(0, 0, 1.6f)};
    model.flames = {{{0, 1, 1.6f}, 6, {1, 0.9f, 0.8f}}};
    return model;
}

Thing iceDragon() {
    Thing model;
    const auto scales =
        dragonScales(Colour::of(0x0c3c70), Colour::of(0x4aa8e0), Colour::of(0xe0f8ff), Colour::of(0xa8dcf4));
    Still dragon = inScales(Loong().at("coil", 0), scales);
    for (Coat& coat : dragon.coats) {
        if (coat.colour != scales) coat.stain = {0.72f, 0.93f, 1}, coat.stained = 0.9f;
        coat.glow = 0.35f;
    }
    model.mesh.add(sculpted(dragon, 2.5f), {}, 0.3f);
    model.blocked = {circle(0, -0.2f, 2.3f)};
    model.flames = {{{0, 1.5f, 1.5f}, 5.5f, {0.55f, 0.85f, 1}}};
    return model;
}

Thing goldenDragon() {
    Thing model;
    Random dice(11);
    goldHeap(model.mesh, 3.3f, 1.1f, dice);
    model.mesh.add(sculpted(Loong().at("coil", 0), 2.5f, metal(Rgb(0xe2a832), 0.1f)), {0, 0.55f, 0}, 0.3f);
    model.blocked = {circle(0, 0, 2.9f)};
    model.flames = {{{0, 2, 1.5f}, 6, {1, 0.8f, 0.42f}}};
    return model;
}

Thing jadeDragon() {
    Thing model;
    model.mesh.add(sculpted(Loong().at("coil", 0), 2.5f), {}, 0.3f);
    model.blocked = {circle(0, -0.2f, 2.2f)};
    model.flames = {{{-0.5f, 0.1f, 2.6f}, 7, {0.75f, 1.15f, 0.5f}}};
    return model;
}

Thing treasure(int variant) {
    Thing model;
    Random dice(variant + 31);
    const float radius = 1.5f - 0.35f * float(variant % 3);
    goldHeap(model.mesh, radius, 0.75f * radius, dice);
    model.blocked = {circle(0, 0, radius * 0.8f)};
    model.flames = {{{0, 0.8f, 0.6f}, 3, {1, 0.8f, 0.42f}}};
    return model;
}

Thing stoneTortoise() {
    Thing model;
    const Skin mossy = rock(Rgb(0x8b8a7a), Rgb(0x4f6a35));
    model.mesh.add(beast("tortoise x hide:3c2420 edge:804028 light:ff7818", "idle", 0, 2.3f, mossy), {}, 0.3f);
    model.blocked = {circle(0, -0.2f, 2)};
    return model;
}

Thing firebird() {
    Thing model;
    model.mesh.add(sculpted(Phoenix().at("idle", 0.2f), 1.95f), {0, -0.6f, 0.2f});
    model.blocked = {circle(0, 0, 1)};
    model.flames = {{{0, 1.4f, 1.5f}, 6.5f, {1, 0.9f, 0.8f}}};
    return model;
}

Thing dancingDragon() {
    Thing model;
    const Still dragon =
        inScales(Loong(false, 1.5f).at("run", 0.1f),
                 dragonScales(Colour::of(0x8c1410), Colour::of(0xe8382a), Colour::of(0xffd060), Colour::of(0xf0b040)));
    Mesh& mesh = model.mesh;
    mesh.add(sculpted(dragon, 1.95f), {0, 0.5f, 0}, -1.25f);
    for (const float x : {-2.f, -0.9f, 0.2f, 1.4f, 2.6f}) {  // whoever carried it is having a rest
        Vec body;
        int count = 0;
        for (const auto& triangle : mesh.triangles)
            if (const Vec at = triangle.corners[0].at; std::abs(at.x - x) < 0.12f) body = body + at, ++count;
        if (!count) continue;
        body = body * (1 / float(count));
        mesh.tube({{x, 0, body.z}, {x, body.y, body.z}}, {0.055f}, timber(palette::lacquer), 7);
        mesh.lathe({x, 0, body.z}, {{0.3f, 0}, {0.28f, 0.12f}, {0.1f, 0.2f}}, palette::stone, 10);
        model.blocked.push_back(circle(x, body.z, 0.3f));
    }
    model.flames = {{{-0.6f, 0.1f, 1.8f}, 7.5f, {1.1f, 0.95f, 0.72f}}};
    return model;
}

Thing serpentIdol() {
    Thing model;
    model.mesh = sculpted(Serpent(true, false).at("idle", 0), 2.5f, rock(Rgb(0x8b8a7a), Rgb(0x4f6a35)));
    model.blocked = {circle(0, 0, 1.7f)};
    return model;
}

Thing boundDemon() {
    Thing model;
    Mesh& mesh = model.mesh;
    const float high = addPlinth(mesh, 2, 2, Rgb(0x6f6d70));
    mesh.add(beast("giant frost hide:403c48 edge:807890 light:50ffd0", "attack", 0.22f, 2.3f,
                   rock(Rgb(0x9a98a6), Rgb(0x7f9488))),
             {0, high, 0}, -0.3f);
    model.blocked = {circle(0, 0, 1.9f)};
    model.flames = {{{-1, 0.1f, 2.6f}, 7.5f, {0.55f, 1.2f, 1.1f}}};
    return model;
}

Thing manEater() {
    Thing model;
    model.mesh = sculpted(ManEater().at("idle", 0), 1.8f);
    model.blocked = {circle(0, 0, 1)};
    return model;
}

Thing foxSpirit() {
    Thing model;
    model.mesh.add(beast("quadruped ninetail hide:f0e8ec edge:ffffff light:e83c38", "idle", 0.1f, 2.3f), {}, -0.4f);
    model.blocked = {circle(0, 0, 1.2f)};
    model.flames = {{{-0.6f, 0.1f, 2.4f}, 6.5f, {0.95f, 0.8f, 0.9f}}};
    return model;
}

Thing goldenEmperor() {
    Thing model;
    const Outfit robes{.cut = Outfit::Cut::Robe,
                       .splendour = 6,
                       .cloth = Colour::of(0x8c2418),
                       .under = Colour::of(0xe8dcc0),
                       .metal = Colour::of(0xe8b850),
                       .hair = Colour::of(0x302820),
                       .beard = true,
                       .close = true};
    const float high = addPlinth(model.mesh, 2, 1.4f, Rgb(0xb4ae9f));
    Sculpture statue = statueOf(robes);
    statue.paint([](const Finish& f) {  // gold that has stood in the rain
        Finish old = f;
        if (f.colour.r > 1.3f * f.colour.b) old.colour = {0.84f * f.colour.r, 0.8f * f.colour.g, 0.96f * f.colour.b};
        return old;
    });
    model.mesh.add(sculpted(statue, 1.75f), {0, high, 0});
    model.blocked = {circle(0, 0, 1.2f)};
    return model;
}

Thing oxCart() {
    Thing model;
    model.mesh.add(beast("cart goods hide:6c4424 edge:d8a444", "idle", 0, 1.6f), {}, 0.9f);
    model.blocked = {circle(0, 0, 1.5f)};
    return model;
}

}  // namespace art
