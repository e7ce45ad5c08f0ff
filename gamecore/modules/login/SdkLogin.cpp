/*
 * Takes the player through the SDK's login and shows at each moment just the parts that belong to
 * it. What the SDK reports goes through show(), which looks the moment up in the partsAt table,
 * switches the nodes and tells the screen whether its server panel may be seen. onEnter connects
 * the login signals first and then picks the way: straight to Ready on a return, the login used
 * last for QQ and WeChat, the wait on iOS, or asking as soon as the SDK is ready or its time is
 * up.
 */
#include "gamecore/modules/login/SdkLogin.h"

#include "engine/app/Screen.h"
#include "engine/files/Settings.h"
#include "engine/node/Action.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/platform/PlatformEvents.h"
#include "gamecore/platform/ios/SdkScriptInterface.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr const char* kLast = "lastFusionLoginPlatform";
constexpr float kPatience = 1, kSplash = 3;  // seconds until the SDK is asked whether it is ready or not
constexpr float kIosPatience = 10;

/// Over the whole screen, with nothing reachable below.
Owned<Node> picture(std::string_view path) {
    const Size screen = Screen::size();
    auto cover = make<ScreenCover>(ScreenCover::Options{.color = ui::color::black});
    auto spr = ui::newSpr(path);
    const Size own = spr->getContentSize();
    // The larger ratio fills the screen and lets the other side run over. A picture of 1024x768 on
    // a screen of 1334x750 gets 1.30, not 0.98, so about 125 are cut off above and below.
    spr->setScale(std::max(screen.width / own.width, screen.height / own.height));
    cover->addChild(std::move(spr), Vec2{screen.width / 2, screen.height / 2});
    return cover;
}

}  // namespace

uint8_t SdkLogin::partsAt(const Edition& edition, Moment moment) {
    using enum Edition::Login;
    struct Row {
        Edition::Login login;
        uint8_t at[5];  // Start, Asked, Known, Ready, LoggedOut
    };
    static constexpr uint8_t kOpen = SERVERS | SWITCH;
    static constexpr Row kIos{Publisher, {COVER | WAITING, COVER | WAITING, SERVERS, SERVERS, SERVERS}};
    static constexpr Row kRows[] = {
        {Publisher, {COVER, COVER | ASK, 0, kOpen, COVER | ASK}},
        {AsksItself, {COVER, COVER | WAITING, 0, kOpen, 0}},
        {Splash, {SPLASH, COVER | ASK, 0, kOpen, COVER | ASK}},
        {Portal, {COVER, COVER | ASK, SERVERS, SERVERS, SERVERS}},
        {QqWechat, {QQ_WECHAT, QQ_WECHAT, QQ_WECHAT, kOpen, QQ_WECHAT}},
        {None, {SERVERS, SERVERS, SERVERS, SERVERS, SERVERS}},
    };
    // Comes before the search: on iOS each kind of login except None shares one row, whatever
    // kRows says for it.
    if (edition.platform == Platform::Ios && edition.login != None) return kIos.at[int(moment)];
    for (const Row& row : kRows)
        if (row.login == edition.login) return row.at[int(moment)];
    return SERVERS;
}

SdkLogin::SdkLogin(Rect visible, bool isReturn, std::function<void(bool)> showServers)
    : sdk_(*Sdk::getCurSdk()), isReturn_(isReturn), showServers_(std::move(showServers)) {
    Layout layout("LoginView");
    const auto add = [&](Owned<UIButton> button, const char* name, std::function<void()> fn) {
        button->onClick(std::move(fn));
        return layout.add(this, std::move(button), name, {0.5f, 0.5f});
    };
    switch_ = add(ui::newCommonButton("切换帐号"), "switchAccount", [this] {
        // here the SDK has nothing to ask before he chooses anew
        if (edition().login == Edition::Login::QqWechat) show(Moment::LoggedOut);
        sdk_.logout();
    });
    switch_->setPosition(visible.x + 100, visible.top() - 46);
    qq_ = add(ui::newCustomButton({"platform/loginQQ.png"}), "qq", [this] { loginWith("qq"); });
    wechat_ = add(ui::newCustomButton({"platform/loginWX.png"}), "wechat", [this] { loginWith("weixin"); });
    cover_ = addChild(picture("platform/loginBj.jpg"));
    const Size screen = Screen::size();
    cover_->addChild(ui::newSpr("platform/loginLogo.png"), Vec2{screen.width / 2, screen.height * 0.78f});
    // A child of the cover, so WAITING shows nothing without COVER; the table sets both together.
    waiting_ = cover_->addChild(ui::newSpr("other/waiterqq.png"), Vec2{screen.width / 2, screen.height / 2});
    waiting_->runAction(action::forever(action::rotateBy(1.6f, 360)));
    ask_ = add(ui::newCustomButton({"#login/login.png"}), "ask", [this] { sdk_.login(); });
    splash_ = addChild(picture("platform/logoBg.png"));
    splash_->setName("splash");
    cover_->setName("cover");
}

