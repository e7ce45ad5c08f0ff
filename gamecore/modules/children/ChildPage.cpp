/*
 * Keeps a tab in step with the chosen child: a change of the list, the choice or the bag leads to
 * refresh(), which hands the child to showChild() of the derived page.
 */
#include "gamecore/modules/children/ChildPage.h"

#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/children/ChildrenModel.h"

ChildPage::ChildPage(Size room, const char* layout) : BaseLayer({.enabled = false}), layout_(layout) {
    setContentSize(room);
}

void ChildPage::onEnter() {
    const auto again = [this] { refreshSoon(); };
    ChildrenModel& model = ChildrenModel::getInstance();
    model.registerModelChanged(scope, &ChildrenModel::childrenList, again);
    model.registerModelChanged(scope, &ChildrenModel::curSelectChildren, again);
    BagModel::getInstance().goodsByBagPosition.connect(scope, again);
    refresh();
}

void ChildPage::refresh() {
    // With nobody chosen, the page keeps its last content.
    if (const p_child* child = ChildrenModel::getInstance().getSelected()) showChild(*child);
}
