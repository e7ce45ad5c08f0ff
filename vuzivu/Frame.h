#pragma once
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace vuzivu {

/// One message on the game line, in both directions: i32 length of what follows it (body + 5), u16 0, u8 module,
/// u16 method, body; big-endian.
struct Frame {
    static constexpr size_t HEADER = 9;
    static constexpr size_t LONGEST = 1 << 20;
    /// The client opens every connection with so many zero bytes; they are no frame.
    static constexpr size_t PREAMBLE = 25;

    uint8_t moduleId = 0;
    uint16_t methodId = 0;
    std::string_view body;

    size_t size() const { return HEADER + body.size(); }
    std::string encode() const;
};

/// Cuts a stream into frames.
class FrameReader {
public:
    /// A server skips the preamble.
    explicit FrameReader(size_t skip = 0) : skip_(skip) {}

    void add(std::string_view bytes);
    /// The next whole frame; its body is valid until the next `add`.
    std::optional<Frame> next();
    /// A length no frame can have: nothing that follows can be trusted.
    bool isBroken() const { return broken_; }

private:
    std::string buffer_;
    size_t read_ = 0;
    size_t skip_;
    bool broken_ = false;
};

}  // namespace vuzivu
