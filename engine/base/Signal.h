#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

#include "engine/base/Scope.h"

/// The living list behind every signal: who is removed before his turn is not called, who comes meanwhile is, and
/// nobody is skipped. Whom such a newcomer adds waits for the next call, so that what renews itself comes to an end.
/// Handlers may remove themselves, their neighbours and the signal itself.
class ListenerList {
public:
    struct Slot {
        Slot() { ++living; }
        virtual ~Slot() { --living; }
        static inline int living = 0;  // of all signals: tests see what a closed view left behind
        const void* owner = nullptr;
        bool alive = true;
    };

    ListenerList() : state_(std::make_shared<State>()) {}
    ~ListenerList();
    ListenerList(const ListenerList&) = delete;
    /// What they listen to has begun anew: they stay.
    ListenerList& operator=(ListenerList&&) noexcept { return *this; }

    void add(std::shared_ptr<Slot> slot);
    Subscription subscription(const std::shared_ptr<Slot>& slot);
    void removeOwner(const void* owner);
    void clear();
    bool empty() const;
    size_t size() const;

    /// Calls `visit(slot)` for every living listener.
    template <class Visit>
    void each(Visit&& visit) {
        if (state_->slots.empty()) return;
        Walk walk(state_);
        size_t i = 0;
        for (int round = 0; round < 2; ++round)
            for (const size_t end = walk.state->slots.size(); i < end; ++i) {
                const std::shared_ptr<Slot> slot = walk.state->slots[i];  // lives while it runs
                if (slot->alive) visit(*slot);
            }
    }

private:
    struct State {
        std::vector<std::shared_ptr<Slot>> slots;
        int walking = 0;
        bool dirty = false;
        void sweep();
    };
    struct Walk {
        explicit Walk(std::shared_ptr<State> s) : state(std::move(s)) { ++state->walking; }
        ~Walk() {
            if (--state->walking == 0) state->sweep();
        }
        std::shared_ptr<State> state;
    };
    std::shared_ptr<State> state_;
};

/// signal.connect(scope, fn); signal(args…) calls everybody.
template <class... Args>
class Signal {
public:
    void connect(Scope& scope, std::function<void(Args...)> fn) { scope.add(connect(std::move(fn))); }
    [[nodiscard]] Subscription connect(std::function<void(Args...)> fn) {
        auto slot = std::make_shared<Fn>(std::move(fn));
        list_.add(slot);
        return list_.subscription(slot);
    }
    void operator()(Args... args) {
        list_.each([&](ListenerList::Slot& slot) { static_cast<Fn&>(slot).fn(args...); });
    }
    bool empty() const { return list_.empty(); }
    void clear() { list_.clear(); }

private:
    struct Fn : ListenerList::Slot {
        explicit Fn(std::function<void(Args...)> f) : fn(std::move(f)) {}
        std::function<void(Args...)> fn;
    };
    ListenerList list_;
};
