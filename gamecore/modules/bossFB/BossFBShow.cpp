// The panel of bosses, tab by tab, as a hero of level 80 sees it.
#include "gameconfig/bossInfo.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bossFB/BossFBEvents.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/modules/bossFB/BossScoreModel.h"
#include "gamecore/modules/bossFB/FarmingBossView.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"

// The models are filled before the open event goes out, so the panel finds its data when it is
// built. The tab number is handed on as the event's index.
static void open(int tab) {
    auto& me = myRole().attr;
    me.level = 80, me.grade = 1, me.super_vip_level = 1, me.silver_bind = 398000000;
    p_role_fight& fight = myRole().fight;  // some he can beat, some not
    fight.max_hp = 45000, fight.defence = 1200, fight.max_attack = fight.max_magic = 3000;
    DataGlobal().month_vip = true, DataGlobal().month_vip_lv = 2;
    BagModel& bag = BagModel::getInstance();
    bag.setBagGrid({{.bag_id = BagModel::kBag, .grid_number = 30}});
    bag.addGoods({.id = 1, .typeid_ = 20000702, .num = 1, .bagid = 1, .position = 1}, {.quiet = true});
    // A flat list of triples: map, entries used today, entries bought. 620001 has spent its entry
    // here, the other maps have not.
    DungeonModel::getInstance().saveCopyProgress(
        {620001, 1, 0, 620002, 0, 0, 620003, 0, 0, 620004, 0, 0, 620005, 0, 0, 620006, 0, 0, 650001, 0, 0});
    BossFBModel::Bosses bosses;
    // State 1 is Waits, 2 is Alive: of rows 1 to 8, rows 3 and 7 wait and the other six live.
    for (const auto& row : gameconfig::bossInfo.rows())
        if (row.id <= 50) bosses.push_back({row.bossId, row.id % 4 == 3 ? 1 : 2, 0});
    BossFBModel::getInstance().updateBossInfo(bosses);
    BossScoreModel::getInstance().level = 17;
    // Stored under kScore, where BossScoreModel::getBossScore looks it up.
    ExchangeShopModel::getInstance().setScore(BossScoreModel::kScore, 2450000);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, OpenClose{.index = tab});
}
SHOW_VIEW(BossFBView) { open(0); }
SHOW_VIEW(PersonalBossView) { open(2); }
SHOW_VIEW(BossScoreView) { open(3); }
SHOW_VIEW(PrerogativeBossView) { open(4); }
SHOW_VIEW(BossFBAll) { open(5); }
// Opens without filling the models first, to show the panel when nothing has been told.
SHOW_VIEW(BossFBNone) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BOSSFB_VIEW, kOpen); }

// Unlike open(), reports each row of the table, so that the two lists of farming bosses can pick
// theirs from the whole.
static void showFarming(const Event<OpenClose>& event) {
    myRole().attr.level = 80, myRole().attr.grade = 1;
    BossFBModel::Bosses bosses;
    for (const auto& row : gameconfig::bossInfo.rows()) bosses.push_back({row.bossId, row.id % 4 == 3 ? 1 : 2, 0});
    BossFBModel::getInstance().updateBossInfo(bosses);
    Dispatcher::dispatchEvent(event, kOpen);
}
SHOW_VIEW(DaBaoNpcView) { showFarming(EventType::OPEN_CLOSE_DABAONPC_VIEW); }
SHOW_VIEW(DaBaoOutlineView) {
    showFarming(EventType::OPEN_CLOSE_DABAOOUTLINE_VIEW);
    // The cast gives null when there is no such child or it is another kind of node; then nothing
    // is selected.
    if (auto* list = dynamic_cast<TableView*>(PanelManager::getView<DaBaoOutlineView>()->getChildByName("list")))
        list->setItemSelected(1);
}
