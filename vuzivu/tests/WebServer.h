#pragma once
#include <atomic>
#include <functional>
#include <string>
#include <thread>
#include <vector>

#include "vuzivu/tests/Peer.h"

/// Answers every request in a thread of its own with what `answer` says to its path, then hangs up. To who wants the rest
/// of a page the path ends with "+" and how much he has.
class WebServer {
public:
    explicit WebServer(std::function<std::string(const std::string& path)> answer)
        : answer_(std::move(answer)), accepting_([this] { run(); }) {}
    ~WebServer() {
        stop_ = true;
        listener_.stop();
        accepting_.join();
        for (std::thread& each : serving_) each.join();
    }
    std::string url(const std::string& path) const {
        return "http://127.0.0.1:" + std::to_string(listener_.port) + path;
    }

private:
    void run() {
        for (;;) {
            Peer peer = listener_.accept();
            if (stop_) return;
            serving_.emplace_back([this, peer = std::move(peer)]() mutable {
                std::string request;
                while (request.find("\r\n\r\n") == request.npos) {
                    const std::string byte = peer.hear(1);
                    if (byte.empty()) return;
                    request += byte;
                }
                std::string path = request.substr(4, request.find(' ', 4) - 4);
                if (const size_t at = request.find("bytes="); at != request.npos)
                    path += '+' + std::to_string(std::atoll(request.c_str() + at + 6));
                peer.say(answer_(path));
            });
        }
    }

    std::function<std::string(const std::string&)> answer_;
    std::atomic<bool> stop_ = false;
    Listener listener_;
    std::vector<std::thread> serving_;
    std::thread accepting_;
};

inline std::string page(const std::string& body, const std::string& status = "200 OK") {
    return "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\nConnection: close\r\n\r\n" + body;
}
