#pragma once
#include "engine/base/Singleton.h"
#include "gamecore/common/AskOnce.h"

/// What a window has asked stays asked when it is closed: opened again, it doesn't pay for the same once more.
template <class Window>
struct AskOnceOf {
    AskOnce once;
};
template <class Window>
AskOnce& askOnceOf() {
    return singleton<AskOnceOf<Window>>().once;
}
