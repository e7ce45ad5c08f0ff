/*
 * Builds the window with five tabs, decides which one opens and keeps its red marks current.
 * Wearing and training need at least one artifact; without any, opening falls back to the hunt and
 * a tap on the tab is refused with a hint. Changes in the model or the bag lead to a refresh,
 * which redraws only the tab bar.
 */
#include "gamecore/modules/horcrux/HorcruxView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/horcrux/AllHorcruxView.h"
#include "gamecore/modules/horcrux/HorcruxController.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/horcrux/LianHunView.h"
#include "gamecore/modules/horcrux/LieHunView.h"
#include "gamecore/modules/horcrux/ShareHorcruxView.h"
#include "gamecore/modules/horcrux/WearHorcruxView.h"

static HorcruxModel& model() { return HorcruxModel::getInstance(); }

// The same test serves opening and tapping, so both agree on what can be reached.
static bool isThere(int tab) {
    return (tab != HorcruxModel::Wear && tab != HorcruxModel::Train) || model().getCount() > 0;
}
/// Whoever asked for a tab gets it; else the one where something waits.
static int firstOf(int asked) {
    // Tabs count from 1, and 0 means none was asked for. Training asked for with nothing owned
    // ends at the hunt.
    if (asked) return isThere(asked) ? asked : HorcruxModel::Hunt;
    return model().isNotice(HorcruxModel::Wear) ? HorcruxModel::Wear : HorcruxModel::Hunt;
}

template <class Page>
UITabBasePanel::Tab HorcruxView::tab(const char* label, const char* title) {
    // The title is set when the page is built, since tabs can differ in it.
    return {label, [this, title](Size room) {
                setTitleLabel(title);
                return make<Page>(room);
            }};
}

HorcruxView::HorcruxView(const OpenClose& asked)
    : UITabBasePanel({},
                     {tab<LieHunView>("猎魂"), tab<WearHorcruxView>("装卸"), tab<LianHunView>("培养"),
                      tab<AllHorcruxView>("图鉴", "#horcrux/sqlb.png"), tab<ShareHorcruxView>("分享")},
                     {.first = firstOf(asked.index),
                      .mayChoose =
                          [](int tab) {
                              if (!isThere(tab)) NotifyOnScreen::add("请前往猎魂界面获取魂器");
                              return isThere(tab);
                          },
                      .notice = [](int tab) -> RedMark { return model().isNotice(tab) ? "N" : ""; }}) {}

void HorcruxView::onEnter() {
    UITabBasePanel::onEnter();
    model().registerModelChanged(scope, &HorcruxModel::state, [this] { refreshSoon(); });
    // The bag matters too, because the training mark depends on the pills in it.
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { refreshSoon(); });
    askAnew(scope, HorcruxController::askAll);
}
