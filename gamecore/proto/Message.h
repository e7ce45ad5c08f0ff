#pragma once
#include <cstddef>
#include <cstdint>
#include <string_view>

class Writer;
class Reader;

struct MessageName {
    uint32_t key;  // module × 65536 + method
    bool request;
    std::string_view name;
};

/// Names for the log; empty when a key is unknown.
namespace ccprotoName {
std::string_view reply(uint32_t key);
std::string_view request(uint32_t key);
}  // namespace ccprotoName
