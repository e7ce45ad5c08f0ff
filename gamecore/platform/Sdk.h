#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/base/Signal.h"

/// A purchase that the game server agreed to.
struct SdkOrder {
    std::string orderId, notifyUrl, accessKey;
    double price = 0;  // 元
    int64_t gold = 0;
    int payType = 0;
    int rate = 100;  // gold for 元
};

/// The publisher's way of knowing a player and taking his money; each kind of phone has its own.
class SdkInterface {
public:
    virtual ~SdkInterface() = default;

    /// The answer comes with a signal. QQ and WeChat are two ways into one SDK.
    virtual void login(const std::string& platform = "qq") = 0;
    virtual void logout() = 0;
    /// The SDK shows how it went; the server gives the gold.
    virtual void pay(const SdkOrder& order) = 0;
    /// Once the hero is known; `isNewRole`: he was created in this run.
    virtual void enterGame(bool isNewRole) = 0;
    virtual void roleLevelChanged() = 0;
    /// The player changes his account during the game: it begins anew.
    virtual void switchAccount() = 0;

    bool isInit() const { return isInit_; }
    // of the last login
    const std::string& getLoginToken() const { return token_; }
    const std::string& getUserName() const { return userName_; }
    const std::string& getPlatformName() const { return platformName_; }
    const std::vector<std::string>& getExtraParams() const { return extraParams_; }

    Signal<> initialised, loggedIn, loggedOut;
    Signal<> notPaid;  // he thought better of it, or it failed

    /// A dialog whose button leads out of the game; `mayStay`: the player asked for it himself and can think again.
    static void restartDialog(const std::string& text, std::function<void()> leave, bool mayStay = false);
    static constexpr const char* kSwitchText = "游戏里切换账号需要退出游戏，自动退出后请重新打开游戏";

protected:
    bool isInit_ = false;
    std::string token_, userName_, platformName_;
    std::vector<std::string> extraParams_;
};

namespace Sdk {
/// Nothing on desktops and in editions without a publisher: then every caller skips its step.
SdkInterface* getCurSdk();
/// From now on the phone is heard.
void init();
/// As phones take numbers: "6", "0.1"; whole ones with all their digits.
std::string text(double number);
std::string text(int64_t number);
}  // namespace Sdk
