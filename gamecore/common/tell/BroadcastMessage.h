#pragma once
#include <functional>
#include <string>

/// Announcements near the top of the screen, one after the other. Whoever opens the game's screen switches them on;
/// what came before waits until then.
namespace BroadcastMessage {  // a strip through which texts run from right to left
void notifyOn();              // both banners
/// `moveTime` in seconds, 0: by the text's length; `started` runs when its turn comes.
void addMsg(const std::string& markup, float moveTime = 0, std::function<void()> started = {});
}  // namespace BroadcastMessage

namespace BroadcastMessageVer {  // a plate that rises, stays a moment and rises on
void addMsg(const std::string& markup);
}
