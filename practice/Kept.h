#pragma once
#include <map>
#include <memory>
#include <string>

#include "practice/Keep.h"

/// What several families keep, each by its name. Nobody asked for it yet: the bytes stay as they were stored.
class Drawers {
public:
    /// `day` other than 0: what was put there on another day is gone.
    template <class T>
    T& open(const std::string& name, int64_t day = 0) {
        Drawer& d = all_[name];
        if (!d.value || d.day != day) {
            auto value = std::make_shared<T>();
            if (d.day == day) keep::read(d.bytes, *value);
            d = {{}, day, value, [](const void* v) { return keep::write(*static_cast<const T*>(v)); }};
        }
        return *static_cast<T*>(d.value.get());
    }
    std::string write() const;
    void read(std::string_view bytes);

private:
    struct Drawer {
        std::string bytes;
        int64_t day = 0;
        std::shared_ptr<void> value;
        std::string (*write)(const void*) = nullptr;
    };
    std::map<std::string, Drawer> all_;
};

class Player;
class World;
struct Account;
Drawers& drawersOf(Player& player);
Drawers& drawersOf(Account& account);
Drawers& drawersOf(World& world);
int64_t today();  // the server's calendar day

/// State that a family keeps of each player, or of the world, over logins and restarts:
///     struct Depot { int cells = 30; std::vector<p_goods> goods; };  // plain fields with defaults, new ones last
///     static const Kept<Depot> depot{"depot"};
///     depot(p).cells += 5;                                           // of a Player, an Account or the World
template <class T>
class Kept {
public:
    explicit Kept(const char* name) : name_(name) {}
    T& operator()(auto& whose) const { return drawersOf(whose).template open<T>(name_); }

private:
    const char* name_;
};

/// The same for today: begins anew after midnight.
template <class T>
class KeptToday {
public:
    explicit KeptToday(const char* name) : name_(name) {}
    T& operator()(auto& whose) const { return drawersOf(whose).template open<T>(name_, today()); }

private:
    const char* name_;
};
