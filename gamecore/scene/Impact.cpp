#include "gamecore/scene/Impact.h"

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/draw/Painter.h"
#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "gameconfig/beastBlow.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/elements/Blow.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/ui/ui.h"

Owned<Node> Impact::newGlow(Size size, Color color) {
    auto glow = ui::newSpr("#stretch/glow.png");
    const Size own = glow->getContentSize();
    glow->setScale(size.width / std::max(own.width, 1.f), size.height / std::max(own.height, 1.f));
    glow->setColor(color);
    return glow;
}

void Impact::darkenGround(Element& under) {
    constexpr std::string_view kName = "shade";
    if (under.getChildByName(kName)) return;  // many may strike at once
    auto shade = newGlow({300, 150}, {0, 0, 0, 255});
    if (!shade) return;
    shade->setOpacity(0);
    shade->setName(std::string(kName));
    under.addChild(std::move(shade), Vec2{}, -3)
        ->runAction(action::sequence(action::fadeTo(0.12f, 150), action::wait(0.35f), action::fadeOut(0.35f),
                                     action::removeSelf()));
}

void Impact::mark(std::string_view effect, std::string_view action, Vec2 at) {
    constexpr float kBehind = 90;  // whoever stands on it is drawn later
    MapView* map = SceneModule::getMap();
    if (!map) return;
    Node* place = map->getElements()->addChild(std::make_unique<Node>(), at + Vec2{0, kBehind});
    AnimationManager::showEffect(place, {.id = std::string(effect),
                                         .action = std::string(action),
                                         .at = {0, -kBehind},
                                         .loop = false,
                                         .blend = true,
                                         .soft = true,
                                         .onEnd = [place = Ref<>(place)] {
                                             if (place) place->removeSelf();
                                         }});
}

/// Where a direction leads on the screen; one long.
static Vec2 wayOf(int direction) {
    const float angle = float(direction & 7) * 0.78539816f;
    return {std::sin(angle), std::cos(angle)};
}

Vec2 Impact::placeOnGiant(const Element& giant, const Element& striker) {
    constexpr float kSide = 0.4f, kHalf = 24, kDepth = 0.15f,  // of its body, for each tile of its girth
        kBelly = 0.36f;                                        // of its height: wings and horns rise far above that
    const Vec2 off = striker.getStand() - giant.getStand();
    const float half = kHalf * float(giant.getGirth());
    return {std::clamp(off.x * kSide, -half, half),
            giant.getHeight() * kBelly + std::clamp(off.y * kDepth, -half / 2, half / 2)};
}

float Impact::sizeOn(const Element& body, bool isSpell) {
    constexpr float kMan = 90, kLeast = 0.6f;
    const float ofGirth = isSpell ? 0.08f : 0.3f;  // spells are large as they are: a giant's head stays to be seen
    return body.getGirth() ? 1 + ofGirth * float(body.getGirth()) : std::clamp(body.getHeight() / kMan, kLeast, 1.f);
}

static void throwSparks(Node& layer, Vec2 at, Vec2 way, float size, bool isHeavy, Color color, bool isBehind = false) {
    Particles::Options sparks{
        .picture = Pictures::find("particle/spark.png"), .count = isHeavy ? 24 : 14, .seconds = 0.03f};
    sparks.life = {0.4f, 0.1f};
    sparks.angle = {std::atan2(way.y, way.x) * 57.29578f, 50};
    sparks.area = Vec2{6, 10} * size;
    sparks.size = isBehind ? Particles::Spread{13, 4} : Particles::Spread{24, 7};
    sparks.endSize = {3};
    sparks.color = Color::hex(isBehind ? 0xffb050 : 0xffe9c0);
    sparks.endColor = color;
    sparks.additive = true;
    sparks.speed = {(isHeavy ? 420.f : 300.f) * size, 130};
    sparks.gravity = {0, -600};
    layer.addChild(make<Particles>(sparks), at, isBehind ? -1 : 41);
}

