#include "gamecore/scene/elements/RunEffects.h"

#include "engine/node/Action.h"
#include "engine/node/Sprite.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/scene/SceneModule.h"
#include "gamecore/scene/elements/Player.h"

namespace AnimationManager {

static constexpr float kRun = 0.7f;
static constexpr int kRunTiles = 7, kImages = 4;

/// The rider's mount without him; nothing when both are one picture.
static AnimationView* showRunMountsEffect(const Player& rider, Vec2 from, Vec2 to) {
    const std::string mount = getFigureParts(rider.mdata.sex, {.mounts = rider.oldmount}).mount;
    Node* layer = SceneModule::getHighLayer();
    if (mount.empty() || !layer) return nullptr;
    AnimationView* view = layer->addChild(std::make_unique<AnimationView>(TYPE_PLAYER, mount), from);
    view->startPlay("run", rider.dir);
    view->runAction(action::moveTo(kRun, to));
    return view;
}

void mountsOnEffect(Player& rider) {
    const Tile at = rider.gridPosition();
    AnimationView* mount =
        showRunMountsEffect(rider, getPosByDirAndDis(at.x, at.y, rider.dir, -kRunTiles), rider.getPosition());
    if (!mount) return rider.unlockRunMount();
    mount->setOpacity(0);
    mount->runAction(action::sequence(action::fadeIn(kRun), action::call([rider = Ref<Player>(&rider)] {
                                          if (rider) rider->unlockRunMount();
                                      }),
                                      action::removeSelf()));
}

void mountsDownEffect(Player& rider) {
    const Tile at = rider.gridPosition();
    if (AnimationView* mount =
            showRunMountsEffect(rider, rider.getPosition(), getPosByDirAndDis(at.x, at.y, rider.dir, kRunTiles)))
        mount->runAction(action::sequence(action::fadeOut(kRun), action::removeSelf()));
}

void showDust(Player& runner) {
    constexpr float kSeconds = 0.45f;
    const PicturePtr cloud = Pictures::find("particle/spark.png");
    if (!cloud || !runner.getParent()) return;
    const float size = runner.isInTheSaddle() ? 2.6f : 1.7f;
    Node* dust = runner.getParent()->addChild(std::make_unique<Sprite>(cloud), runner.getPosition() + Vec2{0, 2});
    dust->setColor(Color::hex(0xc9b48c));
    dust->setOpacity(120);
    dust->setScale(size * 0.4f, size * 0.25f);
    dust->runAction(action::sequence(action::together(action::scaleTo(kSeconds, size, size * 0.7f, Ease::QuadOut),
                                                      action::moveBy(kSeconds, {0, 8}), action::fadeOut(kSeconds)),
                                     action::removeSelf()));
}

void showCanYiEffect(Player& runner, Tile to, float seconds) {
    Node* layer = SceneModule::getHighLayer();
    if (!layer) return;
    const Vec2 from = runner.getPosition(), way = gridToPixel_22(to) - from;
    for (int i = 0; i < kImages; ++i) {
        const float part = float(i) / kImages;
        auto* image = layer->addChild(std::make_unique<PlayerFigure>(), from + way * part);
        image->updateParts(runner.mc->getParts());
        image->play("run", getDirectionByPixel(from, from + way));
        image->setFrozen(i);
        image->setOpacity(0);
        image->runAction(action::sequence(action::wait(seconds * part), action::fadeTo(0.02f, 140),
                                          action::fadeOut(0.3f), action::removeSelf()));
    }
}

}  // namespace AnimationManager
