#include "gamecore/modules/depot/DepotItem.h"

#include "gamecore/manager/Dispatcher.h"

void DepotItem::isTouchEnable() {
    BagItem::isTouchEnable();
    options_.dragEnable = false;
}

void DepotItem::clickedHandler() {
    const int64_t id = getModel() ? getModel()->p_goods.id : 0;
    if (id) Dispatcher::dispatchEvent(move_, id);
    else BagItem::clickedHandler();
}
