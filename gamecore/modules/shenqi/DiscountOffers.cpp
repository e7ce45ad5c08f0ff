// 神器折扣: artifacts offered for less.
#include "gamecore/modules/shenqi/DiscountOffers.h"

#include "gamecore/common/Helper.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/shop/ShopController.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "proto/shop.h"

const std::vector<DiscountOffers::Offer>& DiscountOffers::of(int shop) const {
    static const std::vector<Offer> kNone;
    const auto it = byShop.find(shop);
    return it == byShop.end() ? kNone : it->second;
}
bool DiscountOffers::isSoldOut(int shop) const {
    const auto& offers = of(shop);
    return std::none_of(offers.begin(), offers.end(), [](const Offer& o) { return o.count > 0; });
}

MODULE(shenqiDiscounts) {
    const auto stocked = [](const m_shop_items_toc& m) {
        DiscountOffers& model = DiscountOffers::getInstance();
        std::vector<DiscountOffers::Offer> offers;
        for (size_t i = 0; i < m.sale_list.size(); ++i)
            offers.push_back({m.sale_list[i], i < m.amount_list.size() ? m.amount_list[i] : 0});
        std::sort(offers.begin(), offers.end(), [](auto& a, auto& b) { return a.id < b.id; });
        model.byShop[m.shop_id] = std::move(offers);
        model.modelChanged(&DiscountOffers::byShop);
    };
    for (const auto [first, last] : {std::pair{8001, 8003}, {8006, 8017}, {8116, 8116}, {8200, 8201}})
        ShopController::shownBy(first, last, stocked);
}
