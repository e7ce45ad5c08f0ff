#pragma once
#include <optional>
#include <vector>

#include "gamecore/config/Cells.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/silver.h"

/// What was gathered on this visit to the field of crystals.
class SilverFbModel : public BaseModel<SilverFbModel> {
public:
    static constexpr int kMap = 530001;
    std::optional<m_copy_silver_fb_toc> fbInfo;  // observed; nothing before the first crystal

    int getPurity() const { return fbInfo ? fbInfo->total_purity : 0; }
    /// Empty: it is not pure enough for any.
    static std::vector<Reward> getRewardByPurity(int purity);
};
