#pragma once
#include <string>

/// Telling friends of the game through the phone's other apps.
namespace ShareController {
/// What the edition's table says, by way of "WechatMoments", "Wechat" or "QQ". Only Android phones can.
void doShare(const std::string& sharePlatform);
}  // namespace ShareController
