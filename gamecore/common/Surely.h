#pragma once
#include <functional>
#include <memory>

#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"

/// For what he did in another app: the game lay asleep meanwhile, so its line may be gone. What this answers sends the
/// news, again if need be once he is back in the game.
inline std::function<void()> surely(const std::function<bool()>& send) {
    const auto isOwed = std::make_shared<bool>();
    Dispatcher::addEventListener(EventType::GAME_ENTER, [=] {
        if (*isOwed) *isOwed = !send();
    });
    return [=] { *isOwed = !send(); };
}
