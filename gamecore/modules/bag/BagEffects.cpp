#include "gamecore/modules/bag/BagEffects.h"

#include <numbers>
#include <optional>

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "engine/node/Particles.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/tell/NewsLane.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/mainUI/MainUIActivityView.h"
#include "gamecore/modules/mainUI/MainUIController.h"
#include "gamecore/modules/mainUI/MainUIFuncView.h"
#include "gamecore/modules/mainUI/MainUIView.h"
#include "gamecore/ui/UIButton.h"
#include "gamecore/util/VisibleRect.h"

namespace {
/// One after the other, however many messages told of them; what comes very late nobody would understand.
struct Queue {
    double nextAt = 0;
    std::optional<float> join() {
        constexpr double kBetween = 0.4, kPatience = 6;  // seconds
        const double now = Clock::seconds(), at = std::max(now, nextAt);
        if (at > now + kPatience) return {};
        nextAt = at + kBetween;
        return float(at - now);
    }
};
}  // namespace

static void flyIn(const p_goods& gained) {
    // over no button by which the fallen rise, and behind the numbers that tell what he gains
    Node* layer = LayerManager().uiLayer;
    const std::string name = std::string(NewsLane::kGained) + std::to_string(gained.id);
    if (layer->getChildByName(name)) return;
    const auto turn = singleton<Queue>().join();
    if (!turn) return;
    const Vec2 middle = VisibleRect::center();
    const auto at = [&](Vec2 screenPoint) { return layer->fromScreen(screenPoint); };
    auto* icon = layer->addChild(make<GoodsItem>(gained, GoodsItem::Options{.isShowNum = true, .scale = 0.7f}),
                                 at({middle.x, 185}), 99);
    icon->setName(name);
    icon->setOpacity(0);
    const Vec2 bend = at({middle.x - 160, middle.y + 15});
    const float strength = NewsLane::isTaken(NewsLane::kStrength) ? 2 : 0;
    icon->runAction(action::sequence(action::wait(strength + *turn), action::fadeIn(0.5f),
                                     action::bezierTo(1, bend, bend, at({205, 30}), Ease::SineIn),
                                     action::removeSelf()));
}

void BagEffects::showGained(const std::vector<p_goods>& update) {
    if (!MainUIController::getMainUIView() || PanelManager::hasView()) return;  // over no window that he uses
    for (const p_goods& goods : update) {
        if (goods.bagid != BagModel::kBag || goods.num == 0) continue;
        const GoodsModel* held = BagModel::getInstance().getBagGoodsById(goods.id);
        p_goods gained = goods;  // of a pile only what is new
        if (held) gained.num -= held->p_goods.num;
        if (gained.num > 0) flyIn(gained);
    }
}

/// The main screen's button behind an item's code: 305 is the fifth of floor 0, 12 the twelfth of the function bar.
static const UIButton* buttonOf(int code) {
    const MainUIView* hud = MainUIController::getMainUIView();
    if (!hud) return nullptr;
    if (code <= 200) return hud->funcView->getFuncBtnByIndex(code);
    return hud->activityView->getBtnByPlace(code % 100 / 10, code % 10);
}

void BagEffects::playUseGoodsViewEffect(int typeId) {
    static constexpr int kBottom = 100;
    const auto* row = gameconfig::itemVO[typeId];
    if (!row || row->b1flyTarget == 0) return;
    const Vec2 middle = VisibleRect::center();
    if (row->b1flyTarget == kBottom) return playLightPointEffect({middle.x, 10}, middle);
    if (const UIButton* button = buttonOf(row->b1flyTarget); button && button->isShown())
        playLightPointEffect(button->toScreen()(button->getBox().center()), middle);
}

void BagEffects::playLightPointEffect(Vec2 target, Vec2 start) {
    Node* layer = LayerManager().alertLayer;
    const Vec2 way = target - start;
    const PicturePtr light = Pictures::find("particle/goods.png");
    auto* burst = layer->addChild(std::make_unique<Particles>(Particles::Options{.picture = light,
                                                                                 .count = 21,
                                                                                 .seconds = 0.4f,
                                                                                 .life = {1, 0.2f},
                                                                                 .angle = {0, 180},
                                                                                 .size = {25, 20},
                                                                                 .endColor = {255, 255, 255, 204},
                                                                                 .additive = true,
                                                                                 .speed = {250, 60},
                                                                                 .outward = {-380}}),
                                  layer->fromScreen(start));
    burst->setName("ExplosionEffect");
    burst->runAction(action::sequence(action::wait(0.4f), action::call([burst, way] { burst->setGravity(way); })));
    // seen from the target they come from where the burst was
    const float from = std::atan2(-way.y, -way.x) * 180 / std::numbers::pi_v<float>;
    layer->runAction(action::sequence(action::wait(0.7f), action::call([=] {
                                          layer
                                              ->addChild(std::make_unique<Particles>(Particles::Options{
                                                             .picture = light,
                                                             .count = 15,
                                                             .seconds = 0.4f,
                                                             .life = {0.7f, 0.3f},
                                                             .angle = {from, 15},
                                                             .size = {25, 20},
                                                             .additive = true,
                                                             .circling = true,
                                                             .startRadius = {std::max(0.f, way.length() - 50), 50},
                                                             .endRadius = {0, 45},
                                                             .turn = -15}),
                                                         layer->fromScreen(target))
                                              ->setName("DriftEffect");
                                      })));
}
