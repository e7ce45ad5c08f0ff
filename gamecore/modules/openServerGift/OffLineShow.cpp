// Back after a night.
#include "gamecore/common/goods/GoodsList.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/openServerGift/Guaji24View.h"
#include "gamecore/modules/openServerGift/OffLineEvents.h"
#include "gamecore/modules/openServerGift/OffLineModel.h"
#include "gamecore/modules/openServerGift/OffLineRewardView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"

// Fills the model by hand, without a server. No change is reported, so it has to run before the
// view is built. Level 85 lies above kOpenLevel, which is 79.
static void beAway() {
    myRole().attr.level = 85;
    auto& model = OffLineModel::getInstance();
    // 18725 seconds are 5 hours, 12 minutes and 5 seconds. The seven ids become the lines of the
    // log.
    model.infor = m_offline_hang_info_toc{.offline_time = 18725,
                                          .offline_exp = 34978300,
                                          .get_equip_num = 26,
                                          .pick_level = 1,
                                          .pick_level_num = 60,
                                          .pick_grade_num = 1,
                                          .ids = {1031008, 1041008, 1052008, 1062008, 1072008, 1083008, 1093008}};
    model.depot = {50, sampleGoods()};
}
SHOW_VIEW(OffLineRewardView) {
    beAway();
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW, kOpen);
}
// Skips beAway(), so no record is put in: with infor empty, time and experience count as 0 and the
// claim button is grey.
SHOW_VIEW(OffLineRewardNone) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW, kOpen); }
SHOW_VIEW(FetchOffLineRewardView) {
    beAway();
    // Pushed directly, as the dialog has no event of its own. Its constructor reads time,
    // experience and price from the model, so beAway() comes first.
    PanelManager::push(make<FetchOffLineRewardView>());
}
SHOW_VIEW(Guaji24View) {
    beAway();
    Dispatcher::dispatchEvent(EventType::OPEN_GUAJI_24_VIEW, kOpen);
}
