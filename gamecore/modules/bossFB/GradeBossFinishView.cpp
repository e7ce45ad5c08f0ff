/*
 * Builds the panel that follows a lost fight against a grade boss: the outcome, two lines of text
 * and icons of advice. It has no close button of its own, so the red button is what closes it.
 */
#include "gamecore/modules/bossFB/GradeBossFinishView.h"

#include "gameconfig/zhuansheng_boss.h"
#include "gamecore/common/tell/DefeatAdvice.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/ui/ui.h"

/// That of the map where he lost.
static std::vector<int> advice() {
    constexpr int kFirstMap = 620007;
    const auto* row = BossFBModel::gradeBoss();
    // Steps in when gradeBoss() has no row; should this row be missing too, the list comes out
    // empty.
    if (!row) row = gameconfig::zhuansheng_boss[kFirstMap];
    return row ? std::vector<int>{row->icon1, row->icon2, row->icon3, row->icon4} : std::vector<int>{};
}

GradeBossFinishView::GradeBossFinishView() : BasePanel({.style = 4, .size = {560, 360}, .needCloseBtn = false}) {
    Layout layout("GradeBossFinishView");
    ui::addOutcome(*this, false);
    layout.add(this, ui::newLabel("胜败乃兵家常事，少侠可从头来过", {.size = 22, .color = ui::color::def}), "words");
    layout.add(this, ui::newLabel("可以通过以下方式提升实力：", {.size = 20, .color = ui::color::lightBlue}), "hint");
    layout.add(this, ui::newDefeatAdvice(advice()), "advice");
    layout.add(this, ui::newRedButton("我会回来的", {180, 56}), "backBtn")->onClick([this] {
        onCloseClickedHandler();
    });
}
