#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/shenqi/DiscountOffers.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/ui/ViewRegistry.h"

SHOW_VIEW(ShenQiOpenView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQISYSTEMOPEN_VIEW,
                              SystemOpened{kOpen, SystemOpened::SoulTraining});
}

SHOW_VIEW(ShenQiZheKouView) {
    constexpr int kMounts = 6;
    DiscountOffers::getInstance().byShop[8000 + kMounts] = {{8006001, 20}, {8006002, 0}, {8006003, 2}, {8006004, 1}};
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{kOpen, kMounts});
}
