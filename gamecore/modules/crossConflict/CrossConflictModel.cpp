/*
 * Keeps what the server told of the war and turns it into what the views show. Claims are queued
 * by ask() and matched by answered() in the order they were sent. boxes() turns the flat string
 * lists of the bracket into titled boxes.
 */
#include "gamecore/modules/crossConflict/CrossConflictModel.h"

#include "gameconfig/cross_familylol_camp.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/Player.h"

using Model = CrossConflictModel;

bool Model::isInMap() { return GameGlobal().map.mapId == kMap; }
const cross_familylol_campRow* Model::enemyCamp() {
    const MyPlayer* me = ElementsManager::getMyPlayer();
    // Team 1 faces row 2; another team, or no player yet, gives row 1.
    return gameconfig::cross_familylol_camp[me && me->mdata.battle_team == 1 ? 2 : 1];
}

void Model::setRankingData(const m_cross_familylol_rank_toc& m) {
    // The leading 0 lets a Reward of 1 or 2 serve as index.
    places = {0, m.rank1, m.rank2}, prestige = m.exp;
    rank[m.key] = m.rank_list;
    modelChanged(&Model::rank);
}
void Model::clearRankingData() { rank.clear(), places = {}, prestige = 0; }

void Model::ask(Reward type) {
    asked_.push_back(type);
    ProtoManager::send(m_cross_familylol_reward_tos{.type = type});
}
void Model::answered(bool granted) {
    if (asked_.empty()) return;
    const Reward type = asked_.front();
    asked_.pop_front();
    if (!granted) return;
    auto left = rewards;
    left[type] = false;
    setModel(&Model::rewards, left);
}

std::vector<Model::Box> Model::boxes(int round) const {
    static constexpr const char* kStages[] = {"1/16决赛", "1/8决赛", "1/4决赛", "半决赛", "冠军"};
    const std::vector<std::string>* const rounds[] = {&bracket.round_1, &bracket.round_2, &bracket.round_3,
                                                      &bracket.round_4, &bracket.round_5};
    const auto& told = *rounds[round - 1];
    const auto line = [&](size_t i) { return i < told.size() ? told[i] : std::string(); };
    std::vector<Box> all;
    // Round 1 gives 16 boxes, round 5 gives 16 >> 4 = 1, however few strings came; a round outside
    // 1 to 5 has no list to read.
    for (size_t i = 0; i < size_t(16 >> (round - 1)); ++i) {
        const std::string name = line(2 * i), title = line(2 * i + 1);
        all.push_back({title.empty() ? kStages[round - 1] : title, name.empty() ? "空缺" : name, !name.empty()});
    }
    return all;
}
