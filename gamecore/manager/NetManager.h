#pragma once
#include <string>

/// The one connection to the game server: keeps it alive and logs in again after every connect. A broken line comes
/// back by itself on the way into the game, as often as makes sense; then, and during the game, the player is asked. On
/// the login screen he only presses again.
namespace NetManager {
void init();
/// The player logs in. True: the line to the chosen server is there, and the account may be sent over it. Else it is
/// once the server is connected, unless that is under way already.
bool loginLinkServerSocket();
void onAuthenticated(bool accepted);  // what the server said to the account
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
