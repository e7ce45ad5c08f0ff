// 挂机修炼: experience for who stands still.
#include <algorithm>

#include "gameconfig/guaji.h"
#include "gameconfig/levelVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/activity/ActivityModel.h"
#include "gamecore/modules/guaJiPractice/GuaJiParacticeView.h"
#include "gamecore/modules/guaJiPractice/GuajiEvents.h"
#include "gamecore/modules/guaJiPractice/GuajiModel.h"
#include "gamecore/modules/guaJiPractice/NpcActivityExpGetView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/TrackerRows.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/SceneModule.h"
#include "proto/guaji.h"

static GuajiModel& model() { return GuajiModel::getInstance(); }

GuajiStore GuajiModel::now() const {
    const int64_t time = GameGlobal().serverTime;
    return told.after(int(time - growsSince.value_or(time)), perStep_, getMax());
}
void GuajiModel::settle(GuajiStore store, bool grows) {
    const auto* level = gameconfig::levelVO[myRole().attr.level];
    told = store;
    perStep_ = level ? level->onlinePracticeExp : 0;
    growsSince = grows ? std::optional(GameGlobal().serverTime) : std::nullopt;
}
int64_t GuajiModel::getMax() { return gameconfig::guaji[1]->max_exp; }
int64_t GuajiModel::price(int64_t exp, int times) {
    const guajiRow& rule = *gameconfig::guaji[1];
    return (exp + rule.perExp - 1) / rule.perExp * (times == 2 ? rule.fee_rate2 : times == 3 ? rule.fee_rate3 : 0);
}

/// One practises in the safe part of the main city.
static bool practises() { return GameGlobal().map.mapId == kCity && SceneModule::isSafe(); }
static void store(GuajiStore told) {
    model().settle(told, practises());
    model().changed();
}
static void placeChanged() {
    if (practises() != model().growsSince.has_value()) model().settle(model().now(), practises());
    Dispatcher::dispatchEvent(EventType::REQUEST_MODIFY_MAINUI_ICON, HudIcons{.floor = 3});
    if (!practises()) Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUAJIPARACTICE_VIEW, kClose);
}

MODULE(guaJiPractice) {
    PanelManager::opens<GuaJiParacticeView>(EventType::OPEN_CLOSE_GUAJIPARACTICE_VIEW);
    HudEntries::provide("afxiulian", {.isOpen = practises, .open = [] {
                                          auto* view = PanelManager::getView<GuaJiParacticeView>();
                                          if (view) view->onCloseClickedHandler();
                                          else
                                              Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUAJIPARACTICE_VIEW,
                                                                        kOpen);
                                      }});
    Dispatcher::addEventListener(EventType::NOTIFY_SAFE_AREA, [](bool) { placeChanged(); });
    Dispatcher::addEventListener(EventType::CHANGED_MAP, placeChanged);
    // what was gained before is worth what it was worth then
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [] { model().settle(model().now(), practises()); });
    PanelManager::opens<NpcActivityExpGetView>(EventType::OPEN_CLOSE_GUAJI_PRACTICE_VIEW);
    ProtoManager::addListenServer([](const m_guaji_info_toc& m) {
        store({std::max(0, GuajiStore::kADay - m.time), m.exp});
    });
    ProtoManager::addListenServer([](const m_guaji_fetch_toc&) {
        NotifyOnScreen::add("领取经验成功");
        store({model().now().left, 0});
    });
}

MODULE(hangupPractice) {
    constexpr int kQuietPlaces = 33;
    const auto untilHeWasThere = []() -> std::optional<std::string> {
        const auto* count = ActivityModel::getInstance().getActivityInfoById(kQuietPlaces);
        return count && count->join_times ? std::nullopt : std::optional(std::string());
    };
    TrackerRows::provideDaily(kQuietPlaces, untilHeWasThere, [] { return false; });  // hunting pays more
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_HANGUPPRACTICE_VIEW, [](const OpenClose&) {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUAJI_PRACTICE_VIEW, kOpen);
    });
    const auto settleOffline = [](const m_lixianguaji_info_toc& m) { model().setModel(&GuajiModel::offline, m, true); };
    ProtoManager::addListenServer([=](const m_lixianguaji_info_toc& m) {
        settleOffline(m);
        if (m.giftnum > 0) NotifyOnScreen::add("离线挂机礼包" + std::to_string(m.giftnum) + "个，可到挂机使者处领取");
    });
    ProtoManager::addListenServer([=](const m_lixianguaji_fetch_toc&) {
        NotifyOnScreen::add("领取成功");
        settleOffline({});
    });
}
