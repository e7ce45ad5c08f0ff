#include "proto/login.h"
#pragma once
#include <string>

struct QrAccount;

/// The road from the account to the map. The server chooses the role by itself once the account is known; it is applied
/// when both it and the loaded features are there, in whichever order they come.
namespace LoginController {
/// In the edition's own way, when the player logs in and after every new connection.
void authenticate(const std::string& account);
void sendAuthRequest(const std::string& account);
void setQrCodeParam(const QrAccount& account);  // that comes in by its scanned picture
std::string channelTag();                       // the store this client came from
std::string loginPlatform();                    // the edition that the player logs in to, and by which way
void sendRoleNameRequest(int sex);
/// The answer comes with CREATE_ROLE_ANSWERED.
void sendCreateRoleRequest(const std::string& name, int sex, int category);
void m_step_record_write_tos(int num);  // how far a new player got
bool isNeedConsiderStatus();            // true: closed servers may be entered

void setGameInfo();  // the features are there
bool startGame();    // and everything that the first moments need; false: the role is not

/// The name of the server that the player enters.
void setCurrentServer(const std::string& name);
const std::string& getCurrentServer();

/// Tells the player something in passing, over whatever screen of this road is open.
void notice(const std::string& text);

/// The server wants a newer client: asks the web endpoint and tells the player.
void noticeUprade();
void setReinstallPending();
}  // namespace LoginController
