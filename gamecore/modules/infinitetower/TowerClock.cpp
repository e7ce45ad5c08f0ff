/*
 * Draws two timers over the map, one after the other: a banner that counts down to the foe's
 * appearance, then a box with the time left to win. start() wipes what runs and picks the stage by
 * the server's clock; a time-out leads from the first stage to the second. Both nodes and the id
 * of that time-out sit in one static record, through which clear() can end either stage.
 */
#include "gamecore/modules/infinitetower/TowerClock.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/PanelManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"

namespace {

struct Shown {
    Ref<Node> banner, left;
    int waiting = 0;  // the time-out after which the fight's own clock begins
};
Shown& shown() {
    static Shown all;
    return all;
}

void showBanner(int64_t seconds) {
    Node* layer = LayerManager().windowLayer;
    Node* banner = layer->addChild(ui::newNode({}), layer->fromScreen(VisibleRect::center()) + Vec2{0, 90},
                                   PanelManager::getNextOrder());
    shown().banner = banner;
    banner->addChild(ui::newSpr("#runeTower/fight.png"), {0, 60});
    DigitLabel* digits =
        banner->addChild(ui::newLabelAtlas(std::to_string(seconds), "number/choujiangmanum.png", 55, 71), {0, -20});
    digits->setAnchorPoint({0.5f, 0.5f});
    // The label already shows the full number, so 3 reads 3, 2, 1 and the third tick removes the
    // banner. The timer hangs on the banner's own scope and ends with it.
    TimerManager::every(banner->scope, 1, [banner, digits, seconds](float) mutable {
        if (--seconds > 0) digits->setString(std::to_string(seconds));
        else banner->removeSelf();
    });
}

/// Until that second of the server, however long the phone slept meanwhile.
void showLeft(int64_t end) {
    Node* layer = LayerManager().uiLayer;
    const Rect screen = VisibleRect::getVisibleRect();
    Node* box = layer->addChild(ui::newNode({300, 60}), layer->fromScreen({screen.width / 2, screen.height - 120}));
    box->setAnchorPoint({0.5f, 0.5f});
    box->setName("TowerClock");
    shown().left = box;
    const auto text = [end] {
        return GameUtil::secondFormatTime3(std::max<int64_t>(0, end - GameGlobal().serverTime));
    };
    box->addChild(ui::new9Spr("#hwn/bg.png", {260, 44}), {150, 30});
    auto* label =
        box->addChild(make<MultiLabel>(MultiLabel::Parts{{"结束倒计时:"}, {text(), ui::color::green}}), {150, 30});
    label->setAnchorPoint({0.5f, 0.5f});
    TimerManager::every(box->scope, 1, [label, text](float) { label->setString(text()); });
}

}  // namespace

void TowerClock::clear() {
    // The id is zeroed as it is read, so a second clear() can't cancel it again. Left alive, this
    // time-out would bring up the box after the fight's clock was cleared.
    TimerManager::clearTimeOut(std::exchange(shown().waiting, 0));
    if (shown().banner) shown().banner->removeSelf();
    if (shown().left) shown().left->removeSelf();
}

void TowerClock::start(int64_t foeAppears, int seconds) {
    clear();
    // With foeAppears 1000 and 60 seconds: at 995 late is -5, so the banner counts 5 and the box
    // follows, ending at 1060. At 1010 the banner is skipped and the box starts with 50 left.
    const int64_t late = GameGlobal().serverTime - foeAppears;
    const int64_t end = foeAppears + seconds;
    if (late > 0) return showLeft(end);
    showBanner(-late);
    shown().waiting = TimerManager::addTimeOut([end](float) { showLeft(end); }, float(-late));
}
