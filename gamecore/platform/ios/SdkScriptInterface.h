#pragma once
#include <map>
#include <string_view>

#include "gamecore/platform/Sdk.h"

/// The SDK of an iPhone. It is asked with named values and answers with messages of its own form.
class SdkScriptInterface : public SdkInterface {
public:
    enum Report { OTHER, ENTERED, REGISTERED, LEFT, NEW_ROLE, LEVEL_UP };  // why the SDK is told of the hero

    void login(const std::string& platform = {}) override;
    void logout() override;
    void pay(const SdkOrder& order) override;
    void enterGame(bool isNewRole) override;
    void roleLevelChanged() override;
    void switchAccount() override { exitGame(kSwitchText); }

    /// The player has to start anew; before the server knows him, another login does as well.
    void exitGame(const std::string& text);

    /// The store's statistics count what was really paid.
    static void payResultInfo(double price, const std::string& orderId);

    /// By which advertisers know this phone again; empty where its owner doesn't want that, and on all others.
    static std::string getIDFA() { return getDeviceInfo("IDFA"); }
    /// What an iPhone tells about itself by this name; empty on all others.
    static std::string getDeviceInfo(const char* key);

    static void listen();
    /// "function#code#(message)": two signs around the message, and no number is a failure.
    struct Message {
        std::string function;
        int code = -1;
        std::string text;
        static std::optional<Message> parse(std::string_view message);
    };
    /// "key:value#key#": what no "#" ends is left out.
    static std::map<std::string, std::string, std::less<>> parseLogin(std::string_view payload);

private:
    void hear(const Message& message);
    void onInit(int code, const std::string&);
    void onLogin(int code, const std::string& text);
    void onLoginout(int code, const std::string&);
    void onPayment(int code, const std::string&);
    void onNetChange(int, const std::string& text);
    void notifyAttrRoleInfo(Report why);

    int retry_ = 0, leaving_ = 0;
    bool entered_ = false;
};
