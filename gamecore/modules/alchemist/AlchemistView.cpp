#include "gamecore/modules/alchemist/AlchemistView.h"

#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/modules/alchemist/AlchemistModel.h"
#include "gamecore/modules/alchemist/AlchemistRankingView.h"
#include "gamecore/modules/alchemist/AlchemistRinseView.h"
#include "gamecore/modules/alchemist/AlchemistSegmentView.h"
#include "gamecore/modules/alchemist/AlchemistSpecializationView.h"
#include "gamecore/ui/Ground.h"

static bool hasChosen() { return AlchemistModel::getInstance().state.specialization != 0; }

static bool mayChoose(int index) {
    if (hasChosen() || index == AlchemistView::Specializations) return true;
    NotifyOnScreen::add("请先选择一种洗炼专精");
    return false;
}
static int firstTab(const OpenClose& what) {
    if (hasChosen()) return std::clamp<int>(what.index, AlchemistView::Rinsing, AlchemistView::Ranking);
    NotifyOnScreen::add("请选择一种专精");
    return AlchemistView::Specializations;
}

template <class Page>
static Owned<Node> newPage(Size room) {
    return make<Page>(room);
}

AlchemistView::AlchemistView(const OpenClose& what)
    : UITabBasePanel({.title = "#alchemist/title.png"},
                     {{"洗炼", newPage<AlchemistRinseView>},
                      {"段位", newPage<AlchemistSegmentView>},
                      {"专精", newPage<AlchemistSpecializationView>},
                      {"排行", newPage<AlchemistRankingView>}},
                     {.first = firstTab(what), .mayChoose = mayChoose}) {
    ui::layGround(*this, "grounds/forge.jpg", true);
}

void AlchemistView::showIndex(int index) {
    if (hasChosen()) UITabBasePanel::showIndex(index);
}
