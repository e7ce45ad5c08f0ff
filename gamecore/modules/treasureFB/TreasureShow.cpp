#include "engine/drive/Drive.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/social/TeamShow.h"
#include "gamecore/modules/treasureFB/TreasureFBEvents.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/modules/treasureFB/TreasureFBMsgView.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(TreasureFBMapView) {
    constexpr int kMap = 29400001;
    p_goods map{.id = 9, .typeid_ = kMap, .num = 1, .bagid = 1, .position = 1, .name = "藏宝图"};
    map.trearure_pos = p_tile{51002, 48, 61};
    BagModel::getInstance().addGoods(map, {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASUREFBMAP_VIEW, ItemWindow{kOpen, map.id, kMap});
}

static void raiseDemon(int monster) {
    TreasureFBModel::getInstance().bossInfo = {.monster_id = monster, .pos = {700001, 48, 61}};
}
SHOW_VIEW(TreasureFBBossView) {
    raiseDemon(40001003);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASUREFBBOSS_VIEW, kOpen);
}

static void gather(int members) {
    gatherSampleTeam(members);
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASUREFBTEAM_VIEW, DemonTeam{kOpen, 7});
}
SHOW_VIEW(TreasureFBTeamView) {
    gather(5);
    if (auto* list = dynamic_cast<TableView*>(Drive::find("TreasureFBTeamView/members"))) list->setItemSelected(2);
}
SHOW_VIEW(TreasureFBTeamViewAlone) { gather(1); }
SHOW_VIEW(TreasureFBTeamViewWithoutOne) {
    raiseDemon(40001003);
    gather(0);
}

SHOW_VIEW(TreasureFBMsgView) {
    GameGlobal().map.mapId = TreasureFBModel::kMap;
    TreasureFBModel::getInstance().fbInfo.monster_type_id = 40001003;
    TreasureFBModel::getInstance().result.is_win = true;
    MapTime::set(GameGlobal().serverTime + 28);
    MapPanels::showFor(TreasureFBModel::kMap);
    TreasureFBCountDownTimeView::show(GameGlobal().serverTime + 28);
}
