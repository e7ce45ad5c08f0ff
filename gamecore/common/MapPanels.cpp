// 副本: which panel stands on which map.
#include <vector>

#include "engine/base/Singleton.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/BossBaseView.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/util/VisibleRect.h"

namespace {

// The rules for panels in order of registration, and the panel put up last, shared by all the
// functions here.
struct Panels {
    struct Entry {
        std::function<bool(int mapId)> shows;
        MapPanels::Make make;
    };
    std::vector<Entry> entries;
    Ref<BossBaseView> shown;
};
Panels& panels() { return singleton<Panels>(); }

}  // namespace

// Takes the earlier panel down first, even when no rule fits the new map.
void MapPanels::showFor(int mapId) {
    Panels& p = panels();
    if (p.shown) p.shown->removeSelf();
    // From the back, so of several rules that fit a map the one registered last wins: with three
    // entries 2, 1 and 0 are asked. The test before the decrement ends the unsigned count at 0 and
    // copes with an empty list.
    for (size_t i = p.entries.size(); i-- > 0;) {
        if (!p.entries[i].shows(mapId)) continue;
        p.shown = LayerManager().uiLayer->addChild(p.entries[i].make(),
                                                   {VisibleRect::panelLeft(), Screen::size().height - kBelowTop}, 11);
        return;
    }
}

void MapPanels::provide(std::function<bool(int)> shows, Make make) {
    panels().entries.push_back({std::move(shows), std::move(make)});
}
BossBaseView* MapPanels::current() { return panels().shown.get(); }

MODULE(mapPanels) {
    Dispatcher::addEventListener(EventType::CHANGED_MAP, [] { MapPanels::showFor(GameGlobal().map.mapId); });
}
