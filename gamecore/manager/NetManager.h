#pragma once
#include <string>

/// The one connection to the game server: keeps it alive, logs in again after every connect, asks the player when it
/// broke during the game.
namespace NetManager {
void init();
void loginLinkServerSocket();  // connects unless it does already
bool isNetAvailbale();
void callBackNetState(int state);
void requestHeartBeat();  // at most one a second
void startreconnect();
void stopAutoReconnect();
/// The app is back from the background: watches the connection for some seconds.
void removeReconnectPanelAndConnect();
void startWaiterEffect();
void stopWaiterEffect();
void setCurrentAccount(const std::string& account);
}  // namespace NetManager
