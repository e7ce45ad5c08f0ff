/*
 * Joins a list of heads with four tabbed pages. Who is selected is kept in the model's
 * curSelectChildren, not here: choose writes it and then moves the list's mark to match. Entering
 * observes the children and the fighter, asks for fresh data and draws what is already known.
 * Leaving sets the selection back to 0.
 */
#include "gamecore/modules/children/ChildrenMainView.h"

#include "gamecore/common/AskAnew.h"
#include "gamecore/modules/children/ChildHead.h"
#include "gamecore/modules/children/ChildrenController.h"
#include "gamecore/modules/children/ChildrenEquipView.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/modules/children/ChildrenPropertyView.h"
#include "gamecore/modules/children/ChildrenSkillView.h"
#include "gamecore/modules/children/ChildrenZiZhiView.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"

static ChildrenModel& model() { return ChildrenModel::getInstance(); }

// Wraps a page class as a tab entry; the page is made only when the lambda is called with its
// room.
template <class Page>
static UITabBasePanel::Tab tab(const char* label) {
    return {label, [](Size room) { return make<Page>(room); }};
}

// The tabs must stand in the order of the Tab enum, since callers pass its values as the index: 4
// opens the gear. An index below 1 opens the first tab.
ChildrenMainView::ChildrenMainView(const ItemWindow& what)
    : UITabBasePanel({.title = "子女培养"},
                     {tab<ChildrenPropertyView>("属性"), tab<ChildrenZiZhiView>("资质"), tab<ChildrenSkillView>("技能"),
                      tab<ChildrenEquipView>("装备")},
                     {.first = std::max(1, what.index)}) {
    constexpr float kGap = 8, kTabs = 52;
    const Rect inner = getInner();
    const Size page{ChildPage::kList, inner.height - kTabs};
    addChild(ui::newPage(page), {inner.x + page.width / 2, inner.y + page.height / 2});
    list_ = addChild(ui::newSimpleTableview(
                         {.count = ChildrenModel::getMaxChildrenNum(),
                          .viewSize = {ChildHead::kSize.width, page.height - 2 * kGap},
                          .cellSize = ChildHead::kSize,
                          .gap = kGap,
                          .selected = 0,
                          .light = "#common/goodsBjSelected2.png"},
                         [] { return make<ChildHead>(); },
                         [](ChildHead& head, int i) {
                             // Cells count from 1 and there is one for each child allowed, not for
                             // each child born. With two children cell 2 shows all[1], and cell 3
                             // gets nullptr.
                             const auto& all = model().childrenList;
                             head.show(i <= int(all.size()) ? &all[size_t(i) - 1] : nullptr);
                         }),
                     {inner.x + (page.width - ChildHead::kSize.width) / 2, inner.y + kGap}, 1);
    list_->setSelectItemHandler([this](int i) { choose(i); });
}

void ChildrenMainView::onEnter() {
    UITabBasePanel::onEnter();
    model().registerModelChanged(scope, &ChildrenModel::childrenList, [this] { showList(); });
    model().registerModelChanged(scope, &ChildrenModel::battleChildrenId, [this] { showList(); });
    askAnew(scope, ChildrenController::m_children_info_tos);
    showList();
}
void ChildrenMainView::onExit() {
    model().setModel(&ChildrenModel::curSelectChildren, 0);
    UITabBasePanel::onExit();
}

void ChildrenMainView::showList() {
    const auto& all = model().childrenList;
    // A selection that is still in the list stays. Otherwise the first child takes over, or 0 if
    // there is none.
    if (!model().getSelected())
        model().setModel(&ChildrenModel::curSelectChildren, all.empty() ? 0 : all.front().children_id);
    list_->flushView();
    // Index 0 selects nobody new; it only puts the mark back on the current child.
    choose(0);
}

/// Where nobody lives yet there is nobody to choose.
void ChildrenMainView::choose(int index) {
    const auto& all = model().childrenList;
    // For ids 1 and 2, index 2 stores id 2. Index 3 stores nothing, and the mark below returns to
    // the child selected before.
    if (index >= 1 && index <= int(all.size()))
        model().setModel(&ChildrenModel::curSelectChildren, all[size_t(index) - 1].children_id);
    const auto chosen = std::ranges::find(all, model().curSelectChildren, &p_child::children_id);
    list_->setDefaultSelectCell(chosen == all.end() ? 0 : int(chosen - all.begin()) + 1);
}
