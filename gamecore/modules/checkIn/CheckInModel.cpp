#include "gamecore/modules/checkIn/CheckInModel.h"

#include <algorithm>
#include <utility>

#include "gameconfig/checkinVO.h"
#include "gameconfig/sign_in.h"

void CheckInModel::setData(int days, bool today) {
    days_ = days, today_ = today, known_ = true;
    changed();
}
void CheckInModel::belongTo(int64_t role) {
    if (std::exchange(whose_, role) == role) return;
    month = {};
    setData(0, false);
    known_ = false;
}

int CheckInModel::getSigned() const {
    const int round = std::max(1, int(gameconfig::sign_in.rows().size()));
    if (days_ <= 0) return 0;
    const int inRound = (days_ - 1) % round + 1;
    return inRound == round && !today_ ? 0 : inRound;  // tomorrow is another one
}
int CheckInModel::getDayToShow() const { return today_ ? std::max(1, getSigned()) : getSigned() + 1; }

int CheckInModel::Month::getNextRewardId() const {
    for (const auto id : gameconfig::checkinIds)
        if (id > reward_id) return id <= int(checks.size()) ? id : 0;
    return 0;
}
