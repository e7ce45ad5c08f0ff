/*
 * Builds the tabbed guild window and keeps its tabs and marks in step with what the models hold.
 * The constructor hands over the tab list and notice(). While the window is open, changes to the
 * guild, its missions, its skills, the bag and the contribution ask for refreshSoon(). refresh()
 * then makes the tabs anew if the hero's title has changed, and otherwise has the tab bar brought
 * up to date. Tabs go by position, so the order in tabs() has to match the enum FamilyView::Tab,
 * which starts at 1.
 */
#include "gamecore/modules/family/FamilyView.h"

#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/family/FamilyApplyListView.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/family/FamilyDepotView.h"
#include "gamecore/modules/family/FamilyDialogs.h"
#include "gamecore/modules/family/FamilyEvents.h"
#include "gamecore/modules/family/FamilyInfoView.h"
#include "gamecore/modules/family/FamilyMemberView.h"
#include "gamecore/modules/family/FamilyMissionView.h"
#include "gamecore/modules/family/FamilyModel.h"
#include "gamecore/modules/family/FamilyNewSkillsView.h"
#include "gamecore/modules/family/FamilyNoteView.h"
#include "gamecore/modules/role/RoleEvents.h"

static FamilyModel& model() { return FamilyModel::getInstance(); }

// No page is made here: the tab holds a function that makes it for the room it is given.
template <class Page>
static UITabBasePanel::Tab tab(const char* label) {
    return {label, [](Size room) { return make<Page>(room); }};
}
static std::vector<UITabBasePanel::Tab> tabs() {
    std::vector<UITabBasePanel::Tab> all = {tab<FamilyInfoView>("行会信息"),    tab<FamilyMemberView>("成员列表"),
                                            tab<FamilyMissionView>("行会任务"), tab<FamilyDepotView>("行会仓库"),
                                            tab<FamilyNoteView>("行会日志"),    tab<FamilyNewSkillsView>("行会技能")};
    // Requests is 7 in the enum, so it has to come last; the other six keep their numbers with or
    // without it.
    if (model().mayDecide()) all.push_back(tab<FamilyApplyListView>("申请列表"));
    return all;
}
static RedMark notice(int tab) {
    const bool waits = tab == FamilyView::Info       ? model().isNotice3()
                       : tab == FamilyView::Missions ? model().isNotice()
                       : tab == FamilyView::Skills   ? model().isFamilySkillCanUpgrade()
                       : tab == FamilyView::Requests ? model().isNotice2()
                                                     : false;
    return waits ? "N" : "";
}

FamilyView::FamilyView(int first)
    : UITabBasePanel({.title = "行 会"}, tabs(), {.first = first, .notice = notice}), title_(model().getTitle()) {
    closeEvent_ = [] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_FAMILY_VIEW, FamilyWindow{kClose, FamilyWindow::My});
    };
}

void FamilyView::onEnter() {
    UITabBasePanel::onEnter();
    const auto soon = [this] { refreshSoon(); };
    model().registerModelChanged(scope, &FamilyModel::family_info, soon);
    model().registerModelChanged(scope, &FamilyModel::familyMissionData, soon);
    model().registerModelChanged(scope, &FamilyModel::familyJobRewardData, soon);
    model().registerModelChanged(scope, &FamilyModel::family_newSkills, soon);
    BagModel::getInstance().goodsByBagPosition.connect(scope, soon);
    Dispatcher::addEventListener(scope, EventType::ROLE_FAMILY_CONTRIBUTE_CHANGE_A, soon);
    // Asked after the listeners are set, so that a change the answer brings finds them.
    FamilyController::requestJobRewards();
}
void FamilyView::onExit() {
    FamilyDialogs::closeAll();
    UITabBasePanel::onExit();
}
/// What he may do changes when the guild changes hands, also while it is open.
void FamilyView::refresh() {
    // Stores the new title while comparing the old one, so one change rebuilds once: from 1 to 2
    // the tabs are made anew, and the next call compares 2 with 2 and goes on to flushView().
    if (const int now = model().getTitle(); std::exchange(title_, now) != now) {
        FamilyDialogs::closeAll();  // he was asked as who he was
        const int open = getTabBar()->getSelectedIndex();
        // Who loses the right to decide while the requests are open lands on the members, as the
        // new list has no seventh tab.
        return setTabs(tabs(), open == Requests && !model().mayDecide() ? int(Members) : open);
    }
    getTabBar()->flushView();
}
