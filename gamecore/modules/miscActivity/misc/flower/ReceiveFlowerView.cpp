// 收到鲜花: who gave flowers, and three answers.
#include "gamecore/modules/miscActivity/misc/flower/ReceiveFlowerView.h"

#include <deque>
#include <random>

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"
#include "engine/node/Action.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/chat.h"

namespace {

// The first two are steps in gift.num: 98 flowers get the plain rose, 99 to 998 the next picture,
// 999 and more the last one. kNamed is compared with gift.model.
constexpr int kMany = 99, kVeryMany = 999, kNamed = 1;

// The queue belongs to no view, so gifts can wait here while a window is open or the game isn't
// entered yet.
std::deque<m_jieri_kesmor_toc>& gifts() { return singleton<std::deque<m_jieri_kesmor_toc>>(); }

/// One after the other, in the order they came.
void showNext() {
    // Each of these conditions leaves the queue as it is. The next try comes with a new gift, with
    // the closing of the open view or with GAME_ENTER.
    if (gifts().empty() || !GameGlobal().alreadyEnterGame || PanelManager::getView<ReceiveFlowerView>()) return;
    // Moved out first, because pop_front destroys the element to which front() refers.
    const m_jieri_kesmor_toc gift = std::move(gifts().front());
    gifts().pop_front();
    PanelManager::push(make<ReceiveFlowerView>(gift));
}

}  // namespace

ReceiveFlowerView::ReceiveFlowerView(const m_jieri_kesmor_toc& gift)
    : BasePanel({.style = 2, .size = {600, 400}, .title = "收到鲜花"}), gift_(gift) {
    // A gift without a model counts as named.
    const bool isNamed = gift.model.value_or(kNamed) == kNamed;
    Layout layout("ReceiveFlowerView");
    const Rect inner = getInner();
    addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
    // Asked from the top down: with the order turned round, 999 would already stop at kMany.
    const char* flowers = gift.num >= kVeryMany ? "#marriage/rose2.png"
                          : gift.num >= kMany   ? "#marriage/rose1.png"
                                                : "#flowerActivity/rose.png";
    layout.add(this, ui::newRays(), "rose", -1)->setScale(0.55f);
    constexpr float kHigh = 176;
    Node* bouquet = layout.add(this, ui::newSpr(flowers), "rose");
    // Scaled by its height, so each picture stands 176 high: one of 352 gets 0.5.
    bouquet->setScale(kHigh / bouquet->getContentSize().height);
    layout.add(this, ui::newLabel("×" + std::to_string(gift.num), {.size = 28, .color = ui::color::gold, .stroke = 3}),
               "count", 1);
    // The name is set between tags here, so it goes through plain() first. The answers below use
    // it as it came.
    const std::string giver = isNamed ? HtmlUtil::plain(gift.role_name) : "一位爱慕者";
    layout.add(this,
               make<HtmlLabel>(HtmlUtil::font(giver, ui::color::gold, 24) + "<br/>被你的魅力倾倒，<br/>送上了" +
                                   HtmlUtil::font(std::to_string(gift.num), ui::color::pink, 20) +
                                   "朵玫瑰,<br/>无比幸福的你要怎么感谢ta呢",
                               HtmlLabel::Options{.width = 312, .fontSize = 20, .lineGap = 8}),
               "words", {0, 0.5f});
    // Every answer runs first and then closes the panel. The handler owns its answer, because
    // `add` itself ends with the constructor.
    const auto add = [&](Owned<UIButton> button, const char* place, std::function<void()> answer) {
        layout.add(this, std::move(button), place)->onClick([this, answer = std::move(answer)] {
            answer();
            onCloseClickedHandler();
        });
    };
    // A copy for the handlers: they run long after the reference `gift` has ended.
    const std::string name = gift.role_name;
    if (isNamed)
        add(ui::newBlueButton("联 系", {150, 54}), "talkBtn", [name] {
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CHAT_VIEW,
                                      ChatWindow{.index = ChatChannel::Private, .role_name = name});
        });
    const bool canThank = !name.empty();  // also an admirer who keeps his name to himself
    if (canThank)
        add(ui::newGreenButton("谢 谢", {150, 54}), "thankBtn", [name] {
            // whoever is too young to write may thank, too
            ProtoManager::send(m_chat_in_pairs_tos{.to_rolename = name, .msg = "谢谢你送我的花哦~"});
        });
    // The kiss goes by role_id and so needs no name. Without a thank button it moves up into that
    // place.
    add(ui::newRedButton("回 吻", {150, 54}), canThank ? "kissBtn" : "thankBtn",
        [id = gift.role_id] { ProtoManager::send(m_jieri_kesmor_hw_tos{id}); });
}

void ReceiveFlowerView::onEnter() {
    BasePanel::onEnter();
    constexpr float kPause = 0.1f, kUntil = 4;
    // A gift of exactly 999 brings roses for about four seconds, one per tick of 0.1 s, so some
    // forty. Later ticks add nothing, but roses already there go on.
    if (gift_.num == kVeryMany)
        TimerManager::every(scope, kPause, [this](float seconds) {
            if ((blooming_ += seconds) <= kUntil) bloom();
        });
}
void ReceiveFlowerView::onExit() {
    // showNext gives up as long as a ReceiveFlowerView is found, so the next gift is asked for by
    // a timer and not from within the leaving. The call holds nothing of this view.
    TimerManager::addTimeOut([](float) { Unasked::personAsks(showNext); }, 0);
}

/// A rose opens somewhere at the screen's edge, again and again.
void ReceiveFlowerView::bloom() {
    static std::minstd_rand random;
    constexpr float kEdge = 56;
    const Size screen = Screen::size();
    // `along` picks any point from 56 to length - 56, `end` one of these two limits. On a width of
    // 1000 that is 56 to 944, or else 56 or 944.
    const auto along = [](float length) { return std::uniform_real_distribution(kEdge, length - kEdge)(random); };
    const auto end = [](float length) { return random() % 2 ? kEdge : length - kEdge; };
    const Vec2 at =
        random() % 2 ? Vec2{end(screen.width), along(screen.height)} : Vec2{along(screen.width), end(screen.height)};
    Node* rose = addChild(ui::newSpr("#flowerActivity/rose.png"), fromScreen(at), -15);
    rose->setScale(0), rose->setOpacity(0);
    constexpr float kOpens = 2.5f;
    // One round takes five seconds: 2.5 to grow and appear, 2.5 to fade. The rose keeps its size
    // while it fades, so the next round first sets it back to 0, unseen at opacity 0.
    rose->runAction(action::forever(
        action::sequence(action::scaleTo(0, 0), action::together(action::scaleTo(kOpens, 0.8f), action::fadeIn(kOpens)),
                         action::fadeOut(kOpens))));
}

MODULE(receivedFlowers) {
    ProtoManager::addListenServer([](const m_jieri_kesmor_toc& gift) {
        // Queued before showNext is asked for, since that takes from the queue and knows nothing
        // of this message.
        gifts().push_back(gift);
        Unasked::personAsks(showNext);
    });
    ProtoManager::addListenServer([](const m_jieri_kesmor_hw_toc&) {});
    // What still waits was meant for the role that leaves and must not be shown to the next one.
    forgetWithRole([] { gifts().clear(); });
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { Unasked::personAsks(showNext); });  // the line was cut
}
