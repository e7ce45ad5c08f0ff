#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/modules/npcActivity/NpcActivityEvents.h"
#include "gamecore/modules/npcActivity/NpcActivityView.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "proto/dungeon.h"

static void open(int kind) {
    myRole().attr.level = 84;
    BagModel::getInstance().addGoods({.id = 1, .typeid_ = 20000702, .num = 12, .bagid = 1, .position = 1},
                                     {.quiet = true});
    DungeonModel::getInstance().saveCopyProgress({630003, 2, 0, 630004, 1, 0, 630005, 0, 0, 630006, 2, 0});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_NPC_ACTIVITY_VIEW, OpenClose{.index = kind});
}
SHOW_VIEW(NpcActivityView) { open(NpcActivityView::RCFB); }
SHOW_VIEW(NpcActivityBosses) { open(NpcActivityView::GUIDEBOSS); }
SHOW_VIEW(NpcActivityEmpty) { open(NpcActivityView::SWD); }
SHOW_VIEW(NpcActivitySwept) {
    open(NpcActivityView::RCFB);
    Dispatcher::dispatchEvent(EventType::SHOW_ACTIVITY_TIP,
                              m_copy_sweep_toc{.map_id = 630004,
                                               .monsters = {63000401, 63000402, 63000402, 63000402},
                                               .exp = 6000000,
                                               .money = 20000,
                                               .items = {23500102, 1, 9}});
}
