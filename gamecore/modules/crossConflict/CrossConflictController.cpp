// "跨服争霸赛": guilds of all servers sign up, and two of them at a time storm each other's camp.
#include <map>

#include "engine/base/Singleton.h"
#include "gameconfig/cross_familylol_camp.h"
#include "gameconfig/cross_familylol_path.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/Helper.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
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

// Remembers what is closed at present, since the state of the battle comes again and again while
// tiles are to be changed once per turn of events. A building not yet listed counts as open.
struct Barred {
    std::map<int, bool> closed;  // by building
};

/// No way leads through the enemy's gate and over the camps' halls as long as they stand.
void bar(const m_cross_familylol_info_toc& m) {
    Barred& now = singleton<Barred>();
    // Closing names the building along with the tile, opening needs the tile alone.
    const auto set = [&](int building, Tile tile, bool closed) {
        closed ? ElementsManager::inccell(tile, building) : ElementsManager::descell(tile);
    };
    const auto* enemy = Model::enemyCamp();
    if (!enemy) return;
    const bool gate = m.enmy_door_hp > 0;
    // exchange stores the new state and returns the old one. With gate health 500, 300, 0 the
    // tiles are closed at the first message, untouched at the second and opened at the third.
    // Without a path row nothing is stored.
    if (const auto* path = gameconfig::cross_familylol_path[enemy->camp];
        path && std::exchange(now.closed[enemy->door_id], gate) != gate)
        for (const IdCount& at : path->door_paths) set(enemy->door_id, {at.id, int(at.count)}, gate);
    for (const auto& camp : gameconfig::cross_familylol_camp.rows()) {
        constexpr int kWide = 3;
        // Compared by address, so enemyCamp() has to return a row of this very table; a copy would
        // make both halls follow the health of his own.
        const bool stands = (&camp == enemy ? m.enmy_base_hp : m.my_base_hp) > 0;
        if (std::exchange(now.closed[camp.base_id], stands) == stands || camp.base_point.empty()) continue;
        // A diamond around the hall with |x| + |y| up to 3: one tile at x = -3, seven at x = 0, 25
        // in all.
        for (int x = -kWide; x <= kWide; ++x)
            for (int y = std::abs(x) - kWide; y <= kWide - std::abs(x); ++y)
                set(camp.base_id, {camp.base_point[0].id + x, int(camp.base_point[0].count) + y}, stands);
    }
}

void info(const m_cross_familylol_info_toc& m) {
    // A message that arrives after he has left is dropped, or it would bring back the battle that
    // the change of map has cleared.
    if (!CrossHub::isAt(Model::kMap)) return;
    model().setModel(&Model::battle, std::optional(m), true);
    // The server tells the seconds left, the clock wants a point in time. With 0 the clock keeps
    // what it had.
    if (m.left_time) MapTime::set(GameGlobal().serverTime + m.left_time, Model::kMap);
    if (Model::isInMap()) bar(m);
}
/// He comes down from his horse: nobody rides against the lord of the field.
void boss(const m_cross_familylol_boss_toc& m) {
    if (!CrossHub::isAt(Model::kMap)) return;
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // Asks only if he is mounted; his own figure may not be there yet.
    if (me && me->mdata.skin.mounts) RoleController::sendMountDown();
    // Set before setModel(), so whoever hears of the change already reads the new time.
    model().bossAt = GameGlobal().serverTime + m.left_time;
    model().setModel(&Model::boss, std::optional(m), true);
}

}  // namespace

// Ties the contest to the hub, its windows and the server's messages. Most handlers just put the
// message into the model, from where the views take it.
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
        // Asked without his doing, so that the hub can mark a waiting reward before he opens the
        // page.
        TimerManager::addTimeOut([](float) { ProtoManager::send(m_cross_familylol_reward_info_tos{}); }, kLater);
    });
    Dispatcher::addEventListener(EventType::CHANGED_MAP_A, [] {
        // If the old entries stayed, bar() would take the gate and halls of the new map for closed
        // already and leave their tiles open.
        singleton<Barred>().closed.clear();  // all ways are open to whoever arrives
        if (!Model::isInMap()) model().battle.reset(), model().boss.reset();
    });

    ProtoManager::addListenServer(info);
    ProtoManager::addListenServer(boss);
    ProtoManager::addListenServer([](const m_cross_familylol_notify_skin_toc& m) {
        if (!CrossHub::isAt(Model::kMap)) return;
        // 0 means no choice from the server and keeps the last one. It has to precede the event,
        // because the window copies the arms when it is built.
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
            // Told of a refusal as well, so the model learns that its request is over. For that
            // the listener is registered with Refusals::Heard.
            model().answered(granted);
            if (granted) NotifyOnScreen::add("领取成功");
            CrossHub::noticeChanged();
        },
        ProtoManager::Refusals::Heard);
    ProtoManager::addListenServer([](const m_cross_familylol_reward_info_toc& m) {
        // The first place is fixed to false, so the two flags are found at 1 and 2. The hub is
        // told afterwards, as its mark is worked out from the model.
        model().setModel(&Model::rewards, std::array{false, m.has_reward_qu, m.has_reward_fu});
        CrossHub::noticeChanged();
    });
}
