#pragma once
#include <functional>
#include <memory>
#include <set>
#include <string>
#include <unordered_map>
#include <vector>

#include "gamecore/proto/Codec.h"
#include "practice/Options.h"
#include "vuzivu/Frame.h"

class Player;
class Storm;

/// One client's connection to the game server.
class Session {
public:
    explicit Session(int fd) : fd(fd), reader(vuzivu::Frame::PREAMBLE) {}
    template <class M>
    void send(const M& message) {
        write(M::kKey, encodeBody(message));
    }
    void write(uint32_t key, const std::string& body);

    int fd;
    vuzivu::FrameReader reader;
    std::string out;  // not taken by the socket yet
    std::string account;
    Player* player = nullptr;  // once the role is chosen
    int received = 0;
    double silentUntil = 0;  // a fault holds the answers back
    bool closing = false;
};

/// What a client asks for: on<m_item_use_tos>([](Player& p, const m_item_use_tos& m) { … }), once his role is chosen;
/// with a Session& in the Player's place also before. What nobody handles is logged once.
class Requests {
public:
    using Handler = std::function<void(Session&, std::string_view body)>;
    template <class M, class F>
    void on(F handler) {
        handlers_[M::kKey] = [fn = std::move(handler)](Session& session, std::string_view body) {
            const auto message = decodeBody<M>(body);
            if (!message) return;
            if constexpr (std::is_invocable_v<const F&, Session&, const M&>) fn(session, *message);
            else if (session.player) fn(*session.player, *message);
        };
    }
    void handle(Session& session, uint32_t key, std::string_view body) const;

private:
    std::unordered_map<uint32_t, Handler> handlers_;
    mutable std::set<uint32_t> unheard_;  // each is told once
};

class World;

/// The sockets: game clients and web requests, all on one thread.
class Server {
public:
    Server(const Options& options);
    ~Server();
    bool start();
    void step(int waitMilliseconds);  // sockets, then the world
    void serveWeb();                  // that alone
    int port() const { return port_; }
    const Options& options() const { return options_; }
    std::string webUrl() const { return "http://127.0.0.1:" + std::to_string(webPort_); }

private:
    struct WebClient {
        int fd;
        std::string in;   // of its request so far
        std::string out;  // of the answer, what is not sent yet
        size_t sent = 0;
    };
    void accept(int listener, bool web);
    bool read(Session& session);
    void flush(Session& session);
    bool sendMore(WebClient& client);  // true: that was all, or nobody listens any more

    Options options_;
    int port_ = 0, webPort_ = 0, game_ = -1, web_ = -1;
    std::vector<std::unique_ptr<Session>> sessions_;
    std::vector<WebClient> webClients_;
    std::unique_ptr<World> world_;
    std::unique_ptr<Storm> storm_;  // when the options want one
    double stormed_ = 0;
    Requests requests_;
};

double now();     // seconds of the world, which may pass faster
int64_t began();  // unix time when that was 0
void setPace(double secondsInOne);
void pass(double seconds);
void setClock(const class SharedClock* clock);  // the world keeps to the time of the game that is played in it
/// The body of a web page; empty: there is none.
std::string webPage(const std::string& path, const Server& server);
