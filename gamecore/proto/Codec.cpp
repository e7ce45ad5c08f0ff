/*
 * Writes and reads numbers with the highest byte first and texts behind a 16-bit length; a reader
 * that has failed once stays empty and bad.
 */
#include "gamecore/proto/Codec.h"

namespace codec {

void Writer::number(uint64_t value, int size) {
    char big[8];
    // Filled from the back: 0x0102 in two bytes becomes 01 02, and higher bytes that don't fit are
    // dropped.
    for (int i = size; i-- > 0; value >>= 8) big[i] = char(value);
    bytes.append(big, size_t(size));
}
void Writer::text(std::string_view value) {
    // Cut to the 65535 bytes its length field can state.
    value = value.substr(0, 0xffff);
    number(value.size(), 2);
    bytes.append(value);
}

uint64_t Reader::number(int size) {
    if (rest_.size() < size_t(size)) return fail(), 0;
    uint64_t value = 0;
    for (int i = 0; i < size; ++i) value = value << 8 | uint8_t(rest_[size_t(i)]);
    rest_.remove_prefix(size_t(size));
    return value;
}
std::string_view Reader::text() {
    const size_t length = number(2);
    if (length > rest_.size()) return fail(), std::string_view();
    const std::string_view value = rest_.substr(0, length);
    rest_.remove_prefix(length);
    return value;
}
void Reader::fail() {
    good_ = false;
    // With nothing left, later reads give 0 or an empty text.
    rest_ = {};
}

}  // namespace codec