void SdkLogin::onEnter() {
    Dispatcher::addEventListener(scope, EventType::ANDROID_SDK_LOGIN_RESULT, [this] { show(Moment::Ready); });
    // Known lasts until ANDROID_SDK_LOGIN_RESULT brings Ready. iOS goes to Ready at once.
    sdk_.loggedIn.connect(scope, [this] { show(edition().platform == Platform::Ios ? Moment::Ready : Moment::Known); });
    sdk_.loggedOut.connect(scope, [this] {
        show(Moment::LoggedOut);
        if (partsAt(edition(), Moment::LoggedOut) & ASK) ask();
    });
    const bool isQq = edition().login == Edition::Login::QqWechat;
    // Stands after the connections, so that a logout is still noticed when he comes back to this
    // screen.
    if (isReturn_ && !isQq) return show(Moment::Ready);
    show(Moment::Start);
    if (isQq) {
        // The choice that loginWith stored is tried again without a click. The timer takes the
        // call out of onEnter; with nothing stored the two buttons wait for him.
        if (const std::string last = Settings::getText(kLast); !last.empty())
            TimerManager::after(scope, 0, [this, last] { sdk_.login(last); });
        return;
    }
    if (edition().platform == Platform::Ios) return waitForIos();
    if (sdk_.isInit()) return ask();
    const bool hasSplash = edition().login == Edition::Login::Splash;
    TimerManager::after(scope, hasSplash ? kSplash : kPatience, [this] { askOnce(); });
    // Races with the timer above. With a splash, a signal after 0.5 s asks at 2.3 s (1.5 waiting,
    // 0.3 fading); a signal after 2 s would ask at 3.8 s, but the timer does so at 3 s and askOnce
    // drops the later call.
    sdk_.initialised.connect(scope, [this, hasSplash] {
        if (!hasSplash) return askOnce();
        if (!asked_)
            splash_->runAction(
                action::sequence(action::wait(1.5f), action::fadeOut(0.3f), action::call([this] { askOnce(); })));
    });
}

void SdkLogin::show(Moment moment) {
    const uint8_t parts = partsAt(edition(), moment);
    for (const auto& [node, part] : {std::pair{splash_, SPLASH},
                                     {cover_, COVER},
                                     {ask_, ASK},
                                     {switch_, SWITCH},
                                     {qq_, QQ_WECHAT},
                                     {wechat_, QQ_WECHAT},
                                     {waiting_, WAITING}})
        node->setVisible(parts & part);
    showServers_(parts & SERVERS);
}

// Timer and signal may both come here, in either order; the first one asks. ask() sets the flag
// too, so asking again after a logout also silences a timer that is still running.
void SdkLogin::askOnce() {
    if (!std::exchange(asked_, true)) ask();
}
void SdkLogin::ask() {
    asked_ = true;
    // Before login(): an answer that came during that call would otherwise be painted over by
    // Asked.
    show(Moment::Asked);
    sdk_.login();
}

void SdkLogin::loginWith(const char* platform) {
    Settings::setText(kLast, platform);
    sdk_.login(platform);
}

// Unlike elsewhere, running out of time does not lead to asking here: after kIosPatience without a
// ready SDK the game is left with a message. The cast needs the iOS SDK object, so call this on
// that platform only.
void SdkLogin::waitForIos() {
    if (sdk_.isInit()) return ask();
    sdk_.initialised.connect(scope, [this] { askOnce(); });
    TimerManager::after(scope, kIosPatience, [this] {
        if (!asked_) static_cast<SdkScriptInterface&>(sdk_).exitGame("长时间等待无法进入，请重启游戏");
    });
}
