#pragma once
#include "gameconfig/jieri_jinjie.h"
#include "practice/Growth.h"
#include "practice/Kept.h"
#include "practice/Refusals.h"
#include "practice/World.h"

/// Once in an event one system advances for less: who has bought keeps what it was.
struct AdvanceBought {
    int64_t run = 0;  // of the event, by its first day
    int32_t system = 0, order = 0;
};

inline int buyAdvance(World& world, Player& p, int64_t run, AdvanceBought& bought, int system, int order) {
    const auto* offer = gameconfig::jieri_jinjie2(system, order);
    if (!run || bought.run == run || !offer || orderOf(p, system) != order) return Refusal::Failed;
    if (const int missing = world.pay(p, Money::AnyGold, offer->sale)) return missing;
    bought = {run, system, order};
    world.give(p, offer->goods);
    world.gain(p, Money::BoundGold, offer->rebate);
    return 0;
}
