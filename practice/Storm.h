#pragma once
#include <cstdint>
#include <memory>

class Session;

/// What a broken or hostile server could send: rows of well-formed messages with numbers at the edge of their type,
/// endless texts and lists. They are made from the schemes, so a new message is in it at once; many are messages that
/// the world itself sent a moment ago, with some fields bent, and so get past the first checks of the client.
class Storm {
public:
    virtual ~Storm() = default;
    /// Adds to what leaves for a client who is in the game, `seconds` after the last time.
    virtual void over(Session& session, double seconds) = 0;

    using Begin = std::unique_ptr<Storm> (*)(uint32_t seed, int perSecond);
    /// Only the program `practice_storm` has one: whatever a message changes builds it anew, and that takes long.
    static inline Begin begin = nullptr;
};
