#pragma once
#include <string>
#include <string_view>

#include "gamecore/scene/elements/Element.h"

struct ThingLook {
    int64_t id = 0;
    std::string figure;
    std::string name;  // over it; empty for none
    Tile at;
};

/// What stands on the map without a life of its own.
class Thing : public Element {
public:
    float getHeight() const override;

protected:
    Thing(int kind, std::string_view folder, const ThingLook& look);

private:
    class AnimationView* figure_;
};

/// Gates, fires, stones.
class OthersEle : public Thing {
public:
    explicit OthersEle(const ThingLook& look);
};

/// Something to gather that the server does not send as a monster.
class Collect : public Thing {
public:
    explicit Collect(const ThingLook& look);
};

/// Banners that two sides fight for.
class Flags : public Thing {
public:
    explicit Flags(const ThingLook& look);
};
