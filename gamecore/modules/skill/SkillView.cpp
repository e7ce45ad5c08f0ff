/*
 * Builds a window of four tabs, each page made from the room it is given, and marks a tab "N"
 * while SkillModel counts a tip for it. Once the window is entered, a change of experience or of
 * the bag redraws the tab bar, so the marks keep up.
 */
#include "gamecore/modules/skill/SkillView.h"

#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/skill/AoyiSkillView.h"
#include "gamecore/modules/skill/BaseSkillView.h"
#include "gamecore/modules/skill/HotKeyView.h"
#include "gamecore/modules/skill/MakeDrugView.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/Ground.h"

// A tab wants something it can call with its room, and a constructor's address can't be taken.
template <class Page>
static Owned<Node> newPage(Size room) {
    return make<Page>(room);
}

SkillView::SkillView()
    : UITabBasePanel(
          {.title = "技 能"},
          {{"基础技能", newPage<BaseSkillView>},
           {"奥义技能", newPage<AoyiSkillView>},
           {"制药技能", newPage<MakeDrugView>},
           {"快捷键设置", newPage<HotKeyView>}},
          {.notice = [](int index) -> RedMark { return SkillModel::getInstance().getTipNum(index) ? "N" : ""; }}) {
    openClassName = "jn";
    ui::layGround(*this, "grounds/skill.jpg");
}

void SkillView::onEnter() {
    UITabBasePanel::onEnter();
    SkillModel::getInstance().curExp.connect(scope, [this] { getTabBar()->flushView(); });
    BagModel::getInstance().goodsByBagPosition.connect(scope, [this] { getTabBar()->flushView(); });  // a book may come
}
