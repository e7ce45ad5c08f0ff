#include "gamecore/ui/OfRole.h"

#include <vector>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/ui/Observers.h"

namespace {
struct Known {
    std::vector<RoleEntry::Facts> facts;
};
std::vector<RoleEntry::Facts>& known() { return singleton<Known>().facts; }

/// Whatever the former one was asked, shown or promised concerns nobody any more.
void clearScreen() {
    Dispatcher::dispatchEvent(EventType::GAME_NET_DISCONNECT);
    GameGlobal().alreadyEnterGame = false;  // the new one's first map tells GAME_ENTER, also on the same line
    PanelManager::clearView();
    const LayerManagerState& layers = LayerManager();
    for (Node* layer : {layers.uiLayer, layers.windowLayer, layers.topLayer, layers.alertLayer})
        layer->removeAllChildren();
}
}  // namespace

void RoleEntry::add(Facts facts) { known().push_back(facts); }

// by place: who forgets or looks may be the first to ask for somebody else's facts
RoleEntry::RoleEntry(int64_t role) : isAnother_(std::exchange(DataGlobal().myId, role) != role) {
    if (!isAnother_) return;
    if (GameGlobal().loaded) clearScreen();
    DataGlobalState& shared = DataGlobal();
    shared.month_vip = shared.isSingleMan = false;
    shared.month_vip_lv = shared.childrenNum = 0;
    for (size_t i = 0; i < known().size(); ++i) known()[i].forget();
}
RoleEntry::~RoleEntry() {
    if (isAnother_) tellObserversAnew();
}
void tellObserversAnew() {
    for (size_t i = 0; i < known().size(); ++i) known()[i].tell();
}
