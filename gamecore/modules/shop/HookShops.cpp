// 商店: shops that other windows buy in.
#include "gamecore/modules/shop/HookShops.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "proto/hookshop.h"

void HookShops::ask(int shop, int group) {
    // The request calls level what the answer calls group.
    ProtoManager::send(m_shop_hook_shop_info_tos{.shop_id = shop, .level = group});
}

void HookShops::buy(int shop, int group, int goodsId, int num) {
    constexpr int kBuy = 1;
    ProtoManager::send(
        m_shop_hook_shop_tos{.op_type = kBuy, .shop_id = shop, .id = goodsId, .num = num, .level = group});
}

// Points into left_, so don't keep it: forget() destroys the vector and setLeft() replaces its
// contents.
const std::vector<int>* HookShops::getLeft(int shop, int group) const {
    const auto it = left_.find({shop, group});
    return it == left_.end() ? nullptr : &it->second;
}

bool HookShops::isSoldOut(int shop, int group, int place) const {
    const auto* left = getLeft(shop, group);
    // With {1, 0} told, place 1 is for sale, 2 has run out and 3 lies past the end, so it is sold
    // out too. An untold group gives false.
    return left && (place < 1 || place > int(left->size()) || (*left)[size_t(place) - 1] <= 0);
}

void HookShops::setLeft(int shop, int group, std::vector<int> left) {
    left_[{shop, group}] = std::move(left);
    // Signalled after storing, so that listeners who call getLeft() read the new counts.
    changed(shop, group);
}

MODULE(hookShops) {
    forgetWithRole([] { HookShops::getInstance().forget(); });
    ProtoManager::addListenServer(
        [](const m_shop_hook_shop_toc& m) { HookShops::getInstance().setLeft(m.shop_id, m.group, m.buy_num_array); });
}
