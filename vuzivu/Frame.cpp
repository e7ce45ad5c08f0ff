/*
 * Turns frames into bytes and a stream of bytes back into frames. FrameReader::add appends what
 * arrived to a buffer, and next cuts one frame at a time off the unread rest, so callers repeat
 * next until it gives nothing.
 */
#include "vuzivu/Frame.h"

#include <algorithm>

namespace vuzivu {

std::string Frame::encode() const {
    // The length leaves out its own four bytes: a body of 10 gives 10 + 9 - 4 = 15.
    const uint32_t length = uint32_t(body.size() + HEADER - 4);
    std::string bytes;
    bytes.reserve(size());
    for (const uint32_t byte : {length >> 24, length >> 16, length >> 8, length, 0u, 0u, uint32_t(moduleId),
                                uint32_t(methodId) >> 8, uint32_t(methodId)}) {
        bytes += char(byte);
    }
    return bytes.append(body);
}

void FrameReader::add(std::string_view bytes) {
    const size_t skipped = std::min(skip_, bytes.size());
    skip_ -= skipped;
    // Read bytes are dropped here and not in next, because the bodies it handed out point into
    // this buffer.
    buffer_.erase(0, read_);
    read_ = 0;
    buffer_.append(bytes.substr(skipped));
}

std::optional<Frame> FrameReader::next() {
    const std::string_view rest = std::string_view(buffer_).substr(read_);
    const auto byte = [&](size_t at) { return uint32_t(uint8_t(rest[at])); };
    if (broken_ || rest.size() < 4) return std::nullopt;

    const size_t size = 4 + size_t(byte(0) << 24 | byte(1) << 16 | byte(2) << 8 | byte(3));
    broken_ = size < Frame::HEADER || size > Frame::LONGEST;
    if (broken_ || rest.size() < size) return std::nullopt;

    read_ += size;
    return Frame{uint8_t(byte(6)), uint16_t(byte(7) << 8 | byte(8)), rest.substr(Frame::HEADER, size - Frame::HEADER)};
}

}  // namespace vuzivu
