#pragma once
#include <cstdint>

#include "engine/node/Ref.h"

class Node;

/// What was asked of the server and has no answer yet. Who costs something waits for it, however slow the line is: no
/// count of seconds tells that a second tap is not for the same.
namespace Awaited {
/// So many requests have gone out: who compares knows whether a press did something. The next one has the next number.
unsigned count();
/// A request ends with its own reply; without a `key`, whoever asked tells when he has his answer.
unsigned ask(uint32_t key = 0);
void end(unsigned number);
void answered(uint32_t key);
void refused();   // nobody says what: whoever waits may ask again
void lineLost();  // nothing that was asked is answered any more
bool isOpen(unsigned number);
bool isAsked(uint32_t key);  // and has no reply yet

/// What is asked while this lives was asked with that button: it is not pressed again before the answer.
class By {
public:
    explicit By(Node& button);
    ~By();
    By(const By&) = delete;

private:
    const Ref<> former_;
};
bool isBy(const Node& button);
Node* getPressed();  // the button whose press is being followed, if any

/// What the server passes over in silence is not waited for without end: some seconds after it has answered a heartbeat
/// that left later, nothing more will come.
void heartbeat();
void heartbeatAnswered();
}  // namespace Awaited
