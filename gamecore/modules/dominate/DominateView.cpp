/*
 * Builds a window of three tabs whose pages are made only when the tab panel hands them their
 * room. One rule about the hall of fame is applied twice: when its tab is chosen, and when the
 * window is asked to open on it. After entering, changes in two models ask for a refresh, which
 * flushes the tab bar.
 */
#include "gamecore/modules/dominate/DominateView.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/dominate/ZhuShenZhanModel.h"
#include "gamecore/modules/dominate/ZhuShenZhanView.h"
#include "gamecore/modules/hallOfFame/HallOfFameModel.h"
#include "gamecore/modules/hallOfFame/HallOfFameView.h"
#include "gamecore/modules/warOfCity/DominateTheWorldView.h"

template <class Page>
static UITabBasePanel::Tab tab(const char* label) {
    return {label, [](Size room) { return make<Page>(room); }};
}

static bool mayChoose(int tab) {
    if (tab != DominateView::HallOfFame || HallOfFameModel::isOpen()) return true;
    NotifyOnScreen::add("人物等级达到80级时开放！");
    return false;
}

static RedMark notice(int tab) {
    if (tab == DominateView::WarOfGods) return ZhuShenZhanModel::getInstance().mayFight() ? "1" : "";
    return tab == DominateView::HallOfFame ? RedMark(HallOfFameModel::getInstance().isNotice()) : RedMark("");
}

// An index of 0 or less opens tab 1, and 3 falls back to 1 while the hall of fame is closed; 2
// passes unchanged.
DominateView::DominateView(const OpenClose& asked)
    : UITabBasePanel(
          {.title = "称霸天下"},
          {tab<ZhuShenZhanView>("征战之路"), tab<DominateTheWorldView>("攻城战"), tab<HallOfFameView>("名人堂")},
          {.first = asked.index == HallOfFame && !HallOfFameModel::isOpen() ? WarOfGods : std::max(1, asked.index),
           .mayChoose = mayChoose,
           .notice = notice}) {}

void DominateView::onEnter() {
    UITabBasePanel::onEnter();
    ZhuShenZhanModel::getInstance().rewardNotice.connect(scope, [this] { refreshSoon(); });
    HallOfFameModel::getInstance().registerModelChanged(scope, &HallOfFameModel::remain_times,
                                                        [this] { refreshSoon(); });
}
