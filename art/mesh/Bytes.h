#pragma once
#include <cstring>
#include <stdexcept>
#include <string>

#include "art/common/Vec.h"

namespace art {

/// Reads a binary file from front to back; throws when it is shorter than it says.
class Bytes {
public:
    Bytes(const std::string& data, const std::string& name) : data_(data), name_(name) {}

    template <typename T>
    T get() {
        T value;
        std::memcpy(&value, take(sizeof(T)), sizeof(T));
        return value;
    }
    Vec vec() {
        const float x = get<float>(), y = get<float>();
        return {x, y, get<float>()};
    }
    std::string text(size_t length) {  // up to its first zero
        const std::string all(take(length), length);
        return all.substr(0, all.find('\0'));
    }
    /// How many things of this size follow; never more than there is room for.
    size_t count(size_t size) {
        const auto n = size_t(get<uint32_t>());
        if (n > (data_.size() - at_) / size) fail();
        return n;
    }
    void expect(const char* start) {
        if (text(std::strlen(start)) != start) fail();
    }
    [[noreturn]] void fail() const { throw std::runtime_error("broken model file " + name_); }

private:
    const char* take(size_t length) {
        if (length > data_.size() - at_) fail();
        at_ += length;
        return data_.data() + at_ - length;
    }

    const std::string& data_;
    std::string name_;
    size_t at_ = 0;
};

}  // namespace art
