// What the guild owns together: its money, its depot, its shop.
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyDepotModel.h"
#include "proto/family.h"
#include "proto/familylife.h"

static FamilyDepotModel& depot() { return FamilyDepotModel::getInstance(); }

// The mark in front is given only to goods whose shenhua_level is above 0.
static std::string nameOf(const p_goods& goods) {
    const std::string name = GameUtil::getNameWithRonglian(GameUtil::getItemName(goods.typeid_), goods.ronglian);
    return (goods.shenhua_level > 0 ? "【神】" : "") + name;
}
// Goods without a row in itemVO are priced "0", so the messages below can still be built.
static std::string priceOf(const p_goods& goods) {
    const auto* item = gameconfig::itemVO[goods.typeid_];
    return std::to_string(item ? item->family_cont : 0);
}

// The value goes out in units of 10,000 coins, as FamilyDonateView counts them, not in single
// coins.
void FamilyController::donate(int64_t units) {
    constexpr int kSilver = 2;
    ProtoManager::send(m_family_donate_tos{.donate_type = kSilver, .donate_value = units});
}
void FamilyController::exchange(int64_t points) { ProtoManager::send(m_family_exchange_tos{.consume_value = points}); }
// The depot requests only send. The model changes when the answer reaches listenToGoods(), so a
// refused request leaves nothing to undo.
void FamilyController::askForDepot() { ProtoManager::send(m_fmldepot_info_tos{}); }
void FamilyController::putIn(int64_t goods) { ProtoManager::send(m_fmldepot_putin_tos{.item_id = goods}); }
void FamilyController::takeOut(int64_t goods) { ProtoManager::send(m_fmldepot_takeout_tos{.item_id = goods}); }
void FamilyController::destroy(int64_t goods) { ProtoManager::send(m_fmldepot_destroy_tos{.item_id = goods}); }
void FamilyController::destroyAll(const std::vector<int64_t>& goods) {
    ProtoManager::send(m_fmldepot_destroy_all_tos{.item_id_list = goods});
}
void FamilyController::askForShop() { ProtoManager::send(m_fmlshop_list_tos{}); }
// Here item_id carries a typeid, the kind of goods, while the depot requests name one particular
// item by its own id.
void FamilyController::buy(int typeid_) { ProtoManager::send(m_fmlshop_buy_tos{.item_id = typeid_}); }

// Each depot change goes into the model whoever caused it, but the player gets a message only
// where return_self is set.
void FamilyController::listenToGoods() {
    // the contribution itself is told as a number of the role
    ProtoManager::addListenServer([](const m_family_donate_toc& m) {
        NotifyOnScreen::add("您成功捐献" + std::to_string(m.donate_value) + "万金币,获得" +
                            std::to_string(m.add_contribute) + "行会贡献");
    });
    ProtoManager::addListenServer([](const m_family_exchange_toc& m) {
        // The answer tells only the coins gained, so the points are worked back from them. At 9000
        // coins for 10 points one point is worth 900: a gain of 9000 prints "10", one of 1350
        // prints "1.5". The rate is also written out in FamilyExchangeView and must match it.
        constexpr double kPerPoint = 900;
        char points[32];
        // %.14g leaves out needless zeros after the point, and its longest result fits well within
        // 32 characters.
        std::snprintf(points, sizeof points, "%.14g", double(m.gain_value) / kPerPoint);
        NotifyOnScreen::add("花费" + std::string(points) + "行会贡献，获得" + std::to_string(m.gain_value) +
                            "绑定金币");
    });
    ProtoManager::addListenServer([](const m_fmldepot_info_toc& m) { depot().setFamilyDepotGrid(m.items); });
    ProtoManager::addListenServer([](const m_fmldepot_putin_toc& m) {
        depot().addFamilyDepotGood(m.item);
        if (m.return_self) NotifyOnScreen::add("您捐献了" + nameOf(m.item) + "，获得贡献度" + priceOf(m.item));
    });
    ProtoManager::addListenServer([](const m_fmldepot_takeout_toc& m) {
        // The answer brings only an id, so name and price must come from the entry being removed.
        // If that has no id, there is nothing to name and no message is shown.
        const p_goods gone = depot().removeFamilyDepotGood(m.item_id);
        if (m.return_self && gone.id)
            NotifyOnScreen::add("您消耗了" + priceOf(gone) + "点贡献度，兑换了" + nameOf(gone));
    });
    ProtoManager::addListenServer([](const m_fmldepot_destroy_toc& m) {
        const p_goods gone = depot().removeFamilyDepotGood(m.item_id);
        if (m.return_self && gone.id) NotifyOnScreen::add("您销毁了物品【" + nameOf(gone) + "】");
    });
    ProtoManager::addListenServer([](const m_fmldepot_destroy_all_toc& m) {
        // Removed for everybody; the steps after return_self concern only the player who destroyed
        // them.
        for (const int64_t id : m.item_id_list) depot().removeFamilyDepotGood(id);
        if (!m.return_self) return;
        // Counts the ids in the answer, including those this depot model may not have held.
        NotifyOnScreen::add("您已成功销毁" + std::to_string(m.item_id_list.size()) + "件物品");
        depot().stopSelecting();
        depot().modelChanged(&FamilyDepotModel::count);
    });
    ProtoManager::addListenServer(
        [](const m_fmlshop_list_toc& m) { depot().setModel(&FamilyDepotModel::family_shop_goods, m.items, true); });
    // Only the stock of the one item bought is replaced, so the list needn't be asked for again.
    ProtoManager::addListenServer([](const m_fmlshop_buy_toc& m) { depot().setShopStock(m.item_id, m.item_num); });
}
