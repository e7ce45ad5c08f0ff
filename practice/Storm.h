#pragma once
#include <cstdint>
#include <memory>
#include <vector>

class Session;

/// What a broken or hostile server could send: rows of well-formed messages with numbers at the edge of their type,
/// endless texts and lists. They are made from the schemes, so a new message is in it at once; many are messages that
/// the world itself sent a moment ago, with some fields bent, and so get past the first checks of the client.
class Storm {
public:
    Storm(uint32_t seed, int perSecond);
    ~Storm();
    /// Adds to what leaves for a client who is in the game, `seconds` after the last time.
    void over(Session& session, double seconds);

private:
    struct State;
    std::unique_ptr<State> state_;
};
