#pragma once
#include <functional>

/// Gathering what lies about: going there, a bar that fills, and the server's word that it is ours.
namespace Collecting {
void init();
/// One more, as long as he stands there and wants it; a new one may take a while to grow.
void goOn(int typeId, std::function<bool()> isWanted);
}  // namespace Collecting
