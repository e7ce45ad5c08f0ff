#include "gamecore/scene/MapThings.h"

#include <vector>

#include "engine/base/Singleton.h"

namespace {
struct Kind {
    int first, last;
    std::function<void(int64_t)> act;
};
struct Kinds {
    std::vector<Kind> all;
};
}  // namespace

void MapThings::provide(int firstType, int lastType, std::function<void(int64_t)> act) {
    singleton<Kinds>().all.push_back({firstType, lastType, std::move(act)});
}
bool MapThings::run(int typeId, int64_t id) {
    for (const Kind& kind : singleton<Kinds>().all)
        if (kind.first <= typeId && typeId <= kind.last) return kind.act(id), true;
    return false;
}
