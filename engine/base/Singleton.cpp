#include "engine/base/Singleton.h"

#include <utility>
#include <vector>

static std::vector<SingletonSlot*>& made() {
    static std::vector<SingletonSlot*> slots;
    return slots;
}

void rememberSingleton(SingletonSlot& slot) { made().push_back(&slot); }

void destroySingletons() {
    while (!made().empty()) {
        SingletonSlot* slot = made().back();
        made().pop_back();
        slot->destroy(slot->object);  // still reachable while it ends
        slot->object = nullptr;
    }
}
