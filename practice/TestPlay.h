#pragma once
#include <gtest/gtest.h>

#include <set>

#include "practice/Events.h"
#include "practice/Fighters.h"
#include "practice/Server.h"
#include "practice/World.h"
#include "proto/login.h"
#include "proto/map.h"
#include "roots.h"

/// Time passes only where a test lets it: however busy the machine is, each second is met.
inline const bool isStill = (setPace(0), true);
inline constexpr int kField = 51002;  // beasts for beginners

/// A world without sockets, and players who talk to it.
struct Play {
    World world;
    Requests requests;

    explicit Play(Options options) : world((options.assets = ASSETS_ROOT, options)) {
        Event::everySecond().clear(), Fighters::onFall().clear();  // of worlds that are gone
        for (const Family::Listen listen : Family::all()) listen(world, requests);
    }
    void step() { pass(0.04), world.step(); }
    void until(const std::function<bool()>& done) {
        for (int i = 0; i < 2000 && !done(); ++i) step();
        EXPECT_TRUE(done());
    }
};

struct Client {
    Play& play;
    Session session{-1};

    Client(Play& p, const std::string& account) : play(p) {
        send(m_role_auth_tos{.account_name = account});
        arrive();
    }
    ~Client() { play.world.leave(session); }
    template <class M>
    void send(const M& message) {
        play.requests.handle(session, M::kKey, encodeBody(message));
    }
    void arrive() { send(m_map_enter_tos{}), pass(0.01); }
    Player& hero() const { return *session.player; }
    /// What came since the last call.
    template <class M>
    std::vector<M> heard() {
        std::vector<M> found;
        vuzivu::FrameReader reader;
        reader.add(session.out);
        while (const auto frame = reader.next())
            if ((uint32_t(frame->moduleId) << 16 | frame->methodId) == M::kKey)
                if (const auto m = decodeBody<M>(frame->body)) found.push_back(*m);
        session.out.clear();
        return found;
    }
    size_t countHeard(const std::set<uint32_t>& keys) {
        size_t count = 0;
        vuzivu::FrameReader reader;
        reader.add(session.out);
        while (const auto frame = reader.next()) count += keys.count(uint32_t(frame->moduleId) << 16 | frame->methodId);
        session.out.clear();
        return count;
    }
};
