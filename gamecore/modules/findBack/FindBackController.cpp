// 资源找回: what one missed yesterday.
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/findBack/FindBackEvents.h"
#include "gamecore/modules/findBack/FindBackTipView.h"
#include "gamecore/modules/findBack/FindBackView.h"
#include "gamecore/modules/onlineReward/RewardHall.h"

static FindBackModel& model() { return FindBackModel::getInstance(); }

// The model's changed signal drives the hall's mark, so the server listeners below only have to
// update the model.
MODULE(findBack) {
    PanelManager::opens<FindBackTipView>(EventType::OPEN_CLOSE_FINDBACK_TIP_VIEW);
    RewardHall::provide(RewardHall::FindBack, {.label = "资源找回",
                                               .make = [](Size room) { return make<FindBackView>(room); },
                                               .notice = [] { return RedMark(model().countAll() > 0 ? "N" : ""); }});
    model().changed.connect(RewardHall::changed).keep();
    // belongTo comes before the request, so another role's runs are gone while the answer is still
    // under way. The request itself waits 0.3 seconds.
    renewDaily([] {
        model().belongTo(DataGlobal().myId);
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_retrieve_info_tos{}); }, 0.3f);
    });
    ProtoManager::addListenServer([](const m_retrieve_info_toc& m) { model().initData(m.list); });
    ProtoManager::addListenServer([](const m_retrieve_reward_toc& m) {
        NotifyOnScreen::add("找回成功");
        model().updateData(m);
    });
    // This answer names only the weekday, so the whole day is dropped, whereas the single answer
    // above takes off a number of runs from one entry.
    ProtoManager::addListenServer([](const m_retrieve_all_toc& m) {
        NotifyOnScreen::add("找回成功");
        model().clearDay(m.week);
    });
}
