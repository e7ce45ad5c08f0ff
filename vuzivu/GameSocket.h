#pragma once
#include <chrono>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "vuzivu/Frame.h"

namespace vuzivu {

/// What became of the game connection. Everything but NET_CONNECTED means there is none.
enum NetState : int {
    NET_CONNECTED = 0,
    NET_CLOSED,         // by the game
    NET_UNKNOWN_NAME,   // the server's name leads nowhere
    NET_REFUSED,        // nobody listens there
    NET_TIMEOUT,        // no answer to the attempt to connect
    NET_DROPPED,        // by the server or the line
    NET_BROKEN_STREAM,  // the server sent what is no frame
};

/// The one connection to the game server. Its socket never waits, so it lives on the game thread: what is sent leaves
/// at once, everything else happens in `pump`. Only names are looked up beside the game.
class GameSocket {
public:
    /// Each `connect` that no other one replaces is answered by one state, each end of a connection by one more.
    std::function<void(NetState)> onState;
    std::function<void(const Frame&)> onFrame;
    std::chrono::milliseconds connectTimeout{5000};  // per address

    GameSocket();
    ~GameSocket();

    void connect(const std::string& host, int port);
    void close();
    /// False when there is no connection to take it.
    bool send(std::string_view bytes);
    /// Once a frame: tells what happened since the last call, in the order it happened.
    void pump();
    /// Asked by a handler whose work fills the frame: what else has come waits for the next `pump`.
    void rest() { isResting_ = true; }

private:
    struct Line;
    void end(NetState reason);
    void tell(NetState state);
    void readFrames();

    std::shared_ptr<Line> line_;
    bool closed_ = false;  // and not told yet
    bool isResting_ = false;
};

}  // namespace vuzivu
