#include "gamecore/events/EventModel.h"

#include <algorithm>

#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/modules/mainUI/HudEntries.h"
#include "gamecore/modules/mainUI/MainUIModel.h"

int64_t endIn(int64_t left) { return GameGlobal().serverTime + std::max<int64_t>(0, left); }

void EventModel::start(std::string button) {
    button_ = std::move(button);
    if (!button_.empty())
        HudEntries::provide(button_, {.notice = [this] { return hasReady(); },
                                      .isOpen = [this] { return isOn(); },
                                      .endTime = [this] { return getEnd(); }});
    const auto askAll = [this] {
        belongTo(DataGlobal().myId);
        wasOn_ = isOn();
        for (const int type : asksAtLogin()) ask(type);
    };
    renewDaily(askAll);
    MainUIModel::getInstance().registerModelChanged(scope_, &MainUIModel::icon_list, [=, this](auto&, auto&) {
        // it begins while he plays, and again when it comes back; before he is in the game nobody answers
        if (GameGlobal().alreadyEnterGame && !std::exchange(wasOn_, isOn()) && wasOn_) askAll();
    });
}

/// At the login, or with the first answer, which may come before.
void EventModel::belongTo(int64_t role) {
    if (std::exchange(whose_, role) == role) return;
    records_.clear(), ready_.clear();
    readyChanged();
}

void EventModel::told(int type, EventRecord record) {
    belongTo(DataGlobal().myId);
    record.isKnown = true;
    if (record.ranking.empty()) record.ranking = get(type).ranking;
    const bool hadGoals = !get(type).goals.empty();  // it is over now
    const EventRecord& now = records_[type] = std::move(record);
    if (hadGoals || !now.goals.empty()) setReady(type, Goals::hasReady(now.goals));
    changed(type);
}

void EventModel::ranked(int type, std::vector<Ranked> ranking) {
    belongTo(DataGlobal().myId);
    records_[type].ranking = std::move(ranking);
    changed(type);
}

void EventModel::setReady(const std::vector<int>& types) {
    belongTo(DataGlobal().myId);
    ready_.clear();
    for (const int type : types) ready_[type] = true;
    readyChanged();
}
void EventModel::setReady(int type, bool is) {
    belongTo(DataGlobal().myId);
    ready_[type] = is;
    readyChanged();
}
void EventModel::readyChanged() {
    dots();
    if (!button_.empty()) HudEntries::noticeChanged(button_);
}

const EventRecord& EventModel::get(int type) const {
    static const EventRecord none;
    const auto it = records_.find(type);
    return it == records_.end() ? none : it->second;
}
bool EventModel::isReady(int type) const {
    const auto it = ready_.find(type);
    return it != ready_.end() && it->second;
}
bool EventModel::hasReady() const {
    return std::ranges::any_of(ready_, [](const auto& type) { return type.second; });
}
int64_t EventModel::getEnd() const {
    int64_t end = 0;
    for (const auto& [type, record] : records_) end = std::max(end, record.end);
    return end;
}
