#include "gamecore/modules/guaJiPractice/GuaJiParacticeView.h"

#include "engine/node/Action.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Liquid.h"
#include "gamecore/common/Trigrams.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/Flying.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/guaJiPractice/GuajiModel.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/WindowVeil.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {
constexpr Size kSize{312, 448};
constexpr Vec2 kFromCorner{130, 189.5f};
constexpr int kEnvoy = 5100314;
constexpr float kMove = 0.6f, kGrow = 0.2f;

Vec2 corner(const Node& layer) { return layer.fromScreen(VisibleRect::rightTop() - kFromCorner); }

/// One looks past it at the game, which stays bright as long as no other window is open.
void unveil(const GuaJiParacticeView* view) {
    const StackedWindow* top = nullptr;
    PanelManager::eachView([&](StackedWindow& window) { top = &window; });
    if (top == view) WindowVeil::leave();
}

/// Members fly for nothing.
void findEnvoy() {
    if (DataGlobal().month_vip) GameUtil::carryToNpc(kEnvoy);
    else GameUtil::findNpcAndOpen(kEnvoy);
}
}  // namespace

GuaJiParacticeView::GuaJiParacticeView() {
    setContentSize(kSize);
    Layout layout("GuaJiParacticeView");
    addChild(ui::newShadow(kSize), -11);
    addChild(ui::new9Spr("#common/tipsPanelClose.png", kSize), getBox().center(), -10);
    layout.add(this, ui::newCaption("挂机修炼", 26), "title");
    layout.add(this, ui::newCloseButton(), "close", 20)->onClick([this] { onCloseClickedHandler(); });
    const auto fact = [&](const char* caption, const char* place) {
        return layout.add(this,
                          make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {"0", ui::color::green}},
                                           MultiLabel::Options{.fontSize = 19}),
                          place, {0.5f, 0.5f});
    };
    time_ = fact("剩余修炼时长:", "time");
    exp_ = fact("已获得的储备经验:", "exp");
    layout.add(this, ui::newTrigrams(244), "orb", {0.5f, 0.5f}, -1)->setOpacity(190);
    orb_ = layout.add(this, make<Liquid>("#guaJiPractice/", "ball.png", "surface.png"), "orb", {0.5f, 0.5f});
    layout.add(this,
               make<HtmlLabel>("到<a href=\"envoy\"><font color=\"#6fdc6a\"><u>挂机使者</u></font></a>处领取储备经验",
                               HtmlLabel::Options{.fontSize = 20}, [](const std::string&, Vec2) { findEnvoy(); }),
               "envoy", {0.5f, 0.5f});
}

void GuaJiParacticeView::onEnter() {
    StackedWindow::onEnter();
    bindCloseKey();
    GuajiModel::getInstance().changed.connect(scope, [this] {
        isFullTold_ = false;
        refresh();
    });
    TimerManager::every(scope, 1, [this](float) { tick(); });
    Dispatcher::addEventListener(scope, EventType::VIEW_PUSHED, [this](StackedWindow*) { unveil(this); });
    Dispatcher::addEventListener(scope, EventType::POP_VIEW, [this] { unveil(this); });
    refresh();
    askAnew(scope, [] { ProtoManager::send(m_guaji_info_tos{}); });

    const Vec2 middle = getPosition();
    setPosition(corner(*getParent()));
    setScale(0.2f);
    runAction(
        action::together(action::moveTo(kMove, middle),
                         action::sequence(action::wait(kGrow), action::scaleTo(kGrow, 0.5f), action::scaleTo(kGrow, 1),
                                          action::call([this] { isMoving_ = false; }))));
}

void GuaJiParacticeView::onCloseClickedHandler() {
    if (std::exchange(isLeaving_, true)) return;
    isMoving_ = true;
    stopAllActions();
    runAction(action::sequence(
        action::together(
            action::moveTo(kMove, corner(*getParent())),
            action::sequence(action::scaleTo(kGrow, 0.8f), action::scaleTo(kGrow, 0.5f), action::scaleTo(kGrow, 0.2f))),
        action::call([this] {
            if (const auto close = closeEvent_) close();
            else PanelManager::popView(this);
        })));
}

/// All of it stays on the screen.
void GuaJiParacticeView::onTouchMoved(const Touch& touch) {
    if (isMoving_) return;
    const Node& layer = *getParent();
    const Vec2 to = getPosition() + layer.fromScreen(touch.at) - layer.fromScreen(touch.previous);
    const Vec2 low = layer.fromScreen({0, 0}), high = layer.fromScreen(VisibleRect::rightTop());
    if (to.x - kSize.width / 2 >= low.x && to.x + kSize.width / 2 <= high.x && to.y - kSize.height / 2 >= low.y &&
        to.y + kSize.height / 2 <= high.y)
        setPosition(to);
}

void GuaJiParacticeView::refresh() {
    const GuajiStore store = GuajiModel::getInstance().now();
    shown_ = store.exp;
    time_->setString(GameUtil::getFormatTimes2(store.left));
    exp_->setString(std::to_string(store.exp));
    setPerKeDu(float(store.exp) / float(GuajiModel::getMax()));
}

void GuaJiParacticeView::tick() {
    const int64_t before = shown_;
    refresh();
    if (shown_ > before) guaJiAddAni(shown_ - before);
    if (shown_ >= GuajiModel::getMax() && !std::exchange(isFullTold_, true)) expMan();
}

/// A little in it is seen, too.
void GuaJiParacticeView::setPerKeDu(float ratio) { orb_->fill(ratio > 0 ? std::max(ratio, 0.05f) : 0); }

void GuaJiParacticeView::guaJiAddAni(int64_t gain) {
    Node* layer = LayerManager().topLayer;
    Node* text = layer->addChild(
        ui::newLabel("挂机经验值+" + std::to_string(gain), {.size = 30, .color = ui::color::green, .stroke = 2}),
        layer->fromScreen(VisibleRect::center()), 30);
    text->setAnchorPoint({0.5f, 0.5f});
    text->runAction(action::sequence(action::moveBy(1, {0, 50}, Ease::BackOut), action::wait(0.1f),
                                     action::fadeTo(0.1f, 100), action::removeSelf()));
}

void GuaJiParacticeView::expMan() {
    const auto walk = [] { GameUtil::findNpcAndOpen(kEnvoy); };
    const auto fly = [walk] { Helper::isMyRoleCanFly() ? GameUtil::carryToNpcAndOpen(kEnvoy) : walk(); };
    ui::createAlertView({.btns = {{"前往", walk}, {"传送", fly}},
                         .text = "储存修炼经验已满，请先领取!",
                         .alertTag = "practiceFull",
                         .silence = AlertView::Silence::Ignore});
}
