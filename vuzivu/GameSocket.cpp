/*
 * Keeps one TCP connection that its owner drives by calling pump. A Line holds one attempt: a name
 * lookup on a thread of its own, then the found addresses one after the other, and once it is up,
 * frames coming in and unsent bytes going out. connect and close replace or drop the Line; pump
 * moves it on and reports through onState and onFrame. A handler may change line_, so code that
 * goes on after one has to look at it again.
 */
#include "vuzivu/GameSocket.h"

#include <netdb.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cerrno>
#include <cstring>
#include <future>
#include <optional>
#include <thread>
#include <utility>
#include <vector>

namespace vuzivu {
namespace {

using Clock = std::chrono::steady_clock;

struct Address {
    sockaddr_storage at{};
    socklen_t size = 0;
};

/// A server may have two names joined by "%%": the second is tried when the first leads nowhere.
std::vector<Address> addressesOf(const std::string& host, int port) {
    std::vector<Address> addresses;
    if (const size_t next = host.find("%%"); next != host.npos) {
        // Order is kept: "a%%b" gives the addresses of a, then those of b.
        addresses = addressesOf(host.substr(0, next), port);
        for (const Address& other : addressesOf(host.substr(next + 2), port)) addresses.push_back(other);
        return addresses;
    }
    addrinfo wanted{};
    // Without a socket type getaddrinfo may list the same address once for each type.
    wanted.ai_socktype = SOCK_STREAM;
    wanted.ai_flags = AI_NUMERICSERV;
    addrinfo* found = nullptr;
    if (port < 1 || port > 65535 || getaddrinfo(host.c_str(), std::to_string(port).c_str(), &wanted, &found) != 0) {
        return addresses;
    }
    for (const addrinfo* each = found; each; each = each->ai_next) {
        Address& address = addresses.emplace_back();
        std::memcpy(&address.at, each->ai_addr, each->ai_addrlen);
        address.size = each->ai_addrlen;
    }
    freeaddrinfo(found);
    return addresses;
}

/// The system's name lookup can hang for many seconds and cannot be called off, so nobody waits for its thread.
std::future<std::vector<Address>> lookUp(std::string host, int port) {
    // A future made by a promise does not block when it is destroyed, unlike one from std::async,
    // so a Line can be dropped while its lookup still runs.
    std::promise<std::vector<Address>> promise;
    auto future = promise.get_future();
    std::thread([host = std::move(host), port, promise = std::move(promise)]() mutable {
        promise.set_value(addressesOf(host, port));
    }).detach();
    return future;
}

}  // namespace

// One attempt to connect and the connection that comes of it. While `lookup` is valid there is no
// socket yet; taking its result makes it invalid, and from then on `fd` is what outcome polls.
struct GameSocket::Line {
    std::future<std::vector<Address>> lookup;
    std::vector<Address> addresses;
    size_t tried = 0;
    std::chrono::milliseconds timeout{};
    Clock::time_point deadline;
    int fd = -1;
    bool up = false;
    FrameReader reader;
    std::string unsent;

    ~Line() { hangUp(); }
    void hangUp() {
        if (fd >= 0) ::close(std::exchange(fd, -1));
    }

    /// How the attempt to connect ended, or nothing while it goes on.
    std::optional<NetState> outcome() {
        if (lookup.valid()) {
            if (lookup.wait_for(std::chrono::seconds(0)) == std::future_status::ready) {
                addresses = lookup.get();
                return tryNext(NET_UNKNOWN_NAME);
            }
        } else if (pollfd writable{fd, POLLOUT, 0}; poll(&writable, 1, 0) > 0) {
            // A socket turns writable when connecting ends, whether it worked or not; SO_ERROR
            // tells which.
            int error = 0;
            socklen_t size = sizeof error;
            getsockopt(fd, SOL_SOCKET, SO_ERROR, &error, &size);
            if (error == 0) return NET_CONNECTED;
            return tryNext(error == ETIMEDOUT ? NET_TIMEOUT : NET_REFUSED);
        }
        if (Clock::now() < deadline) return std::nullopt;
        // A lookup that is too late has left no addresses to try. Otherwise the next address gets
        // its turn, with a fresh deadline.
        return lookup.valid() ? NET_TIMEOUT : tryNext(NET_TIMEOUT);
    }

