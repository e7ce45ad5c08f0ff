#pragma once
#include <functional>
#include <memory>
#include <utility>
#include <vector>

/// Something that goes on until it is ended: a listener, a timer, a download. Ends with its holder.
class Subscription {
public:
    Subscription() = default;
    explicit Subscription(std::function<void()> cancel) : cancel_(std::move(cancel)) {}
    Subscription(Subscription&& o) noexcept : cancel_(std::exchange(o.cancel_, nullptr)) {}
    Subscription& operator=(Subscription&& o) noexcept {
        if (this != &o) {
            end();
            cancel_ = std::exchange(o.cancel_, nullptr);
        }
        return *this;
    }
    ~Subscription() { end(); }
    void end() {
        if (auto cancel = std::exchange(cancel_, nullptr)) cancel();
    }
    /// Lets it go on for the rest of the run.
    void keep() { cancel_ = nullptr; }
    explicit operator bool() const { return bool(cancel_); }

private:
    std::function<void()> cancel_;
};

/// Holds what a view (or any object) subscribed to; everything ends together.
class Scope {
public:
    Scope() = default;
    Scope(const Scope&) = delete;
    Scope& operator=(const Scope&) = delete;
    ~Scope() { end(); }
    void add(Subscription s) { held_.push_back(std::move(s)); }
    void end() {
        // an ending subscription may add another one
        while (!held_.empty()) {
            auto held = std::exchange(held_, {});
            while (!held.empty()) held.pop_back();
        }
    }
    bool empty() const { return held_.empty(); }

private:
    std::vector<Subscription> held_;
};
