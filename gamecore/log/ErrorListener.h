#pragma once
#include <functional>
#include <string>

namespace Log {
/// Hears what `guarded` caught and what else the log calls an error. One listener; nothing ends it.
void onError(std::function<void(const std::string& text)> listener);
}  // namespace Log
