#include "gamecore/modules/openServerGift/SkillShowView.h"

#include <algorithm>

#include "engine/node/Action.h"
#include "engine/node/Shapes.h"
#include "gameconfig/mSkillEffectVO2.h"
#include "gameconfig/skillVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/Doll.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/Impact.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

static constexpr int kRight = 3;  // half turned to us: from the side one sees neither face nor hands
static constexpr std::string_view kRival = "10004_1", kStruck = "10004_a";  // a tiger
static int category() { return std::clamp(myRole().attr.category, 1, 3); }

SkillShowView::SkillShowView(int kind) : BaseLayer({.enabled = false}), kind_(kind) {
    const HeroLook look = getClassLook(category(), 9);  // of level 80
    constexpr Size kRoom{660, 320};
    constexpr float kNear = 1.6f;  // than on maps
    setContentSize(kRoom);
    setAnchorPoint({0.5f, 0.5f});
    addHall(kRoom);
    constexpr Vec2 kThere{534, 58};  // beyond the blade's end, so that both faces stay to be seen
    constexpr float kGrown = 1.78f;
    addChild(Impact::newGlow({340, 108}, {0, 0, 12, 255}), kThere + Vec2{-8, 12}, -1);  // as dark as the hero's
    rival_ = addChild(make<AnimationView>(AnimationManager::TYPE_MONSTER, kRival), kThere, -1);
    rival_->setScale(-kGrown, kGrown);  // he faces who strikes him
    rival_->startPlay(AnimationManager::ACTION_STAND);
    AnimationManager::preload(AnimationManager::TYPE_MONSTER, kStruck);
    field_ = addChild(make<ClipNode>(Size{kRoom.width / kNear, kRoom.height / kNear}));
    field_->setAnchorPoint({0, 0});
    field_->setScale(kNear);
    figure_ = field_->addChild(make<Doll>(look.sex, look.skin, 0.86f / kNear), {category() == 1 ? 140.f : 108.f, 34});
    figure_->turn(kRight);
    figure_->prepareStrike();  // fetched early, or the first blow would come without them
    for (const auto* light : gameconfig::mobileSkillEffVO[getSkill()])
        AnimationManager::preload(AnimationManager::TYPE_EFFECT, light->effect);
    const auto* skill = gameconfig::skillVO[category() * 100 + 1];
    if (kind_ != Plain || !skill) return;  // the secret form brings its own word
    std::string column(skill->name);       // written downwards behind him: there it covers nobody
    constexpr size_t kSign = 3;
    for (size_t at = column.size(); at > kSign; at -= kSign) column.insert(at - kSign, "\n");
    addChild(ui::newCaption(column, 46), {84, kRoom.height / 2 + 10});
}

/// Both fight on one round floor: it is wider than in other halls, and its middle lies between them.
void SkillShowView::addHall(Size room) {
    constexpr float kWider = 1.28f, kAside = 56, kFloor = -4;
    auto* within = addChild(make<ClipNode>(room), -2);
    auto hall = make<Stage>(Size{room.width * kWider, room.height * kWider}, Stage::Hall::Empty);
    const float feet = hall->getFeet() * (1 - 1 / kWider);  // as high as it would be in a hall of the room's size
    within->addChild(std::move(hall), {room.width / 2 + kAside, room.height * kWider / 2 - feet + kFloor});
    addChild(ui::new9Spr("#common/pictureframe.png", room), getBox().center(), -2);
}

void SkillShowView::onEnter() {
    BaseLayer::onEnter();
    const float cycle = kind_ == Plain ? 1.5f : 3.3f;  // the secret form takes longer to read
    const float stands = kind_ == Plain ? 0.01f : 0.8f;
    TimerManager::after(scope, stands, [this, cycle] {
        cast();
        TimerManager::every(scope, cycle, [this](float) { cast(); });
    });
}

/// A secret form is called by its name before it strikes.
void SkillShowView::cast() {
    constexpr float kCalled = 0.5f;
    if (kind_ == Plain) return strike();
    AnimationManager::showSkillWordEffect(this, std::to_string(getSkill()), {130, 272});
    TimerManager::after(scope, kCalled, [this] { strike(); });
}

void SkillShowView::strike() {
    constexpr float kSwing = 0.25f, kBlow = 1.1f;  // until the light is gone
    const Vec2 lunge{category() == 1 ? 26.f : 8.f, 0};
    figure_->runAction(action::sequence(action::moveBy(0.25f, lunge * -0.3f, Ease::SineOut),
                                        action::moveBy(0.12f, lunge * 1.3f, Ease::SineIn), action::wait(0.3f),
                                        action::moveBy(0.4f, lunge * -1, Ease::SineOut)));
    figure_->strike(kBlow);
    swing_.end();
    TimerManager::after(swing_, kSwing, [this] { shine(); });
}

int SkillShowView::getSkill() const { return category() * 100 + 1 + (kind_ == Plain ? 0 : 1000); }

void SkillShowView::shine() {
    const Vec2 target{324, 40};
    const Vec2 lift{category() == 1 ? 22.f : 8.f, 16};  // an arc ends within the frame
    constexpr float kWhole = 0.86f;
    flinch();
    for (const auto* light : gameconfig::mobileSkillEffVO[getSkill()])
        if (auto* shown =
                AnimationManager::showEffect(field_, {.id = std::string(light->effect),
                                                      .action = std::string(light->effect_action),
                                                      .at = light->effOnTarget ? target : figure_->getPosition() + lift,
                                                      .loop = false,
                                                      .direction = 2,
                                                      .z = 2,
                                                      .blend = true}))
            shown->setScale(kWhole);
}

/// He is thrown back, roars, and comes again.
void SkillShowView::flinch() {
    using namespace AnimationManager;
    constexpr float kRoars = 0.7f;
    const Vec2 back{14, 3};
    rival_->runAction(action::sequence(action::moveBy(0.08f, back, Ease::SineOut), action::wait(0.4f),
                                       action::moveBy(0.4f, back * -1)));
    rival_->flash({100, 40, 16, 255});
    if (!hasResource(TYPE_MONSTER, kStruck)) return;
    rival_->change(TYPE_MONSTER, kStruck);
    rival_->startPlay(ACTION_HURT, 4, false);
    TimerManager::after(swing_, kRoars, [this] {
        rival_->change(TYPE_MONSTER, kRival);
        rival_->startPlay(ACTION_STAND);
    });
}

SkillShowWindow::SkillShowWindow(const OpenClose& what)
    : BasePanel({.style = 3, .size = {694, 404}, .title = "招式演示"}) {
    addChild(ui::newPage({getInner().width, getInner().height}), getInner().center(), -1);
    addChild(make<SkillShowView>(what.index), getInner().center());
}
