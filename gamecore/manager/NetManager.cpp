#include "gamecore/manager/NetManager.h"

#include <optional>

#include "engine/app/App.h"
#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/TimeDialog.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Awaited.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/platform/Abilities.h"
#include "gamecore/ui/ui.h"
#include "proto/system.h"

namespace {

constexpr int kLoggedInElsewhere = 10002;
constexpr float kPause = 4;         // between a disconnect and the next attempt
constexpr int kSilentAttempts = 3;  // to come back to a line that never held for long
constexpr double kLong = 30;        // seconds
constexpr double kPatience = 10;    // for the answer to an account, then the line counts as dead
constexpr const char* kLost = "网络连接已断开";
constexpr float kWatch = 6;  // seconds the connection is watched after the app came back
constexpr const char* kHeartbeat = "netheartBeat";
constexpr const char* kResume = "resumeReconnect";

struct State {
    std::string currentAccount;
    std::string line;  // where the connection or the attempt leads to; none in tests, which need no line
    bool needautoconnect = false, connecting = false;
    bool accepted = false;                 // the account, since the player logged in
    std::optional<double> asked, welcome;  // when the account was sent that has no answer yet, and when it was accepted
    int attempts = 0;
    int loginStep = 0, disconnectStep = 0, patience = 0;  // pending time-outs
    Ref<> panel, spinner;
    int64_t lastHeartbeat = 0;
    float watched = 0;
    int64_t heard = 0;  // bytes, when the watch began
};
State& state() { return singleton<State>(); }

/// The scene took over: heartbeat, and questions instead of silent retries.
bool isInGame() { return GameGlobal().loaded; }

bool isPlayedElsewhere() { return GameGlobal().systemErrorNo == kLoggedInElsewhere; }
std::string address() { return CommonConfig().ip + " " + std::to_string(CommonConfig().port); }

void notice(const char* text) { NotifyOnScreen::add(text, {.parent = LayerManager().fullLayer}); }

void showReconnectPanel() {
    if (state().panel) return;
    const char* text = isPlayedElsewhere() ? "该帐号已在其它地方登录,是否进行重新连接" : "网络断开是否进行重新连接";
    AlertView* dialog = ui::createAlertView(
        {.text = text, .alertTag = "net", .silence = AlertView::Silence::Ignore, .needCloseBtn = false});
    auto button = ui::newBlueButton("重连");
    button->onClick([] { NetManager::startreconnect(); });
    std::vector<Owned<UIButton>> row;
    if (!isInGame()) {
        row.push_back(ui::newCommonButton("返 回"));
        row.back()->onClick([] { Dispatcher::openByName("OPEN_CLOSE_LOGIN_VIEW"); });
    } else if (const auto& reboot = platformAbilities().rebootApp; reboot && !state().accepted) {
        // an account that is refused now may be refused for good
        row.push_back(ui::newCommonButton("返回登录页"));
        row.back()->onClick(reboot);
    }
    row.push_back(std::move(button));
    dialog->addCustomButton(std::move(row));
    state().panel = dialog;
}

void gameNetDisconnectHandler() {
    // who plays elsewhere is thrown out by the player only
    if (!isInGame() && !isPlayedElsewhere() && state().attempts++ < kSilentAttempts)
        return NetManager::startreconnect();
    NetManager::stopWaiterEffect();
    notice(kLost);
    if (isInGame()) Dispatcher::dispatchEvent(EventType::GAME_NET_DISCONNECT);
    showReconnectPanel();
}

/// The account goes to the server. On the login screen the player sees that he waits for the answer.
void awaitAnswer() {
    State& s = state();
    s.asked = Clock::seconds();
    if (isInGame() || s.accepted) return NetManager::stopWaiterEffect();
    NetManager::startWaiterEffect();
    s.patience = TimerManager::addTimeOut(
        [](float) {
            NetManager::stopWaiterEffect();
            notice("服务器没有回应，请稍后再试");
        },
        kPatience);
}

void connect() {
    State& s = state();
    TimerManager::clearTimeOut(s.disconnectStep);  // this attempt's end decides anew
    s.connecting = true;
    s.line = address();
    msd().startNetWork(CommonConfig().ip, CommonConfig().port);
}

}  // namespace

CommonConfigState& CommonConfig() { return singleton<CommonConfigState>(); }

void NetManager::init() {
    msd().registerScriptHandler(&vuzivu::ScriptHandlers::netState, callBackNetState);
    App::resumed().connect(removeReconnectPanelAndConnect).keep();
}
void NetManager::setCurrentAccount(const std::string& account) { state().currentAccount = account; }
bool NetManager::isNetAvailbale() { return GameGlobal().netState == 0; }

