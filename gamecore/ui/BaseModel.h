#pragma once
#include <functional>
#include <type_traits>
#include <vector>

#include "engine/base/Scope.h"
#include "engine/base/Signal.h"
#include "gamecore/ui/OfRole.h"

enum class TableChange { Add = 1, Remove = 2, Update = 3, Reset = 4 };

/// Tells observers that rows of a table came, went or changed: changed(TableChange::Add, {row, …}).
template <class Row>
class TableSignal {
public:
    struct Change {
        TableChange kind;
        std::vector<Row*> rows;  // empty on Reset: everything may be new
    };
    template <class F>
    void connect(Scope& scope, F observer) {
        if constexpr (std::is_invocable_v<F, const Change&>) signal_.connect(scope, std::move(observer));
        else signal_.connect(scope, [fn = std::move(observer)](const Change&) { fn(); });
    }
    void operator()(TableChange kind, std::vector<Row*> rows = {}) { signal_({kind, std::move(rows)}); }

private:
    Signal<const Change&> signal_;
};

/// State of a feature. Fields are plain members; who wants to know of a change observes the field:
///     bag.registerModelChanged(scope, &BagModel::capacity, [](int now, int before) { … });   // both may be left out
///     bag.setModel(&BagModel::capacity, 45);
/// The player may come back as another role: his model then begins anew, and its observers look again (`ofRole`).
template <class Model>
class BaseModel {
public:
    static Model& getInstance() { return ofRole<Model>(); }

    /// Observers hear of it when the value is another one, or always with `force`.
    template <class Owner, class T, class V>
    void setModel(T Owner::*field, V&& value, bool force = false) {
        T& place = static_cast<Model&>(*this).*field;
        T now(std::forward<V>(value));
        if (!force && place == now) return;
        const T before = std::exchange(place, std::move(now));
        notify(field, before);
    }
    /// For fields that were changed in place.
    template <class Owner, class T>
    void modelChanged(T Owner::*field) {
        notify(field, static_cast<Model&>(*this).*field);
    }
    template <class Owner, class T, class F>
    void registerModelChanged(Scope& scope, T Owner::*field, F observer) {
        using Fn = std::function<void(const T&, const T&)>;
        Fn fn;
        if constexpr (std::is_invocable_v<F, const T&, const T&>) fn = std::move(observer);
        else if constexpr (std::is_invocable_v<F, const T&>)
            fn = [f = std::move(observer)](const T& now, const T&) { f(now); };
        else fn = [f = std::move(observer)](const T&, const T&) { f(); };
        auto slot = std::make_shared<Slot<T>>();
        slot->fn = std::move(fn);
        slot->owner = addressOf(field);
        observers_.add(slot);
        scope.add(observers_.subscription(slot));
    }

    void allChanged() {
        observers_.each([](ListenerList::Slot& slot) { static_cast<Observer&>(slot).look(); });
    }

private:
    struct Observer : ListenerList::Slot {
        virtual void look() = 0;
    };
    template <class T>
    struct Slot : Observer {
        std::function<void(const T&, const T&)> fn;
        void look() override {
            const T& field = *static_cast<const T*>(this->owner);
            fn(field, field);
        }
    };
    template <class Owner, class T>
    const void* addressOf(T Owner::*field) {
        return &(static_cast<Model&>(*this).*field);
    }
    template <class Owner, class T>
    void notify(T Owner::*field, const T& before) {
        const void* const address = addressOf(field);
        observers_.each([&](ListenerList::Slot& slot) {
            if (slot.owner == address) static_cast<Slot<T>&>(slot).fn(static_cast<Model&>(*this).*field, before);
        });
    }
    ListenerList observers_;
};
