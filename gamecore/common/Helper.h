#pragma once
#include <string_view>

namespace Helper {
/// "你确定要退出游戏吗？" Asked once at a time.
void exitConfirm();

/// Whether a reply tells of success; if not, the player reads why: the server's own text, else the code's.
bool errorHandler(int code, std::string_view reason = {});
bool errorHandler(bool succ, std::string_view reason = {});
}  // namespace Helper
