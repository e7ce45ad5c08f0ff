#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "gamecore/modules/login/FullScreenView.h"

/// An account as the web edition of the game shows it in a picture: nine fields, joined by "|".
struct QrAccount {
    int64_t game_id = 0;
    std::string platform_name, account_name;
    int64_t agent_id = 0, server_id = 0;
    std::string role_id, ext, token;
    int64_t token_expire_time = 0;  // seconds since 1970

    /// Nothing when it is no such text: whatever stands in a scanned picture comes in here.
    static std::optional<QrAccount> parse(std::string_view text);
};

/// The login screen's part for the edition whose accounts are scanned: the scan panel, or the way in with the account
/// that was scanned last.
class QrLogin : public Node {
public:
    struct Screen {
        std::function<void(const QrAccount&)> onAccount;  // its servers are wanted
        std::function<void()> login;
    };
    explicit QrLogin(Screen screen);
    void onEnter() override;
    void showQRScanView();
    void onServerList();   // whatever came of it
    static void forget();  // the token is worth nothing any more
    const std::optional<QrAccount>& getAccount() const { return account_; }

private:
    void onScanResultHandler(const std::string& text);
    void take(QrAccount account);
    void showQRBtn(bool shown);

    Screen screen_;
    std::optional<QrAccount> account_;
    bool wantsServers_ = false;  // the list of the account that was scanned last is on its way
    Node *login_, *change_;
    Ref<> panel_;
};
