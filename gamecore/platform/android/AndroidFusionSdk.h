#pragma once
#include <map>

#include "gamecore/platform/Sdk.h"

/// The SDK that stands for all publishers' on Android. It is asked with JSON and answers with bridge messages.
class AndroidFusionSdk : public SdkInterface {
public:
    void login(const std::string& platform) override;
    void logout() override;
    void pay(const SdkOrder& order) override;
    void enterGame(bool isNewRole) override;
    void roleLevelChanged() override;
    void switchAccount() override;
    /// True: the SDK leads out of the game itself.
    static bool exitSDK();
    /// Past the game server's order, in a publisher's own words.
    static void payNow(const std::vector<std::string>& what, const std::string& first = {},
                       const std::string& second = {});

    void sdkJavaListener(const std::string& function, const std::string& code, const std::string& message);

private:
    using Fields = std::map<std::string, std::string>;
    static void callJavaWithJsonStr(const char* method, const Fields& fields);
    /// Tells the publisher of the hero; `why`: "1" he is new, "2" his level rose, "3" he entered.
    static void submitGameRoleInfo(const char* why, int64_t levelUpTime);

    std::string lastPlatform_ = "qq";
};
