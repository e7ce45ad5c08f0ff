#include "gamecore/common/Stage.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/Painter.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/FromAfar.h"
#include "gamecore/common/Sights.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/MonsterAnimation.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr float kPedestal = 88, kHighPedestal = 150;  // its middle, above the lower edge of the hall's picture

static constexpr const char* kHalls[] = {"#role/stage.png", "#role/stagehigh.png", "#role/stable.png",
                                         "#role/stage.png"};

/// The hall or the land, below the lights in it.
class Stage::Room : public Node {
public:
    explicit Room(const Stage& stage) : Node(stage.getContentSize()), stage_(stage) {}
    void draw(Painter& painter) override {
        constexpr float kRim = 1.5f;  // or its corners would look out of the frame's round ones
        const Size size = getContentSize();
        if (!stage_.hall_) return;
        const auto draw = [&](Vec2 aside, Color tint) {
            const Rect box{kRim + aside.x, kRim + aside.y, size.width - 2 * kRim, size.height - 2 * kRim};
            painter.part(*stage_.hall_, stage_.part_, box, tint);
        };
        constexpr Color kByLamplight{150, 136, 116};  // paper would glare
        if (stage_.isChart_) return draw({}, kByLamplight);
        const float scale = size.width / stage_.part_.width;
        lookFromAfar(painter, *stage_.hall_, scale, {}, draw);
        constexpr float kNear = 1;
        if (stage_.isRoom_ || scale < kNear) return;
        constexpr int kBrighter = 80;  // from near a map is dim, for fights to shine on it
        const Painter::State outside = painter.enter({}, kBrighter, false, true);
        draw({}, {});
        painter.leave(outside);
    }

private:
    const Stage& stage_;
};

Stage::Stage(Size size, Hall hall) : feet_(size.height * 0.21f) {
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    addChild(make<Room>(*this), -2);
    constexpr float kFrame = 2.5f;  // its line stays bright
    const float rim = hall == Hall::No ? 0 : kFrame;
    room_ = addChild(make<ClipNode>(Size{size.width - 2 * rim, size.height - 2 * rim}), Vec2{rim, rim})
                ->addChild(ui::newNode(size), Vec2{-rim, -rim});
    if (hall == Hall::No || !(hall_ = Pictures::find(kHalls[int(hall)]))) return;
    hasLair_ = hall == Hall::Yes;
    frame_ = Pictures::find("#common/pictureframe.png");
    const Size whole = hall_->size;
    const float scale = std::max(size.width / whole.width, size.height / whole.height);
    const Size seen{size.width / scale, size.height / scale};
    const float pedestal = hall == Hall::High ? kHighPedestal : kPedestal;
    const float below = std::clamp(pedestal - 0.19f * seen.height, 0.f, whole.height - seen.height);
    part_ = {(whole.width - seen.width) / 2, whole.height - below - seen.height, seen.width, seen.height};
    feet_ = (pedestal - below) * scale;
}

void Stage::onEnter() {
    TimerManager::every(scope, 0.05f, [this](float) { fit(); });
}

void Stage::draw(Painter& painter) {
    if (frame_) painter.stretched(*frame_, getBox());
}

void Stage::furnish(std::string_view hall) {
    if (auto own = Pictures::find(hall)) hall_ = std::move(own);
}

void Stage::approach(float closer) {
    const float foot = part_.y + part_.height;
    part_.x += part_.width * (1 - 1 / closer) / 2;
    part_.width /= closer, part_.height /= closer;
    part_.y = foot - part_.height;
    feet_ *= closer;
}

