#pragma once
#include <gtest/gtest.h>

#include <optional>

#include "gamecore/manager/TestServer.h"
#include "proto/p_role_details.h"
#include "tests/harness/TestApp.h"

/// A character to play with; a test changes what it is about: hero.attr.gold = 100.
p_role_details level(int level, int category = 1);

struct ClientStart {
    std::optional<p_role_details> role;  // none: all features listen, nobody has logged in
    int width = 960, height = 640;
    std::string phone, edition;  // "android", "fesko_store_1": then StandInPhone::here() is that phone
};
inline ClientStart inGame(const p_role_details& role = level(2)) { return {.role = role}; }  // past the welcome

/// The real client, of which the test is the player and the server:
///     TestClient client{inGame(level(80))};
///     client.receive(m_goods_update_toc{.goods = {potion}});
///     client.open("BagView");
///     client.tap("BagView/cell1");
///     EXPECT_EQ(client.sent<m_item_use_tos>().itemid, 7);
class TestClient : public TestApp {
public:
    explicit TestClient(const ClientStart& start = {});

    /// What the server says; the client has shown it when this returns.
    template <class M>
    void receive(const M& message) {
        TestServer::tell(message);
        frames();
    }
    /// The next message of this kind that the client sent. The test fails when there is none.
    template <class M>
    M sent(Where where = Where::current()) {
        if (auto message = server_.next<M>()) return *message;
        ADD_FAILURE_AT(where.file_name(), int(where.line())) << "the client sent no " << M::kName;
        return {};
    }
    /// All that are left of this kind: to count them, or to see that there is none.
    template <class M>
    std::vector<M> allSent() {
        return server_.take<M>();
    }
    /// By its event, as data rows do; with the sample data of `--show` when it has none.
    void open(std::string_view view, Where where = Where::current());

private:
    void enter(const p_role_details& role);

    TestServer server_;
};
