#pragma once
#include <vector>

#include "gamecore/ui/BaseModel.h"
#include "proto/hunt.h"

/// What the treasure hunt offers, what was drawn lately, and what waits in its depot.
class FindTreasureModel : public BaseModel<FindTreasureModel> {
public:
    static constexpr int ITEM1 = 20000401, ITEM2 = 20000402;  // both keys pay for a draw
    static constexpr int kFreeFrom = 6;                       // the super VIP level that draws for nothing

    m_hunt_info_toc hunt_data;              // observed; without prizes before the first answer
    std::vector<p_hunt_record> mine, rare;  // the own draws, and what all are told of
    void setHuntData(const m_hunt_info_toc& told);
    void addDrawn(const m_hunt_fetch_toc& drawn);  // until the next answer tells all of them
    int getFreeTimes() const;                      // draws that he can pay now, with keys or with none

    std::vector<p_goods> depot;  // observed
    int getDepotGridNum() const { return cells_; }
    int getDepotGoodsNum() const { return std::min(cells_, int(depot.size())); }
    std::vector<p_goods> getDepotCells() const;  // also the empty ones
    void setDepot(int cells, const std::vector<p_goods>& goods);
    void rearrange(std::vector<p_goods> goods);
    void takeOut(const std::vector<p_goods>& gone);

private:
    int cells_ = 0;
};
