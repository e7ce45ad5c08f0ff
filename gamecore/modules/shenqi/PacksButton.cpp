#include "gamecore/modules/shenqi/PacksButton.h"

#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/shenqi/ShenQiEvents.h"
#include "gamecore/ui/ui.h"

Owned<UIButton> ui::newPacksButton(int type) {
    auto button = newCustomButton({"#shenqi/packs.png"});
    button->setName("折扣礼包");
    button->setVisibleEnable(Dispatcher::hasListener(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW.name));
    button->onClick([type] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SHENQI_ZHEKOUBUY_VIEW, DiscountWindow{.type = type});
    });
    return button;
}
