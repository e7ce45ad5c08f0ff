// 商城: goods for gold.
#include "gamecore/modules/shop/ShopController.h"

#include <algorithm>
#include <deque>
#include <iterator>

#include "engine/base/Singleton.h"
#include "gameconfig/tempShop.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/Links.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagNotices.h"
#include "gamecore/modules/dungeon/WaysOut.h"
#include "gamecore/modules/shop/GoodsBuyView.h"
#include "gamecore/modules/shop/RoleShopView.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/shop/ShopModel.h"
#include "gamecore/modules/shop/ShopView.h"
#include "proto/shop.h"

using namespace EventType;

namespace {

constexpr int kNoRoom = 7;  // row of errorCode
constexpr int kVipGifts = 1007, kDiscounts = 1008, kOnceOnly = 1022, kFestival = 7001;

struct Shops {
    int first, last;
    bool has(int shop) const { return shop >= first && shop <= last; }
};
/// Their stock or the player's share of it is another one after a purchase. The ladder's shop asks by itself.
constexpr Shops kRunOut[] = {{1008, 1008}, {1011, 1011}, {4002, 4002}, {6001, 6004}, {8001, 8003},
                             {8006, 8017}, {8116, 8116}, {8200, 8201}, {9001, 9005}};

/// Shops that other features show.
struct Owner {
    Shops shops;
    std::function<void(const m_shop_items_toc&)> show;
    bool hearsRefusals;
};

struct State {
    std::vector<Owner> owners;
    OpenShop lastOpened;
    bool isDiscount = false;        // the latest purchase
    std::deque<int64_t> askedBack;  // sold things, the oldest question first: answers come in the same order
};
State& state() { return singleton<State>(); }
ShopModel& model() { return ShopModel::getInstance(); }

// --- windows ---

void createView() {
    if (!PanelManager::getView<ShopView>()) PanelManager::push(make<ShopView>(state().lastOpened));
}

/// Why nobody shops here; empty: one may.
std::string whyForbidden() {
    if (!WaysOut::here().hasBag) return GameUtil::getMapName(GameGlobal().map.mapId) + "地图中不能使用商店！";
    return DataGlobal().is_cross_server ? "跨服地图中不能使用商店！" : "";
}

void openClosShopView(const OpenShop& how) {
    auto* view = PanelManager::getView<ShopView>();
    if (how.close) return PanelManager::popView(view);
    if (const std::string why = whyForbidden(); !why.empty()) return NotifyOnScreen::add(why);
    if (view) return void(PanelManager::raise(*view));
    state().lastOpened = how;
    createView();
    ShopController::requestShopItems(kDiscounts);
}

void openClosShopBuyView(const OpenGoodsBuy& how) {
    auto* view = PanelManager::getView<GoodsBuyView>();
    if (how.close) PanelManager::popView(view);
    else if (!view && how.data.typeId) PanelManager::push(make<GoodsBuyView>(how));
}

// --- what the server answers ---

void shop_items(const m_shop_items_toc& m) {
    const auto owner = std::ranges::find_if(state().owners, [&](auto& o) { return o.shops.has(m.shop_id); });
    const bool foreign = owner != state().owners.end();
    if (!(foreign && owner->hearsRefusals) && !Helper::errorHandler(m.err_code, m.reason)) return;
    if (foreign) return owner->show(m);
    if (m.shop_id == kDiscounts) {
        model().setDisCountInfos(m.sale_list, m.amount_list, m.time_list);
        Dispatcher::dispatchEvent(M_SHOP_ITEMS_TOC, m);
    } else if (whyForbidden().empty()) createView();
}

void refreshAfterPurchase(int shop) {
    if (shop == kOnceOnly) return;
    const bool runsOut = std::any_of(std::begin(kRunOut), std::end(kRunOut), [&](auto& s) { return s.has(shop); });
    if (runsOut || gameconfig::tempShop[shop]) ShopController::requestShopItems(shop);
}

void shop_buy(const m_shop_buy_toc& m) {
    if (!Helper::errorHandler(m.err_code, m.reason)) {
        if (state().isDiscount) ShopController::requestShopItems(kDiscounts);  // how many there really are
        if (m.err_code == kNoRoom) BagNotices::makeRoom();
        return Dispatcher::dispatchEvent(GOODS_NOT_BOUGHT);
    }
    NotifyOnScreen::add("已购买" + GameUtil::getItemName(m.typeid_) + "*" + std::to_string(m.buy_num));
    if (m.shop_id == kFestival) return Dispatcher::dispatchEvent(REQUEST_FESTIVAL_SHOP_REFRESH, 0);
    if (m.shop_id == kVipGifts) {
        for (const auto* offer : gameconfig::shopIds[kVipGifts])
            if (offer->typeId == m.typeid_) model().vipGifts.insert(offer->goodsId);
        Dispatcher::dispatchEvent(VIP_SHOP_BUY_GIFT_RETUREN, kVipGifts);
    } else refreshAfterPurchase(m.shop_id);
    Dispatcher::dispatchEvent(RECV_BUY_SHOP_SUCESS_TOC_1, m);
    Dispatcher::dispatchEvent(BAG_GOODS_CHANGE, m);
}

void shop_repo(const m_shop_repo_toc& m) {
    const bool succ = Helper::errorHandler(m.err_code, m.reason);
    if (succ) NotifyOnScreen::add("回购成功");
    if (auto& asked = state().askedBack; !asked.empty()) {
        if (succ) model().removeSelledGoodsById(asked.front());
        asked.pop_front();
    }
    Dispatcher::dispatchEvent(BUY_BACK_GOODS_RES, succ);
}

}  // namespace

