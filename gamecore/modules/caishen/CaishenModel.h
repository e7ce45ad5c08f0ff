#pragma once
#include <optional>

#include "gamecore/ui/BaseModel.h"
#include "proto/caishen.h"

/// The money tree: so many shakes a day are free, each some minutes after the last one.
class CaishenModel : public BaseModel<CaishenModel> {
public:
    std::optional<m_caishen_info_toc> data;  // nothing until the server told it
    void setData(const m_caishen_info_toc& told);
    m_caishen_fetch_toc fallen;  // the last time; no silver: nothing yet
    void forget() { fallen = {}, setModel(&CaishenModel::data, std::nullopt); }

    int getLeft() const { return data ? data->max_times - data->used_times : 0; }
    int getRest() const;                                       // seconds to the next free shake
    int getRestCost() const { return (getRest() + 59) / 60; }  // gold for each minute that has begun
    int isNotice() const { return getRest() ? 0 : std::max(0, getLeft()); }

private:
    int64_t readyAt_ = 0;
};
