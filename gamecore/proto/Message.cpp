/*
 * Looks up message names by key, in separate tables for replies and requests.
 */
#include "gamecore/proto/Message.h"

#include <algorithm>

static std::string_view nameOf(std::span<const MessageName> names, uint32_t key) {
    // Needs ascending keys; an unknown key lands on the next larger one.
    const auto it = std::ranges::lower_bound(names, key, {}, &MessageName::key);
    return it == names.end() || it->key != key ? std::string_view() : it->name;
}
std::string_view ccprotoName::reply(uint32_t key) { return nameOf(replies(), key); }
std::string_view ccprotoName::request(uint32_t key) { return nameOf(requests(), key); }
