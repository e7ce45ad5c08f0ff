#include "gamecore/modules/ranking/RankingModel.h"

#include <algorithm>
#include <charconv>
#include <string_view>

#include "gameconfig/flyRaiseVO.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/modules/exchangeShop/ExchangeShopModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "proto/ranking.h"

namespace {

template <class T = int>
T number(std::string_view text) {
    T n = 0;
    std::from_chars(text.data(), text.data() + text.size(), n);
    return n;
}

/// Where a board tells who it is, counted in `values`; −1: nowhere.
int placeOfId(int key) {
    if (key == RankingModel::KEY_ALL) return 2;
    return key == RankingModel::KEY_JINGJIE || key == RankingModel::KEY_FLOWER_MEILI ||
                   key == RankingModel::KEY_FLOWER_POLI
               ? 3
               : -1;
}

RankingModel::Row read(int key, std::string_view text) {
    std::vector<std::string> fields;
    for (size_t bar; (bar = text.find('|')) != text.npos; text.remove_prefix(bar + 1))
        fields.emplace_back(text.substr(0, bar));
    fields.emplace_back(text);
    fields.resize(std::max<size_t>(fields.size(), 3));
    RankingModel::Row row{.place = number(fields[0]), .name = fields[1], .profession = fields[2]};
    row.values.assign(fields.begin() + 3, fields.end());
    const int id = placeOfId(key);
    if (id >= 0 && size_t(id) < row.values.size()) row.role_id = number<int64_t>(row.values[size_t(id)]);
    if (key == RankingModel::KEY_JINGJIE && row.values.size() > 1)
        if (const auto* grade = gameconfig::flyRaiseVO[number(row.values[1])]) row.values[1] = std::string(grade->name);
    return row;
}

}  // namespace

int RankingModel::Row::category() const {
    const auto at = std::ranges::find(GameConstants::categoryName, profession);
    return at == std::end(GameConstants::categoryName) ? 0 : int(at - std::begin(GameConstants::categoryName)) + 1;
}
std::string RankingModel::Row::face() const { return category() ? RoleModel::getRoleImg(category(), 2) : ""; }

const char* RankingModel::getRankingNameById(int key) {
    constexpr const char* kNames[] = {"战力榜", "战力榜", "美人榜", "天尊榜", "等级榜", "坐骑榜",
                                      "羽翼榜", "印绶榜", "至尊榜", "境界榜", "异火榜", "成就榜"};
    if (key == KEY_HANGHUI) return "行会榜";
    return key >= KEY_ALL && key < KEY_ALL + 12 ? kNames[key - KEY_ALL] : nullptr;
}

const RankingModel::Board* RankingModel::getBoard(int key) const {
    const auto it = boards_.find(key);
    return it == boards_.end() ? nullptr : &it->second;
}
const std::vector<p_cross_rank>* RankingModel::getCs1v1RankingData(int type) const {
    const auto it = cross_.find(type);
    return it == cross_.end() ? nullptr : &it->second;
}
int RankingModel::hasReward() const {
    return int(rewards_.size()) + ExchangeShopModel::getInstance().hasZhangongReward();
}

void RankingModel::updateRankingData(const m_ranking_list_toc& m) {
    Board board{.rows = {}, .mine = m.self_ranking, .yesterday = m.yesterday_ranking, .extend = m.extend};
    for (const auto& text : m.ranking_list) {
        Row row = read(m.rank_key, text);
        // the board of the best takes its rows from the others, and tells from which
        if (m.rank_key == KEY_ZHIZUN && (row.values.empty() || !getRankingNameById(number(row.values[0])))) continue;
        board.rows.push_back(std::move(row));
    }
    boards_[m.rank_key] = std::move(board);
    rank_list(m.rank_key);
}
void RankingModel::updateCs1v1RankingData(int type, std::vector<p_cross_rank> rows) {
    cross_[type] = std::move(rows);
    cs1v1_rank_list(type);
}
void RankingModel::updateRankingRewardList(const std::vector<int32_t>& keys) {
    rewards_ = {keys.begin(), keys.end()};
    rank_reward(0);
}
void RankingModel::updateRankingRewardByKey(int key) {
    rewards_.erase(key);
    rank_reward(key);
}
void RankingModel::setFirstCateData(const std::vector<p_statue>& statues) {
    for (const auto& statue : statues)
        if (statue.category >= 1 && statue.category <= 3) statues_[statue.category] = statue;
    champions();
}
