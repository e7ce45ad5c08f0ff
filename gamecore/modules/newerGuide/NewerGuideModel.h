#pragma once
#include <map>
#include <set>
#include <string>
#include <string_view>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_strong.h"

struct guide_bianqiangRow;

/// What the server advises, and the ways to strength ranked for this player.
class NewerGuideModel : public BaseModel<NewerGuideModel> {
public:
    std::map<int, p_strong> strongerData;  // by way; empty until the server answered

    struct Hero {
        int level = 1, grade = 0, serverDay = 1;
        bool isMerged = false;
        int64_t power = 0;
        std::set<int> known = {};  // ways that he walks already: some servers open them early
    };
    struct Ranking {
        std::vector<const guide_bianqiangRow*> ways;  // open ones by their rank, then those that open soonest
        int64_t recommended = 0;
    };
    static Ranking rank(const Hero& hero, const std::map<int, p_strong>& advice);
    /// "开服第7天开启"; empty when the way is open.
    static std::string whyLocked(const guide_bianqiangRow& way, const Hero& hero);
    static char rating(int64_t power, int64_t recommended);  // 'S', 'A', 'B', 'C', 'D'

    /// Where something is done or had: with a townsperson, or in a window.
    struct Place {
        std::string_view key, name;
        int npcId = 0;
        std::string_view event = {};
        int index = 0;  // its page
    };
    static const Place* getConfigByName(std::string_view key);  // "equipstrong"; null: nobody knows it
};
