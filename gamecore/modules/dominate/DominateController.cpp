// 称霸天下: the window of conquests, and when the gods may be fought again.
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/dominate/DominateEvents.h"
#include "gamecore/modules/dominate/DominateView.h"
#include "gamecore/modules/dominate/ZhuShenZhanModel.h"
#include "gamecore/modules/dungeon/DungeonEvents.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIPushView.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/fame.h"

namespace {

using namespace EventType;
constexpr std::string_view kConquest = "domiante";
constexpr int kCalledFrom = 80;

ZhuShenZhanModel& gods() { return ZhuShenZhanModel::getInstance(); }
bool isOpen() {
    // who gave a level for cultivation finds his way back
    return ZhuShenZhanModel::isOpen(*ZhuShenZhanModel::getChapterData(1)[0]) || myRole().attr.grade > 0;
}

void pauseChanged() {
    HudEntries::noticeChanged(kConquest);
    if (!gods().mayFight() || myRole().attr.level < kCalledFrom) return MainUIPushView::removePush(PushType::GodWar);
    MainUIPushView::addPush(PushType::GodWar, [] {
        Dispatcher::dispatchEvent(OPEN_CLOSE_DOMINATE_VIEW, OpenClose{.index = DominateView::WarOfGods});
    });
}

void godswar_cd(const m_godswar_cd_toc& m) {
    const int map = GameGlobal().map.mapId;
    const bool isNew = m.map_id > gods().getChallengeMapId();
    gods().told(m.left_cd, m.map_id);
    if (isNew && m.map_id == map) Dispatcher::dispatchEvent(SHOW_GUIDE_TIP_LEAVE);
}

}  // namespace

MODULE(dominate) {
    PanelManager::opens<DominateView>(OPEN_CLOSE_DOMINATE_VIEW);
    HudEntries::provide(kConquest, {.notice = []() -> RedMark {
                                        return HallOfFameModel::getInstance().isNotice() +
                                               (isOpen() && gods().mayFight());
                                    },
                                    .isOpen = isOpen});
    gods().rewardNotice.connect(pauseChanged).keep();
    ProtoManager::addListenServer(godswar_cd);
    forgetWithRole([] { gods().forget(); });
    Dispatcher::addEventListener(
        GAME_ENTER, [] { TimerManager::addTimeOut([](float) { ProtoManager::send(m_godswar_cd_tos{}); }, 1); });
    // they may be at war already when he is strong enough to be called
    Dispatcher::addEventListener(ROLE_LEVEL_CHANGED, [](const LevelChange& c) {
        if (c.oldValue < kCalledFrom && c.newValue >= kCalledFrom) ProtoManager::send(m_godswar_cd_tos{});
    });
    Dispatcher::addEventListener(CHANGED_MAP, [] { Dispatcher::dispatchEvent(OPEN_CLOSE_DOMINATE_VIEW, kClose); });
}
