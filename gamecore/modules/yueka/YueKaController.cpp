#include "gamecore/DataGlobal.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/yueka/YueKaModel.h"

void YueKaModel::updateYueKaInfo(const m_vip_info_toc& told) {
    DataGlobal().month_vip = told.vip_level != 0;
    DataGlobal().month_vip_lv = told.vip_level;
    setModel(&YueKaModel::info, told, true);
}

MODULE(yueka) {
    ProtoManager::addListenServer([](const m_vip_info_toc& m) { YueKaModel::getInstance().updateYueKaInfo(m); });
    // dungeons, bags and bosses grant by it from the first moment on
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] { ProtoManager::send(m_vip_info_tos{}); });
}
