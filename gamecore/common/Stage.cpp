#include "gamecore/common/Stage.h"

#include <algorithm>

#include "engine/draw/Painter.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/MonsterAnimation.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/scene/figures/PlayerFigure.h"

static constexpr float kPedestal = 92;   // its middle, above the lower edge of the hall's picture
static constexpr float kLargest = 3.5f;  // a hare is no giant

static Owned<AnimationView> newLarge(std::string_view folder, std::string_view id) {
    return make<AnimationView>(folder, ui::getLarge(folder, id));
}

Stage::Stage(Size size, Hall hall) : feet_(size.height * 0.21f) {
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    if (hall == Hall::No || !(hall_ = Pictures::find(hall == Hall::Stable ? "#role/stable.png" : "#role/stage.png")))
        return;
    frame_ = Pictures::find("#common/pictureframe.png");
    const Size whole = hall_->size;
    const float scale = std::max(size.width / whole.width, size.height / whole.height);
    const Size seen{size.width / scale, size.height / scale};
    const float below = std::clamp(kPedestal - 0.19f * seen.height, 0.f, whole.height - seen.height);
    part_ = {(whole.width - seen.width) / 2, whole.height - below - seen.height, seen.width, seen.height};
    feet_ = (kPedestal - below) * scale;
}

void Stage::onEnter() {
    TimerManager::every(scope, 0.05f, [this](float) { fit(); });
}

void Stage::draw(Painter& painter) {
    if (hall_) painter.part(*hall_, part_, getBox());
    if (frame_) painter.stretched(*frame_, getBox());
}

void Stage::show(int monsterId) {
    if (std::exchange(monster_, monsterId) == monsterId) return;
    const auto* row = gameconfig::monsterVO[monsterId];
    add(row ? newLarge(AnimationManager::TYPE_MONSTER, row->npcPicId) : nullptr,
        3);  // half turned: from ahead a beast has no length
}
void Stage::showPerson(std::string_view skin) { add(newLarge(AnimationManager::TYPE_NPC, skin), 4); }

void Stage::showPart(std::string_view id) { add(make<AnimationView>(AnimationManager::TYPE_PLAYER, id), 4); }
void Stage::showEffect(std::string_view id) {
    constexpr std::string_view kWings = "123";  // their pictures begin with their kind
    if (figure_) figure_->removeSelf();
    figure_ = AnimationManager::showEffect(this, {.id = std::string(id)});
    figure_->setVisible(false);
    bearer_ = id.starts_with(kWings)
                  ? AnimationManager::showEffect(figure_, {.id = ui::getWingBearer(DataGlobal().mySex), .z = -1})
                  : nullptr;
}

void Stage::showLand(int mapId) {
    const auto* map = gameconfig::mapClientVO[mapId];
    const std::string view = map ? "map/image/" + std::string(map->mapUrl) + "/map.jpg" : "";
    auto land = Pictures::exists(view) ? Pictures::find(view) : nullptr;
    Vec2 middle{0.5f, 0.5f};
    float closer = 1;
    if (!land) {  // where nobody has been, there is only the map of the world
        land = Pictures::find("#map/worldMap.png");
        middle = {float(mapId * 7 % 10) / 10, float(mapId * 3 % 7) / 7};
        closer = 1.8f;
    }
    if (!land) return;
    const Size size = getContentSize(), whole = land->size;
    const float scale = closer * std::max(size.width / whole.width, size.height / whole.height);
    const Size seen{size.width / scale, size.height / scale};
    part_ = {(whole.width - seen.width) * middle.x, (whole.height - seen.height) * middle.y, seen.width, seen.height};
    hall_ = std::move(land);
}

void Stage::add(Owned<AnimationView> figure, int direction) {
    if (figure_) std::exchange(figure_, nullptr)->removeSelf();
    bearer_ = nullptr;
    if (!figure) return;
    figure_ = addChild(std::move(figure), {getContentSize().width / 2, feet_});
    figure_->startPlay(AnimationManager::ACTION_STAND, direction);
    figure_->setVisible(false);  // until his size is known
}

void Stage::fit() {
    if (!figure_ || figure_->isVisible() || !figure_->isReady() || (bearer_ && !bearer_->isReady())) return;
    const Size size{getContentSize().width, getContentSize().height - above_};
    const Rect seen = bearer_ ? figure_->getVisibleBox().joined(bearer_->getVisibleBox()) : figure_->getVisibleBox();
    const bool hangs = seen.y > 0.2f * seen.top();  // wings are drawn as high as shoulders are, some beasts swim
    const float rim = size.height * 0.04f,
                head = std::max(1.f, hangs ? seen.height : std::max(figure_->getStandingHeight(), seen.top())),
                scale = std::min({kLargest, (size.height - rim - feet_) / head,
                                  (size.height - 2 * rim) / std::max(1.f, seen.height),
                                  (hangs || bearer_ ? 0.80f : 1) * (size.width - 2 * rim) /
                                      std::max(1.f, seen.width)});  // they beat
    figure_->setScale(scale);
    // his feet are in the middle, unless the frame would cut a long weapon or tail; some reach below their feet
    const float left = rim - seen.x * scale, right = size.width - rim - seen.right() * scale;
    const float middle = size.width / 2 - (hangs ? seen.center().x * scale : 0),
                floating = std::lerp(feet_, size.height, 0.48f) - seen.center().y * scale;
    figure_->setPosition(std::clamp(middle, left, std::max(left, right)),
                         hangs ? floating : std::max(feet_, rim - seen.y * scale));
    figure_->setVisible(true);
}
