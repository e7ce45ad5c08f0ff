#pragma once
#include <utility>

class Node;

/// Shared by a node and all Refs to it; outlives both as long as one of them is there.
struct NodeLife {
    Node* node = nullptr;
    int users = 0;
    void drop();
};

/// A pointer kept across frames to a node elsewhere. Empty as soon as the node, or a window around it, was removed.
template <class T = Node>
class Ref {
public:
    Ref() = default;
    Ref(T* node) : life_(node ? node->life() : nullptr) {
        if (life_) ++life_->users;
    }
    Ref(const Ref& o) : life_(o.life_) {
        if (life_) ++life_->users;
    }
    Ref(Ref&& o) noexcept : life_(std::exchange(o.life_, nullptr)) {}
    Ref& operator=(Ref o) noexcept {
        std::swap(life_, o.life_);
        return *this;
    }
    ~Ref() {
        if (life_) life_->drop();
    }
    T* get() const { return life_ ? static_cast<T*>(life_->node) : nullptr; }
    T* operator->() const { return get(); }
    T& operator*() const { return *get(); }
    explicit operator bool() const { return get() != nullptr; }
    bool operator==(const T* node) const { return get() == node; }

private:
    NodeLife* life_ = nullptr;
};
