#include "gamecore/scene/Impact.h"

#include "engine/node/Particles.h"
#include "gameconfig/beastBlow.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/elements/Blow.h"
#include "gamecore/scene/figures/AnimationManager.h"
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

/// Where a direction leads on the screen; one long.
static Vec2 wayOf(int direction) {
    const float angle = float(direction & 7) * 0.78539816f;
    return {std::sin(angle), std::cos(angle)};
}

/// A thin glint across the way of the blow, and a few sparks that fly on with it.
static void showSparks(Vec2 at, Vec2 way, bool isHeavy) {
    Node* layer = SceneModule::getHighLayer();
    const PicturePtr spark = Pictures::find("particle/spark.png");
    if (!layer || !spark) return;
    const float size = isHeavy ? 4.5f : 3;
    Node* glint = layer->addChild(make<Sprite>(spark), at, 40);
    glint->setAdditive(true);
    glint->setColor(Color::hex(0xffe2b0));
    glint->setOpacity(200);
    glint->setScale(size * 0.3f, size * 0.2f);
    glint->setRotation(std::atan2(way.x, way.y) * 57.29578f + 30);
    glint->runAction(action::sequence(
        action::scaleTo(0.05f, size, size * 0.16f, Ease::QuadOut),
        action::together(action::scaleTo(0.2f, size * 1.4f, 0.02f), action::fadeOut(0.2f)), action::removeSelf()));
    Particles::Options sparks{.picture = spark, .count = isHeavy ? 22 : 16, .seconds = 0.03f};
    sparks.life = {0.36f, 0.1f};
    sparks.angle = {std::atan2(way.y, way.x) * 57.29578f, 50};
    sparks.area = {6, 10};
    sparks.size = {22, 7};
    sparks.endSize = {3};
    sparks.color = Color::hex(0xffe9c0);
    sparks.endColor = Color::hex(0xff7a20);
    sparks.additive = true;
    sparks.speed = {isHeavy ? 420.f : 300.f, 130};
    sparks.gravity = {0, -600};
    layer->addChild(make<Particles>(sparks), at, 41);
}

/// What a beast's blow shows on whom it hits: dragons breathe fire, most others strike with what they hold.
static const beastBlowRow* blowOf(const Element* striker) {
    const auto* beast = dynamic_cast<const Monster*>(striker);
    return beast && beast->mtype ? gameconfig::beastBlow[std::stoi("0" + std::string(beast->mtype->npcPicId))]
                                 : nullptr;
}

void Impact::land(Element& on, Element* striker, const Hit& hit) {
    const Vec2 way = wayOf(hit.direction);
    auto* monster = dynamic_cast<Monster*>(&on);
    auto* player = dynamic_cast<Player*>(&on);
    const bool isMe = player && player == ElementsManager::getMyPlayer();
    Blow blow{.push = way * (monster && monster->isBoss() ? 3 : hit.isHeavy ? 12.f : 7.f)};
    if (hit.isOwn) {
        blow.held = hit.isHeavy ? 0.09f : 0.05f;
        blow.light = Color::hex(isMe ? 0x480a04 : on.getGirth() ? 0x30241c : 0xfff0d8);
        if (auto* own = dynamic_cast<Player*>(striker)) own->mc->hold(blow.held);
        if (!isMe) showSparks(on.getPosition() + Vec2{0, on.getHeight() * 0.5f}, way, hit.isHeavy);
        if (MapView* map = SceneModule::getMap(); map && hit.isHeavy) map->shake(way * 5);
    }
    if (const auto* seen = player ? blowOf(striker) : nullptr)
        AnimationManager::showEffect(
            &on, {.id = std::string(seen->effect), .at = {0, 45}, .loop = false, .z = 4, .blend = true});
    if (monster) monster->beHurt(blow);
    if (player) player->beHurt(blow);
}
