#include "gamecore/scene/Impact.h"

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/node/Particles.h"
#include "gameconfig/beastBlow.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/elements/Blow.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/scene/figures/PlayerFigure.h"
#include "gamecore/scene/map/MapView.h"
#include "gamecore/ui/ui.h"

Owned<Node> Impact::newGlow(Size size, Color color) {
    auto glow = ui::newSpr("#stretch/glow.png");
    if (!glow) return {};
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
    Particles::Options sparks{.picture = spark, .count = hit.isHeavy ? 24 : 14, .seconds = 0.03f};
    sparks.life = {0.4f, 0.1f};
    sparks.angle = {std::atan2(way.y, way.x) * 57.29578f, 50};
    sparks.area = Vec2{6, 10} * size;
    sparks.size = {24, 7};
    sparks.endSize = {3};
    sparks.color = Color::hex(0xffe9c0);
    sparks.endColor = Color::hex(0xff7a20);
    sparks.additive = true;
    sparks.speed = {(hit.isHeavy ? 420.f : 300.f) * size, 130};
    sparks.gravity = {0, -600};
    layer->addChild(make<Particles>(sparks), at, 41);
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

/// What a beast's blow shows on whom it hits: dragons breathe fire, most others strike with what they hold.
static const beastBlowRow* blowOf(const Element* striker) {
    const auto* beast = dynamic_cast<const Monster*>(striker);
    return beast && beast->mtype ? gameconfig::beastBlow[std::stoi("0" + std::string(beast->mtype->npcPicId))]
                                 : nullptr;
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
    if (monster) monster->beHurt(blow);
    if (player) player->beHurt(blow);
}
