#pragma once
#include <array>
#include <string>
#include <vector>

/// The edition whose players come with their QQ or WeChat account.
namespace MsdkController {
void init();
std::vector<std::string> getTokens();  // that the phone keeps for him
/// In place of the usual request for an account; every connection begins with it anew.
void loginConnect(const std::string& account);
/// An edition's id names the way in: "a_qq_b" becomes "a_weixin_b" when the player came by WeChat.
std::string loginPlatform(const std::string& edition, const std::string& way);
/// By the purse that many have on their phone; its eight texts are that purse's own.
void startzhifubao(const std::array<std::string, 8>& order);
}  // namespace MsdkController
