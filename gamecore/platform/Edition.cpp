/*
 * Matches the build's id against a fixed table and keeps the resulting Edition in a singleton,
 * which edition() hands out by reference. The row decides login, silent codes and product, while
 * id and platform come from the running build; an id without a row keeps the struct's defaults.
 */
#include "gamecore/platform/Edition.h"

#include <algorithm>

#include "engine/base/Singleton.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Native.h"

namespace {

using enum Edition::Login;
constexpr Platform kAndroid = Platform::Android, kIos = Platform::Ios;

constexpr Edition kEditions[] = {
    {"vembra_qq_1", kAndroid, QqWechat, "1001 2000"},
    {"vembra_prax_1", kAndroid, Portal},
    {"tesvo_market_1", kAndroid, Publisher, "204"},
    {"tesvo_market_2", kAndroid, Publisher, "204"},
    {"fesko_store_1", kAndroid, Splash},
    {"ravolt_store_1", kAndroid, AsksItself},
    {"nyra_store_1", kAndroid},
    {"vembra_iosappstore_1", kIos, Publisher, "", "com.vembra.xianyang.元"},
    {"vembra_iosappstore_2", kIos, Publisher, "", "com.vembra.jiange.yuanbao元", false, true},
    {"nollo_ios_1", kIos, Publisher, "", "", true},
};

/// What the App Store sells, in 元 at a hundred of gold each.
constexpr int64_t kPrices[] = {6, 18, 30, 98, 128, 198, 328, 648};

struct Current {
    // Edition::id is a view into this string, so the string has to live as long as the edition
    // does.
    std::string id = msd().callBackForScript(2);
    Edition edition;
    Current() {
        const auto row = std::find_if(std::begin(kEditions), std::end(kEditions), [&](auto& e) { return e.id == id; });
        if (row != std::end(kEditions)) edition = *row;
        edition.id = id;
        edition.platform = GameGlobal().targetPlatform;
        if (edition.platform == Platform::Desktop || DataGlobal().isNoSdkPlatform() || DataGlobal().isQRLogin())
            edition.login = None;
    }
};

}  // namespace

const Edition& edition() { return singleton<Current>().edition; }

// The blanks around both texts make codes match whole: 200 is not found in "1001 2000". An empty
// code would match the padded empty list, hence the first check.
bool Edition::isSilent(std::string_view code) const {
    return !code.empty() &&
           (" " + std::string(silentErrors) + " ").find(" " + std::string(code) + " ") != std::string::npos;
}

std::string Edition::productFor(int64_t gold) const {
    const size_t price = product.find("元");
    // 1800 gold gives 18, which is in kPrices, and so com.vembra.xianyang.18; 500 gives 5, which
    // is not, and so an empty text.
    if (price == product.npos || gold % 100 ||
        std::find(std::begin(kPrices), std::end(kPrices), gold / 100) == std::end(kPrices))
        return {};
    return std::string(product).replace(price, std::string_view("元").size(), std::to_string(gold / 100));
}
