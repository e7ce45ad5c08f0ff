#pragma once
#include <array>
#include <map>
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_cross_rank.h"
#include "proto/p_ranking_extend.h"
#include "proto/p_statue.h"

struct m_ranking_list_toc;

/// The leaderboards as the server last told them, each by its key. Features with a board of their own (flowers,
/// alchemists, recharging) listen to `rank_list` for theirs.
class RankingModel : public BaseModel<RankingModel> {
public:
    enum RANKING_KEY {
        KEY_CS1V1_TOTAL = 3,
        KEY_CS1V1_WEEK = 28,
        KEY_CROSS_GVG = 29,
        KEY_ALL = 101,
        KEY_LV = 105,
        KEY_ZHIZUN = 109,
        KEY_JINGJIE = 110,
        KEY_RECHARGE = 113,
        KEY_CHEMIST = 115,
        KEY_FLOWER_MEILI = 116,
        KEY_FLOWER_POLI = 117,
        KEY_HANGHUI = 250
    };
    /// What the server writes in one text: "1|剑舞红尘|战士|2000|50|100023".
    struct Row {
        int place = 0;
        std::string name, profession;
        std::vector<std::string> values;  // from the fourth on
        int64_t role_id = 0;              // 0: the board doesn't tell
        int category() const;             // of his profession; 0: unknown
        std::string face() const;         // by it; none: ""
    };
    struct Board {
        std::vector<Row> rows;
        int mine = 0, yesterday = 0;  // 0: not listed
        p_ranking_extend extend;
    };

    Signal<int> rank_list;        // the key of the board that came
    Signal<int> cs1v1_rank_list;  // its type
    Signal<> champions;           // the first of the classes were told
    Signal<int> rank_reward;      // the claimed key; 0: others wait now

    const Board* getBoard(int key) const;  // nothing until it came
    const std::vector<p_cross_rank>* getCs1v1RankingData(int type) const;
    bool getRankingRewardByKey(int key) const { return rewards_.contains(key); }
    int hasReward() const;  // how many wait, with that of war merit
    static const char* getRankingNameById(int key);
    const std::map<int, p_statue>& getFirstCateData() const { return statues_; }

    void updateRankingData(const m_ranking_list_toc& m);
    void updateCs1v1RankingData(int type, std::vector<p_cross_rank> rows);
    void updateRankingRewardList(const std::vector<int32_t>& keys);
    void updateRankingRewardByKey(int key);
    void setFirstCateData(const std::vector<p_statue>& statues);

private:
    std::map<int, Board> boards_;
    std::map<int, std::vector<p_cross_rank>> cross_;
    std::set<int> rewards_;
    std::map<int, p_statue> statues_;
};
