/*
 * Shows the waves of chests, the time to the next one and what the player may still collect. The
 * panel asks the server on entering, after a touch message and when the countdown ends; the answer
 * comes back through updateView, and tick counts down in between. Whether the player left it open
 * or folded is kept for his role and outlives the panel.
 */
#include "gamecore/modules/activityBox/ActivityBoxView.h"

#include "gameconfig/mapClientVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/City.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/activity/ActivityCalls.h"
#include "gamecore/modules/mainUI/MainUIEvents.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/scene/MapTravel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/OfRole.h"
#include "gamecore/ui/ui.h"

/// How he left the panel; nothing: he never touched it.
struct ChestPanel {
    std::optional<bool> isOpen;
};
static void ask() { ProtoManager::send(m_activity_box_info_tos{}, true); }

ActivityBoxView::ActivityBoxView() : BossBaseView({.pad = -82, .title = "#activityBox/tjbx.png", .hasClock = false}) {
    Layout layout("ActivityBoxView");
    const auto line = [&](const char* caption, const char* place, Color color) {
        return layout.add(getLayer(),
                          make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {"", color}},
                                           MultiLabel::Options{.fontSize = 18, .stroke = 1.5f}),
                          place, {0, 0.5f});
    };
    const auto* city = gameconfig::mapClientVO[kCity];
    const std::string place = city ? std::string(city->mapName) : "";
    layout.add(getLayer(),
               newWay(HtmlUtil::font("活动地点：", ui::color::def, 18) + HtmlUtil::font(place, ui::color::white, 18) +
                          "　<u>" + HtmlUtil::font("寻路", ui::color::green, 20) + "</u>",
                      [] { GameUtil::findNPC(ActivityCalls::kAmongChests); }),
               "way", {0.5f, 0.5f});
    // Both lists need an entry for each of the kWaves lines, as the loop reads them by the same
    // index.
    constexpr const char* kCaptions[] = {"第一轮宝箱：", "第二轮宝箱：", "第三轮宝箱："};
    constexpr const char* kPlaces[] = {"wave1", "wave2", "wave3"};
    for (int i = 0; i < kWaves; ++i) waves_[i] = line(kCaptions[i], kPlaces[i], ui::color::red);
    countdown_ = line("（离下轮刷新还有:", "next", ui::color::red);
    left_ = line("当前剩余宝箱：", "left", ui::color::green);
    mine_ = line("当前还可以获得宝箱：", "mine", ui::color::green);
}

void ActivityBoxView::onEnter() {
    BossBaseView::onEnter();
    // A role that never touched the panel counts as having it folded.
    wasOpen_ = ofRole<ChestPanel>().isOpen.value_or(false);
    Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Unfold);  // from now on he alone folds it
    if (!wasOpen_) foldAtOnce();                                                   // it would stand on his quests
    // The panel does not count by itself; each such message makes it ask for fresh numbers.
    Dispatcher::addEventListener(scope, EventType::M_MONSTER_TOUCH_TOC, ask);
    TimerManager::every(scope, 1, [this](float) { tick(); });
    // Fills the lines for the time until the answer comes: no wave yet and no countdown.
    updateView({});
    ask();
}

void ActivityBoxView::onExit() {
    // Equal values mean a change: open before and folded now, or folded before and open now. Only
    // then is it stored, so a panel he left alone stays untouched in the record.
    if (isFolded() == wasOpen_) ofRole<ChestPanel>().isOpen = !isFolded();
    BossBaseView::onExit();
}

void ActivityBoxView::invite() {
    // Set so that onExit does not take this unfolding for the player's own choice.
    wasOpen_ = true;
    Dispatcher::dispatchEvent(EventType::MAINUI_FUBEN_INFOR, FubenPanel::Unfold);
}

void ActivityBoxView::updateView(const m_activity_box_info_toc& info) {
    for (int i = 0; i < kWaves; ++i) {
        waves_[i]->setString(info.seq > i ? "已刷新" : "未刷新");
        waves_[i]->setColor(info.seq > i ? ui::color::green : ui::color::red, 2);
    }
    left_->setString(std::to_string(info.box_num));
    mine_->setString(std::to_string(info.collect_num));
    // A time that has passed becomes 0; otherwise tick would find it run out and ask again.
    next_ = info.next_time > GameGlobal().serverTime ? info.next_time : 0;
    showRest(next_ - GameGlobal().serverTime);
}

void ActivityBoxView::showRest(int64_t seconds) {
    // Whether there is a next wave is read from next_, not from the seconds, which are far below
    // zero when it is 0. The bracket closes the one in the caption.
    countdown_->setString((next_ ? GameUtil::secondFormatTime(std::max<int64_t>(0, seconds)) : "无") + "）");
}

void ActivityBoxView::tick() {
    if (!next_) return;
    const int64_t left = next_ - GameGlobal().serverTime;
    showRest(left);
    if (left > 0) return;
    // Cleared before asking, so that one wave that falls due leads to one request and not to one
    // each second. The line keeps showing zero until the answer comes.
    next_ = 0;
    ask();
}
