#pragma once
#include <optional>
#include <string>

#include "gamecore/modules/login/FullScreenView.h"
#include "gamecore/modules/login/ServerList.h"

class EditBox;
class Label;
class QrLogin;
class Sprite;
class UIButton;

/// Account, server and the way in.
class LoginView : public FullScreenView {
public:
    LoginView();
    void onEnter() override;
    void onExit() override;
    /// The server knows no account by what it was sent: another one has to be scanned.
    void showQRScanView();

private:
    void showNoticeView();  // once, on the first screen of a player's run
    void buildLogin();
    void buildAccount();
    void buildServer();
    bool onAccountTyped();                     // false: he was told why it cannot be one
    void exeView(const std::string& account);  // in place of typing it
    void onLoginBtnClickedHandler();

    void requestServerList();
    void endWaiting();  // for the list, which he pressed too soon for
    void applyServerList(const std::string& reply);
    void chooseInitialServer();
    void selectServer(const ServerEntry& server);
    void forgetServer();
    void setQRDefaultServer();  // that of the scanned account
    void updateServerStatus();
    void startEffect();

    std::string loginName_;
    std::optional<ServerEntry> server_;
    bool mayShowNotice_ = false;
    bool asksForServers_ = false, waits_ = false;
    EditBox* account_ = nullptr;  // none: a publisher knows the player, or he is scanned
    QrLogin* qr_ = nullptr;
    Node *logo_ = nullptr, *panel_ = nullptr, *login_ = nullptr;
    class MultiLabel* serverName_ = nullptr;
    Label* status_ = nullptr;
    Sprite* mark_ = nullptr;
    UIButton* change_ = nullptr;
};

/// Until the next noon, for the daily notice.
int secondsToNoon(int hour, int minute);
