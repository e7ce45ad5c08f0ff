#pragma once
#include <optional>
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/offline.h"
#include "proto/p_goods.h"

struct offlineRow;

/// What the hero earned while nobody played him: experience, and gear in a depot of its own.
class OffLineModel : public BaseModel<OffLineModel> {
public:
    static constexpr int kOpenLevel = 79;
    struct Depot {
        int depot_num = 0;  // cells; 0: nothing is known yet
        std::vector<p_goods> goods_lst;
        bool operator==(const Depot&) const = default;
    };

    std::optional<m_offline_hang_info_toc> infor;  // observed; nothing until it was told
    std::optional<m_offline_exp_op_toc> expOp;     // observed: the last answer of the older service
    Depot depot;                                   // observed
    bool notice = false;                           // observed: something waits

    void take(const std::vector<p_goods>& goods);  // they are in the bag now

    static bool isOldEnough();
    static const offlineRow* row();  // of his rebirth; none for a grade beyond the table
    int getTripleGold() const;       // for all the time that is stored
    bool isFull() const;             // nothing more comes before he takes it
    /// A threshold that was typed, within what is allowed; nothing: it is no whole number.
    static std::optional<int> thresholdOf(const std::string& typed, int most);
};
