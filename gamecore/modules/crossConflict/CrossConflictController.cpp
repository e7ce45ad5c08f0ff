// "跨服争霸赛": guilds of all servers sign up, and two of them at a time storm each other's camp.
#include "gameconfig/cross_familylol_camp.h"
#include "gameconfig/cross_familylol_path.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/crossConflict/CrossConflictChooseView.h"
#include "gamecore/modules/crossConflict/CrossConflictEvents.h"
#include "gamecore/modules/crossConflict/CrossConflictInfoView.h"
#include "gamecore/modules/crossConflict/CrossConflictModel.h"
#include "gamecore/modules/crossConflict/CrossConflictResultView.h"
#include "gamecore/modules/crossConflict/CrossConflictView.h"
#include "gamecore/modules/crossServer/CrossHub.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/role/RoleController.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Player.h"

namespace {

using Model = CrossConflictModel;
constexpr int kTab = 5;
Model& model() { return Model::getInstance(); }

/// No way leads through the enemy's gate as long as it stands.
void setGate(bool closed) {
    static bool isClosed = false;
    static int map = 0;  // every arrival finds all ways open
    if (std::exchange(map, GameGlobal().map.mapId) != map) isClosed = false;
    const auto* enemy = Model::enemyCamp();
    const auto* gate = enemy ? gameconfig::cross_familylol_path[enemy->camp] : nullptr;
    if (!gate || std::exchange(isClosed, closed) == closed) return;
    for (const IdCount& at : gate->door_paths) {
        const Tile tile{at.id, int(at.count)};
        closed ? ElementsManager::inccell(tile, enemy->door_id) : ElementsManager::descell(tile);
    }
}

void info(const m_cross_familylol_info_toc& m) {
    if (!CrossHub::isAt(Model::kMap)) return;
    model().setModel(&Model::battle, std::optional(m), true);
    if (m.left_time) MapTime::set(GameGlobal().serverTime + m.left_time);
    if (Model::isInMap()) setGate(m.enmy_door_hp > 0);
}
/// He comes down from his horse: nobody rides against the lord of the field.
void boss(const m_cross_familylol_boss_toc& m) {
    if (!CrossHub::isAt(Model::kMap)) return;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    if (me && me->mdata.skin.mounts) RoleController::sendMountDown();
    model().bossAt = GameGlobal().serverTime + m.left_time;
    model().setModel(&Model::boss, std::optional(m), true);
}

}  // namespace

MODULE(crossConflict) {
    CrossHub::provide(kTab,
                      {.title = "跨服争霸赛",
                       .page = [](Size room) { return make<CrossConflictView>(room); },
                       .notice = []() -> RedMark { return model().hasReward() ? RedMark("N") : RedMark(false); }});
    PanelManager::opens<CrossConflictChooseView>(EventType::OPEN_CLOSE_CROSSCONFLICTCHOOSE_VIEW);
    MapPanels::provide<CrossConflictInfoView>(Model::kMap, Model::kMap);
    Dispatcher::addEventListener(EventType::GAME_ENTER, [] {
        constexpr float kLater = 3;  // seconds
        model().noAnswersCome();
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_cross_familylol_reward_info_tos{}); }, kLater);
    });
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        if (!Model::isInMap()) model().battle.reset(), model().boss.reset();
    });

    ProtoManager::addListenServer(info);
    ProtoManager::addListenServer(boss);
    ProtoManager::addListenServer([](const m_cross_familylol_notify_skin_toc& m) {
        if (!CrossHub::isAt(Model::kMap)) return;
        if (m.choose) model().arms = m.choose;
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_CROSSCONFLICTCHOOSE_VIEW, OpenClose{.index = m.battle_team});
    });
    ProtoManager::addListenServer(
        [](const m_cross_familylol_round_result_toc& m) { PanelManager::pushAnew(make<CrossConflictResultView>(m)); });
    ProtoManager::addListenServer([](const m_cross_familylol_apply_toc&) { NotifyOnScreen::add("报名成功"); });
    ProtoManager::addListenServer(
        [](const m_cross_familylol_fight_toc& m) { model().setModel(&Model::bracket, m, true); });
    ProtoManager::addListenServer([](const m_cross_familylol_rank_toc& m) { model().setRankingData(m); });
    ProtoManager::addListenServer(
        [](const m_cross_familylol_reward_toc& m) {
            const bool granted = Helper::errorHandler(m.err_code, m.reason);
            model().answered(granted);
            if (granted) NotifyOnScreen::add("领取成功");
            CrossHub::noticeChanged();
        },
        ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_cross_familylol_reward_info_toc& m) {
        model().setModel(&Model::rewards, std::array{false, m.has_reward_qu, m.has_reward_fu});
        CrossHub::noticeChanged();
    });
}
