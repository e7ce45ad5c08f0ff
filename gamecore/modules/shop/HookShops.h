#pragma once
#include <map>
#include <utility>
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"

/// Packs that event windows sell, in groups: each window asks for its own group and hears when it changed.
///     HookShops::getInstance().changed.connect(scope, [this](int shop, int group) { … });
///     HookShops::ask(HookShops::kNewServer, group);
class HookShops : public BaseModel<HookShops> {
public:
    static constexpr int kNewServer = 4001, kOpeningDays = 4003, kSevenDays = 4004;

    static void ask(int shop, int group);
    static void buy(int shop, int group, int goodsId, int num = 1);  // a refusal is told by itself

    /// How many of each pack of the group are left, in its order; nothing until the server told it.
    const std::vector<int>* getLeft(int shop, int group) const;
    /// Of one of them, from 1; what a known group doesn't name is sold out.
    bool isSoldOut(int shop, int group, int place) const;

    void setLeft(int shop, int group, std::vector<int> left);
    void forget() { left_.clear(); }
    Signal<int, int> changed;  // shop, group

private:
    std::map<std::pair<int, int>, std::vector<int>> left_;
};
