/*
 * Stands between the Java side and the Android SDK and keeps the order of its messages across a
 * pause. A message is handled at once if the game is awake and none is waiting; otherwise it joins
 * the end of the queue. The return to the game starts a timer that empties the queue from the
 * front. All of this shares one State, and init must run once before anything is heard.
 */
#include "gamecore/platform/android/AndroidMessageQueue.h"

#include <deque>

#include "engine/base/Singleton.h"
#include "gamecore/manager/NetManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/android/AndroidFusionSdk.h"

namespace {

constexpr float kPause = 2;  // seconds after the return

struct State {
    bool paused = false;
    std::deque<std::string> waiting;
    int replay = 0;
};
State& state() { return singleton<State>(); }

void handle(const std::string& message) {
    const auto [function, code, text] = AndroidMessageQueue::Message::parse(message);
    // With no SDK, or one of another kind, the message is dropped.
    if (auto* sdk = dynamic_cast<AndroidFusionSdk*>(Sdk::getCurSdk())) sdk->sdkJavaListener(function, code, text);
}

void onResume() {
    State& s = state();
    s.paused = false;
    // A second return within the wait starts it anew, so one replay at most is pending.
    TimerManager::clearTimeOut(s.replay);
    s.replay = TimerManager::addTimeOut(
        [&s](float) {
            s.replay = 0;
            // Looked at before each message: if the game is paused again, the rest stays in its
            // order for the next return.
            while (!s.paused && !s.waiting.empty()) {
                const std::string message = std::move(s.waiting.front());
                s.waiting.pop_front();
                handle(message);
            }
        },
        kPause);
}

}  // namespace

// "login_succ#0#a#b" gives "login_succ", "0" and "a#b". With no "#" all of it is the function, and
// code and text stay empty.
AndroidMessageQueue::Message AndroidMessageQueue::Message::parse(std::string_view message) {
    Message out;
    const size_t first = message.find('#'), second = first == message.npos ? first : message.find('#', first + 1);
    out.function = message.substr(0, first);
    if (first != message.npos)
        out.code = message.substr(first + 1, second == message.npos ? second : second - first - 1);
    if (second != message.npos) out.text = message.substr(second + 1);
    return out;
}

void AndroidMessageQueue::init() {
    Bridge::hear("javaCallScriptGlobalFun", enqueue);
    Bridge::call(Bridge::kActivity, "registerScriptCallbackOnPause",
                 {Bridge::Heard([](const std::string&) { state().paused = true; })});
    Bridge::call(Bridge::kActivity, "registerScriptCallbackOnResume", {Bridge::Heard([](const std::string&) {
                     NetManager::removeReconnectPanelAndConnect();
                     onResume();
                 })});
}

void AndroidMessageQueue::enqueue(const std::string& message) {
    State& s = state();
    // A queue that is not empty holds back new messages even after the return, or they would
    // overtake the older ones.
    if (s.paused || !s.waiting.empty()) s.waiting.push_back(message);
    else handle(message);
}
