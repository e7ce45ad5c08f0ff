#include "gamecore/modules/shenqi/PacksButton.h"

#include "engine/node/Shapes.h"
#include "gamecore/figures/AnimationManager.h"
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

void ui::addPacksLight(UIButton& packs) {
    constexpr float kName = 24, kAround = 12;
    const Size size = packs.getContentSize();
    Node* sky = packs.addChild(make<ClipNode>(Size{size.width + 2 * kAround, size.height + kAround - kName}),
                               Vec2{-kAround, kName}, -1);
    AnimationManager::showEffect(
        sky, {.id = "shop_roll", .at = Vec2{kAround + size.width / 2, size.height / 2 - kName / 2}});
}
