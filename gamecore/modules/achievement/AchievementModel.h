#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "engine/base/Signal.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/achievement.h"

struct achievementRow;
struct npcExchangeRow;

/// What a hero has reached and not claimed yet, and the ladder of medals that its score buys.
class AchievementModel : public BaseModel<AchievementModel> {
public:
    enum Status { Ahead, Ready, Claimed };
    static constexpr int kFirstMedal = 1110001, kLastMedal = 1110010, kClasses = 6;

    struct Achievement {
        const achievementRow* row;
        int reward_status;
    };
    std::vector<Achievement> getAchievementClassifyID(int classId) const;  // what can be claimed first, what was last
    int getAchievementRedNumClassifyID(int classId) const;
    bool isReceived() const { return received_; }
    void updateAchievementInfo(const std::vector<p_achievement>& list);

    std::vector<int> medal_reward_list;  // owned, the lowest first
    void setMedalRewardList(std::vector<int> medals);
    Signal<> medal_already_get_list;
    int getMedalNextID() const;  // the last one when he has all
    bool hasAllMedals() const { return int(medal_reward_list.size()) > kLastMedal - kFirstMedal; }
    struct Price {
        int64_t score = 0, coins = 0;
    };
    static Price getPrice(int medal);

    int getHeroTipNum() const;   // that can be claimed
    int getScoreTipNum() const;  // 1: the score suffices for the next medal
    int isNotice() const { return getHeroTipNum() + getScoreTipNum(); }
    void updateTipNum();  // tells when the sum is another one
    Signal<> rewardNotice;
    void belongTo(int64_t role);  // who enters: another one has reached other things

private:
    int64_t whose_ = 0;
    std::map<std::pair<int, int>, int> status_;  // by class and step
    bool received_ = false;
    std::optional<int> announced_;
};
