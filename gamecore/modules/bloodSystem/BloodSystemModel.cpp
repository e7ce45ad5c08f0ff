// 血脉: blood lines.
#include "gamecore/modules/bloodSystem/BloodSystemModel.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bloodSystem/BloodSystemView.h"
#include "proto/blood.h"

// isTold is set before the level, because setting the level runs the view's refresh, which reads
// both. The last argument reports the level even if it is unchanged: a first answer of 0 must
// still be drawn.
static void tell(int level, bool isTold) {
    BloodSystemModel::getInstance().isTold = isTold;
    BloodSystemModel::getInstance().setModel(&BloodSystemModel::level, level, true);
}

MODULE(bloodSystem) {
    PanelManager::opens<BloodSystemView>(EventType::OPEN_CLOSE_BLOOD_SYSTEM_VIEW);
    // Another role starts untold, so the old level is not shown for it.
    forgetWithRole([] { tell(0, false); });
    ProtoManager::addListenServer([](const m_blood2_info_toc& m) { tell(m.level, true); });
    ProtoManager::addListenServer(
        [](const m_blood2_up_toc& m) {
            Helper::errorHandler(m.err_code, m.reason);
            // Frees the question after a refusal too, so that the button can ask again.
            askOnceOf<BloodSystemView>().answered();
            ProtoManager::send(m_blood2_info_tos{});  // the step itself tells no level
        },
        ProtoManager::Refusals::Heard);
}
