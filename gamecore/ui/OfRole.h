#pragma once
#include <cstdint>

#include "engine/base/Singleton.h"

/// Who enters the game, and what the client then has to forget:
///     const RoleEntry entry(role.role_id);    // until its end models are silent; then their observers look anew
/// Another role than before finds everything of `ofRole` as at the client's start.
class RoleEntry {
public:
    explicit RoleEntry(int64_t role);
    ~RoleEntry();
    RoleEntry(const RoleEntry&) = delete;

    struct Facts {
        void (*forget)();
        void (*tell)();
    };
    static void add(Facts facts);

private:
    bool isAnother_;
};

/// As singleton<T>(), for facts of the role who plays. They begin anew by `T()`, or by a `forget()` of their own if
/// others hold parts of them.
template <class T>
T& ofRole() {
    if (T* known = existingSingleton<T>()) return *known;
    RoleEntry::Facts facts{[] {
                               T& all = singleton<T>();
                               if constexpr (requires { all.forget(); }) all.forget();
                               else all = T();
                           },
                           [] {
                               if constexpr (requires(T & all) { all.allChanged(); }) singleton<T>().allChanged();
                           }};
    T& made = singleton<T>();
    RoleEntry::add(facts);
    return made;
}
