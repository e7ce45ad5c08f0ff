#pragma once
#include <optional>
#include <string>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/crossescort.h"

struct cross_yabiao_rewardRow;

/// Carts between the townspeople of 12006: who takes one there, where it goes, and what it is worth.
class KFEscortModel : public BaseModel<KFEscortModel> {
public:
    static constexpr int kMap = 12006;
    enum Cart { Ordinary = 1, Advanced };
    struct Amount {
        int score = 0, gold = 0;
        bool operator==(const Amount&) const = default;
        std::string text(const char* between = " ") const;  // "积分1000 绑定元宝400"; nothing for nothing
    };

    std::optional<m_cross_yabiao_monster_info_toc> info;
    std::optional<p_escort_place> place;
    std::vector<p_escort_camp> camps;  // the best one first
    std::optional<int> advancedLeft;   // runs with the dear cart

    bool isEscorting() const { return info && info->task_type.value_or(0) > 0; }
    int startNpc() const;  // 0: his camp is not known
    std::vector<int32_t> endNpcs() const;
    void setCamps(std::vector<p_escort_camp> list);
    void setRuns(const std::vector<p_escort_runs>& used);
    static Amount rewardOf(int cart);
    static Amount depositOf(int cart);
    static const cross_yabiao_rewardRow* prizeOf(int campPlace, int ownPlace);
};
