#include "engine/base/Signal.h"

#include <algorithm>

ListenerList::~ListenerList() { clear(); }

void ListenerList::State::sweep() {
    if (!std::exchange(dirty, false)) return;
    // a handler's destructor may end other subscriptions of this list
    std::vector<std::shared_ptr<Slot>> gone;
    std::erase_if(slots, [&](std::shared_ptr<Slot>& s) {
        if (s->alive) return false;
        gone.push_back(std::move(s));
        return true;
    });
}

void ListenerList::add(std::shared_ptr<Slot> slot) { state_->slots.push_back(std::move(slot)); }

Subscription ListenerList::subscription(const std::shared_ptr<Slot>& slot) {
    return Subscription([state = std::weak_ptr(state_), weak = std::weak_ptr(slot)] {
        const auto s = weak.lock();
        if (!s || !std::exchange(s->alive, false)) return;
        if (const auto list = state.lock()) {
            list->dirty = true;
            if (!list->walking) list->sweep();
        }
    });
}

void ListenerList::removeOwner(const void* owner) {
    const auto state = state_;
    for (auto& s : state->slots)
        if (s->owner == owner && std::exchange(s->alive, false)) state->dirty = true;
    if (!state->walking) state->sweep();
}

void ListenerList::clear() {
    const auto state = state_;
    for (auto& s : state->slots) s->alive = false;
    state->dirty = true;
    if (!state->walking) state->sweep();
}

bool ListenerList::empty() const { return size() == 0; }

size_t ListenerList::size() const {
    return size_t(std::count_if(state_->slots.begin(), state_->slots.end(), [](auto& s) { return s->alive; }));
}
