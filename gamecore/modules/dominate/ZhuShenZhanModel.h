#pragma once
#include <optional>
#include <vector>

#include "engine/base/Signal.h"
#include "engine/base/Singleton.h"
#include "gameconfig/godswar.h"

/// The war of the gods: chapters of ten stages, a challenge after each pause.
class ZhuShenZhanModel {
public:
    static ZhuShenZhanModel& getInstance() { return singleton<ZhuShenZhanModel>(); }
    using Chapter = std::vector<const godswarRow*>;

    /// In their order; the first chapter has the number 1.
    static const std::vector<Chapter>& getConfigData();
    static const Chapter& getChapterData(int chapter) { return getConfigData()[size_t(chapter) - 1]; }
    static bool isOpen(const godswarRow& stage);
    static int getOpenChapNum();  // chapters that are shown; the first one always is

    Signal<> rewardNotice;  // the pause was told, or is over
    void told(int seconds, int clearedMap);
    void forget();
    int getCDTime() const;  // seconds; before the server has told it nobody may fight
    bool mayFight() const { return getCDTime() <= 0; }
    int getChallengeMapId() const { return cleared_; }  // of the highest stage that he has cleared
    bool isCleared(const godswarRow& stage) const { return isOpen(stage) && stage.mapId <= cleared_; }
    int nextStage(int wanted) const;  // that one, or the first of those that he has to clear before
    int getDefultIndex() const;       // the chapter of what comes next

private:
    std::optional<double> readyAt_;
    int cleared_ = 0, timer_ = 0;
};
