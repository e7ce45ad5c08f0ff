// 挂机经验: what was earned while away.
#include "gameconfig/offline.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/openServerGift/Guaji24View.h"
#include "gamecore/modules/openServerGift/OffLineEvents.h"
#include "gamecore/modules/openServerGift/OffLineModel.h"
#include "gamecore/modules/openServerGift/OffLineRewardView.h"

namespace {

// Held through ofRole, so another role in the same session starts with a flag of its own.
struct Welcome {
    bool isDecided = false;
};
OffLineModel& model() { return OffLineModel::getInstance(); }

/// The first answer decides: later ones come when a line broke, or after he has taken something.
void welcome() {
    // The flag is set before the checks below, so a first answer that falls short uses up the
    // chance. With a panel_time of 60, an answer of 59 seconds and then one of 3600 opens nothing.
    if (std::exchange(ofRole<Welcome>().isDecided, true)) return;
    const offlineRow* row = OffLineModel::row();
    // infor is read without a test, so the record must be in the model before this is called. No
    // row for his grade means no welcome.
    if (!row || !OffLineModel::isOldEnough() || model().infor->offline_time < row->panel_time) return;
    Unasked::window("offLine", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW, kOpen); });
}

}  // namespace

MODULE(offLine) {
    PanelManager::opens<OffLineRewardView>(EventType::OPEN_CLOSE_OFFLINE_REWARD_VIEW);
    PanelManager::opens<Guaji24View>(EventType::OPEN_GUAJI_24_VIEW);
    // The mark is worked out from the model whenever it is asked for, so whoever changes notice
    // has to call noticeChanged afterwards.
    HudEntries::provide("24guaji", {.notice = [] { return RedMark(model().notice ? "N" : ""); }});
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        TimerManager::addTimeOut(
            [](float) {
                ProtoManager::send(m_offline_exp_op_tos{});
                ProtoManager::send(m_offline_hang_info_tos{});
            },
            0.3f);
    });
    ProtoManager::addListenServer(
        [](const m_offline_exp_op_toc& m) { model().setModel(&OffLineModel::expOp, std::optional(m), true); });
    ProtoManager::addListenServer([](const m_offline_hang_info_toc& m) {
        // Stored first, because welcome() reads the time from the model and not from the message.
        model().setModel(&OffLineModel::infor, std::optional(m), true);
        welcome();
    });
    ProtoManager::addListenServer([](const m_offline_hang_fetch_toc&) {});  // a refusal says why
    ProtoManager::addListenServer([](const m_offline_depot_info_toc& m) {
        // Capacity and goods are replaced together, so the page does not show a new count against
        // an old size.
        model().setModel(&OffLineModel::depot, OffLineModel::Depot{m.depot_num, m.goods_lst}, true);
    });
    ProtoManager::addListenServer([](const m_offline_depot_fetch_toc& m) {
        NotifyOnScreen::add("取出物品成功!");
        // The pieces leave the local depot by their ids; no new list is asked for here.
        model().take(m.goods);
    });
    ProtoManager::addListenServer([](const m_offline_hang_notice_toc& m) {
        model().setModel(&OffLineModel::notice, m.is_show > 0);
        HudEntries::noticeChanged("24guaji");
    });
}
