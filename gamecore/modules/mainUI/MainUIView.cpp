#include "gamecore/modules/mainUI/MainUIView.h"

#include "engine/app/Clock.h"
#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mainUI/ExpBar.h"
#include "gamecore/modules/mainUI/InstanceButtons.h"
#include "gamecore/modules/mainUI/MainUIActivityView.h"
#include "gamecore/modules/mainUI/MainUIChatView.h"
#include "gamecore/modules/mainUI/MainUIElementHeadView.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mainUI/MainUIFuncView.h"
#include "gamecore/modules/mainUI/MainUIHeadLayer.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/mainUI/MainUISkillView.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/Fight.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneControlView.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr float kSlide = 0.2f;
constexpr float kMenuSunk = 112;                // the function menu shows its arrow only
constexpr float kChatHigh = 98, kChatLow = 20;  // above the function menu, above the experience
constexpr float kSkillRoom = 338, kSkillAway = 688;
constexpr float kTargetX = 276, kTargetFromRight = 360;
/// On a narrow screen the thumbs get less, so that more is left of the land.
float thumbScale() { return VisibleRect::isNarrow() ? 0.88f : 1; }
Vec2 stickPlace() { return VisibleRect::isNarrow() ? Vec2{124, 138} : Vec2{140, 152}; }
float skillWidth() { return 338 * thumbScale(); }
constexpr float kStickRise = 34;  // above the function menu
constexpr float kStickRight = 224, kCompanion = 106,
                kLeastChat = 218;  // what lies between the stick and her head is the chat's
}  // namespace

MainUIView::MainUIView() {
    setName("MainUIView");
    const Size screen{Screen::size().width - 2 * VisibleRect::side(), Screen::size().height};
    setContentSize(screen);
    setPosition(VisibleRect::side(), 0);
    stick_ = addChild(make<SceneControlView>(), stickPlace());
    stick_->setScale(thumbScale());
    PlateCrowd::keepOff(*stick_);
    headView = addChild(make<MainUIHeadLayer>(), Vec2{0, screen.height - MainUIHeadLayer::kSize.height});
    activityView = addChild(make<MainUIActivityView>(), Vec2{screen.width, screen.height});
    instance_ = addChild(make<InstanceButtons>(), Vec2{screen.width, screen.height});
    funcView = addChild(make<MainUIFuncView>(screen.width), Vec2{0, -kMenuSunk});
    chatView = addChild(make<MainUIChatView>(std::max(
                            kLeastChat, screen.width - kStickRight - (kSkillRoom + kCompanion) * thumbScale())),
                        Vec2{kStickRight, kChatLow});
    skillView = addChild(make<MainUISkillView>(), Vec2{screen.width - skillWidth() + kSkillAway, 0});
    skillView->setScale(thumbScale());
    auto arrow = ui::newCustomButton({"#mainui/mainui_arrowbtn1.png"});
    arrow->setAnchorPoint({0.5f, 0.5f});
    arrow->setName("foldArrow");
    arrow->onClick([this] {
        // in an instance it gives the place back to the buttons that lead out
        if (GameUtil::isCopyFBMap() && instance_->canSwitch()) instance_->updateClickBtn(true);
        else fold(!folded_);
    });
    arrow_ = addChild(std::move(arrow), arrowPlace());
    PlateCrowd::keepOff(*arrow_);
    instance_->showActivities = [this](bool visible) {
        if (visible && GameUtil::isCopyFBMap()) fold(false);
        activityView->setActivityFuncBtnIsVisable(visible);
        arrow_->setVisibleEnable(visible);
        placeTarget();
    };
    addChild(make<ExpBar>(screen.width - 194), Vec2{0, 1});
    PlateCrowd::keepOff(*addChild(ui::newNode({screen.width, 24})));  // with the clock
    addClock();
}

void MainUIView::begin(HudState state, bool isSafe) {
    state_ = state;
    updateForNotifySafeArea(isSafe);
}

