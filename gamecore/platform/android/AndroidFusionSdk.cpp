/*
 * Turns the game's requests into JSON calls to the Java side, and the Java side's answers into
 * fields and signals. Requests return at once; how they went comes later through sdkJavaListener,
 * which AndroidMessageQueue calls with a message already split. A login answer fills the token,
 * the user's name and the platform before loggedIn goes out, so listeners can read them at once.
 * The hero's data are read afresh from the role model for each payment or report, so these calls
 * need a hero who is already known.
 */
#include "gamecore/platform/android/AndroidFusionSdk.h"

#include <nlohmann/json.hpp>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/log/Log.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/platform/Bridge.h"
#include "gamecore/platform/Edition.h"

using Sdk::text;

void AndroidFusionSdk::callJavaWithJsonStr(const char* method, const Fields& fields) {
    // texts from the SDK may be no valid ones
    const nlohmann::json json = fields.empty() ? nlohmann::json::object() : nlohmann::json(fields);
    // With its usual strictness dump throws on broken UTF-8; here the bad bytes become replacement
    // characters and the call still goes out.
    Bridge::call(Bridge::kFusionSdk, method, {json.dump(-1, ' ', false, nlohmann::json::error_handler_t::replace)});
}

void AndroidFusionSdk::login(const std::string& platform) {
    // Remembered for the listener, which may have to log in again by the same way after a logout.
    lastPlatform_ = platform;
    callJavaWithJsonStr("login", {{"platform_name", platform}});
}

void AndroidFusionSdk::logout() {
    callJavaWithJsonStr("showFloatView", {{"is_show", "false"}});
    callJavaWithJsonStr("logout", {});
}

void AndroidFusionSdk::pay(const SdkOrder& order) {
    const RoleModel& role = myRole();
    // The gold in the description is reckoned from price and rate, not taken from order.gold: 6 元
    // at a rate of 100 reads "充值6元，获得600元宝". coin_num is what the hero owns already, not what he
    // buys.
    callJavaWithJsonStr(
        "pay", {{"pay_money", text(order.price)},
                {"goods_name", "元宝"},
                {"goods_desc", "充值" + text(order.price) + "元，获得" + text(order.price * order.rate) + "元宝"},
                {"cp_notify_url", order.notifyUrl},
                {"cp_order_id", order.orderId},
                {"cp_ext", ""},
                {"exchange_gold_rate", text(int64_t(order.rate))},
                {"pay_type", text(int64_t(order.payType))},
                {"is_sandbox", "0"},
                {"role_id", text(role.base.role_id)},
                {"role_name", role.base.role_name},
                {"role_level", text(int64_t(role.attr.level))},
                {"server_id", text(int64_t(GameGlobal().real_server_id))},
                {"vip_level", text(int64_t(role.attr.super_vip_level))},
                {"server_name", GameGlobal().server_name},
                {"coin_num", text(role.attr.gold)}});
}

// No answer from the bridge counts as false, as does any text but "true"; the caller must then
// lead out of the game itself.
bool AndroidFusionSdk::exitSDK() { return Bridge::call(Bridge::kFusionSdk, "doSDKExit") == "true"; }

void AndroidFusionSdk::payNow(const std::vector<std::string>& what, const std::string& first,
                              const std::string& second) {
    std::string joined;
    // Each item is closed by "#", the last one too: {"a", "b"} becomes "a#b#", and an empty list
    // an empty text.
    for (const std::string& item : what) joined += item + "#";
    Bridge::call(Bridge::kCommonSdk, "pay", {joined, first, second});
}

