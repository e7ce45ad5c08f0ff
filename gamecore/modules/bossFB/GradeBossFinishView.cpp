#include "gamecore/modules/bossFB/GradeBossFinishView.h"

#include "gameconfig/zhuansheng_boss.h"
#include "gamecore/common/Links.h"
#include "gamecore/modules/bossFB/BossFBModel.h"
#include "gamecore/ui/ui.h"

GradeBossFinishView::GradeBossFinishView()
    : BasePanel({.style = 2, .size = {560, 340}, .title = "挑战失败", .needCloseBtn = false}) {
    Layout layout("GradeBossFinishView");
    layout.add(this, ui::newLabel("胜败乃兵家常事，少侠可从头来过", {.size = 22, .color = ui::color::def}), "words");
    layout.add(this, ui::newLabel("可以通过以下方式提升实力：", {.size = 20, .color = ui::color::lightBlue}), "hint");
    createIcons();
    layout.add(this, ui::newRedButton("我会回来的", {180, 56}), "backBtn")->onClick([this] {
        onCloseClickedHandler();
    });
}

/// The advice is that of the map where he lost.
void GradeBossFinishView::createIcons() {
    constexpr int kFirstMap = 620007;
    constexpr const char* kWays[] = {
        "MOUNT", "OPEN_WING_PANEL", "OPEN_TH_PANEL", "FORGE", "OPEN_HUNQI_PANEL", "OPEN_GODSTONE_PENEL", "JINGJIE"};
    const auto* row = BossFBModel::gradeBoss();
    if (!row) row = gameconfig::zhuansheng_boss[kFirstMap];
    if (!row) return;
    Layout layout("GradeBossFinishView");
    const int codes[] = {row->icon1, row->icon2, row->icon3, row->icon4};
    for (size_t i = 0; i < std::size(codes); ++i) {
        const int code = codes[i];
        if (code < 1 || code > int(std::size(kWays))) continue;
        layout
            .add(this, ui::newCustomButton({"#gradeBossFinish/icon" + std::to_string(code) + ".png"}),
                 "icon" + std::to_string(i + 1))
            ->onClick([way = kWays[code - 1]] { Links::open(way); });
    }
}
