#pragma once
#include <optional>
#include <vector>

#include "gamecore/scene/map/Coordinate.h"
#include "gamecore/ui/BaseModel.h"
#include "proto/td.h"

struct tdFbRow;

/// The altar: what its guards have earned, and where they stand.
class TDBossFBModel : public BaseModel<TDBossFBModel> {
public:
    static constexpr int kMap = 52102;
    std::optional<m_td_info_toc> info;  // observed; nothing before the first answer
    bool isFirstVisit = false;
    bool isCalled = false;  // he has called the waves; the first one may still be on its way
    Signal<> planted;       // one more guard stands

    int64_t getGotExp() const { return info ? info->got_exp : 0; }
    bool hasStarted() const { return isCalled || (info && info->wave_num > 0); }
    void changeData(int64_t gotExp);

    static const tdFbRow& rule();
    static int getMaxWaveNum(int mapId);
    static std::vector<Tile> getGuards();
    /// The places that these guards leave free: each takes the one that is nearest to him.
    static std::vector<Tile> getArachersPos(const std::vector<Tile>& guards);
    static std::vector<Tile>::const_iterator nearest(const std::vector<Tile>& places, Tile to);  // or the end
};
