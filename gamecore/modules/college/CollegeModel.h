#pragma once
#include <map>

#include "gamecore/ui/BaseModel.h"
#include "proto/p_school_info.h"

struct schoolRow;

/// Cultivation at the college: four types that rise star by star, ten stars to a stage.
class CollegeModel : public BaseModel<CollegeModel> {
public:
    static constexpr int kFirst = 601, kLast = 604;
    std::map<int, p_school_info> info;  // by type, observed; of whom nothing was told there is nothing

    struct Grade {
        int stage = 1, star = 0;
        int64_t essence = 0;
        const schoolRow* now = nullptr;   // none: before the first star
        const schoolRow* next = nullptr;  // none: at the top
        bool canPay() const;              // its essence and coins, at his level
    };
    Grade at(int type) const;
    void change(const p_school_info& record);

    bool isNotice(int type, bool withSilver = false) const;            // a star can be had, coins aside or counted
    int getUpgradable(bool withSilver = false, int except = 0) const;  // the first such type; 0: none
};
