#pragma once
#include "gameconfig/crossCollect.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/crosschest.h"

/// Two camps gather chests.
class BattleChestModel : public BaseModel<BattleChestModel> {
public:
    static constexpr int kMap = 12004;
    // observed
    m_cross_collect_info_toc times;
    m_cross_collect_num_toc taken;
    int camp = 0;  // 0: not told

    /// Where chests of a kind lie for this camp; of equally near places the later one counts.
    const IdCount* nearest(int typeId, int x, int y) const;  // column and row
};