void AndroidFusionSdk::submitGameRoleInfo(const char* why, int64_t levelUpTime) {
    const RoleModel& role = myRole();
    // A time of 0 stands for none and goes out as "-1". The three texts left empty are sent all
    // the same, so the set of keys does not change with the reason.
    callJavaWithJsonStr("submitGameRoleInfo", {{"coin_num", text(role.attr.gold)},
                                               {"create_role_time", text(role.base.create_time)},
                                               {"data_type", why},
                                               {"extras", ""},
                                               {"family_name", ""},
                                               {"game_name", ""},
                                               {"level_up_time", text(levelUpTime ? levelUpTime : -1)},
                                               {"role_category", text(int64_t(role.attr.category))},
                                               {"role_id", text(role.base.role_id)},
                                               {"role_level", text(int64_t(role.attr.level))},
                                               {"role_name", role.base.role_name},
                                               {"server_id", text(int64_t(GameGlobal().real_server_id))},
                                               {"server_name", GameGlobal().server_name},
                                               {"vip_level", text(int64_t(role.attr.super_vip_level))}});
}

void AndroidFusionSdk::enterGame(bool isNewRole) {
    // A new hero is reported twice, first as entering and then as new; one who was there before
    // only as entering.
    submitGameRoleInfo("3", myRole().ext.last_offline_time);
    if (isNewRole) submitGameRoleInfo("1", myRole().ext.last_offline_time);
}
void AndroidFusionSdk::roleLevelChanged() { submitGameRoleInfo("2", GameGlobal().serverTime); }

void AndroidFusionSdk::switchAccount() {
    // Nothing is left here but the request: the "logout_succ" that answers it finds the player in
    // the game and reboots the app. If he stays, no call is made.
    restartDialog(
        kSwitchText, [] { callJavaWithJsonStr("logout", {}); }, true);  // its answer starts the game anew
}

// Takes one answer of the SDK. The middle text, its code, is not used; what matters stands in the
// message, whose parts are divided by "|". Names without a branch below, such as "pay_succ" or
// "init_fail", are only logged.
void AndroidFusionSdk::sdkJavaListener(const std::string& function, const std::string&, const std::string& message) {
    // what is none of these may be a torn message, and the message a token
    constexpr std::string_view kKnown =
        " init_succ init_fail login_succ login_fail logout_succ logout_fail pay_succ pay_fail exit_succ exit_fail "
        "SetLoginBtnState ";
    // The spaces on both sides let only whole names match: "login" is not found, though
    // "login_succ" is in the list.
    const bool isKnown = kKnown.find(" " + function + " ") != kKnown.npos;
    debugprint(isKnown ? "SDK: " + function : "the SDK said something unknown");
    std::vector<std::string> parts(5);
    std::istringstream in(message);
    // Parts that are not there stay empty, and what follows a fifth "|" is dropped. "t|u||qq"
    // gives the token "t", the user "u", the platform "qq" and no chat channel.
    for (std::string& part : parts) std::getline(in, part, '|');
    if (function == "init_succ") {
        isInit_ = true;
        initialised();
    } else if (function == "login_succ") {
        token_ = parts[0];
        userName_ = parts[1];
        platformName_ = parts[3];
        // An answer without a channel leaves the one set before.
        if (!parts[4].empty()) DataGlobal().chatGroupChannel = parts[4];
        loggedIn();
        callJavaWithJsonStr("showFloatView", {{"is_show", "true"}});
    } else if (function == "login_fail") {
        // The edition decides by the first part which failures are not shown to the player.
        if (!edition().isSilent(parts[0]))
            NotifyOnScreen::add("登录失败！" + HtmlUtil::plain(parts[1]), {.parent = LayerManager().fullLayer});
    } else if (function == "pay_fail") {
        notPaid();
    } else if (function == "logout_succ") {
        // Listeners hear of the logout before the game reboots or asks again; isLogined is read
        // only after they have run.
        loggedOut();
        const auto login = edition().login;
        if (GameGlobal().isLogined) Bridge::call(Bridge::kActivity, "rebootApp");
        else if (login == Edition::Login::AsksItself)
            TimerManager::addTimeOut([this](float) { this->login(lastPlatform_); }, 0.1f);
    } else if (function == "SetLoginBtnState") {
        Bridge::tell("SetLoginBtnState");  // phones say it in both ways
    }
}