float MainUIView::stickTop() { return stickPlace().y + SceneControlView::kSide / 2 * thumbScale(); }
float MainUIView::stickRight() {
    return VisibleRect::side() + stickPlace().x + SceneControlView::kSide / 2 * thumbScale();
}

void MainUIView::onEnter() {
    shown_ = Clock::seconds();
    const auto on = [this](const auto& event, auto fn) { Dispatcher::addEventListener(scope, event, fn); };
    on(EventType::MAINUI_ROLEHEAD_CLICKED,
       [this] { updateState(state_ == HudState::Normal ? HudState::Menu : HudState::Normal); });
    // who begins to fight needs his skills, which the menu covers
    on(EventType::MY_FIGHT_BEGINS, [this] {
        if (state_ == HudState::Menu) updateState(HudState::Normal);
        foldInFight();
    });
    TimerManager::every(scope, 0.5f, [this](float) {
        if (isForFight_ && !Fight::isOn()) fold(false);
    });
    on(EventType::SHOW_MAINUI_ACTIVITY_GUIDE, [this](const HudGuide& guide) {
        if (!isForFight_ || guide.key.empty()) return;
        fold(false);
        activityView->showGuideByKey(guide);
    });
    on(EventType::HIDE_MAINUI_ICON, [this](bool hide) { fold(hide); });
    on(EventType::UPDATE_MAINUI_ARROW, [this] {
        placeArrow();
        placeTarget();
    });
    on(EventType::GUIDE_OPEN_MAP_PANEL, [this](bool begins) {
        const bool shown = begins && GameGlobal().map.mapId == kCity;
        if (shown) fold(false);
        activityView->showMapGuide(shown);
    });
    on(EventType::SELECT_ELEMENT_CHANGED, [this](const SelectedElement& chosen) { select(chosen); });
    on(EventType::SELECT_ELEMENT_EFF_REMOVE, [this] {
        if (marker_) marker_->removeSelf();
    });
    on(EventType::UNSELECT_ELEMENT_CHANGED, [this](const SelectedElement& gone) {
        if (marker_) marker_->removeSelf();
        if (target_ && target_->shows(gone.elementType, gone.elementId)) std::exchange(target_, nullptr)->removeSelf();
    });
    updateState(state_);
    runClock();
}

void MainUIView::slide(Node& part, Vec2 to) {
    constexpr double kSettles = 0.5;  // the first picture is whole, also on a slow phone
    part.stopAllActions();
    if (Clock::seconds() < shown_ + kSettles) part.setPosition(to);
    else part.runAction(action::moveTo(kSlide, to));
}

void MainUIView::updateState(HudState wanted) {
    if (GameUtil::isKuaFuMap()) wanted = HudState::Normal;
    const Size screen = getContentSize();
    const bool shown = wanted != HudState::Hidden, menu = wanted == HudState::Menu;
    chatView->setVisible(!GameUtil::isInPlotFBMap(GameGlobal().map.mapId));
    for (Node* part : {static_cast<Node*>(headView), static_cast<Node*>(activityView), static_cast<Node*>(funcView),
                       static_cast<Node*>(skillView), static_cast<Node*>(instance_), static_cast<Node*>(arrow_)})
        part->setVisible(shown);
    if (!shown) headView->closePkMenu();
    if (shown) {
        instance_->showGuaJiAndMapBtn(GameUtil::isCopyFBMap());
        slide(*funcView, {0, menu ? 0 : -kMenuSunk});
        slide(*skillView, {screen.width - skillWidth() + (menu ? kSkillAway : 0), 0});
        if (menu) skillView->runAction(action::sequence(action::wait(kSlide), action::hide()));
        slide(*chatView, {chatView->getPosition().x, menu ? kChatHigh : kChatLow});
        slide(*stick_, stickPlace() + Vec2{0, menu ? kStickRise : 0.f});
        placeArrow();
    }
    state_ = wanted;
    funcView->updateArrow(menu);
    Dispatcher::dispatchEvent(EventType::UPDATE_FUBEN_STATE, GameUtil::isCopyFBMap());
}

