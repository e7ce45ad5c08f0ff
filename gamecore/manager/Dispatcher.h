#pragma once
#include <functional>
#include <memory>
#include <string_view>
#include <type_traits>
#include <typeinfo>

#include "engine/base/Scope.h"
#include "gamecore/manager/Event.h"

/// The one event bus. Listeners are called at once, in the order they came. One that leaves before its turn is not
/// called, one that comes meanwhile is, and none is skipped; one that fails is logged and the others run.
///
///     Dispatcher::addEventListener(scope, EventType::ROLE_GOLD_CHANGED, [this] { refresh(); });    // views
///     Dispatcher::addEventListener(EventType::OPEN_CLOSE_BAG_VIEW, openCloseBag);                  // controllers
///     Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BAG_VIEW, kOpen);
class Dispatcher {
public:
    /// Goes on while `scope` does. The listener may leave the payload out.
    template <class P, class F>
    static void addEventListener(Scope& scope, const Event<P>& event, F listener) {
        scope.add(add(keyOf(event), wrap<P>(std::move(listener)), {}));
    }
    /// Goes on for the client's life. The same function twice is refused and logged.
    template <class P, class F>
    static void addEventListener(const Event<P>& event, F listener) {
        Identity id;
        if constexpr (std::is_pointer_v<F>) id.function = reinterpret_cast<const void*>(listener);
        add(keyOf(event), wrap<P>(std::move(listener)), id).keep();
    }
    template <class P, class F>
    static void removeEventListener(const Event<P>& event, F* listener) {
        remove(event.name, {reinterpret_cast<const void*>(listener)});
    }

    template <class P, class Given>
    static void dispatchEvent(const Event<P>& event, const Given& payload) {
        const P& typed = payload;
        dispatch(event.name, typeid(P), &typed);
    }
    static void dispatchEvent(const Event<void>& event) { dispatch(event.name, typeid(void), nullptr); }
    /// For data rows that name a window's event: what else its payload says keeps its default. False when nobody
    /// listens or the event opens no window.
    static bool openByName(std::string_view eventName, OpenClose how = kOpen);
    static bool hasListener(std::string_view eventName);

private:
    struct Identity {
        const void* function = nullptr;
    };
    using Listener = std::function<void(const void* payload)>;
    struct Key {
        std::string_view event;
        const std::type_info& type;
        bool (*openClose)(std::string_view event, OpenClose how);  // none: no window's event
    };

    template <class P>
    static Key keyOf(const Event<P>& event) {
        if constexpr (std::is_base_of_v<OpenClose, P>)
            return {event.name, typeid(P), [](std::string_view name, OpenClose how) {
                        P payload{};
                        static_cast<OpenClose&>(payload) = how;
                        return dispatch(name, typeid(P), &payload);
                    }};
        else return {event.name, typeid(P), nullptr};
    }

    template <class P, class F>
    static Listener wrap(F listener) {
        if constexpr (std::is_void_v<P>) {
            return [fn = std::move(listener)](const void*) mutable { fn(); };
        } else if constexpr (std::is_invocable_v<F, const P&>) {
            return [fn = std::move(listener)](const void* p) mutable { fn(*static_cast<const P*>(p)); };
        } else {
            return [fn = std::move(listener)](const void*) mutable { fn(); };
        }
    }
    static Subscription add(const Key& key, Listener listener, Identity id);
    static void remove(std::string_view event, Identity id);
    static bool dispatch(std::string_view event, const std::type_info& type, const void* payload);
};
