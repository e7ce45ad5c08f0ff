/*
 * Keeps the pause before the next challenge and the highest cleared map, and answers from them
 * what may be fought and which chapter comes next. told() sets both and fires rewardNotice, then
 * once more when the pause has run out. The stage table is sorted once into chapters, and the
 * searches walk it in that order.
 */
#include "gamecore/modules/dominate/ZhuShenZhanModel.h"

#include <algorithm>
#include <cmath>

#include "engine/app/Clock.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/role/RoleModel.h"

const std::vector<ZhuShenZhanModel::Chapter>& ZhuShenZhanModel::getConfigData() {
    static const std::vector<Chapter> chapters = [] {
        std::vector<Chapter> all;
        for (const auto& stage : gameconfig::godswar.rows()) {
            // Rows may come in any order of chapters: a row of chapter 3 makes room for 1 and 2 as
            // well.
            if (size_t(stage.typeID) > all.size()) all.resize(size_t(stage.typeID));
            all[size_t(stage.typeID) - 1].push_back(&stage);
        }
        for (Chapter& chapter : all)
            std::ranges::sort(chapter, {}, [](const godswarRow* stage) { return stage->orderid; });
        return all;
    }();
    return chapters;
}

bool ZhuShenZhanModel::isOpen(const godswarRow& stage) { return myRole().attr.level >= stage.openLevel; }

int ZhuShenZhanModel::getOpenChapNum() {
    const auto& all = getConfigData();
    // The search begins at the second chapter, so the first is counted even if closed. If the
    // third is the first closed one, the result is 2.
    return int(std::find_if(all.begin() + 1, all.end(), [](auto& chapter) { return !isOpen(*chapter[0]); }) -
               all.begin());
}

void ZhuShenZhanModel::told(int seconds, int clearedMap) {
    readyAt_ = Clock::seconds() + seconds;
    cleared_ = clearedMap;
    TimerManager::clearTimeOut(timer_);
    // The extra tenth of a second lets the pause be over when the signal fires, so that
    // getCDTime() then gives 0.
    timer_ = seconds > 0 ? TimerManager::addTimeOut([this](float) { rewardNotice(); }, float(seconds) + 0.1f) : 0;
    rewardNotice();
}

void ZhuShenZhanModel::forget() {
    TimerManager::clearTimeOut(timer_);
    readyAt_.reset();
    cleared_ = timer_ = 0;
}

int ZhuShenZhanModel::getCDTime() const {
    constexpr int kUnknown = 100;
    constexpr double kMost = 1e9;
    // Rounded up: with 4.2 seconds left it says 5, and 0 only when the time has really come.
    return readyAt_ ? int(std::clamp(std::ceil(*readyAt_ - Clock::seconds()), 0., kMost)) : kUnknown;
}

// Relies on map ids that rise along the chapters. If 12 is cleared and 13 follows, a wish for 15
// gives 13, and a wish for 11 stays 11.
int ZhuShenZhanModel::nextStage(int wanted) const {
    for (const Chapter& chapter : getConfigData())
        for (const godswarRow* stage : chapter)
            if (stage->mapId > cleared_) return std::min<int>(stage->mapId, wanted);
    return wanted;
}

int ZhuShenZhanModel::getDefultIndex() const {
    int found = 1;
    if (!cleared_) return found;
    for (const Chapter& chapter : getConfigData())
        for (const godswarRow* stage : chapter) {
            // Closed stages are passed over, so when all the open ones are cleared the chapter of
            // the last open one remains.
            if (!isOpen(*stage)) continue;
            found = stage->typeID;
            if (stage->mapId > cleared_) return found;
        }
    return found;
}
