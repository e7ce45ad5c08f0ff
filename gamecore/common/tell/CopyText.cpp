#include "gamecore/common/tell/CopyText.h"

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/platform/Bridge.h"

bool CopyText::isPossible() {
    return DataGlobal().largeThenVersion_0_3_2() || GameGlobal().targetPlatform == Platform::Desktop;
}

void CopyText::copy(const std::string& text, const char* what) {
    std::optional<std::string> done;
    if (GameGlobal().targetPlatform == Platform::Android) done = Bridge::call(Bridge::kGameUtil, "copyText", {text});
    else if (GameGlobal().targetPlatform == Platform::Ios)
        done = Bridge::call(Bridge::kIosApp, "copyText", {{"cpText", text}, {"ext", ""}});
    else return;
    NotifyOnScreen::add(done && *done != "false" ? "复制成功！" : std::string("复制") + what + "失败！");
}
