#include "gamecore/modules/achievement/AchievementModel.h"

#include <algorithm>

#include "gameconfig/achievement.h"
#include "gameconfig/npcExchange.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"

std::vector<AchievementModel::Achievement> AchievementModel::getAchievementClassifyID(int classId) const {
    std::vector<Achievement> all;
    for (const auto* row : gameconfig::achievementConfig[classId]) {
        const auto it = status_.find({classId, row->eventID});
        all.push_back({row, it == status_.end() ? int(Ahead) : it->second});
    }
    std::ranges::sort(all, {}, [](const Achievement& a) {
        constexpr int kOrder[] = {1, 0, 2};  // by status
        return std::pair(kOrder[std::clamp(a.reward_status, 0, 2)], a.row->eventID);
    });
    return all;
}
int AchievementModel::getAchievementRedNumClassifyID(int classId) const {
    return int(std::ranges::count(getAchievementClassifyID(classId), int(Ready), &Achievement::reward_status));
}
void AchievementModel::updateAchievementInfo(const std::vector<p_achievement>& list) {
    for (const auto& news : list) status_[{news.classify_id, news.achieve_id}] = news.reward_status;
    received_ = true;
    announced_ = isNotice();
    rewardNotice();
}

void AchievementModel::setMedalRewardList(std::vector<int> medals) {
    medal_reward_list = std::move(medals);
    std::ranges::sort(medal_reward_list);
    medal_already_get_list();
    updateTipNum();
}
int AchievementModel::getMedalNextID() const {
    if (medal_reward_list.empty()) return kFirstMedal;
    return hasAllMedals() ? medal_reward_list.back() : medal_reward_list.back() + 1;
}
AchievementModel::Price AchievementModel::getPrice(int medal) {
    const auto* row = gameconfig::npcExchange[medal];
    if (!row) return {};
    return {ExchangeShopModel::amountOf(row->deduct1), ExchangeShopModel::amountOf(row->deduct3)};
}

int AchievementModel::getHeroTipNum() const {
    int count = 0;
    for (int id = 1; received_ && id <= kClasses; ++id) count += getAchievementRedNumClassifyID(id);
    return count;
}
int AchievementModel::getScoreTipNum() const {
    const int64_t needed = getPrice(getMedalNextID()).score;
    return !hasAllMedals() && needed > 0 &&
           needed <= ExchangeShopModel::getInstance().getScoreByType(ExchangeShopModel::CHENGJIU);
}
void AchievementModel::updateTipNum() {
    const int now = isNotice();
    if (std::exchange(announced_, now) != now) rewardNotice();
}

void AchievementModel::belongTo(int64_t role) {
    if (std::exchange(whose_, role) == role) return;
    status_.clear();
    received_ = false;
    setMedalRewardList({});
}