void Stage::show(int monsterId) {
    if (std::exchange(monster_, monsterId) == monsterId) return;
    const auto* row = gameconfig::monsterVO[monsterId];
    const bool isLeader = row && row->describe == "首领";
    if (hasLair_) furnish(isLeader ? "#role/lair.png" : kHalls[0]);
    constexpr int kFire = 0;
    const bool burns = row && row->displayName.find("火") != std::string_view::npos;
    if (row) shine(burns ? kFire : int(std::hash<std::string_view>{}(row->npcPicId) >> 3 & 0xff));
    add(row ? newLarge(AnimationManager::TYPE_MONSTER, row->npcPicId) : nullptr,
        3);  // half turned: from ahead a beast has no length
}
/// Each in a light of his own, or all halls would look the same.
void Stage::shine(int colour) {
    if (!hall_) return;
    constexpr Color kLights[] = {{255, 130, 60}, {90, 150, 255}, {170, 100, 255}, {80, 210, 150}}, kLamp{255, 226, 190};
    const Size room = getContentSize();
    Node* glow = addChild(make<ClipNode>(room), -1)->addChild(ui::newNode({}), Vec2{room.width / 2, 0});
    const auto light = [&](float high, Size size, Color colour, int opacity) {
        glow->addChild(ui::newGlow(size, colour, opacity), Vec2{0, high});
    };
    const Color moon{255, 235, 190};  // of a clearing
    light(0.52f * room.height, {1.1f * room.width, 1.2f * room.height},
          isRoom_ ? kLights[size_t(colour) % std::size(kLights)] : moon, isRoom_ ? 130 : 200);
    // on his pedestal: only on a light floor one sees his shadow, and that he stands there
    if (isRoom_) light(feet_, {1.2f * room.width, 0.42f * room.width}, kLamp, 120);
    if (glow_) glow_->getParent()->removeSelf();
    glow_ = glow;
}
void Stage::showPerson(std::string_view skin) { add(newLarge(AnimationManager::TYPE_NPC, skin), 4); }

void Stage::showNear(std::string_view picture, bool isAlone) {
    constexpr float kRim = 2, kCloser = 1.45f, kWindow = 0.38f;
    const Size room = getContentSize();
    const Vec2 window{part_.x + part_.width / 2, part_.y + part_.height * kWindow};  // he stands before it
    part_.width /= kCloser, part_.height /= kCloser;
    part_.x = window.x - part_.width / 2, part_.y = window.y - part_.height / 2;
    Node* within = room_->addChild(make<ClipNode>(Size{room.width - 2 * kRim, room.height - kRim}), Vec2{kRim, kRim});
    Node* person = within->addChild(ui::newSpr(picture));
    const Size own = person->getContentSize();
    const float scale = room.height / own.height;
    const float aside =
        isAlone || own.width > own.height ? 0 : 0.06f;  // who brings something leaves room for it at that side
    person->setAnchorPoint({0.5f, 0});
    person->setScale(scale);
    person->setPosition(room.width / 2 - kRim - aside * own.width * scale, 0);
    if (std::exchange(frame_, nullptr)) addChild(ui::new9Spr("#common/pictureframe.png", room), getBox().center(), 1);
}

void Stage::showPart(std::string_view id) {
    using namespace AnimationManager;
    // those of players lie with the effects; a body alone has an open hand, and the best blades gleam
    std::string large = ui::getLarge(TYPE_EFFECT, id);
    for (const char* after : {"_0", "_gleam"})
        if (const std::string own = std::string(id) + after; FigureDef::load(TYPE_EFFECT, own)) large = own;
    add(large == id ? make<AnimationView>(TYPE_PLAYER, id) : make<AnimationView>(TYPE_EFFECT, large), 4);
}
void Stage::showEffect(std::string_view id) {
    constexpr std::string_view kWings = "123";  // their pictures begin with their kind
    if (figure_) figure_->removeSelf();
    figure_ = AnimationManager::showEffect(room_, {.id = std::string(id)});
    figure_->setVisible(false);
    bearer_ = id.starts_with(kWings)
                  ? AnimationManager::showEffect(figure_, {.id = ui::getWingBearer(DataGlobal().mySex), .z = -1})
                  : nullptr;
}

void Stage::showLand(int mapId) {
    isChart_ = false;
    const auto* map = gameconfig::mapClientVO[mapId];
    const std::string view = map ? "map/image/" + std::string(map->mapUrl) + "/map.jpg" : "";
    auto land = Pictures::exists(view) ? Pictures::find(view) : nullptr;
    Vec2 middle{0.5f, 0.5f};
    float closer = 1;
    if (const auto sight = land ? findSight(map->mapUrl) : std::nullopt) middle = sight->at, closer = sight->closer;
    if (!land) {  // where nobody has been, there is only the map of the world
        land = Pictures::find("#map/worldMap.png");
        isChart_ = true;
        middle = {0.35f + 0.03f * float(mapId * 7 % 10), 0.35f + 0.04f * float(mapId * 3 % 7)};  // not its rim
        closer = 1.8f;
    }
    if (!land) return;
    const Size size = getContentSize(), whole = land->size;
    constexpr float kSharp = 0.96f;  // more of the land is better than a blurred part of it
    const float least = fillingScale(whole, size),
                scale = isChart_ ? closer * least : std::max(least, std::min(closer * least, kSharp));
    const Size seen{size.width / scale, size.height / scale};
    const Vec2 aside = shiftTo(whole, seen, middle);
    part_ = {whole.width / 2 - aside.x - seen.width / 2, whole.height / 2 + aside.y - seen.height / 2, seen.width,
             seen.height};
    hall_ = std::move(land);
    isRoom_ = false;
}

