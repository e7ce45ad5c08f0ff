#pragma once
#include <cstdint>
#include <functional>
#include <vector>

#include "gamecore/modules/bag/BagEvents.h"

/// The road of every item from "使用" to the server or to the feature that it belongs to: BagController::useGoods. What leads
/// to a window of its own says so where its feature starts:
///     ItemUse::opens(EventType::OPEN_CLOSE_CHAT_LABA_VIEW, {.items = {2450004}});
namespace ItemUse {
struct Which {
    std::vector<int> kinds, items;
};
void opens(const Event<ItemWindow>& window, Which which, int tab = 1);
/// The same where it takes more than to open it.
void leads(Which which, std::function<void(const GoodsModel&)> use);
void open(const Event<ItemWindow>& window, const GoodsModel& goods, int tab = 1);  // or says that there is none yet

void init();
/// What he does not use himself is not announced, either.
void useUnannounced(int64_t goods);
}  // namespace ItemUse