bool NetManager::loginLinkServerSocket() {
    State& s = state();
    s.needautoconnect = true;
    s.accepted = false;
    s.attempts = 0;
    if (s.line.empty() || s.line == address()) {
        if (s.connecting || (s.asked && Clock::seconds() - *s.asked < kPatience)) return false;
        if (isNetAvailbale() && !s.asked) return awaitAnswer(), true;
    }
    startWaiterEffect();
    connect();
    return false;
}

void NetManager::onAuthenticated(bool accepted) {
    State& s = state();
    s.asked.reset();
    TimerManager::clearTimeOut(s.patience);
    stopWaiterEffect();
    s.accepted = accepted;
    if (accepted) s.welcome = Clock::seconds();
    else if (!isInGame()) s.needautoconnect = false;  // it would be refused again and again
    else showReconnectPanel();                        // nothing that he does reaches the server
}

void NetManager::callBackNetState(int now) {
    State& s = state();
    GameGlobal().netState = now;
    TimerManager::clearTimeOut(s.loginStep);
    TimerManager::clearTimeOut(s.disconnectStep);
    TimerManager::clearTimeOut(s.patience);
    s.asked.reset();
    if (now == 0) {
        s.connecting = false;
        awaitAnswer();
        msd().sendMessageToServer(std::string(vuzivu::Frame::PREAMBLE, '\0'));
        if (isInGame()) Dispatcher::dispatchEvent(EventType::SCENE_NET_CONNECTED, true);
        else
            TimerManager::addTimer(
                kHeartbeat, [](float) { requestHeartBeat(); }, 0.2f);
        // the first login and every later one authenticate the same way
        s.loginStep = TimerManager::addTimeOut(
            [](float) {
                ++GameGlobal().connectCount;
                Dispatcher::dispatchEvent(EventType::LOGIN_CONNECTED, state().currentAccount);
            },
            0);
        return;
    }
    GameGlobal().alreadyEnterGame = false;
    Awaited::lineLost();
    if (isInGame()) Dispatcher::dispatchEvent(EventType::SCENE_NET_CONNECTED, false);
    TimerManager::clearTimer(kHeartbeat);
    if (now == vuzivu::NET_CLOSED && s.connecting) return;  // it made way for the next one
    s.connecting = false;
    if (const auto since = std::exchange(s.welcome, {}); since && Clock::seconds() - *since > kLong) s.attempts = 0;
    if (!s.needautoconnect) return;
    if (!isInGame() && !s.accepted) {
        stopWaiterEffect();
        return notice(kLost);
    }
    if (!isInGame() && !isPlayedElsewhere()) startWaiterEffect();  // it comes back by itself
    s.disconnectStep = TimerManager::addTimeOut([](float) { gameNetDisconnectHandler(); }, kPause);
}

void NetManager::requestHeartBeat() {
    if (Clock::milliseconds() - state().lastHeartbeat <= 1000) return;
    state().lastHeartbeat = Clock::milliseconds();
    ProtoManager::send(m_system_heartbeat_tos{.time = 1}, true);
}

void NetManager::startreconnect() {
    startWaiterEffect();
    if (!GameGlobal().forbidReconnect) return connect();
    stopWaiterEffect();
    notice("停机维护中...");
}

void NetManager::stopAutoReconnect() {
    TimerManager::clearTimeOut(state().disconnectStep);
    state().needautoconnect = state().connecting = state().accepted = false;
    stopWaiterEffect();
    msd().closeNetWork();
}

void NetManager::removeReconnectPanelAndConnect() {
    // nobody wants a connection yet, or the player presses for one
    if (!state().needautoconnect || (!isInGame() && !state().accepted)) return;
    if (isPlayedElsewhere()) return gprint("该帐号是在其它地方登录, 不自动重连");
    state().watched = 0;
    TimerManager::clearTimer(kResume);
    TimerManager::addTimer(
        kResume,
        [](float dt) {
            State& s = state();
            // what had arrived during the pause tells nothing about the line of now
            if (s.watched < 1) s.heard = ProtoManager::getRSize();
            const bool isOver = (s.watched += dt) > kWatch;
            const bool lost = !isNetAvailbale() || (isOver && s.heard == ProtoManager::getRSize());
            if (!lost && !isOver) return;
            TimerManager::clearTimer(kResume);
            if (!lost) return;
            gprint(" 返回后台断线, 重连");
            if (state().panel) state().panel->removeSelf();
            startreconnect();
        },
        0);
}

void NetManager::startWaiterEffect() {
    if (!state().spinner) state().spinner = ui::createWaitingView(0.2f);
}
void NetManager::stopWaiterEffect() {
    if (state().spinner) state().spinner->removeSelf();
}