/// Light bursts out of the body, sparks fly on with the blow, and dust rises where the feet slide.
static void showSparks(Element& on, const Element* striker, Vec2 way, const Impact::Hit& hit) {
    constexpr const char* kBursts[] = {"blow", "blowmagic", "blowspirit"};
    Node* layer = SceneModule::getHighLayer();
    const PicturePtr spark = Pictures::find("particle/spark.png");
    if (!layer || !spark) return;
    // where the blade meets the body, whose shape stays to be seen
    constexpr float kSkin = 12;
    const float size = Impact::sizeOn(on, hit.category > 1);
    const Vec2 at = on.getStand() + (on.getGirth() && striker ? Impact::placeOnGiant(on, *striker)
                                                              : Vec2{0, on.getHeight() * 0.5f} - way * kSkin);
    // on the body: whoever stands before it is not dazzled
    if (Node* burst = AnimationManager::showEffect(&on.getBody(), {.id = kBursts[std::clamp(hit.category, 1, 3) - 1],
                                                                   .at = at - on.getStand(),
                                                                   .loop = false,
                                                                   .z = 5,
                                                                   .blend = true})) {
        burst->setScale((hit.isHeavy ? 0.68f : 0.54f) * size);
        // a spell brings a burst of its own, and a giant is seen through both
        burst->setOpacity(on.getGirth() ? hit.category > 1 ? 40 : 130 : hit.isHeavy ? 160 : 140);
        burst->setRotation(std::atan2(way.x, way.y) * 57.29578f + float(on.id % 5) * 13);
    }
    // on a pale flank they would be white spots: they fly out behind it
    const Vec2 flank = way * (on.getReach() * 0.5f);
    constexpr Color kFire = Color::hex(0xff7a20);
    if (on.isGreat()) throwSparks(on.getBody(), at + flank - on.getStand(), way, size, hit.isHeavy, kFire, true);
    else throwSparks(*layer, at, way, size, hit.isHeavy, kFire);
    if (on.getGirth()) return;  // nothing moves a giant
    Particles::Options dust{.picture = spark, .count = 9, .seconds = 0.05f};
    dust.life = {0.5f, 0.15f};
    dust.angle = {std::atan2(way.y, way.x) * 57.29578f, 70};
    dust.area = {22, 5};
    dust.size = {26, 8};
    dust.endSize = {56};
    dust.color = {226, 210, 176, 130};
    dust.endColor = {190, 172, 140, 0};
    dust.speed = {60, 30};
    layer->addChild(make<Particles>(dust), on.getStand() + Vec2{0, 4}, -1);
}

namespace {
/// What a boss's blow leaves on the own hero for a moment: three slender marks, white inside
/// and glowing at their edges.
class Cuts : public Node {
public:
    Cuts(Color color, bool isMirrored) : color_(color), side_(isMirrored ? -1.f : 1.f), since_(Clock::seconds()) {
        runAction(action::sequence(action::wait(kSeconds), action::removeSelf()));
    }
    void draw(Painter& painter) override {
        constexpr float kFalls = 0.07f, kApart = 25;
        const float age = float(Clock::seconds() - since_);
        const float grown = std::min(1.f, age / kFalls), left = std::min(1.f, (kSeconds - age) / (kSeconds * 0.5f));
        for (const float off : {-1.f, 0.f, 1.f})
            drawOne(painter, Vec2{kApart, kApart * 0.4f} * off, 7.5f - std::abs(off) * 1.5f, grown,
                    std::max(0.f, left));
    }

private:
    static constexpr float kSeconds = 0.25f;

    /// A crescent from above his shoulder down to his knee, as far as it has come. It closes as it fades.
    void drawOne(Painter& painter, Vec2 middle, float width, float grown, float left) const {
        constexpr int kSteps = 14, kRibs = 7;
        constexpr float kBend = 22;
        constexpr Vec2 kFrom{-34, 50}, kTo{24, -36};
        const auto faded = [left](Color c, float part = 1) {
            c.a = uint8_t(255 * part * left);
            return c;
        };
        constexpr Color kCore{255, 250, 235, 255};
        const std::pair<float, Color> across[kRibs] = {
            {-2.2f, faded(color_, 0)}, {-1, faded(color_, 0.45f)}, {-0.5f, faded(color_)},   {0, faded(kCore)},
            {0.5f, faded(color_)},     {1, faded(color_, 0.45f)},  {2.2f, faded(color_, 0)},
        };
        std::array<Painter::Vertex, (kSteps + 1) * kRibs> net;
        std::array<uint16_t, kSteps*(kRibs - 1) * 6> triangles;
        const Vec2 way = kTo - kFrom, out = Vec2{-way.y, way.x} * (1 / way.length());
        size_t corner = 0, used = 0;
        for (int step = 0; step <= kSteps; ++step) {
            const float part = float(step) / kSteps, along = part * grown,
                        swell = std::sin(float(M_PI) * std::pow(part, 1.4f)) * left;
            const Vec2 at = middle + kFrom + way * along + out * (kBend * std::sin(float(M_PI) * along));
            for (const auto& [rib, color] : across) {
                const Vec2 place = at + out * (rib * width * swell);
                net[corner++] = {{place.x * side_, place.y}, color, {}};
            }
        }
        for (int step = 0; step < kSteps; ++step)
            for (int rib = 0; rib + 1 < kRibs; ++rib) {
                const int a = step * kRibs + rib, b = a + kRibs;
                for (const int i : {a, a + 1, b, b, a + 1, b + 1}) triangles[used++] = uint16_t(i);
            }
        painter.triangles(nullptr, net, triangles);
    }

    const Color color_;
    const float side_;
    const double since_;
};
}  // namespace

