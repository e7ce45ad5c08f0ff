#pragma once
#include <string>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_goods.h"
#include "proto/welfare.h"

/// Gifts of a young server. Here so far: a reward for each of the first seven days on which somebody comes.
class OpenServerGiftModel : public BaseModel<OpenServerGiftModel> {
public:
    static constexpr int openLevel = 79;  // whoever is below it sees the rewards, and takes none yet
    static constexpr int kSevenDays = 3;  // their kind of welfare
    enum Status { Ahead, Ready, Taken };

    m_welfare_query_toc sevenDays;  // as the server told it last; observed

    void set7DayServerData(const m_welfare_query_toc& record) {
        setModel(&OpenServerGiftModel::sevenDays, record, true);
    }
    bool isKnown() const { return !sevenDays.reward_status.empty(); }
    Status getStatus(int day) const;  // from 1
    int countDays(Status status) const;
    bool isHaveSevenDayLoginRward() const { return countDays(Ready) > 0; }
    static bool isOldEnough();  // to take one
    /// The first day whose reward is still there; 0: none, or nothing is known yet.
    int getNextDay() const;

    /// What a day gives to this player's class, the chief thing first.
    static std::vector<p_goods> rewardsOf(int day);
    /// Days whose chief reward is made for a class have a picture for each. "chief": the same large.
    static std::string iconOf(int day, const std::string& picture = "icon");
};
