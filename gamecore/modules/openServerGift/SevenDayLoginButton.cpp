/*
 * Shows the next gift of the seven days as a button, with a plate below that tells when it can be
 * taken. Entering the scene and each system notice lead to refresh, which asks the model for the
 * next day and its status. The gift is rebuilt when that day changes, the plate on each refresh.
 * Day 0 means there is no gift to show, and then both are removed.
 */
#include "gamecore/modules/openServerGift/SevenDayLoginButton.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/onlineReward/OnlineRewardEvents.h"
#include "gamecore/modules/openServerGift/OpenServerGiftModel.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/scene/SceneEvents.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/CountDown.h"
#include "gamecore/ui/ui.h"

SevenDayLoginButton::SevenDayLoginButton() : Node({80, 96}), layout_("SevenDayLoginButton") {
    setName("SevenDayLoginButton");
    setAnchorPoint({0.5f, 0.5f});
}

void SevenDayLoginButton::onEnter() {
    Dispatcher::addEventListener(scope, EventType::FLESH_SYSTEM_NOTICE, [this] { refresh(); });
    // Visibility is decided here alone. refresh does not touch it, so a notice that arrives on a
    // hidden map does not bring the button back.
    Dispatcher::addEventListener(scope, EventType::CHANGED_MAP_A, [this] { setVisible(!GameUtil::isKuaFuMap()); });
    refresh();
}

// The gift with its effect stays while the day is the same. The plate is replaced even then,
// because the level or the status may have changed. The old one goes first, or two would lie on
// each other.
void SevenDayLoginButton::refresh() {
    const auto& model = OpenServerGiftModel::getInstance();
    const int day = model.getNextDay();
    if (day != day_) createSevenDayLoginBtn(day);
    if (when_) when_->removeSelf();
    if (day) showWhen(model.getStatus(day) == OpenServerGiftModel::Ready);
}

// The day is noted before the early return, so that day 0 is remembered too and the next refresh
// does not come here again.
void SevenDayLoginButton::createSevenDayLoginBtn(int day) {
    day_ = day;
    if (gift_) gift_->removeSelf();
    if (day == 0) return;
    UIButton* gift = layout_.add(this, ui::newCustomButton({"icon/sevenday/btn_select.png"}), "gift", {0.5f, 0.5f});
    gift->onClick(
        [] { Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ONLINEREWARD_VIEW, OpenOnlineReward::sevenDays()); });
    const Vec2 middle = gift->getBox().center();
    AnimationManager::showEffect(gift, {.id = "shop_roll", .at = middle, .blend = true});
    gift->addChild(ui::newSpr(OpenServerGiftModel::iconOf(day)), middle + Vec2{0, 4}, 1)->setScale(0.8f);
    layout_.add(gift, ui::newSpr("icon/sevenday/plate_" + std::to_string(day) + ".png"), "sevenDayName", 2);
    gift->setScale(0.8f);
    PlateCrowd::keepOff(*gift);
    gift_ = gift;
}

void SevenDayLoginButton::showWhen(bool isReady) {
    Node* plate = layout_.add(this, ui::new9Spr("#mainui/mainui_time_bg.png", {86, 22}), "seven_label", 2);
    PlateCrowd::keepOff(*plate);
    when_ = plate;
    const Vec2 middle = plate->getBox().center();
    // The level comes before the status: a gift that is ready still shows the required level to a
    // player below it.
    if (!OpenServerGiftModel::isOldEnough()) {
        plate->addChild(ui::newLabel(std::to_string(OpenServerGiftModel::openLevel) + "级可领取",
                                     {.size = 17, .color = ui::color::red, .stroke = 1.5f}),
                        middle);
    } else if (isReady) {
        plate->addChild(ui::newSpr("#mainui/mainui_get_enable.png"), middle)->setScale(0.85f);
    } else {
        Label* left =
            plate->addChild(ui::newLabel("", {.size = 17, .color = ui::color::white, .stroke = 1.5f}), middle);
        const int64_t midnight = GameUtil::daysConvertToEndSec(1);
        // The difference is held at 0 or more, so a server time already past the mark gives 0
        // seconds and not a negative count. One hour before it, the count starts at 3600.
        ui::createCountDown(*left, int(std::max<int64_t>(0, midnight - GameGlobal().serverTime)));
    }
}
