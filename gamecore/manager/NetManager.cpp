#include "gamecore/manager/NetManager.h"

#include "engine/app/App.h"
#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AlertView.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/common/TimeDialog.h"
#include "gamecore/config/CommonConfig.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/ui.h"
#include "proto/system.h"

namespace {

constexpr int kLoggedInElsewhere = 10002;
constexpr float kPause = 4;  // between a disconnect and the next attempt
constexpr float kWatch = 6;  // seconds the connection is watched after the app came back
constexpr const char* kHeartbeat = "netheartBeat";
constexpr const char* kResume = "resumeReconnect";

struct State {
    std::string currentAccount;
    bool needautoconnect = false, connecting = false, connectedOnce = false;
    int loginStep = 0, disconnectStep = 0;  // pending time-outs
    Ref<> panel, spinner;
    int64_t lastHeartbeat = 0;
    float watched = 0;
};
State& state() { return singleton<State>(); }

/// The scene took over: heartbeat, and questions instead of silent retries.
bool isInGame() { return GameGlobal().loaded; }

void notice(const char* text) { NotifyOnScreen::add(text, {.parent = LayerManager().fullLayer}); }

void showReconnectPanel(const char* text) {
    if (state().panel) return;
    AlertView* dialog = ui::createAlertView(
        {.text = text, .alertTag = "net", .silence = AlertView::Silence::Ignore, .needCloseBtn = false});
    auto button = ui::newBlueButton("重连");
    button->onClick([] { NetManager::startreconnect(); });
    std::vector<Owned<UIButton>> row;
    row.push_back(std::move(button));
    dialog->addCustomButton(std::move(row));
    state().panel = dialog;
}

void gameNetDisconnectHandler() {
    if (!isInGame()) {
        if (state().connectedOnce) return NetManager::startreconnect();
        NetManager::stopWaiterEffect();
        return notice("网络连接已断开");
    }
    NetManager::stopWaiterEffect();
    notice("网络连接已断开");
    Dispatcher::dispatchEvent(EventType::GAME_NET_DISCONNECT);
    showReconnectPanel(GameGlobal().systemErrorNo == kLoggedInElsewhere ? "该帐号已在其它地方登录,是否进行重新连接"
                                                                        : "网络断开是否进行重新连接");
}

void connect() {
    TimerManager::clearTimeOut(state().disconnectStep);  // this attempt's end decides anew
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

void NetManager::loginLinkServerSocket() {
    if (state().connecting || isNetAvailbale()) return;
    state().connecting = state().needautoconnect = true;
    startWaiterEffect();
    connect();
}

void NetManager::callBackNetState(int now) {
    State& s = state();
    GameGlobal().netState = now;
    TimerManager::clearTimeOut(s.loginStep);
    TimerManager::clearTimeOut(s.disconnectStep);
    s.connecting = false;
    if (now == 0) {
        s.connectedOnce = true;
        msd().sendMessageToServer(std::string(vuzivu::Frame::PREAMBLE, '\0'));
        if (isInGame()) Dispatcher::dispatchEvent(EventType::SCENE_NET_CONNECTED, true);
        else
            TimerManager::addTimer(
                kHeartbeat, [](float) { requestHeartBeat(); }, 0.2f);
        stopWaiterEffect();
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
    if (isInGame()) Dispatcher::dispatchEvent(EventType::SCENE_NET_CONNECTED, false);
    TimerManager::clearTimer(kHeartbeat);
    if (s.needautoconnect && s.connectedOnce && !isInGame()) startWaiterEffect();  // it comes back by itself
    if (s.needautoconnect)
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
    state().needautoconnect = state().connecting = false;
    stopWaiterEffect();
    msd().closeNetWork();
}

void NetManager::removeReconnectPanelAndConnect() {
    if (!state().needautoconnect) return;  // nobody wants a connection yet
    if (GameGlobal().systemErrorNo == kLoggedInElsewhere) return gprint("该帐号是在其它地方登录, 不自动重连");
    state().watched = 0;
    TimerManager::clearTimer(kResume);
    TimerManager::addTimer(
        kResume,
        [](float dt) {
            const bool lost = !isNetAvailbale();
            if (!lost && (state().watched += dt) <= kWatch) return;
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
