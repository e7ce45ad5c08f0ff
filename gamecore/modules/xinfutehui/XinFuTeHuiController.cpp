// 新服特惠: offers of a new server.
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/xinfutehui/XinFuTeHuiEvents.h"
#include "gamecore/modules/xinfutehui/XinFuTeHuiModel.h"
#include "gamecore/modules/xinfutehui/XinFuTeHuiView.h"

// Ties the event to opening the view. The glow is a callback, so it follows `iconState`, which the
// view's constructor clears.
MODULE(xinfutehui) {
    PanelManager::opens<XinFuTeHuiView>(EventType::OPEN_CLOSE_XINFUTEHUI_VIEW);
    HudEntries::provide("xinfutehui", {.glows = [] { return XinFuTeHuiModel::getInstance().iconState; }});
}
