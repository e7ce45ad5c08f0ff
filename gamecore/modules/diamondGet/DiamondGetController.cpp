// 在线红包: ingots for who stays online.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/Unasked.h"
#include "gamecore/manager/CoreEvents.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/diamondGet/DiamondGetEvents.h"
#include "gamecore/modules/diamondGet/DiamondGetModel.h"
#include "gamecore/modules/diamondGet/DiamondGetView.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/offers.h"

bool DiamondGetModel::isInTimeFn() {
    constexpr std::pair<const char*, const char*> kHours[] = {{"12:00:00", "14:00:00"}, {"18:00:00", "20:00:00"}};
    const std::string now = GameUtil::getFormatDate2(GameGlobal().serverTime);
    return std::ranges::any_of(kHours, [&](auto& hours) { return now >= hours.first && now <= hours.second; });
}

namespace {

constexpr int kFromLevel = 80;
DiamondGetModel& model() { return DiamondGetModel::getInstance(); }

void askIn(float seconds) {
    TimerManager::addTimeOut([](float) { ProtoManager::send(m_online_hongbao_info_tos{}); }, seconds);
}

void showInfo(const m_online_hongbao_info_toc& m) {
    model().can_fetch_id = m.can_fetch_id;
    if (!m.can_fetch_id) return;
    Unasked::invite(
        "redPacket", [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DIAMOND_GET_VIEW, kOpen); },
        [] { return model().can_fetch_id != 0; });
}

/// A refused packet stays where it is: the player has read why.
void showFetch(const m_online_hongbao_fetch_toc& m) {
    if (!Helper::errorHandler(m.err_code, m.reason)) return;
    model().can_fetch_id = m.can_fetch_id;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_DIAMOND_GET_VIEW, kClose);
}

}  // namespace

MODULE(diamondGet) {
    PanelManager::opens<DiamondGetView>(EventType::OPEN_CLOSE_DIAMOND_GET_VIEW);
    HudEntries::provide("zslq", {.glows = [] { return model().isCanReward(); }});
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        model().can_fetch_id = 0;
        if (myRole().attr.level >= kFromLevel) askIn(1);
    });
    Dispatcher::addEventListener(EventType::ROLE_LEVEL_CHANGED, [](const LevelChange& level) {
        if ((level.oldValue >= kFromLevel) != (level.newValue >= kFromLevel)) askIn(0.5f);
    });
    ProtoManager::addListenServer(showInfo);
    ProtoManager::addListenServer(showFetch, ProtoManager::Refusals::Heard);
}
