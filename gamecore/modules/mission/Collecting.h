#pragma once
#include <functional>

/// Gathering what lies about: going there, a bar that fills, and the server's word that it is ours.
namespace Collecting {
void init();
/// The nearest thing of this kind on the map.
void send_Collect(int typeId);
/// One more, as long as he stands there and wants it; a new one may take a while to grow.
void goOn(int typeId, std::function<bool()> isWanted);
}  // namespace Collecting