    // Starts on the next address and returns nothing, or returns the failure when none is left.
    // With an empty list the caller's reason comes back unchanged, which is how NET_UNKNOWN_NAME
    // gets out.
    std::optional<NetState> tryNext(NetState failure) {
        while (tried < addresses.size()) {
            const Address& address = addresses[tried++];
            const auto* at = reinterpret_cast<const sockaddr*>(&address.at);
            hangUp();
            fd = socket(at->sa_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
            deadline = Clock::now() + timeout;
            if (fd >= 0 && (::connect(fd, at, address.size) == 0 || errno == EINPROGRESS)) return std::nullopt;
            failure = NET_REFUSED;
        }
        return failure;
    }

    void setUp() {
        up = true;
        const int on = 1, patience = 20000;
        setsockopt(fd, IPPROTO_TCP, TCP_NODELAY, &on, sizeof on);
        // a line that died silently shows by what nobody acknowledges
        setsockopt(fd, IPPROTO_TCP, TCP_USER_TIMEOUT, &patience, sizeof patience);
    }

    /// Errors show when reading.
    void flush() {
        while (!unsent.empty()) {
            const ssize_t sent = ::send(fd, unsent.data(), unsent.size(), MSG_NOSIGNAL);
            // What the system's buffer has no room for stays in `unsent` until the next flush.
            if (sent <= 0) return;
            unsent.erase(0, size_t(sent));
        }
    }
};

GameSocket::GameSocket() = default;
GameSocket::~GameSocket() = default;

void GameSocket::connect(const std::string& host, int port) {
    // Only a line that was up owes a NET_CLOSED; an attempt that is replaced ends silently.
    closed_ = closed_ || (line_ && line_->up);
    line_ = std::make_shared<Line>();
    line_->timeout = connectTimeout;
    line_->deadline = Clock::now() + connectTimeout;
    line_->lookup = lookUp(host, port);
}

void GameSocket::close() {
    // Here an attempt still under way counts too: NET_CLOSED is the answer to its connect.
    closed_ = closed_ || line_;
    line_.reset();
}

bool GameSocket::send(std::string_view bytes) {
    if (!line_ || !line_->up) return false;
    line_->unsent += bytes;
    line_->flush();
    return true;
}

void GameSocket::pump() {
    // The flag is cleared first, so a close made inside the handler is told by the next pump.
    if (std::exchange(closed_, false)) tell(NET_CLOSED);
    if (!line_) return;
    if (line_->up) {
        line_->flush();
        readFrames();
    } else if (const auto outcome = line_->outcome(); outcome == NET_CONNECTED) {
        line_->setUp();
        tell(NET_CONNECTED);
    } else if (outcome) {
        end(*outcome);
    }
}

void GameSocket::readFrames() {
    const auto line = line_;  // a handler may close it
    isResting_ = false;
    char bytes[65536];
    for (int round = 0; round < 8; ++round) {  // a flood must not hold up the frame
        const ssize_t size = recv(line->fd, bytes, sizeof bytes, 0);
        const bool quiet = size < 0 && (errno == EAGAIN || errno == EINTR);
        if (size > 0) line->reader.add({bytes, size_t(size)});
        // Runs even when nothing was received: frames may be left over from a pump that was cut
        // short by rest.
        while (const auto frame = line->reader.next()) {
            // The copy keeps the function alive if the handler replaces onFrame while it runs.
            if (const auto handler = onFrame) handler(*frame);
            if (line_ != line || isResting_) return;
        }
        if (line->reader.isBroken()) return end(NET_BROKEN_STREAM);
        if (quiet) return;
        // Comes after the loop above, so frames that arrived before the end are still handled.
        if (size <= 0) return end(NET_DROPPED);
    }
}

void GameSocket::end(NetState reason) {
    // Dropped before telling, so that a handler can call connect at once and keep the new Line.
    line_.reset();
    tell(reason);
}

void GameSocket::tell(NetState state) {
    if (const auto handler = onState) handler(state);
}

}  // namespace vuzivu
