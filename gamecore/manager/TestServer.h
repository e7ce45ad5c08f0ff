#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "gamecore/GameGlobal.h"
#include "gamecore/manager/ProtoManager.h"

/// The server's side in a test, from a client that stands in the game:
///     server.tell(m_goods_update_toc{…});
///     EXPECT_EQ(server.take<m_item_use_tos>().at(0).usenum, 1);
class TestServer {
public:
    TestServer() {
        GameGlobal().netState = 0;
        GameGlobal().alreadyEnterGame = true;
        ProtoManager::setWire([this](uint32_t key, const std::string& body) { sent_.emplace_back(key, body); });
    }
    ~TestServer() { ProtoManager::setWire(nullptr); }
    TestServer(const TestServer&) = delete;
    TestServer& operator=(const TestServer&) = delete;

    template <class M>
    static void tell(const M& message) {
        const std::string body = encodeBody(message);
        ProtoManager::receive(int(M::kKey >> 16), int(M::kKey & 0xffff), body.size(), body);
    }
    /// What the client sent of this kind since it was last asked; the rest waits.
    template <class M>
    std::vector<M> take() {
        std::vector<M> out;
        std::erase_if(sent_, [&](auto& message) {
            if (message.first != M::kKey) return false;
            out.push_back(decodeBody<M>(message.second).value());
            return true;
        });
        return out;
    }
    /// The oldest of this kind, if there is one.
    template <class M>
    std::optional<M> next() {
        const auto it =
            std::find_if(sent_.begin(), sent_.end(), [](auto& message) { return message.first == M::kKey; });
        if (it == sent_.end()) return {};
        const std::string body = std::move(it->second);
        sent_.erase(it);
        return decodeBody<M>(body);
    }
    void forget() { sent_.clear(); }
    size_t waiting() const { return sent_.size(); }

private:
    std::vector<std::pair<uint32_t, std::string>> sent_;
};
