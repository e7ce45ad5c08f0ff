#include "gamecore/proto/Message.h"

#include <unordered_map>

extern const MessageName kMessageNames[];
extern const size_t kMessageCount;

static std::string_view nameOf(uint32_t key, bool request) {
    static const auto* names = [] {
        auto* all = new std::unordered_map<uint64_t, std::string_view>;
        for (size_t i = 0; i < kMessageCount; ++i)
            (*all)[uint64_t(kMessageNames[i].request) << 32 | kMessageNames[i].key] = kMessageNames[i].name;
        return all;
    }();
    const auto it = names->find(uint64_t(request) << 32 | key);
    return it == names->end() ? std::string_view() : it->second;
}
std::string_view ccprotoName::reply(uint32_t key) { return nameOf(key, false); }
std::string_view ccprotoName::request(uint32_t key) { return nameOf(key, true); }
