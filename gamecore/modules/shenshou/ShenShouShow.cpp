// Divine beasts before the first level, on the way, and at their end.
#include "gameconfig/shenshou.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/shenshou/ShenShouEvents.h"
#include "gamecore/modules/shenshou/ShenShouModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Assigns info directly instead of through setModel(), so this alone tells no observer.
static void be(ShenShouModel::Info info) {
    myRole().attr = {.level = 100, .category = 1, .grade = 8};
    ShenShouModel::getInstance().info = info;
}
static void openAt(ShenShouModel::Info info) {
    be(info);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENSHOU_VIEW, kOpen);
    // Makes up for the direct assignment in be(): the window, open by now, is told of the change
    // as if it had come from the server.
    ShenShouModel::getInstance().modelChanged(&ShenShouModel::info);
}
SHOW_VIEW(ShenShouView) { openAt({87, 3, 2}); }
SHOW_VIEW(ShenShouViewAtTheStart) { openAt({0, 1, 0}); }
SHOW_VIEW(ShenShouViewAtTheTop) { openAt({150, 5, 5}); }
SHOW_VIEW(ShenShouAdvanceView) {
    be({87, 3, 2});
    // Takes the item from the same row that the window reads its cost from, so the 420 pieces
    // count towards that cost whatever the table names there.
    const int fruit = ShenShouModel::getRow(87)->item[0].id;
    BagModel::getInstance().getKindOfGoodsModelByTypeid(fruit).p_goods.num = 420;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENSHOU_ADVANCE_VIEW, ItemWindow{});
}
