#include "gamecore/common/MenuAt.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"

static constexpr float kMargin = 12;  // to the screen's edge

void ui::showMenuAt(DropDownMenu::Options menu, Vec2 at) {
    Node* layer = LayerManager().windowLayer;
    auto view = make<DropDownMenu>(std::move(menu));
    const Size size = view->getContentSize(), room = Screen::size();
    const auto within = [](float wanted, float most) { return std::clamp(wanted, kMargin, std::max(kMargin, most)); };
    const Vec2 corner{within(at.x, room.width - size.width - kMargin),
                      within(at.y - size.height, room.height - size.height - kMargin)};
    layer->addChild(std::move(view), layer->fromScreen(corner), PanelManager::getNextOrder());
}
