#include "gamecore/modules/shenqi/ShenQiModel.h"

#include "gameconfig/thor.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/modules/bag/BagModel.h"

int ShenQiModel::getTop() { return int(gameconfig::thor.rows().size()); }
const thorRow* ShenQiModel::getNow() const { return gameconfig::thor[std::min(level, getTop())]; }
const thorRow* ShenQiModel::getNext() const { return gameconfig::thor[level + 1]; }

const std::vector<const thorRow*>& ShenQiModel::getSkillConfig() {
    static const auto skills = [] {
        std::vector<const thorRow*> all;
        for (const auto& row : gameconfig::thor.rows())
            if (row.skill1) all.push_back(&row);
        return all;
    }();
    return skills;
}
int ShenQiModel::getNowOpenIndex() const {
    const auto& skills = getSkillConfig();
    for (size_t i = 0; i < skills.size(); ++i)
        if (skills[i]->proplevel == level) return int(i) + 1;
    return 0;
}
bool ShenQiModel::getNotice() const {
    const auto* next = getNext();
    return next && GameUtil::whyClosed(GameUtil::LaterSystem::Artifact).empty() &&
           BagModel::getInstance().getGoodsNumByTypeId(kIron) >= next->neednumber;
}