void ShopController::shownBy(int first, int last, std::function<void(const m_shop_items_toc&)> show,
                             bool hearsRefusals) {
    state().owners.push_back({{first, last}, std::move(show), hearsRefusals});
}
void ShopController::requestShopItems(int shopId) { ProtoManager::send(m_shop_items_tos{.shop_id = shopId}); }
void ShopController::buyGoodsHandler(int shopId, int goodsId, int num, bool isDiscount) {
    state().isDiscount = isDiscount;
    ProtoManager::send(m_shop_buy_tos{.shop_id = shopId, .buy_itemid = goodsId, .buy_num = num});
}
void ShopController::requestBuyBackGoods(int64_t id) {
    auto& asked = state().askedBack;
    if (std::ranges::find(asked, id) != asked.end()) return;  // a second tap before the answer
    if (ProtoManager::send(m_shop_repo_tos{.goods_id = id})) asked.push_back(id);
}

MODULE(shop) {
    constexpr int kQuickPurchase = 231;  // of an item, under the notice that something is short
    Links::provide(Links::Guide, kQuickPurchase, [](const Links::Values& what) {
        Dispatcher::dispatchEvent(OPEN_CLOSE_SHOP_VIEW,
                                  OpenShop{.typeId = what.size() > 1 ? int(what[1]) : 0, .isNeedGuide = true});
    });
    Dispatcher::addEventListener(OPEN_CLOSE_SHOP_VIEW, openClosShopView);
    Dispatcher::addEventListener(OPEN_CLOSE_GOODS_BUY_VIEW, openClosShopBuyView);
    PanelManager::opens<RoleShopView>(OPEN_CLOSE_ROLE_SHOP_VIEW);
    Dispatcher::addEventListener(SELL_GOODS_SUCC,
                                 [](const std::vector<p_goods>& sold) { model().addSelledGoods(sold); });
    // what a lost connection was asked is not answered any more
    Dispatcher::addEventListener(GAME_ENTER, [] { state().askedBack.clear(); });
    renewDaily([] {
        if (PanelManager::getView<ShopView>()) ShopController::requestShopItems(kDiscounts);
    });
    ProtoManager::addListenServer(shop_items, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(shop_buy, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer(shop_repo, ProtoManager::Refusals::Heard);
}
