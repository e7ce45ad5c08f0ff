#include "practice/Server.h"

#include <arpa/inet.h>
#include <fcntl.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <ctime>

#include "engine/base/SharedClock.h"
#include "practice/Dungeons.h"
#include "practice/Instance.h"
#include "practice/Pages.h"
#include "practice/Picked.h"
#include "practice/Storm.h"
#include "practice/World.h"
#include "proto/gm.h"
#include "proto/login.h"
#include "proto/map.h"
#include "proto/system.h"

static double pace = 1, turned = 0, until = 0;  // the pace, when it was set, and what had passed by then
static const SharedClock* shared = nullptr;
static double elapsed() {
    static const auto start = std::chrono::steady_clock::now();
    return std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
}
void setPace(double secondsInOne) {
    const double at = elapsed();
    until += (at - turned) * pace;
    turned = at, pace = secondsInOne;
}
void pass(double seconds) { until += seconds; }
void setClock(const SharedClock* clock) { shared = clock; }
double now() { return shared ? shared->seconds() : until + (elapsed() - turned) * pace; }
int64_t began() {
    static const int64_t time = shared ? shared->began() : int64_t(double(std::time(nullptr)) - now());
    return time;
}

void Session::write(uint32_t key, const std::string& body) {
    out += vuzivu::Frame{uint8_t(key >> 16), uint16_t(key), body}.encode();
}

/// Between the choice of the role and the first map there is nothing else to ask for.
static bool isTooEarly(const Session& session, uint32_t key) {
    constexpr uint32_t kOnTheWay[] = {m_map_enter_tos::kKey, m_system_heartbeat_tos::kKey, m_role_auth_tos::kKey,
                                      m_step_record_write_tos::kKey};
    return session.player && !session.player->map &&
           std::find(std::begin(kOnTheWay), std::end(kOnTheWay), key) == std::end(kOnTheWay);
}

void Requests::handle(Session& session, uint32_t key, std::string_view body) const {
    if (isTooEarly(session, key)) return;
    const auto it = handlers_.find(key);
    if (it != handlers_.end()) return it->second(session, body);
    const std::string name(ccprotoName::request(key));
    if (name.empty() || !unheard_.insert(key).second) return;
    std::fprintf(stderr, "practice: nobody answers %s\n", name.c_str());
    session.send(m_gm_unheard_toc{.name = name});
}

static int listenOn(int& port) {
    const int fd = ::socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC | SOCK_NONBLOCK, 0);
    const int yes = 1;
    ::setsockopt(fd, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in at{};
    at.sin_family = AF_INET;
    at.sin_port = htons(uint16_t(port));
    at.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof at;
    if (::bind(fd, reinterpret_cast<sockaddr*>(&at), sizeof at) != 0 || ::listen(fd, 32) != 0) return ::close(fd), -1;
    ::getsockname(fd, reinterpret_cast<sockaddr*>(&at), &size);
    port = ntohs(at.sin_port);
    return fd;
}

Server::Server(const Options& options)
    : options_(options), port_(options.port), webPort_(options.webPort), world_(std::make_unique<World>(options)) {
    for (const Family::Listen listen : Family::all()) listen(*world_, requests_);
    if (options.storm && Storm::begin) storm_ = Storm::begin(options.seed, options.storm);
}
Server::~Server() {
    Dungeons::breakOff(*world_);
    for (auto& s : sessions_) world_->leave(*s), ::close(s->fd);  // what is given to whoever leaves is not lost
    for (auto& place : world_->instances) sendLoot(*world_, place->map());
    for (auto& c : webClients_) ::close(c.fd);
    ::close(game_);
    ::close(web_);
}
bool Server::start() {
    if ((game_ = listenOn(port_)) < 0 || (web_ = listenOn(webPort_)) < 0) return false;
    ::webUrl() = webUrl();
    return true;
}

