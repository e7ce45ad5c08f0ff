/*
 * Four previews open the same window, one for each kind from 1 to 4, after giving the player a
 * fixed level, sex and outfit for it to read.
 */
#include "gamecore/modules/godEquips/GodEquipsView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

static void open(int kind) {
    myRole().attr = {.level = 80, .category = 1, .skin = {.weapon = 1011011, .clothes = 1021011}};
    myRole().base.sex = 1;
    Showcase what;
    what.index = kind;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOD_EQUIPS_VIEW, what);
}
SHOW_VIEW(GodEquipsView) { open(1); }
SHOW_VIEW(GodEquipsViewWings) { open(2); }
SHOW_VIEW(GodEquipsViewTitle) { open(3); }
SHOW_VIEW(GodEquipsViewSeal) { open(4); }
