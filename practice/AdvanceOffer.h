#pragma once
#include "practice/Growth.h"
#include "practice/Kept.h"
#include "practice/Post.h"
#include "practice/Refusals.h"
#include "practice/World.h"

/// Once in an event, or on each of its days, one system advances for less: who has bought keeps what it was.
struct AdvanceBought {
    int64_t run = 0;  // of the event, by its first day; or that day
    int32_t system = 0, order = 0;
};

/// `offer`: a row of the event's own table.
int buyAdvance(World& world, Player& p, int64_t run, AdvanceBought& bought, const auto* offer) {
    const int system = offer ? offer->id : 0, order = offer ? offer->level : 0;
    if (!run || bought.run == run || !offer || orderOf(p, system) != order) return Refusal::Failed;
    if (const int missing = world.pay(p, Money::AnyGold, offer->sale)) return missing;
    bought = {run, system, order};
    world.give(p, offer->goods);
    if constexpr (requires { offer->mail; }) {
        constexpr int kBoundGold = 21000111;
        std::string text(offer->mail);
        if (const size_t at = text.find("~p"); at != text.npos) text.replace(at, 2, std::to_string(offer->rebate));
        writeLetter(world, p.name, std::string(offer->title), text, {{kBoundGold, offer->rebate, true}});
    } else world.gain(p, Money::BoundGold, offer->rebate);
    return 0;
}
