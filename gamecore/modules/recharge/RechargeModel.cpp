/*
 * Keeps the packages this device may buy and derives their gold, price and picture. The list from
 * the server is filtered by store before observers hear of it, so an index into packages counts
 * only what is on sale here.
 */
#include "gamecore/modules/recharge/RechargeModel.h"

#include <algorithm>
#include <iterator>

#include "gameconfig/gift.h"
#include "gameconfig/itemVO.h"
#include "gamecore/platform/Edition.h"
#include "gamecore/platform/Sdk.h"

/// The bit of the stores that sell to this phone; a desktop is sold everything.
static int storeBit() {
    constexpr int kAndroid = 1, kAppStore = 2, kOtherIosStore = 4;
    switch (GameGlobal().targetPlatform) {
        case Platform::Android:
            return kAndroid;
        case Platform::Ios:
            return edition().jailbreak ? kOtherIosStore : kAppStore;
        default:
            // All bits are set, so a package for any store passes; one whose platform is 0 passes
            // nowhere.
            return ~0;
    }
}

void RechargeModel::setPackages(const std::vector<p_gold_goods>& all) {
    std::vector<p_gold_goods> sold;
    std::ranges::copy_if(all, std::back_inserter(sold),
                         [bit = storeBit()](auto& p) { return (p.platform & bit) != 0; });
    packages = std::move(sold);
    modelChanged(&RechargeModel::packages);
}

int64_t RechargeModel::goldOf(const p_gold_goods& package) {
    const auto* item = gameconfig::itemVO[package.type_id];
    return item ? item->magic : 0;
}
bool RechargeModel::isChest(const p_gold_goods& package) { return gameconfig::gift[package.type_id]; }
std::string RechargeModel::priceOf(const p_gold_goods& package) { return Sdk::text(package.amt / 10.0) + "元"; }

std::string RechargeModel::pictureOf(const p_gold_goods& package) {
    static constexpr int kPainted[] = {6, 30, 98, 128, 198, 328, 648, 1000, 3000, 5000, 10000};
    // Finds the first painted price above this one and steps back: 18 yuan finds 30 and takes
    // icon_6. Below 6 there is nothing to step back to, so the first picture serves; from 10000 up
    // the last one does.
    const auto* more = std::upper_bound(std::begin(kPainted), std::end(kPainted), package.amt / 10);
    return "#goldBuy/icon_" + std::to_string(more == std::begin(kPainted) ? *more : *(more - 1)) + ".png";
}
