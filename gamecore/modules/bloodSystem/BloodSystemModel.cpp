#include "gamecore/modules/bloodSystem/BloodSystemModel.h"

#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "proto/blood.h"

MODULE(bloodSystem) {
    ProtoManager::addListenServer([](const m_blood2_info_toc& m) {
        BloodSystemModel::getInstance().setModel(&BloodSystemModel::level, m.level, true);
    });
}
