/*
 * Shows the one activity that ActivityState picks for notice as a button, at times with a bubble
 * of words. refresh() compares the pick with shown_, so the picture and the bubble change only
 * when another activity takes the place. Words that were read, by a tap or by running out their
 * time, are noted in ActivityState and not said again by refresh(). tap() leads on to a panel, a
 * window, a check by the server or the question itself.
 */
#include "gamecore/modules/activity/ActivityNoticeButton.h"

#include <algorithm>

#include "gameconfig/activity.h"
#include "gamecore/common/tell/GuideTip.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/activity/ActivityEvents.h"
#include "gamecore/modules/activity/ActivityState.h"
#include "gamecore/modules/boss/MapKind.h"
#include "gamecore/modules/chat/ChatEvents.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/ui.h"
#include "proto/activity.h"

namespace {

// An icon that is missing here has no picture, and refresh() then hides the button for it.
constexpr struct {
    int icon;
    const char* picture;
} kPictures[] = {
    {10212, "shenhuankongjian"},  {10213, "yingxionghui"},     {10214, "kuafuluandou"},      {10215, "jinjie_boss"},
    {10216, "kuafu_hanghuizhan"}, {10218, "kuafu_zhengbasai"}, {12002, "tianjiangbaoxiang"}, {12003, "datijingsai"},
    {12004, "zuanshiboss"},       {2013, "shijieboss"},        {2015, "qingdianboss"},       {2021, "xinghuiboss"},
    {2030, "rongyuzhizhan"},      {2031, "mijingshilian"},     {2032, "shuangbeiguaji"},     {5400, "yijieruqin"}};

// For these ids the tap asks the server first; the question or window follows when
// activity_check() in the controller gets the answer.
constexpr int kAskServer[] = {13, 18, 21, 24, 48, 49, 50, 66, 69};

std::string pictureOf(const activityRow& row) {
    for (const auto& p : kPictures)
        if (p.icon == row.icon) return "#mainui/mainui_" + std::string(p.picture) + ".png";
    return {};
}

}  // namespace

ActivityNoticeButton::ActivityNoticeButton() : Node({70, 66}) {
    setName("ActivityNoticeButton");
    setAnchorPoint({0.5f, 0.5f});
    button_ = addChild(ui::newCustomButton({"#mainui/mainui_shijieboss.png"}), getBox().center());
    button_->setName("button");
    button_->onClick([this] { tap(); });
    button_->setCoolingTime(1);  // the server answers each tap with a question
    // Hidden until refresh() has found something; the picture given above only holds the place.
    button_->setVisibleEnable(false);
}

void ActivityNoticeButton::onEnter() {
    Dispatcher::addEventListener(scope, EventType::MAINUI_ACTNOTICE_CHANGE, [this] { refresh(); });
    Dispatcher::addEventListener(scope, EventType::UPDATE_FUBEN_STATE, [this] { refresh(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this] { refresh(); });  // old enough for it now
    Dispatcher::addEventListener(scope, EventType::YIJIERUQING_FLESH_GUIDE, [this] {
        constexpr int kInvasion = 5400;  // it may show something else meanwhile
        // Said without a row, so it isn't noted as read and can be said again with the next wave.
        if (shown_ && shown_->icon == kInvasion) say("新一波异邦BOSS入侵了，快来击杀！", 10);
    });
    // Whatever began before the button was entered sent its event without it.
    refresh();
}

void ActivityNoticeButton::refresh() {
    const activityRow* row = ActivityState::getInstance().getActNoticeShow();
    const std::string picture = row ? pictureOf(*row) : std::string();
    const bool isShown = !picture.empty() && !GameUtil::isCopyFBMap() && mapKind() != MapKind::CrossDuel;
    button_->setVisibleEnable(isShown);
    // The bubble hides with the button but its timer runs on, so it may end unseen.
    if (bubble_) bubble_->setVisible(isShown);
    if (!row) {
        // Forgotten, so that the same activity counts as new when it is picked again.
        shown_ = nullptr;
        hush();
    }
    // While the button is hidden shown_ keeps its old value, so a new pick is taken up once it can
    // be seen. For the same pick the bubble goes on undisturbed.
    if (!isShown || shown_ == row) return;
    shown_ = row;
    button_->changeBtnImg({picture});
    hush();
    if (row->guide == 1 && !ActivityState::getInstance().guided.contains(row->id))
        say(std::string(row->guideWords), row->dieAway, row);
}

/// Nobody has read what another one interrupts.
void ActivityNoticeButton::hush() {
    if (bubble_) bubble_->removeSelf();
    // Otherwise the old timer would remove the next bubble too early and note words as read that
    // were cut short.
    talking_.end();
}

void ActivityNoticeButton::say(const std::string& words, int seconds, const activityRow* of) {
    hush();
    bubble_ = addChild(ui::newGuideTip({.dir = GuideTip::Dir::BelowRight, .say = words}), getBox().center(), 1);
    bubble_->setVisible(button_->isVisible());
    // With 0 seconds no timer is set and the bubble stays until a tap or another pick; 5 seconds
    // keep it for 6.
    if (seconds > 0)
        TimerManager::after(talking_, float(seconds + 1), [this, of] {
            if (of) ActivityState::getInstance().guided.insert(of->id);
            if (bubble_) bubble_->removeSelf();
        });
}

void ActivityNoticeButton::tap() {
    const activityRow* row = shown_;
    // The state may know of the end before the button has changed, so a late tap does nothing.
    if (!row || ActivityState::getInstance().hasEnded(row->id)) return;
    if (row->dieAway == 0) {  // one that counts down is read to its end
        if (bubble_) bubble_->removeSelf();
        ActivityState::getInstance().guided.insert(row->id);
    }
    if (row->icon == ActivityCalls::kChestsIcon)
        return Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_ACTIVITY_BOX, OpenChests{});
    // The order matters: one with its own window never reaches the server check, even if its id is
    // in the list.
    if (ActivityCalls::openOwn(*row)) return;
    if (std::find(std::begin(kAskServer), std::end(kAskServer), row->id) != std::end(kAskServer))
        ProtoManager::send(m_activity_check_tos{.id = row->id});
    else Dispatcher::dispatchEvent(EventType::MAINUI_CREATE_ACTNOTICE, row->id);
}