void Server::accept(int listener, bool web) {
    for (;;) {
        const int fd = ::accept4(listener, nullptr, nullptr, SOCK_CLOEXEC | SOCK_NONBLOCK);
        if (fd < 0) return;
        const int yes = 1;
        ::setsockopt(fd, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
        if (web) webClients_.push_back({.fd = fd});
        else sessions_.push_back(std::make_unique<Session>(fd));
    }
}

/// False when the client is gone.
bool Server::read(Session& s) {
    char buffer[16384];
    for (;;) {
        const ssize_t n = ::recv(s.fd, buffer, sizeof buffer, 0);
        if (n == 0) return false;
        if (n < 0) break;
        s.reader.add({buffer, size_t(n)});
        while (const auto frame = s.reader.next()) {
            ++s.received;
            for (Options::Fault& known : options_.faults) {
                if (known.after != s.received || known.what == "load") continue;
                const Options::Fault fault = std::exchange(known, {});  // each befalls one connection
                if (fault.what == "cut") return false;
                if (fault.what == "garbage") s.out += std::string(64, '\x7f');
                if (fault.what == "delay") s.silentUntil = now() + fault.milliseconds / 1000.0;
            }
            requests_.handle(s, uint32_t(frame->moduleId) << 16 | frame->methodId, frame->body);
        }
        if (s.reader.isBroken()) return false;
    }
    return errno == EAGAIN || errno == EWOULDBLOCK;
}

void Server::flush(Session& s) {
    if (s.out.empty() || now() < s.silentUntil) return;
    const ssize_t n = ::send(s.fd, s.out.data(), s.out.size(), MSG_NOSIGNAL);
    if (n > 0) s.out.erase(0, size_t(n));
}

/// Large pages go out bit by bit, as from far away.
bool Server::sendMore(WebClient& c) {
    constexpr size_t kAtOnce = 16 << 10, kKilo = 1 << 10;
    const ssize_t n = ::send(c.fd, c.out.data(), std::min(c.out.size(), kAtOnce), MSG_NOSIGNAL);
    if (n > 0) c.out.erase(0, size_t(n)), c.sent += size_t(n);
    bool isBroken = n <= 0 && errno != EAGAIN;
    for (Options::Fault& known : options_.faults)
        if (known.what == "load" && c.sent >= size_t(known.after) * kKilo) known = {}, isBroken = true;
    if (!c.out.empty() && !isBroken) return false;
    ::close(c.fd);
    return true;
}

void Server::step(int wait) {
    std::vector<pollfd> fds{{game_, POLLIN, 0}, {web_, POLLIN, 0}};
    for (auto& s : sessions_) fds.push_back({s->fd, POLLIN, 0});
    for (auto& c : webClients_) fds.push_back({c.fd, POLLIN, 0});
    ::poll(fds.data(), fds.size(), wait);
    accept(game_, false);

    std::erase_if(sessions_, [&](auto& s) {
        const bool stays = read(*s) && !s->closing;
        if (!stays) {
            flush(*s);
            world_->leave(*s);
            ::close(s->fd);
        }
        return !stays;
    });
    world_->step();
    const double since = now() - std::exchange(stormed_, now());
    for (auto& s : sessions_)
        if (storm_ && s->player) storm_->over(*s, since);
    for (auto& s : sessions_) flush(*s);
    serveWeb();
}

void Server::serveWeb() {
    accept(web_, true);
    std::erase_if(webClients_, [&](WebClient& c) {
        if (!c.out.empty()) return sendMore(c);
        char buffer[4096];
        const ssize_t n = ::recv(c.fd, buffer, sizeof buffer, 0);
        if (n > 0) c.in.append(buffer, size_t(n));
        const bool gone = n == 0 || (n < 0 && errno != EAGAIN);
        if (!gone && c.in.find("\r\n\r\n") == std::string::npos) return false;
        const size_t from = c.in.find(' ') + 1;
        const std::string path = c.in.substr(from, c.in.find(' ', from) - from);
        const auto own = pages().find(path.substr(0, path.find('?')));
        std::string page = own == pages().end() ? webPage(path, *this) : own->second(path);
        std::string status = page.empty() ? "404 Not Found" : "200 OK";
        const size_t range = c.in.find("\r\nRange: bytes=");  // the rest of what broke
        if (const size_t begin = range == c.in.npos ? 0 : size_t(std::atoll(c.in.c_str() + range + 15));
            begin > 0 && begin < page.size()) {
            status = "206 Partial Content\r\nContent-Range: bytes " + std::to_string(begin) + "-" +
                     std::to_string(page.size() - 1) + "/" + std::to_string(page.size());
            page.erase(0, begin);
        }
        c.out = "HTTP/1.1 " + status + "\r\nContent-Length: " + std::to_string(page.size()) +
                "\r\nConnection: close\r\n\r\n" + page;
        return sendMore(c);
    });
}
