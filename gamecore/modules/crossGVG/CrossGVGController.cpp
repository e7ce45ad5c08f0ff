#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossGVG/CrossGVGModel.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "proto/crossgvg.h"

bool CrossGVGModel::isInMap() { return GameGlobal().map.mapId == 300007; }
void CrossGVGModel::requestFlags() { ProtoManager::send(m_cross_gvg_flag_list_tos{}); }

MODULE(crossGVG) {
    ProtoManager::addListenServer([](const m_cross_gvg_flag_list_toc& m) {
        CrossGVGModel::getInstance().setModel(&CrossGVGModel::limitFlagsData, m.flag_list, true);
        // asked for once more, the panel would close
        if (!PanelManager::isViewExist("MapPanel")) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_MAP_PANEL, kOpen);
    });
}
