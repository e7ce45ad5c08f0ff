/*
 * Carries the game's requests to the iPhone's SDK as named values and leads its answers to one
 * handler each. listen takes the raw message, parse splits it, and hear picks the handler by name.
 * A login goes from doLogin to onLogin, which fills in the user, the token and the extra
 * parameters before it signals. Whether the player is already in the game decides much here:
 * outside it a logout leads to a new login, inside it to a dialog that closes the app. Two timers,
 * one for a new try and one for leaving, are kept so that a later answer can replace them.
 */
#include "gamecore/platform/ios/SdkScriptInterface.h"

#include <charconv>
#include <nlohmann/json.hpp>

#include "engine/app/App.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/Native.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/Edition.h"

using Sdk::text;

namespace {
constexpr float kPause = 2;  // before the SDK is asked again
}  // namespace

std::optional<SdkScriptInterface::Message> SdkScriptInterface::Message::parse(std::string_view message) {
    const size_t first = message.find('#'), second = first == message.npos ? first : message.find('#', first + 1);
    // Both "#" are needed, or there is no message at all; the text after the second may hold more
    // of them.
    if (second == message.npos) return {};
    Message out{.function = std::string(message.substr(0, first))};
    const std::string_view code = message.substr(first + 1, second - first - 1), wrapped = message.substr(second + 1);
    int number = 0;
    const auto [end, error] = std::from_chars(code.data(), code.data() + code.size(), number);
    // The whole code must be a number: "1x" is not taken as 1 but leaves the code at its default.
    if (error == std::errc() && end == code.data() + code.size()) out.code = number;
    // The first and the last character only wrap the text and are cut off, whatever they are:
    // "onLogin#0#[uid:7#]" gives the text "uid:7#". Two characters or fewer give an empty one.
    if (wrapped.size() > 2) out.text = wrapped.substr(1, wrapped.size() - 2);
    return out;
}

std::map<std::string, std::string, std::less<>> SdkScriptInterface::parseLogin(std::string_view payload) {
    std::map<std::string, std::string, std::less<>> out;
    // An item counts only when a "#" closes it, so a rest without one is dropped.
    // "uid:7#token:a:b#" gives uid "7" and token "a:b", as only the first colon divides. A name
    // without a colon gets an empty value, and a repeated name keeps its last.
    for (size_t end; (end = payload.find('#')) != payload.npos; payload.remove_prefix(end + 1)) {
        const std::string_view item = payload.substr(0, end);
        const size_t colon = item.find(':');
        out[std::string(item.substr(0, colon))] = colon == item.npos ? "" : item.substr(colon + 1);
    }
    return out;
}

void SdkScriptInterface::listen() {
    Bridge::hear("callSdkGlobalFun", [](const std::string& text) {
        // The cast is not checked: listen may be used only where the current SDK, if there is one,
        // is of this class.
        auto* sdk = static_cast<SdkScriptInterface*>(Sdk::getCurSdk());
        const auto message = Message::parse(text);
        if (sdk && message) sdk->hear(*message);
        else debugprint("a message that is none");
    });
}

void SdkScriptInterface::hear(const Message& message) {
    using Handler = void (SdkScriptInterface::*)(int, const std::string&);
    // A name with no handler is known and logged, but nothing follows. Names outside the table
    // pass without a word.
    static constexpr std::pair<const char*, Handler> kHandlers[] = {
        {"onInit", &SdkScriptInterface::onInit},           {"onLogin", &SdkScriptInterface::onLogin},
        {"onLoginout", &SdkScriptInterface::onLoginout},   {"onPayment", &SdkScriptInterface::onPayment},
        {"onNetChange", &SdkScriptInterface::onNetChange}, {"getInitExtraParams", nullptr},
    };
    if (message.function == "exit") return App::quit();
    for (const auto& [name, handler] : kHandlers) {
        if (message.function != name) continue;
        debugprint(std::string("SDK: ") + name);  // its text may be a token
        if (handler) (this->*handler)(message.code, message.text);
    }
}

// --- knowing the player ---

void SdkScriptInterface::login(const std::string&) { Bridge::call(Bridge::kIosSdk, "doLogin"); }
void SdkScriptInterface::logout() { exitGame(kSwitchText); }

void SdkScriptInterface::onInit(int code, const std::string&) {
    // After a failure isInit_ stays false and no signal goes out; exitGame then does not try a
    // login.
    if (code != 0) return;
    isInit_ = true;
    initialised();
}

void SdkScriptInterface::onLogin(int code, const std::string& payload) {
    // Any answer makes the waiting try needless; without this an old one could ask again after a
    // login that went well.
    TimerManager::clearTimeOut(retry_);
    if (code != 0) {
        // Tried again after each failure, with no limit, until the SDK says 0.
        retry_ = TimerManager::addTimeOut([this](float) { login(); }, kPause);
        return;
    }
    auto values = parseLogin(payload);
    // Before the game is entered the answer names the player. Inside it the same uid only renews
    // the token, while another one, or none, leads out and leaves name and token as they were.
    if (!GameGlobal().isLogined) {
        userName_ = values["uid"];
    } else if (userName_ != values["uid"]) {  // another account, chosen inside the SDK
        // A further answer of this kind starts the wait anew, so that one dialog comes and not
        // several.
        TimerManager::clearTimeOut(leaving_);
        leaving_ = TimerManager::addTimeOut([this](float) { exitGame(kSwitchText); }, kPause);
        return;
    }
    token_ = values["token"];
    // Set before the signal, since listeners read them; their places in the list tell them apart.
    extraParams_ = {values["extenparam"], "fusion", "version|" + text(int64_t(DataGlobal().getCppVersion()))};
    loggedIn();
}

