/*
 * Shows the end of a tower fight from the server's result alone, without reading the model. The
 * constructor lays the page and takes one of two branches, gains after a victory or advice after a
 * defeat, and both end in addExit. Buttons and countdown meet in leave, which sends the request
 * through InfiniteTowerController and leaves the window standing. The controller removes it later,
 * so left_ has to hold back further requests until then.
 */
#include "gamecore/modules/infinitetower/InfiniteFBResultView.h"

#include "gamecore/common/goods/RewardRow.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/infinitetower/InfiniteTowerController.h"
#include "gamecore/modules/infinitetower/TowerGains.h"
#include "gamecore/modules/newerGuide/NewerGuideEvents.h"
#include "gamecore/modules/systemOpen/SystemOpenEvents.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/Motion.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{640, 520}, kPage{560, 422};
static constexpr int kStay = 99;  // seconds, unless the server says otherwise

InfiniteFBResultView::InfiniteFBResultView(const m_rune_challenge_result_toc& result) : result_(result) {
    setContentSize(kSize);
    setAnchorPoint({0.5f, 0.5f});
    addChild(make<ScreenCover>(ScreenCover::Options{.color = {0, 0, 0, 153}}), -5);
    Node* page = layout_.add(this, ui::newNode(kPage), "page", -3);
    page->setAnchorPoint({0.5f, 0.5f});
    page->addChild(ui::new9Spr("#common/tipsPanel.png", kPage), page->getBox().center(), -3);
    ui::addOutcome(*page, result.is_win);
    result.is_win ? showGains() : showAdvice();
}

void InfiniteFBResultView::showGains() {
    const TowerFloor floor{result_.type, result_.level};
    const rune_towerRow& config = floor.config();
    constexpr Rect kTable{96, 250, 448, 144};  // the lit windows of the tower stay behind it
    addChild(ui::new9Spr("#common/middleBj.png", {kTable.width, kTable.height}), kTable.center(), -1)->setOpacity(215);
    layout_.add(this, make<TowerGains>(floor, false), "gains", {0, 1});
    layout_.add(this, ui::newLabel("战斗力：", {.size = 20, .color = ui::color::def}), "powerName", {0, 0.5f});
    // The rows hold running totals, so the gain of this floor is the difference from the floor
    // before: with 500 here and 420 there the label reads 80.
    const std::string gain = std::to_string(config.combatpower - floor.previous().config().combatpower);
    Node* power = layout_.add(this, ui::newLabelAtlas(gain, "number/powernum.png", 20, 28), "power", Vec2{1, 0.5f});
    // The number is anchored at its right edge and grows to the left, so the plus sign takes its
    // place from the finished label's box and has to come after it.
    addChild(ui::newCaption("+", 30), {power->getBoxInParent().x - 12, power->getPosition().y});
    layout_.add(this, ui::newSpr("#common/up2.png"), "powerUp", Vec2{0, 0.5f});
    layout_.add(this, ui::newCaption("战斗奖励", 24), "rewardsName");
    layout_.add(this, make<RewardRow>(config.reward, RewardRow::Options{.width = 420, .centered = true}), "rewards");
    addExit(ui::newCommonButton("退出"));
    if (!floor.isLast())
        layout_.add(this, ui::newGreenButton("继续挑战"), "goOn", {0.5f, 0.5f})->onClick([this] { leave(true); });
}

void InfiniteFBResultView::showAdvice() {
    layout_.add(this, ui::newSpr("#runeTower/hint.png"), "hint");
    layout_.add(this, ui::newCaption("我要变强", 24), "strongerName");
    UIButton* guide =
        layout_.add(this, ui::newCustomButton({"#mainui/mainui_xinshouzhinan.png"}), "stronger", {0.5f, 0.5f});
    guide->setScale(1.5f);
    guide->onClick([] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NEWER_GUIDE_VIEW, kOpen); });
    addExit(ui::newCommonButton("退出"));
}

void InfiniteFBResultView::addExit(Owned<UIButton> button) {
    // Must match the condition under which showGains adds the button for going on. With that
    // button there are two places to fill; after a defeat or on the last floor the exit takes the
    // place meant for it alone.
    const bool goesOn = result_.is_win && !TowerFloor{result_.type, result_.level}.isLast();
    UIButton* exit = layout_.add(this, std::move(button), goesOn ? "exit" : "exitAlone", {0.5f, 0.5f});
    // One name for both places, so that the button is found by the same path either way.
    exit->setName("exit");
    exit->onClick([this] { leave(false); });
    // Each tick rewrites the button's text, and at zero the hero leaves without going on. A
    // request already under way, even one to go on, is not followed by a second.
    ui::createCountDown(*exit->getLabel(), result_.exit_time.value_or(kStay), [this, exit](Label&, int seconds) {
        exit->setString("退出(" + std::to_string(seconds) + ")");
        if (seconds <= 0 && !left_) leave(false);
    });
}

void InfiniteFBResultView::onEnter() {
    BaseLayer::onEnter();
    ui::popIn(*this);
    Dispatcher::addEventListener(scope, EventType::REQUEST_REFUSED, [this] { left_ = false; });  // he may ask again
    // Zero stands for no skill, both in a floor's row and after a defeat, and ends the method
    // before anything is announced.
    const int skill = result_.is_win ? TowerFloor{result_.type, result_.level}.config().gradeskillid : 0;
    if (!skill) return;
    SystemOpenShow gained;
    gained.type = SystemOpenShow::Skill;
    gained.floor = 1, gained.weight = 4;  // the tower's button
    gained.sid = skill;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SYSTEM_OPEN_SHOW_VIEW, gained);
}

/// Asks once: the window goes when the map does.
void InfiniteFBResultView::leave(bool goOn) {
    // The exchange sets the flag and reads its old value in one step, so a second tap returns
    // here. Only a refusal sets it back.
    if (std::exchange(left_, true)) return;
    InfiniteTowerController::m_copy_quit_tos(goOn);
}
