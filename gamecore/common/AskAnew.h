#pragma once
#include <functional>
#include <memory>

#include "gamecore/DataGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"

namespace EventType {
/// At midnight, to whoever is in the game: counts of the day begin anew. Who comes later asks at his login.
inline constexpr Event<> NEW_DAY{"NEW_DAY"};
}  // namespace EventType

/// For a window that shows what the server tells only when asked: now, after a new login, since a broken line swallows
/// answers, and on a new day.
inline void askAnew(Scope& scope, const std::function<void()>& ask) {
    for (const auto& moment : {EventType::GAME_ENTER, EventType::NEW_DAY})
        Dispatcher::addEventListener(scope, moment, ask);
    ask();
}
/// For a feature that keeps something of today: at every login, and at midnight.
inline void renewDaily(const std::function<void()>& renew) {
    for (const auto& moment : {EventType::GAME_ENTER, EventType::NEW_DAY}) Dispatcher::addEventListener(moment, renew);
}
/// For a feature that knows something of one role: another one may enter on the same client. Before it asks anew.
inline void forgetWithRole(const std::function<void()>& forget) {
    const auto whose = std::make_shared<int64_t>();
    Dispatcher::addEventListener(EventType::GAME_ENTER, [=] {
        if (std::exchange(*whose, DataGlobal().myId) != DataGlobal().myId) forget();
    });
}
