#pragma once
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace codec {
class Writer;
class Reader;
}  // namespace codec

struct MessageName {
    uint32_t key;  // module × 65536 + method
    std::string_view name;
};

/// Names for the log; empty when a key is unknown.
namespace ccprotoName {
std::string_view reply(uint32_t key);
std::string_view request(uint32_t key);
/// All of them, in order of their keys.
std::span<const MessageName> replies();
std::span<const MessageName> requests();
}  // namespace ccprotoName
