#pragma once
#include <optional>
#include <string>

#include "gamecore/modules/login/FullScreenView.h"
#include "gamecore/modules/login/ServerList.h"

class EditBox;
class Label;
class Sprite;
class UIButton;

/// Account, server and the way in.
class LoginView : public FullScreenView {
public:
    LoginView();
    void onEnter() override;
    void onExit() override;

private:
    void buildAccount();
    void buildServer();
    void onAccountTyped();
    void exeView(const std::string& account);  // in place of typing it
    void onLoginBtnClickedHandler();

    void requestServerList();
    void applyServerList(const std::string& reply);
    void chooseInitialServer();
    void selectServer(const ServerEntry& server);
    void updateServerStatus();
    void startEffect();

    std::string loginName_;
    std::optional<ServerEntry> server_;
    EditBox* account_ = nullptr;
    Label *serverName_ = nullptr, *status_ = nullptr;
    Sprite* mark_ = nullptr;
    UIButton* change_ = nullptr;
};
