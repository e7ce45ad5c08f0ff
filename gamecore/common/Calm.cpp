/*
 * Holds questions to the player back until he is out of a fight. Changes of his life are checked
 * for a heavy loss, and a timer looks every half second whether the first question in line may be
 * put. They come in order, one at a look, and a broken line drops them all.
 */
#include "gamecore/common/Calm.h"

#include "engine/app/Clock.h"
#include "engine/base/Singleton.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RoleStatus.h"

namespace {

constexpr double kRest = 4, kPatience = 20;  // seconds
constexpr const char* kTimer = "calm";
constexpr int kMuch = 50;  // one part in so many of his life

struct Question {
    std::function<void()> ask;
    double since = Clock::seconds();
};
struct State {
    int64_t life = 0;
    // hurtAt + kRest starts at 0, so he counts as calm before the first wound.
    double hurtAt = -kRest;
    std::vector<Question> waiting;
};
State& state() { return singleton<State>(); }

bool isCalm() { return myRole().base.status != RoleStatus::kDead && Clock::seconds() > state().hurtAt + kRest; }

void noticeLife() {
    const auto& fight = myRole().fight;
    // With 10000 at most, a loss of 201 counts and one of 200 doesn't.
    if (fight.hp < state().life - fight.max_hp / kMuch) state().hurtAt = Clock::seconds();
    state().life = fight.hp;
}

void askNext() {
    auto& waiting = state().waiting;
    if (waiting.empty()) return TimerManager::clearTimer(kTimer);
    if (!isCalm() && Clock::seconds() < waiting.front().since + kPatience) return;
    // Taken out of the list before it runs, since a question may itself call Calm::ask() and
    // change the list.
    const auto ask = std::move(waiting.front().ask);
    waiting.erase(waiting.begin());
    ask();
}

}  // namespace

void Calm::ask(std::function<void()> question) {
    if (isCalm() && state().waiting.empty()) return question();
    state().waiting.push_back({std::move(question)});
    TimerManager::addTimer(
        kTimer, [](float) { askNext(); }, 0.5f);
}

MODULE(calm) {
    Dispatcher::addEventListener(EventType::ROLE_MP_HP_CHANGED, noticeLife);
    Dispatcher::addEventListener(EventType::GAME_NET_DISCONNECT, [] { state().waiting.clear(); });
}
