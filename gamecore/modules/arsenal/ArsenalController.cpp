// 兽魂装备: gear of beast souls, with crystals.
#include "gamecore/modules/arsenal/ArsenalController.h"

#include "engine/base/Singleton.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/GuideGetItemView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/arsenal/ArsenalEvents.h"
#include "gamecore/modules/arsenal/ArsenalView.h"
#include "gamecore/modules/dungeon/DungeonModel.h"
#include "gamecore/scene/MapTravel.h"
#include "proto/fursuit.h"

AskOnce& ArsenalController::asking() {
    struct Asking {
        AskOnce once;
    };
    return singleton<Asking>().once;
}

void ArsenalController::showWays(bool toGear) {
    constexpr int kKeeper = 10000231, kBeastSouls = 640013;
    GuideGetItems ways{{}, {{"挑战材料副本-兽魂", "前往", [] {
                                 GameUtil::findNpcAndOpen(kKeeper, DungeonModel::placeOf(kBeastSouls));
                                 Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ARSENAL_VIEW, kClose);
                             }}}};
    if (toGear) ways.items.push_back({"限时礼包活动购买", "", {}, GuideGetItems::By::Buying});
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUIDE_GET_ITEM_VIEW, ways);
}

/// Bag and worn gear hear of the piece by themselves.
template <class Reply>
static void announces(const char* success) {
    ProtoManager::addListenServer([success](const Reply&) {
        ArsenalController::asking().answered();
        NotifyOnScreen::add(success);
    });
}

MODULE(arsenal) {
    PanelManager::opens<ArsenalView>(EventType::OPEN_CLOSE_ARSENAL_VIEW, {.may = [](const OpenClose&) {
                                         return GameUtil::mayOpen(GameUtil::LaterSystem::BeastSoul);
                                     }});
    announces<m_equip_fursuit_upgrade_toc>("升阶成功！");
    announces<m_equip_fursuit_stone_up_toc>("镶嵌成功！");
    announces<m_equip_fursuit_stone_down_toc>("拆卸成功！");
}
