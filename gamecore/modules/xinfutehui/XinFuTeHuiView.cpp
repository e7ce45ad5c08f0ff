/*
 * Builds one tab for each configured group that `PackPage` can show, and picks the tab to open
 * first. Opening the view also ends the glow of its button.
 */
#include "gamecore/modules/xinfutehui/XinFuTeHuiView.h"

#include <algorithm>

#include "gameconfig/openServerPackageVO.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/xinfutehui/PackPage.h"
#include "gamecore/modules/xinfutehui/XinFuTeHuiModel.h"

static std::vector<UITabBasePanel::Tab> tabs() {
    std::vector<UITabBasePanel::Tab> tabs;
    for (const auto* row : gameconfig::openServerPackageVO2)
        if (PackPage::shows(row->configType))
            tabs.push_back({std::string(row->labelName),
                            [group = row->configType](Size room) { return make<PackPage>(room, group); }});
    return tabs;
}
// Index 0 means the last tab. Other values are clamped: with five tabs, 9 opens the fifth.
static int firstOf(const OpenClose& what) {
    const int count = int(tabs().size());
    return what.index ? std::clamp(what.index, 1, count) : count;
}

XinFuTeHuiView::XinFuTeHuiView(const OpenClose& what)
    : UITabBasePanel({.title = "#xinfutehui/title.png"}, tabs(), {.first = firstOf(what)}) {
    // Cleared before the event goes out, so whoever reads the flag on it finds the new value.
    XinFuTeHuiModel::getInstance().iconState = false;
    Dispatcher::dispatchEvent(EventType::REQUEST_MODIFY_MAINUI_ICON, HudIcons{.floor = 2});
}
