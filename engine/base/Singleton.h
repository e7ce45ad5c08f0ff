#pragma once
#include <cassert>

/// Everything that lives as long as the client is made here on first use and destroyed together, the youngest first,
/// so that a test gets a fresh client in the same process.
struct SingletonSlot {
    void* object = nullptr;
    void (*destroy)(void*) = nullptr;
    bool making = false;
};
void rememberSingleton(SingletonSlot& slot);
void destroySingletons();

template <class T>
SingletonSlot singletonSlot;

template <class T>
T& singleton() {
    SingletonSlot& slot = singletonSlot<T>;
    if (!slot.object) {
        assert(!slot.making && "a singleton needs itself while it is made");
        slot.making = true;
        slot.object = new T;
        slot.making = false;
        slot.destroy = [](void* p) { delete static_cast<T*>(p); };
        rememberSingleton(slot);
    }
    return *static_cast<T*>(slot.object);
}

/// The object if it was made already, else nothing.
template <class T>
T* existingSingleton() {
    return static_cast<T*>(singletonSlot<T>.object);
}
