// 摇钱树: shaken for money.
#include "gamecore/modules/caishen/CaishenController.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/GameEffects.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/caishen/CaishenEvents.h"
#include "gamecore/modules/caishen/CaishenModel.h"
#include "gamecore/modules/caishen/CaishenView.h"
#include "gamecore/modules/mainUI/HudEntries.h"

namespace {

CaishenModel& model() { return CaishenModel::getInstance(); }
void noticeChanged() { HudEntries::noticeChanged("caishen"); }

void showInfo(const m_caishen_info_toc& m) {
    // A type of its own, so that the key has a singleton to itself and lasts from one message to
    // the next.
    struct Timer {
        int key = 0;
    };
    model().setData(m);
    noticeChanged();
    int& key = singleton<Timer>().key;  // the next shake is ready also while nobody looks
    // Each message brings a new rest, so the timer of the last one has to go, or its notice would
    // come at the wrong time.
    TimerManager::clearTimeOut(key);
    // One second more than the rest: 130 seconds wait 131, so that getRest() has reached 0 when
    // the notice is counted anew. A key of 0 means that no timer runs.
    key = m.cd > 0 ? TimerManager::addTimeOut([](float) { noticeChanged(); }, float(m.cd) + 1) : 0;
}

void showFetch(const m_caishen_fetch_toc& m) {
    // A refusal ends here, before the silver is announced or stored, and the true state is asked
    // for.
    if (!Helper::errorHandler(m.err_code, m.reason)) return CaishenController::askInfo();  // as it really is
    if (m.is_force) NotifyOnScreen::add("强征成功！");
    const std::string paid = m.cost_gold > 0 ? "消耗了" + std::to_string(m.cost_gold) + "元宝！" : "";
    NotifyOnScreen::add(paid + "获得" + std::to_string(m.silver) + (m.is_force ? "金币" : "绑定金币"));
    // Stored even while the window is closed; only the falling silver needs a view to fall on.
    model().setModel(&CaishenModel::fallen, m, true);
    if (auto* view = PanelManager::getView<CaishenView>()) GameEffects::showDropSilverEffect(view);
}

}  // namespace

void CaishenController::askInfo() { ProtoManager::send(m_caishen_info_tos{}); }
void CaishenController::getReward() { ProtoManager::send(m_caishen_fetch_tos{.is_force = false}); }
void CaishenController::getRewardForce() { ProtoManager::send(m_caishen_fetch_tos{.is_force = true}); }
void CaishenController::clearCD() { ProtoManager::send(m_caishen_clear_cd_tos{}); }

MODULE(caishen) {
    PanelManager::opens<CaishenView>(EventType::OPEN_CLOSE_CAISHEN_VIEW);
    HudEntries::provide("caishen", {.notice = [] { return RedMark(model().isNotice()); }});
    forgetWithRole([] { model().forget(); });
    // Asks a moment after the day has changed, as the used shakes are counted by day.
    renewDaily([] { TimerManager::addTimeOut([](float) { CaishenController::askInfo(); }, 1.5f); });
    ProtoManager::addListenServer(showInfo);
    // Refusals have to come through as well, because showFetch() answers them itself.
    ProtoManager::addListenServer(showFetch, ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_caishen_clear_cd_toc&) {});
}
