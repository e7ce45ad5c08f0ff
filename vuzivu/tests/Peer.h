/*
 * Gives the socket tests a plain other side: a listener on a loopback port picked by the system,
 * and the blocking connections it accepts. The code under test runs by being pumped, so a blocking
 * call here can hold up the pumping if both share a thread.
 */
#pragma once
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <functional>
#include <string>
#include <thread>
#include <utility>

/// Calls `pump` as a frame loop would, until `done` or too late.
inline bool pumpUntil(const std::function<void()>& pump, const std::function<bool()>& done) {
    const auto deadline = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    // Asks `done` first, so nothing is pumped if it already holds.
    while (!done()) {
        if (std::chrono::steady_clock::now() > deadline) return false;
        pump();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return true;
}

/// A socket of the test's own side.
class Peer {
public:
    explicit Peer(int fd) : fd_(fd) {}
    Peer(Peer&& other) noexcept : fd_(std::exchange(other.fd_, -1)) {}
    ~Peer() { hangUp(); }
    void hangUp() {
        // Forgetting the descriptor keeps a second call from closing a number that may be in use
        // again.
        if (fd_ >= 0) close(std::exchange(fd_, -1));
    }
    void say(std::string_view bytes) {
        while (!bytes.empty()) {
            // Without MSG_NOSIGNAL, writing to a closed connection would end the test process by
            // SIGPIPE.
            const ssize_t sent = send(fd_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
            if (sent <= 0) return;
            bytes.remove_prefix(size_t(sent));
        }
    }
    /// So many bytes, or fewer when the other side hangs up.
    std::string hear(size_t size) {
        std::string bytes(size, '\0');
        const ssize_t got = recv(fd_, bytes.data(), size, MSG_WAITALL);
        bytes.resize(got > 0 ? size_t(got) : 0);
        return bytes;
    }

private:
    int fd_;
};

class Listener {
public:
    explicit Listener(int backlog = 16) : fd_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
        sockaddr_in at{};
        at.sin_family = AF_INET;
        at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof at;
        bind(fd_, reinterpret_cast<sockaddr*>(&at), size);
        // Port 0 was bound, so the real number must be asked for.
        getsockname(fd_, reinterpret_cast<sockaddr*>(&at), &size);
        port = ntohs(at.sin_port);
        // A negative backlog leaves the port bound but not listening, so connections are refused.
        if (backlog >= 0) listen(fd_, backlog);
    }
    ~Listener() { close(fd_); }
    Peer accept() { return Peer(::accept(fd_, nullptr, nullptr)); }
    // On Linux this wakes a thread blocked in accept.
    void stop() { shutdown(fd_, SHUT_RDWR); }

    int port = 0;

private:
    int fd_;
};