void Stage::setVeiled(bool veiled) {
    if (figure_) figure_->setColor(veiled ? Color{168, 168, 200} : Color{});
    if (mist_) std::exchange(mist_, nullptr)->removeSelf();
    if (!veiled || !figure_) return;
    const Size room = getContentSize();
    mist_ = addChild(ui::newNode(room), -1);
    const auto light = [&](Vec2 at, Size size, Color colour, int opacity) {
        mist_->addChild(ui::newGlow(size, colour, opacity), at)->setAdditive(false);
    };
    light({room.width / 2, 0.56f * room.height}, {0.95f * room.width, 1.15f * room.height}, {120, 150, 255}, 190);
    light({room.width / 2, feet_}, {1.1f * room.width, 0.30f * room.height}, {190, 200, 255}, 150);
}

Owned<AnimationView> Stage::newLarge(std::string_view folder, std::string_view id) const {
    return make<AnimationView>(folder, ui::getLarge(folder, id, getContentSize().height));
}

void Stage::add(Owned<AnimationView> figure, int direction) {
    if (figure_) std::exchange(figure_, nullptr)->removeSelf();
    bearer_ = nullptr;
    if (!figure) return;
    figure_ = room_->addChild(std::move(figure), {getContentSize().width / 2, feet_});
    figure_->startPlay(AnimationManager::ACTION_STAND, direction);
    figure_->setVisible(false);  // until his size is known
}

Rect Stage::getFigure() const {
    if (!figure_ || !figure_->isVisible() || !figure_->isReady()) return {};
    const Rect seen = bearer_ ? figure_->getWholeBox().joined(bearer_->getWholeBox()) : figure_->getWholeBox();
    return figure_->toScreen().box(seen);
}

void Stage::fit() {
    if (!figure_ || figure_->isVisible() || !figure_->isReady() || (bearer_ && !bearer_->isReady())) return;
    const Rect seen = bearer_ ? figure_->getWholeBox().joined(bearer_->getWholeBox()) : figure_->getWholeBox();
    const Standing stands = standIn({getContentSize().width, getContentSize().height - above_}, feet_, seen);
    figure_->setScale(stands.scale);
    figure_->setPosition(stands.at);
    figure_->setVisible(true);
    follow(stands.at.x - getContentSize().width / 2);
}
/// Whoever cannot stand in the middle has his pedestal and his light under him, as far as the hall reaches. Where the
/// frame would cut the pedestal, it comes half the way to him.
void Stage::follow(float aside) {
    if (!hall_ || !isRoom_) return;
    const float scale = getContentSize().width / part_.width, spare = (hall_->size.width - part_.width) / 2;
    constexpr float kPedestalHalf = 140;
    const float way = std::abs(aside) / scale, free = std::max(0.f, part_.width / 2 - kPedestalHalf);
    const float moved = std::copysign(std::min(spare, way > free ? (way + free) / 2 : way), aside);
    part_.x = spare - moved;
    if (glow_) glow_->setPosition(getContentSize().width / 2 + moved * scale, glow_->getPosition().y);
}

Standing standIn(Size room, float feet, Rect seen) {
    constexpr float kFilled = 0.92f, kLargest = 3.5f;  // a hare is no giant
    // a little below his feet is mostly the shadow before him, which may leave the room; much is the body of who hangs
    constexpr float kMuch = 0.4f, kBody = 0.6f;
    const float below = -seen.y * (-seen.y < kMuch * seen.height ? kBody : 1);
    const float rim = room.height * 0.03f, head = room.height * 0.96f;  // what is thin there is a weapon or a wing
    float scale = std::min({kLargest, (head - feet) / std::max(1.f, seen.top()), head / std::max(1.f, seen.height),
                            kFilled * room.width / std::max(1.f, seen.width)});
    // a long weapon makes him smaller before it drives him from his pedestal
    constexpr float kAside = 0.1f, kLeast = 0.8f;
    const float reach = std::max({1.f, -seen.x, seen.right()});
    scale *= std::clamp(((0.5f + kAside) * room.width - rim) / (reach * scale), kLeast, 1.f);
    // his body is in the middle, unless the frame would cut a long weapon or tail; some reach below their feet
    const float left = rim - seen.x * scale, right = room.width - rim - seen.right() * scale;
    return {scale, {std::clamp(room.width / 2, left, std::max(left, right)), std::max(feet, below * scale)}};
}