/// 0 for those that have a name instead.
static int pictureOf(const Monster& beast) {
    return beast.mtype ? std::stoi("0" + std::string(beast.mtype->npcPicId)) : 0;
}

/// Of a boss's blows; most burn.
static Color colorOf(const Monster& boss) {
    static constexpr std::pair<int, int> kColors[] = {
        {10004115, 0x4cc4ff}, {10004117, 0x4cc4ff}, {10004108, 0x30d8c8}, {10004129, 0x30d8c8}, {10004105, 0x78e030},
        {10004118, 0x78e030}, {10123, 0x78e030},    {10004104, 0xb45cff}, {10004005, 0xb45cff}, {10004111, 0xb45cff},
        {10004123, 0xb45cff}, {10004127, 0xb45cff}, {10004107, 0xffc030}, {10004121, 0xffc030}, {10004148, 0x30d8c8},
        {10004150, 0x78e030}, {10004151, 0x4cc4ff}, {10004152, 0xffc030}, {10004153, 0xb45cff}, {10004154, 0xb45cff},
        {10004155, 0xffc030}, {10004156, 0xffc030}, {10004157, 0x78e030}, {10004158, 0x4cc4ff}};
    const auto* found = std::ranges::find(kColors, pictureOf(boss), &std::pair<int, int>::first);
    return Color::hex(found == std::end(kColors) ? 0xff4a14 : found->second);
}

/// One sees what took his life: it strikes through him in the boss's colour, and sparks fly on.
static void showBossBlow(const Element& me, const Monster& boss, Vec2 way) {
    constexpr float kChest = 46, kOfGiant = 0.5f, kOfSmall = 0.43f;
    Node* layer = SceneModule::getHighLayer();
    if (!layer) return;
    const Vec2 at = me.getStand() + Vec2{0, kChest};
    const Color color = colorOf(boss);
    layer->addChild(std::make_unique<Cuts>(color, way.x < 0), at, 42)->setScale(boss.getGirth() ? kOfGiant : kOfSmall);
    throwSparks(*layer, at, way, 1, true, color);
}

/// What a beast's blow shows on whom it hits: dragons breathe fire, most others strike with what they hold.
static const beastBlowRow* blowOf(const Element* striker) {
    const auto* beast = dynamic_cast<const Monster*>(striker);
    return beast ? gameconfig::beastBlow[pictureOf(*beast)] : nullptr;
}

void Impact::land(Element& on, Element* striker, const Hit& hit) {
    const Vec2 apart = striker ? on.getStand() - striker->getStand() : Vec2{};
    const Vec2 way = apart.length() > 1 ? apart * (1 / apart.length()) : wayOf(hit.direction);
    auto* monster = dynamic_cast<Monster*>(&on);
    auto* player = dynamic_cast<Player*>(&on);
    const bool isMe = player && player == ElementsManager::getMyPlayer();
    const float thrown = hit.isOwn && hit.category > 1 ? 1.5f : 1;  // spells come from afar: one sees who is hit
    Blow blow{.push = way * (monster && monster->isBoss() ? 3 : (hit.isHeavy ? 26 : 18) * thrown)};
    struct Last {
        double at = -1;  // the own hero's hurt; a pack must not keep him red
    };
    constexpr double kPause = 0.8;
    double& hurtAt = singleton<Last>().at;
    if (hit.isOwn && (!isMe || Clock::seconds() > hurtAt + kPause)) {
        if (isMe) hurtAt = Clock::seconds();
        const float stop = hit.isHeavy ? 0.09f : 0.05f;
        blow.held = isMe ? stop : 0.12f;
        // a giant is too large to turn white at each blow
        blow.light = Color::hex(isMe ? 0x200402 : !on.getGirth() ? 0xfff0d8 : hit.isHeavy ? 0xa08058 : 0x30241c);
        if (auto* own = dynamic_cast<Player*>(striker)) own->mc->hold(stop);
        if (!isMe) showSparks(on, striker, way, hit);
        if (MapView* map = SceneModule::getMap(); map && hit.isHeavy) map->shake(way * 5);
    }
    if (const auto* seen = player ? blowOf(striker) : nullptr) {  // behind him, or it would swallow him
        constexpr float kSize = 0.7f;
        constexpr int kPale = 150;
        if (Node* burst = AnimationManager::showEffect(
                &on.getBody(), {.id = std::string(seen->effect), .at = {0, 45}, .loop = false, .z = -1, .blend = true}))
            burst->setScale(kSize), burst->setOpacity(kPale);
    }
    // of a pack's bites one sees no single one
    if (const auto* beast = dynamic_cast<const Monster*>(striker);
        isMe && beast && (beast->isLeader() || beast->getGirth() > 0))
        showBossBlow(on, *beast, way);
    if (monster) monster->beHurt(blow);
    if (player) player->beHurt(blow);
}
