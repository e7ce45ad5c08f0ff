#include "gamecore/modules/role/HiddenEquips.h"

#include "engine/base/Singleton.h"

static std::vector<p_goods>& all() {
    struct Hidden {
        std::vector<p_goods> records;
    };
    return singleton<Hidden>().records;
}

const std::vector<p_goods>& HiddenEquips::getCannotSeeEquips() { return all(); }

bool HiddenEquips::keep(const p_goods& record) {
    if (record.type < 6001 || record.type > 6003) return false;
    std::erase_if(all(), [&](const p_goods& known) { return known.id == record.id; });
    all().push_back(record);
    return true;
}

void HiddenEquips::forget() { all().clear(); }
