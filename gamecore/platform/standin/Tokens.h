#pragma once
#include <string>

/// What the stand-in phone proves an account with, and the practice world believes.
namespace Tokens {
inline std::string good(const std::string& account) { return "good-token-" + account; }
inline std::string expired(const std::string& account) { return "old-token-" + account; }
}  // namespace Tokens
