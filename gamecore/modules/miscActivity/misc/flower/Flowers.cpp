// 送花: giving flowers: from a player's menu, or from the bag.
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/bag/ItemUse.h"
#include "gamecore/modules/miscActivity/MiscActivityEvents.h"
#include "gamecore/modules/miscActivity/misc/flower/BuyFlowerView.h"
#include "gamecore/modules/miscActivity/misc/flower/FlowerEvents.h"
#include "gamecore/modules/miscActivity/misc/flower/FlowerView.h"
#include "gamecore/modules/miscActivity/misc/flower/ReceiveFlowerView.h"
#include "gamecore/modules/miscActivity/misc/flower/Roses.h"
#include "gamecore/modules/miscActivity/misc/flower/SelectFlowerTarget.h"
#include "gamecore/ui/ViewRegistry.h"

MODULE(flowers) {
    PanelManager::opens<FlowerView>(EventType::OPEN_FLOWER_ACTIVITY_VIEW);
    PanelManager::opens<SelectFlowerTarget>(EventType::OPEN_SELECT_FLOWER_TARGET_VIEW);
    // Using an item of this kind in the bag asks for a receiver first; a player's menu already has
    // one and goes straight to FlowerView.
    ItemUse::opens(EventType::OPEN_SELECT_FLOWER_TARGET_VIEW, {.kinds = {295}});
    PanelManager::opens<BuyFlowerView>(EventType::OPEN_CLOSE_BUY_FLOWER_VIEW);
}

SHOW_VIEW(FlowerView) {
    // The flowers are put into the bag before the panel opens, so the middle card, which is also
    // the chosen one, has a count to show while the others show 0.
    BagModel::getInstance().addGoods({.id = 1, .typeid_ = Roses::kKinds[1], .num = 9999, .bagid = 1, .position = 1},
                                     {.quiet = true});
    Dispatcher::dispatchEvent(EventType::OPEN_FLOWER_ACTIVITY_VIEW,
                              Somebody{{.index = Roses::kKinds[1]}, 7, "独孤残雪剑"});
}
SHOW_VIEW(SelectFlowerTarget) {
    // The first kind goes along as the item that was used.
    Dispatcher::dispatchEvent(EventType::OPEN_SELECT_FLOWER_TARGET_VIEW, ItemWindow{{}, 1, Roses::kKinds[0]});
}
SHOW_VIEW(BuyFlowerView) { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_BUY_FLOWER_VIEW, kOpen); }
SHOW_VIEW(ReceiveFlowerView) {
    // Pushed by hand with a made-up message, as none of the events above opens this panel.
    PanelManager::push(
        make<ReceiveFlowerView>(m_jieri_kesmor_toc{.num = 999, .role_name = "独孤残雪剑", .role_id = 7}));
}
SHOW_VIEW(ReceiveFlowerUnnamed) {
    // Model 2 with no name shows how it looks when the giver stays unknown.
    PanelManager::push(make<ReceiveFlowerView>(m_jieri_kesmor_toc{.num = 99, .model = 2}));
}
