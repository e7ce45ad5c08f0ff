#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/MapTime.h"
#include "gamecore/modules/social/TeamModel.h"
#include "gamecore/modules/treasureFB/TreasureFBEvents.h"
#include "gamecore/modules/treasureFB/TreasureFBModel.h"
#include "gamecore/modules/treasureFB/TreasureFBMsgView.h"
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
    const char* names[] = {"慕容剑心五六七", "书香门第", "一笑倾城", "剑舞红尘", "听雨轩主"};
    std::vector<p_team_role> team;
    for (int i = 0; i < members; ++i) {
        p_team_role m{.role_id = i ? 10 + i : DataGlobal().myId,
                      .role_name = names[i],
                      .is_leader = i == 0,
                      .level = 90 - i * 9,
                      .category = i % 3 + 1,
                      .sex = i % 3 ? 2 : 1};
        m.skin.clothes = 1020001 + m.category * 1000 + i, m.skin.weapon = 1010001 + m.category * 1000 + i;
        team.push_back(m);
    }
    TeamModel::getInstance().team_member_list = team;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TREASUREFBTEAM_VIEW, DemonTeam{kOpen, 7});
}
SHOW_VIEW(TreasureFBTeamView) { gather(5); }
SHOW_VIEW(TreasureFBTeamViewAlone) { gather(1); }
SHOW_VIEW(TreasureFBTeamViewWithoutOne) { gather(0); }

SHOW_VIEW(TreasureFBMsgView) {
    GameGlobal().map.mapId = TreasureFBModel::kMap;
    TreasureFBModel::getInstance().fbInfo.monster_type_id = 40001003;
    MapTime::set(GameGlobal().serverTime + 2711);
    MapPanels::showFor(TreasureFBModel::kMap);
    TreasureFBCountDownTimeView::show(GameGlobal().serverTime + 28);
}
