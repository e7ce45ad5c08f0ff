#include "gamecore/modules/mainUI/HudButtons.h"

#include "gamecore/common/FloatingWindow.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"

void tapHudEntry(const HudEntry& entry, UIButton& button, bool below) {
    if (entry.children.empty()) return entry.open();
    FloatingWindow::Options window{.button = button.toScreen()(button.getBox().center()), .below = below};
    for (const HudEntry& child : entry.children) {
        if (!child.key.empty() && !child.isOpen()) continue;
        const auto& feature = HudEntries::feature(child.key);
        window.entries.push_back({.normal = std::string(child.picture),
                                  .click = [&child] { child.open(); },
                                  .glows = feature.glows && feature.glows() && !MainUIModel::getInstance().wasTapped(child.key),
                                  .red = feature.notice ? feature.notice() : RedMark()});
    }
    ui::createFloatingWindow(std::move(window));
}
