/*
 * Puts the view of the seven days' gifts into the panel's inner area.
 */
#include "gamecore/modules/onlineReward/OnlineRewardView.h"

#include "gamecore/modules/openServerGift/SevenDayLoginView.h"

OnlineRewardView::OnlineRewardView() : BasePanel({.title = "#sevenDayLogin/title.png"}) {
    addChild(make<SevenDayLoginView>(), Vec2{getInner().x, getInner().y});
}
