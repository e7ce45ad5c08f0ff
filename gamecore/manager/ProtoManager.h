#pragma once
#include <functional>
#include <string>
#include <string_view>
#include <type_traits>

#include "gamecore/proto/Codec.h"

/// The one road between the features and the game server:
///     ProtoManager::send(m_item_use_tos{.itemid = goods.id, .usenum = 1});
///     ProtoManager::addListenServer(item_use);      // void item_use(const m_item_use_toc&): its type is the key
class ProtoManager {
public:
    static void init();

    /// False when it was not handed to the socket: not connected, or not in the game yet and not forced.
    template <class M>
    static bool send(const M& message, bool force = false) {
        return isSendable(M::kKey, force) && sendBody(M::kKey, encodeBody(message));
    }
    /// Replies can refuse: with a code that is not 0 (`err_code`, `error_code`, `reason_code`) or with `succ` or
    /// `is_succ` false. The player reads why, and the listener is not called, unless it asks to hear refusals, too: then
    /// it says so itself, with Helper::errorHandler.
    enum class Refusals { Told, Heard };
    /// A message has one listener; a second one is refused.
    template <class M>
    static void addListenServer(void (*handler)(const M&), Refusals refusals = Refusals::Told) {
        listen<M>(handler, refusals);
    }
    template <class F>
    static void addListenServer(F handler, Refusals refusals = Refusals::Told) {
        listen<std::remove_cvref_t<typename Argument<decltype(&F::operator())>::Type>>(std::move(handler), refusals);
    }
    template <class M>
    static void removeListenServer() {
        removeListener(M::kKey);
    }

    /// While delivery is off, what arrives is dropped, not kept.
    static void disableHandler();
    static void enableHandler();
    static bool isHandling();

    static void receive(int moduleId, int methodId, size_t length, std::string_view body);
    /// Takes what is sent in place of the socket: tests are the server (TestServer.h).
    static void setWire(std::function<void(uint32_t key, const std::string& body)> wire);

    static int64_t getSSize();
    static int64_t getRSize();
    static void printNetSize();
    static void printprotostatistics(int limit = 99999);
    static void setSendMonitorStatus();
    static void sendForTest();  // a block that is no request: what does the server do with it?

private:
    template <class T>
    struct Argument;
    template <class C, class R, class A>
    struct Argument<R (C::*)(A) const> {
        using Type = A;
    };
    using Listener = std::function<bool(std::string_view body)>;  // false: unreadable

    template <class M, class F>
    static void listen(F handler, Refusals refusals) {
        addListener(M::kKey, [fn = std::move(handler), refusals](std::string_view body) {
            const auto message = decodeBody<M>(body);
            if (message && (refusals == Refusals::Heard || isGranted(*message))) fn(*message);
            return message.has_value();
        });
    }
    template <class M>
    static bool isGranted(const M& m) {
        std::string_view reason;
        if constexpr (requires { std::string_view(m.reason); }) reason = m.reason;
        const auto code = [&](auto number) { return number == 0 || refused(int(number), reason); };
        if constexpr (requires { m.err_code == 0; }) return code(m.err_code);
        else if constexpr (requires { m.error_code == 0; }) return code(m.error_code);
        else if constexpr (requires { m.reason_code == 0; }) return code(m.reason_code);
        else if constexpr (requires { m.succ == true; }) return m.succ || refused(0, reason);
        else if constexpr (requires { m.is_succ == true; }) return m.is_succ || refused(0, reason);
        else return true;
    }
    static bool refused(int code, std::string_view reason);  // tells the player; false
    static void addListener(uint32_t key, Listener listener);
    static void removeListener(uint32_t key);
    static bool isSendable(uint32_t key, bool force);
    static bool sendBody(uint32_t key, const std::string& body);
};
