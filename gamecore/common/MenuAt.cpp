/*
 * Places a menu by its upper left corner near a point of the screen, moves it inwards where it
 * would not fit, and removes it when a view is popped.
 */
#include "gamecore/common/MenuAt.h"

#include <algorithm>

#include "engine/app/Screen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"

static constexpr float kMargin = 12;   // to the screen's edge
static constexpr float kWindow = 572;  // what is opened in a window stands on its frame, under its tabs

void ui::showMenuAt(DropDownMenu::Options menu, Vec2 at) {
    Node* layer = LayerManager().windowLayer;
    auto view = make<DropDownMenu>(std::move(menu));
    const Size size = view->getContentSize(), room = Screen::size();
    // The lower bound gives way when the menu is too big, since std::clamp needs its bounds in
    // order. On a screen 720 high `least` is 74, but a menu 680 high has `most` 28 and is put
    // there.
    const auto within = [](float wanted, float least, float most) {
        return std::clamp(wanted, std::min(least, std::max(kMargin, most)), std::max(kMargin, most));
    };
    const Vec2 corner{within(at.x, kMargin, room.width - size.width - kMargin),
                      within(at.y - size.height, std::max(kMargin, (room.height - kWindow) / 2),
                             room.height - size.height - kMargin)};
    Node* shown = layer->addChild(std::move(view), layer->fromScreen(corner), PanelManager::getNextOrder());
    Dispatcher::addEventListener(shown->scope, EventType::VIEW_POPPED, [shown] { shown->removeSelf(); });
}
