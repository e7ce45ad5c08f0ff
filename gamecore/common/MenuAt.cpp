#include "gamecore/common/MenuAt.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"

void ui::showMenuAt(DropDownMenu::Options menu, Vec2 at) {
    Node* layer = LayerManager().windowLayer;
    auto view = make<DropDownMenu>(std::move(menu));
    const Size size = view->getContentSize(), room = Screen::size();
    const Vec2 corner{std::clamp(at.x, 0.f, std::max(0.f, room.width - size.width)),
                      std::clamp(at.y - size.height, 0.f, std::max(0.f, room.height - size.height))};
    layer->addChild(std::move(view), layer->fromScreen(corner), PanelManager::getNextOrder());
}