void MainUIView::updateForNotifySafeArea(bool safe, bool tells) { activityView->updateForNotifySafeArea(safe, tells); }

/// Many buttons give the land back to who fights, and return when he is done.
void MainUIView::foldInFight() {
    if (folded_ || GameUtil::isCopyFBMap() || !activityView->isCrowded()) return;
    fold(true);
    isForFight_ = true;
}

void MainUIView::fold(bool folded) {
    isForFight_ = false;
    if (folded == folded_) return;
    folded_ = folded;
    activityView->updateForClickArrow(folded);
    headView->placeNotice(folded);
    placeArrow();
    placeTarget();
}

/// Left of the lowest row that is on show.
Vec2 MainUIView::arrowPlace() const {
    const Size screen = getContentSize();
    return {screen.width + activityView->leftOf(folded_ ? 4 : 3) - 27,
            screen.height - 33 - (folded_ ? 0 : activityView->topOf(2))};
}
void MainUIView::placeArrow() {
    arrow_->setRotation(folded_ ? 180 : 0);
    slide(*arrow_, arrowPlace());
}

/// At the top, below the rows that reach it on a narrow screen.
void MainUIView::placeTarget() {
    if (!target_) return;
    const Size screen = getContentSize(), own = MainUIElementHeadView::kSize;
    const float end = kTargetX + own.width - screen.width;
    const float depth = !instance_->isInstanceShown() ? activityView->depthAt(end)
                        : instance_->getLeft() < end  ? MainUIActivityView::kRow
                                                      : 0;
    // so far down it would meet what stands over the chat
    const float x = depth >= 4 * MainUIActivityView::kRow ? screen.width - kTargetFromRight : kTargetX;
    target_->setPosition(x, screen.height - own.height - depth);
}

void MainUIView::select(const SelectedElement& chosen) {
    if (!chosen.noElementView) {
        if (!target_) {
            target_ = addChild(make<MainUIElementHeadView>());
            PlateCrowd::keepOff(*target_);
        }
        placeTarget();
        target_->updateElementHead(chosen.elementType, chosen.elementId);
    } else if (target_) {
        std::exchange(target_, nullptr)->removeSelf();
    }
    Element* element = ElementsManager::getElement(chosen.elementType, chosen.elementId);
    if (!element) return;
    element->setSelNum(1);
    if (marker_) marker_->removeSelf();
    marker_ = AnimationManager::showEffect(&element->getBody(),
                                           {.id = element->getGirth() ? "targetgiant" : "targetred", .z = -1});
}

void MainUIView::addClock() {
    const float right = getContentSize().width;
    addChild(ui::newSpr("#common/info_signal.png"), Vec2{right - 132, 10});
    addChild(ui::newSpr("#common/info_time.png"), Vec2{right - 74, 10});
    auto time = ui::newLabel("", {.size = 16, .color = ui::color::white, .stroke = 1.5f});
    time->setAnchorPoint({1, 0.5f});
    clock_ = addChild(std::move(time), Vec2{right - 6, 10});
}

void MainUIView::runClock() {
    auto show = [clock = clock_, seen = std::make_shared<int>(0)](float) {  // both timers know the day
        const std::tm now = GameUtil::localTime(GameGlobal().serverTime);
        char text[8];
        std::snprintf(text, sizeof text, "%02d:%02d", now.tm_hour, now.tm_min);
        clock->setString(text);
        // the date tells a new day, also after the device slept through midnight
        const int day = now.tm_yday + 1, before = std::exchange(*seen, day);
        if (before && before != day) {
            Dispatcher::dispatchEvent(EventType::SYSTEM_OPEN_DAY_CHANGED_CHECK);
            Dispatcher::dispatchEvent(EventType::NEW_DAY);
        }
    };
    TimerManager::every(scope, 5, show);
    TimerManager::after(scope, 0, [show] { show(0); });
}
