/*
 * Lists what share of a single payment comes back, one plate for each of today's rebate rows, with
 * a recharge button beside them. The constructor draws everything once from the config; `show`
 * afterwards changes only the button, according to the record's end. There is nothing to claim
 * here, so the goals of the record are not read.
 */
#include "gamecore/modules/openServerAct/RebatePage.h"

#include "gameconfig/openServerActivity.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/modules/openServerAct/OpenServerActModel.h"
#include "gamecore/modules/recharge/RechargeEvents.h"
#include "gamecore/ui/ui.h"

RebatePage::RebatePage(const Place& place) : EventPage(place) {
    constexpr float kAround = 16, kGap = 6, kFoot = 70;
    const Size size = place.size;
    addChild(ui::new9Spr("#openServerAct/ground28.png", size), Vec2{size.width / 2, size.height / 2}, -2);
    const auto rows = OpenServerActModel::getRows(type);
    const float count = float(std::max<size_t>(1, rows.size()));
    // The rows share the height, up to 54 each. On a page 400 high, ten rows get (400 - 32) / 10 -
    // 6 = 30.8. The count is at least 1, so an empty config does not divide by zero.
    const float wide = size.width * 0.58f, high = std::min(54.f, (size.height - 2 * kAround) / count - kGap);
    float y = size.height - kAround - high / 2;
    for (const auto* row : rows) {
        // Both numbers are needed below, the payment and the percentage. A skipped row leaves no
        // gap, as `y` moves only after a plate is drawn.
        if (row->condition.size() < 2) continue;
        auto* plate = addChild(ui::new9Spr("#common/smallBj.png", {wide, high}), Vec2{kAround + wide / 2, y});
        // The anchor sets the side from which `x` counts: 0 starts the text there, 1 ends it
        // there, so the percentages line up on the right.
        const auto word = [&](std::string text, float x, float size_, Color color, float anchor) {
            plate->addChild(ui::newLabel(std::move(text), {.size = size_, .color = color}), Vec2{x, high / 2})
                ->setAnchorPoint({anchor, 0.5f});
        };
        word("单笔充值", 16, 20, ui::color::plain, 0);
        word(std::to_string(row->condition[0]) + "元宝", 104, 24, ui::color::yellow, 0);
        word("返利", wide - 92, 20, ui::color::plain, 1);
        word(std::to_string(row->condition[1]) + "%", wide - 16, 30, ui::color::gold, 1);
        y -= high + kGap;
    }
    const float middle = size.width - kAround - 105;
    const Vec2 rate{middle, kFoot + 32};
    addChild(ui::newLabel("充值比例：1RMB=100元宝", {.size = 18, .stroke = 1}), rate)->setAnchorPoint({0.5f, 0.5f});
    button_ = addChild(ui::newRedButton("立即充值", {190, 58}), Vec2{middle, kAround + 30});
    button_->setName("recharge");
    button_->onClick([] { openRecharge(); });
}

void RebatePage::show(const EventRecord& now) {
    // An end of 0 means that none is known, and the button stays open; at the very second of the
    // end it still does.
    const bool isOver = now.end && GameGlobal().serverTime > now.end;
    button_->setString(isOver ? "已结束" : "立即充值");
    button_->setGrey(isOver);
}
