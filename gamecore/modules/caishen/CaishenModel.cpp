/*
 * Turns the rest told by the server into a moment on its clock, so that the rest shrinks without
 * further messages.
 */
#include "gamecore/modules/caishen/CaishenModel.h"

#include "gamecore/GameGlobal.h"

void CaishenModel::setData(const m_caishen_info_toc& told) {
    // Set first, so that whoever hears of the new data already reads the new rest.
    readyAt_ = GameGlobal().serverTime + told.cd;
    setModel(&CaishenModel::data, std::optional(told), true);
}

int CaishenModel::getRest() const { return data ? int(std::max<int64_t>(0, readyAt_ - GameGlobal().serverTime)) : 0; }
