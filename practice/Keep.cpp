/*
 * Turns numbers and pieces of text into bytes with their lengths in front, and takes them off
 * again. Drawers builds its store on this: a name, then a piece that holds eight bytes of day and
 * the value.
 */
#include "practice/Keep.h"

#include <algorithm>

#include "practice/Kept.h"

namespace keep {
std::string number(uint64_t value, int size) {
    // The highest byte comes first: number(258, 2) gives the bytes 1 and 2.
    std::string bytes;
    while (size-- > 0) bytes += char(value >> (8 * size));
    return bytes;
}
uint64_t takeNumber(std::string_view& bytes, int size) {
    uint64_t value = 0;
    // A number cut short is still used up, so loops that run until the bytes are empty come to an
    // end.
    const size_t there = std::min(bytes.size(), size_t(size));
    for (size_t i = 0; i < there; ++i) value = value << 8 | uint8_t(bytes[i]);
    bytes.remove_prefix(there);
    return there == size_t(size) ? value : 0;
}
std::string_view take(std::string_view& bytes) {
    const uint64_t size = takeNumber(bytes, 4);
    // substr stops at the end, so a cut piece comes out shorter.
    const std::string_view piece = bytes.substr(0, size);
    bytes.remove_prefix(piece.size());
    return piece;
}
}  // namespace keep

std::string Drawers::write() const {
    std::string out;
    for (const auto& [name, d] : all_) {
        keep::add(out, name);
        // A drawer nobody opened goes out with the bytes it came with.
        keep::add(out, keep::number(uint64_t(d.day), 8) + (d.value ? d.write(d.value.get()) : d.bytes));
    }
    return out;
}
void Drawers::read(std::string_view bytes) {
    while (!bytes.empty()) {
        const std::string name(keep::take(bytes));
        std::string_view piece = keep::take(bytes);
        const auto day = int64_t(keep::takeNumber(piece, 8));
        all_[name] = {std::string(piece), day, nullptr, nullptr};
    }
}
