// Which of the seven days are done.
#include <algorithm>

#include "gamecore/modules/Modules.h"
#include "gamecore/modules/sevenDaysActivity/SevenDaysEvents.h"
#include "gamecore/ui/BasePanel.h"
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
        const int today = getDayOfSevenGoals();
        for (int i = 0; i < kDays; ++i) {
            const bool isDone = size_t(i) < state.done.size() && state.done[size_t(i)], isToday = i + 1 == today;
            const Size size{inner.width - 24, kLine - 3};
            Node* line = addChild(ui::newNode(size),
                                  Vec2{inner.center().x - size.width / 2,
                                       inner.center().y - size.height / 2 + (float(kDays - 1) / 2 - float(i)) * kLine});
            line->addChild(ui::new9Spr(isToday ? "#common/celBg1_2.png" : "#common/celBg1_1.png", size),
                           line->getBox().center(), -1);
            const float middle = size.height / 2;
            line->addChild(ui::newSpr(isDone ? "#common/checkBtn1.png" : "#common/checkBtn2.png"), {30, middle})
                ->setScale(0.75f);
            const auto words = [&](const std::string& text, Color color, float x, float anchor) {
                line->addChild(ui::newLabel(text, {.size = 20, .color = color}), Vec2{x, middle})
                    ->setAnchorPoint({anchor, 0.5f});
            };
            words("第" + std::string(kNumerals[i]) + "天", isToday ? ui::color::gold : ui::color::def, 60, 0);
            if (isToday) words("今日", ui::color::gold, size.width / 2, 0.5f);
            const bool isAhead = today && i + 1 > today && !isDone;  // nothing was missed there yet
            words(isDone ? "已完成" : "未完成",
                  isDone    ? ui::color::green
                  : isAhead ? ui::color::plain
                            : ui::color::red,
                  size.width - 20, 1);
            constexpr uint8_t kFaint = 130;
            if (isAhead) line->setOpacity(kFaint);
        }
    }
};

}  // namespace

MODULE(sevenDaysState) {
    PanelManager::opens<SevenDaysActivityStateView>(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_STATE_VIEW);
}
