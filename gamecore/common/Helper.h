#pragma once

namespace Helper {
/// "你确定要退出游戏吗？" Asked once at a time.
void exitConfirm();
}  // namespace Helper
