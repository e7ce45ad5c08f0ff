/*
 * Asks the player whether to quit and turns a reply into a bool, putting up a notice when a
 * failure has something to say.
 */
#include "gamecore/common/Helper.h"

#include "gameconfig/errorCode.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Native.h"

void Helper::exitConfirm() { msd().arpgexit("提示", "你确定要退出游戏吗？", "确定", "取消"); }

bool Helper::errorHandler(int code, std::string_view reason) {
    if (code == 0) return true;
    const auto* row = gameconfig::errorCode[code];
    // The server's words win; a code without a row shows its number, as "未知错误码：7".
    if (!reason.empty()) NotifyOnScreen::add(std::string(reason));
    else NotifyOnScreen::add(row ? std::string(row->codeReason) : "未知错误码：" + std::to_string(code));
    return false;
}
bool Helper::errorHandler(bool succ, std::string_view reason) {
    if (!succ && !reason.empty()) NotifyOnScreen::add(std::string(reason));
    return succ;
}
