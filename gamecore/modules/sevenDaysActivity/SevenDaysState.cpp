// Which of the seven days are done.
#include <algorithm>

#include "gamecore/modules/Modules.h"
#include "gamecore/modules/sevenDaysActivity/SevenDaysEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kDays = 7;
constexpr float kLine = 46;

struct SevenDaysActivityStateView : BasePanel {
    explicit SevenDaysActivityStateView(const SevenDaysState& state)
        : BasePanel({.style = 2, .size = {440, 400}, .title = "7日目标"}) {
        constexpr const char* kNumerals[] = {"一", "二", "三", "四", "五", "六", "七"};
        const Rect inner = getInner();
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -2);
        for (int i = 0; i < kDays; ++i) {
            const bool isDone = size_t(i) < state.done.size() && state.done[size_t(i)];
            const Vec2 at{inner.center().x, inner.center().y + (float(kDays - 1) / 2 - float(i)) * kLine};
            addChild(ui::new9Spr("#common/celBg1_1.png", {inner.width - 24, kLine - 3}), at, -1);
            const float half = (inner.width - 24) / 2;
            addChild(ui::newSpr(isDone ? "#common/checkBtn1.png" : "#common/checkBtn2.png"), at - Vec2{half - 30, 0})
                ->setScale(0.75f);
            addChild(ui::newLabel("第" + std::string(kNumerals[i]) + "天", {.size = 20, .color = ui::color::def}),
                     at - Vec2{half - 60, 0})
                ->setAnchorPoint({0, 0.5f});
            addChild(ui::newLabel(isDone ? "已完成" : "未完成",
                                  {.size = 20, .color = isDone ? ui::color::green : ui::color::red}),
                     at + Vec2{half - 20, 0})
                ->setAnchorPoint({1, 0.5f});
        }
    }
};

}  // namespace

MODULE(sevenDaysState) {
    PanelManager::opens<SevenDaysActivityStateView>(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_STATE_VIEW);
}
SHOW_VIEW(SevenDaysActivityStateView) {
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_STATE_VIEW,
                              SevenDaysState{kOpen, {true, true, false, true}});
}
