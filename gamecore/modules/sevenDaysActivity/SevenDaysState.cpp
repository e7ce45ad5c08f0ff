// Which of the seven days are done, and what each of them offers.
#include <algorithm>

#include "engine/node/Shapes.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/sevenDaysActivity/SevenDaysEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Plates.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr int kDays = 7;
// The offer takes the left side from kAir to kSide; the days begin kAir after it and end kAir
// before the right edge.
constexpr float kSide = 264, kAir = 12;

// Draws the state once, when it is opened: a row for each day on the right, today's offer on the
// left. today_ is read before any row is built, and 0 means that the start isn't told yet.
class SevenDaysActivityStateView : public BasePanel {
public:
    explicit SevenDaysActivityStateView(const SevenDaysState& state)
        : BasePanel({.style = 2, .size = {760, 460}, .title = "7日目标"}), today_(getDayOfSevenGoals()) {
        const Rect inner = getInner();
        addChild(ui::newPage({inner.width, inner.height}), inner.center(), -3);
        // The list may be shorter than the week; a day beyond its end counts as not done.
        const auto isDone = [&](int day) { return size_t(day) <= state.done.size() && state.done[size_t(day) - 1]; };
        int done = 0;
        // With an inner height of 432 each row gets 60 and is drawn 56 high, so 4 stay free
        // between two rows.
        const float pitch = (inner.height - kAir) / kDays;
        for (int day = 1; day <= kDays; ++day) {
            done += isDone(day);
            addDay(day, isDone(day), {inner.width - kSide - 2 * kAir, pitch - 4},
                   inner.top() - kAir / 2 - pitch * (float(day) - 0.5f));
        }
        // Comes after the loop, because the count of finished days is complete only then.
        addOffer({inner.x + kAir, inner.y + kAir, kSide - kAir, inner.height - 2 * kAir}, done);
    }

private:
    /// What the day that has come offers, in its light, and how many are done.
    void addOffer(Rect place, int done) {
        const Size size{place.width, place.height};
        const Vec2 middle{size.width / 2, size.height / 2 + 34};
        addChild(ui::newScene("#sevenDays/offer.png", size), place.center(), -2);
        // Clips the rays to the picture. The clip stands at its lower left corner, so middle
        // counts from there, as it does in at.
        addChild(make<ClipNode>(size), Vec2{place.x, place.y}, -1)->addChild(ui::newRays(), middle);
        const auto at = [&](float x, float y) { return Vec2{place.x + x, place.y + y}; };
        // Falls back to the first day while the start is unknown. Without an offer this part stays
        // out, but the count below is still drawn.
        if (const int offer = getOfferOfSevenGoals(std::max(1, today_))) {
            addChild(ui::newCaption("今日特惠", 30), at(middle.x, size.height - 34));
            addChild(make<GoodsItem>(p_goods{.typeid_ = offer, .num = 1},
                                     GoodsItem::Options{.clickEnable = true, .scale = 1.5f}),
                     at(middle.x, middle.y));
            addChild(ui::newLabel(GameUtil::getItemName(offer), {.size = 22, .color = ui::color::gold, .stroke = 2}),
                     at(middle.x, middle.y - 82));
            addChild(ui::newRedButton("前往特惠", {180, 54}), at(middle.x, 46))->onClick([] {
                // Must stay equal to Shop in SevenDaysActivity.cpp, or the button opens another
                // tab.
                constexpr int kShop = 6;
                Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_VIEW, OpenClose{.index = kShop});
            });
        }
        const std::string count = std::to_string(done) + "/" + std::to_string(kDays);
        addChild(ui::newLabel("已完成 " + count, {.size = 22, .color = ui::color::green, .stroke = 2}),
                 at(middle.x, 94));
    }
    void addDay(int day, bool isDone, Size size, float y) {
        constexpr const char* kNumerals[] = {"一", "二", "三", "四", "五", "六", "七"};
        // With today at 3, an unfinished day 5 is ahead, but a finished one is not. While today_
        // is 0 no day is today or ahead.
        const bool isToday = day == today_,
                   isAhead = today_ && day > today_ && !isDone;  // nothing was missed there yet
        const Rect inner = getInner();
        // y is the middle of the row, while the node is placed by its lower edge.
        Node* line = addChild(ui::newNode(size), Vec2{inner.x + kSide + kAir, y - size.height / 2});
        const float middle = size.height / 2;
        line->addChild(ui::new9Spr(isToday ? "#common/celBg1_2.png" : "#common/celBg1_1.png", size),
                       line->getBox().center(), -1);
        // The anchor tells what x means: 0 the left end of the words, 0.5 their middle, 1 their
        // right end.
        const auto words = [&](const std::string& text, Color color, float x, float anchor, float points = 22) {
            line->addChild(ui::newLabel(text, {.size = points, .color = color}), Vec2{x, middle})
                ->setAnchorPoint({anchor, 0.5f});
        };
        if (isDone) line->addChild(ui::newSpr("#common/checkBtn1.png"), {28, middle})->setScale(0.75f);
        words("第" + std::string(kNumerals[day - 1]) + "天", isToday ? ui::color::gold : ui::color::def, 54, 0);
        if (isToday) words("今日", ui::color::gold, 158, 0.5f, 18);
        if (const int offer = getOfferOfSevenGoals(day)) {
            constexpr float kSmall = 0.52f;
            line->addChild(
                make<GoodsItem>(p_goods{.typeid_ = offer, .num = 1},
                                GoodsItem::Options{.clickEnable = true, .notShowEff = true, .scale = kSmall}),
                Vec2{220, middle});
        }
        // Today counts as red too until it is done; the plain colour is kept for the days ahead.
        words(isDone ? "已完成" : "未完成",
              isDone    ? ui::color::green
              : isAhead ? ui::color::plain
                        : ui::color::red,
              size.width - 20, 1);
        constexpr uint8_t kFaint = 170;
        // Set on the row and not on its parts; 170 of 255 is two thirds.
        if (isAhead) line->setOpacity(kFaint);
    }
    const int today_;
};

}  // namespace

MODULE(sevenDaysState) {
    PanelManager::opens<SevenDaysActivityStateView>(EventType::OPEN_CLOSE_SEVEN_DAYS_ACTIVITY_STATE_VIEW);
}
