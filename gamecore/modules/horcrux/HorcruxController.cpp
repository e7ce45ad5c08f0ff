// Soul artifacts: so far their card, for those that are shown in the chat.
#include "gamecore/manager/PanelManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/horcrux/HunQiGoodsTipView.h"
#include "gamecore/ui/ViewRegistry.h"

MODULE(horcrux) { PanelManager::opens<HunQiGoodsTipView>(EventType::OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW); }

SHOW_VIEW(HunQiGoodsTipView) {
    Dispatcher::dispatchEvent(
        EventType::OPEN_CLOSE_HUNQI_GOODS_TIPS_VIEW,
        HorcruxCard{
            .data = {.id = 9, .typeid_ = 1420001, .num = 1, .bind = true, .reinforce_result = 30, .wuxing = 3}});
}
