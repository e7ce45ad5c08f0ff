/*
 * Keeps the server's last answer and works out the red dot from it.
 */
#include "gamecore/modules/blackmarket/BlackmarketModel.h"

#include <algorithm>

#include "gamecore/modules/mainUI/HudEntries.h"

void BlackmarketModel::updateInfo(const m_black_market_info_toc& now) {
    info = now;
    // Once lit, the dot outlasts a sell-out; an empty list lights none.
    if (isClicked_) isNExist_ = false;
    else if (now.can_buy && !std::ranges::all_of(now.list, isSoldOut)) isNExist_ = true;
    modelChanged(&BlackmarketModel::info);
    HudEntries::noticeChanged("black_market");
}

void BlackmarketModel::setClickStatus(bool clicked) {
    if (isNExist_) isClicked_ = clicked;
}