void SdkScriptInterface::onLoginout(int code, const std::string&) {
    if (code == 0) exitGame(kSwitchText);
}

void SdkScriptInterface::exitGame(const std::string& why) {
    // Outside the game there is nothing to lose, so the player is just asked to log in again. That
    // needs an SDK that has begun; before that the dialog is all that is left.
    if (!GameGlobal().isLogined && isInit_) return login();
    restartDialog(why, [] { Bridge::call(Bridge::kIosApp, "exitApplication"); });
}

// Only "1" turns it on; any other kind, an empty one too, turns it off.
void SdkScriptInterface::onNetChange(int, const std::string& kind) { msd().setSegLoaderStatus(kind == "1"); }

// --- money and reports ---

void SdkScriptInterface::pay(const SdkOrder& order) {
    const RoleModel& role = myRole();
    // Just this amount of gold is sold under the name of a box; 60 would be called "60元宝".
    const bool isBox = order.gold == 1800;
    // An edition without a product for this amount gives an empty text, and then the gold itself,
    // such as "60", is the product's id.
    const std::string gold = text(order.gold), product = edition().productFor(order.gold);
    // The hero's category is held within 1 to 3 before it becomes an index: 0 gives the first
    // name, 5 the third, and the table is never left.
    Bridge::call(Bridge::kIosSdk, "doPayment",
                 {{"account", userName_},
                  {"roleId", text(role.base.role_id)},
                  {"roleName", role.base.role_name},
                  {"roleLevel", text(int64_t(role.attr.level))},
                  {"serverId", text(int64_t(GameGlobal().real_server_id))},
                  {"serverName", GameGlobal().server_name},
                  {"serverTime", text(GameGlobal().serverTime)},
                  {"profession", GameConstants::categoryName[std::clamp(role.attr.category, 1, 3) - 1]},
                  {"vipLevel", text(int64_t(role.attr.vip_level))},
                  {"balance", text(role.attr.gold)},
                  {"familyName", role.base.family_name},
                  {"productId", product.empty() ? gold : product},
                  {"productName", isBox ? "至尊神兵宝箱" : gold + "元宝"},
                  {"productDescription", isBox ? "恭喜您获得至尊神兵礼包" : "恭喜您获得" + gold + "元宝"},
                  {"quantityStr", "1"},
                  {"isVip", "0"},
                  {"gold", gold},
                  {"price", text(order.price)},
                  {"orderId", order.orderId},
                  {"notifyURL", order.notifyUrl},
                  {"payType", "0"},
                  {"goldRate", text(int64_t(order.rate))},
                  {"ext", ""}});
}

/// Of the gold the server tells.
void SdkScriptInterface::onPayment(int code, const std::string&) {
    // Code 0 changes nothing here; listeners are told only when no payment came about.
    if (code != 0) notPaid();
}

void SdkScriptInterface::payResultInfo(double price, const std::string& orderId) {
    // Editions that count in fen get a hundredfold price: 6 元 are sent as "600".
    Bridge::call(Bridge::kIosSdk, "notifyPaySuccessInfo",
                 {{"price", text(edition().countsFen ? price * 100 : price)},
                  {"roleId", text(myRole().base.role_id)},
                  {"orderId", orderId}});
}

std::string SdkScriptInterface::getDeviceInfo(const char* key) {
    if (GameGlobal().targetPlatform != Platform::Ios) return {};
    // Without exceptions: no answer or a torn one gives a value that is no object, and the result
    // is then empty.
    const auto about =
        nlohmann::json::parse(Bridge::call(Bridge::kIosApp, "getDeviceInfo").value_or(""), nullptr, false);
    const auto fact = about.is_object() ? about.value(key, nlohmann::json()) : nlohmann::json();
    // A fact that is missing or not a text, such as a bare number, comes back empty rather than
    // converted.
    return fact.is_string() ? fact.get<std::string>() : "";
}

void SdkScriptInterface::notifyAttrRoleInfo(Report why) {
    const RoleModel& role = myRole();
    // The hero's gold goes out under both "gold" and "balance". The last value holds silver and
    // creation time, each closed by "#": 50 and 1000 make "50#1000#".
    Bridge::call(Bridge::kIosSdk, "notifyAttrRoleInfo",
                 {{"retCode", text(int64_t(why))},
                  {"serverId", text(int64_t(GameGlobal().real_server_id))},
                  {"serverName", GameGlobal().server_name},
                  {"roleId", text(role.base.role_id)},
                  {"roleName", role.base.role_name},
                  {"roleLevel", text(int64_t(role.attr.level))},
                  {"vipLevel", text(int64_t(role.attr.vip_level))},
                  {"gold", text(role.attr.gold)},
                  {"familyName", role.base.family_name},
                  {"account", userName_},
                  {"createTime", text(role.base.create_time)},
                  {"balance", text(role.attr.gold)},
                  {"ext", text(role.attr.silver) + "#" + text(role.base.create_time) + "#"}});
}

void SdkScriptInterface::enterGame(bool isNewRole) {
    // Reports once in this object's life; later calls, as after a new connection, end here. A new
    // hero is told of before his entering.
    if (std::exchange(entered_, true)) return;
    if (isNewRole) notifyAttrRoleInfo(NEW_ROLE);
    notifyAttrRoleInfo(ENTERED);
}
void SdkScriptInterface::roleLevelChanged() { notifyAttrRoleInfo(LEVEL_UP); }
