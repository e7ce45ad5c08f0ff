#pragma once
#include <functional>
#include <string>

/// What comes unasked waits its turn: one at a time, and not while the player is busy. Whoever has the same `reason` as
/// one that still waits takes its place.
///     Unasked::window("totalLogin", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TOTAL_LOGIN_VIEW, kOpen); });
/// A card that offers something beside the skills is an OfferCard; a strip that only tells is a NotifyOnScreen.
namespace Unasked {
using Show = std::function<void()>;
using Wanted = std::function<bool()>;  // asked when its turn has come, too; none: always

/// A window opens by itself, once for the same reason until another role enters. Driven runs are spared, unless their
/// step `unasked` wants them.
void window(const std::string& reason, Show open, Wanted wanted = {});
/// The game calls him somewhere, or reminds him of something, as long as that goes on.
void invite(const std::string& reason, Show ask, Wanted wanted = {});
/// Somebody else waits for the answer: it comes as soon as no window is open and nobody taps, and blows don't cost him
/// much, but never in a contest or against a boss. The reason names him, so that whoever asks twice is answered once.
void personAsks(Show ask);
void personAsks(const std::string& reason, Show ask, Wanted wanted = {});
/// What his own deeds led to, or what is over in a moment: it comes over a window, too.
void soon(Show tell);
void soon(const std::string& reason, Show tell, Wanted wanted = {});

/// Fights, instances, talks and windows are known; who else keeps him busy says so once, when his feature starts.
void busyWhile(std::function<bool()> isBusy);
bool isBusy();
}  // namespace Unasked
