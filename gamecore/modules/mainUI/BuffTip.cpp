/*
 * Opens a small window with a buff's name, effect and remaining time, and keeps its text current.
 * showBuffTip puts the window on the top layer in place of the one before; the window measures its
 * text, and findRoom then looks for a place that leaves the parts of the main screen uncovered.
 * The buff comes as a function that is called again at each tick, which is how the window learns
 * that the buff has changed or gone. It closes then, when the time runs out, or at a touch outside
 * it.
 */
#include "gamecore/modules/mainUI/BuffTip.h"

#include <algorithm>
#include <cmath>

#include "gameconfig/buffVO.h"
#include "gameconfig/world_level.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/manager/LayerManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/mainUI/MainUIModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/elements/PlateCrowd.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"
#include "gamecore/util/VisibleRect.h"
#include "proto/p_buff.h"

namespace {

constexpr int kCounted = 112;  // ends after a number of uses
constexpr float kWidth = 260, kWide = 351, kMargin = 16, kHead = 42;

std::string colored(const std::string& text, const char* color) {
    return std::string("<font color='") + color + "'>" + text + "</font>";
}
std::string yellow(int64_t number) { return colored(std::to_string(number), "#f0da23"); }

std::string worldLevelText() {
    const auto& w = MainUIModel::getInstance().worldLevel;
    const int own = myRole().attr.level;
    // what he gains stands out, how it comes about is told more quietly
    const std::string gain = colored(std::to_string(w.exp_add) + "%", "#5ff05f");
    // The role name passes through HtmlUtil::plain because it is set into markup. The difference
    // in level never falls below 0: with a highest level of 100, a role of level 90 reads 10 and
    // one of level 105 reads 0.
    std::string text = "当前全服最高等级为:" + yellow(w.max_role_lv) +
                       "级<br/>最高等级的玩家:" + colored(HtmlUtil::plain(w.role_name), "#f0da23") +
                       "<br/>你的等级为:" + yellow(own) +
                       "级，比世界等级低:" + yellow(std::max(0, w.max_role_lv - own)) + "级，<br/>打怪可享受" + gain +
                       "经验加成,<br/>祝你更快赶上高级玩家:";
    // The largest bonus is ten percent for each level of max_diff_lv, so 5 would read 50%. Without
    // the row this part is left out.
    if (const auto* row = gameconfig::world_level[90])
        text += "<br/>" + colored("当有玩家等级达到:" + std::to_string(row->open_lv) +
                                      "级世界等级开启<br/>等级达到:" + std::to_string(row->active_lv) +
                                      "级的玩家,世界等级加成生效<br/>世界等级加成最大比例为:" +
                                      std::to_string(row->max_diff_lv * 10) + "%",
                                  "#b8a58c");
    return text;
}

std::string textOf(const p_buff& buff) {
    // Asked before the table is consulted, so the world level needs no row there for its text.
    if (buff.buff_id == MainUIModel::kWorldLevel) return worldLevelText();
    const auto* row = gameconfig::buffVO[buff.buff_id];
    if (!row) return "未知效果";
    std::string text(row->desc);
    // Every placeholder in the description is replaced; 10 is the length of the word BUFF_VALUE.
    // The search goes on from the place just filled, which now holds a number and cannot match
    // again.
    for (size_t at = 0; (at = text.find("BUFF_VALUE", at)) != text.npos;)
        text.replace(at, 10, std::to_string(buff.buff_value));
    // At the very moment of the end the line still appears with 0 left. A buff whose end_time lies
    // in the past, such as 0, gets no line about time.
    if (const int64_t left = buff.end_time - GameGlobal().serverTime; left >= 0)
        text += "<br/>剩余时间：" + GameUtil::getBuffTimeFormat(left);
    // For this type buff_value holds the uses that are left, so it is told as a count.
    if (buff.buff_type == kCounted)
        text += "<br/>剩余使用次数：" + colored(std::to_string(buff.buff_value) + " 次", "#23e342");
    return text;
}

/// Where its upper left corner covers no part of the main screen, not even half a button: at the point, or else below it
/// and as far to the left as can be, as the fight is in the middle.
Vec2 findRoom(Size size, Vec2 at) {
    constexpr float kGap = 4;
    // A tip wider than the panel would put the right bound below the left one, which std::clamp
    // does not allow, so right is never less than left.
    const float left = VisibleRect::panelLeft(), right = std::max(left, VisibleRect::panelRight() - size.width);
    // The corner is the upper one and y grows upwards, so y must be at least the height plus the
    // gap: a tip 200 high asked for at 150 goes to 204.
    const Vec2 wanted{std::clamp(at.x, left, right), std::max(at.y, size.height + kGap)};
    const std::vector<Rect>& parts = PlateCrowd::shownParts();
    const auto isFree = [&](Vec2 corner) {
        const Rect box{corner.x, corner.y - size.height, size.width, size.height};
        // Columns taken from the parts may lie too far right and rows too low, so the bounds are
        // tested here along with the overlaps.
        return box.x <= right && box.y >= 0 &&
               std::ranges::none_of(parts, [&](const Rect& part) { return part.intersects(box); });
    };
    if (isFree(wanted)) return wanted;
    // Candidates are the left edge and the wanted height, and for each part a column just right of
    // it and a row just below it. A part that ends at x = 160 gives the column 164, one with its
    // lower edge at y = 300 gives the row 296. Every column is tried with every row.
    std::vector<float> columns{left}, rows{wanted.y};
    for (const Rect& part : parts) {
        columns.push_back(std::max(left, part.right() + kGap));
        rows.push_back(std::min(wanted.y, part.y - kGap));
    }
    Vec2 best = wanted;
    float nearest = INFINITY;
    // The way is the distance from the left edge plus the distance down from the wanted height: 40
    // across and 30 down make 70. Only a shorter way is tested for room, so the first of two
    // equals stays. If no candidate is free, the wanted place is used although it covers
    // something.
    for (const float x : columns)
        for (const float y : rows)
            if (const float way = x - left + wanted.y - y; way < nearest && isFree({x, y}))
                nearest = way, best = {x, y};
    return best;
}

class BuffTip : public BaseLayer {
public:
    BuffTip(std::function<std::optional<p_buff>()> buff, Vec2 at)
        : BaseLayer({.enabled = true, .swallow = false}), buff_(std::move(buff)) {
        // If the buff is already gone, an empty one serves for the layout, and the first tick
        // removes the tip.
        const p_buff shown = buff_().value_or(p_buff{});
        const float width = shown.buff_id == MainUIModel::kWorldLevel ? kWide : kWidth;
        auto text = std::make_unique<HtmlLabel>(textOf(shown),
                                                HtmlLabel::Options{.width = width, .fontSize = 18, .lineGap = 3});
        text->setAnchorPoint({0, 0});
        // The text must be measured before the frame, since its size decides the frame's: a text
        // 100 high gives 100 + 32 + 42 = 174.
        const Size size{text->getContentSize().width + 2 * kMargin,
                        text->getContentSize().height + 2 * kMargin + kHead};
        setContentSize(size);
        addChild(ui::new9Spr("#common/middleBj2.png", size), getBox().center());
        addHead(shown.buff_id, size);
        text_ = addChild(std::move(text), Vec2{kMargin, kMargin});
        const Vec2 place = findRoom(size, at);
        // findRoom answers with the upper left corner, while the position is that of the lower
        // one, hence the height is taken off.
        setPosition(place.x, place.y - size.height);
    }
    void onEnter() override {
        const auto runs = [](const std::optional<p_buff>& b) { return b && b->end_time > GameGlobal().serverTime; };
        // Whether the end lay ahead is noted once, at the start. Only such a buff closes the tip
        // by running out; any other closes it when the lookup finds nothing.
        TimerManager::every(scope, 0.5f, [this, runs, ran = runs(buff_())](float) {
            const auto now = buff_();
            if (!now || (ran && !runs(now))) removeSelf();  // one without an end keeps its text
            else text_->setString(textOf(*now));
        });
    }
    // A touch outside closes the tip and is not claimed, so it can still serve what lies beneath.
    bool onTouchBegan(const Touch& touch) override {
        if (isHit(touch.at)) return true;
        removeSelf();
        return false;
    }

private:
    void addHead(int buff, Size size) {
        constexpr float kIcon = 34;
        const auto* row = gameconfig::buffVO[buff];
        const float y = size.height - kMargin - 12;
        float x = kMargin;
        // With a picture the name begins at 16 + 34 + 10 = 60, without one at the margin of 16.
        if (const std::string picture = buffPicture(buff); !picture.empty()) {
            auto* icon = addChild(ui::newSpr(picture), {x + kIcon / 2, y});
            // The picture is scaled to a width of 34. The lower bound of 1 keeps a picture without
            // width from causing a division by zero.
            icon->setScale(kIcon / std::max(1.f, icon->getContentSize().width));
            x += kIcon + 10;
        }
        if (row) addChild(ui::newCaption(std::string(row->buff_name), 22), {x, y})->setAnchorPoint({0, 0.5f});
        addChild(ui::new9Spr("#common/line.png", {size.width - 2 * kMargin, 2}), {size.width / 2, y - 22});
    }

    std::function<std::optional<p_buff>()> buff_;
    HtmlLabel* text_;
};

}  // namespace

// The reference outlasts the call, so that the next tip can remove the last one before it is added
// and no two stand on top of each other.
void showBuffTip(std::function<std::optional<p_buff>()> buff, Vec2 at) {
    static Ref<Node> open;
    if (open) open->removeSelf();
    open = LayerManager().topLayer->addChild(make<BuffTip>(std::move(buff), at), 300);
}

// An empty result means that there is no picture, because the row or its icon name is missing, and
// callers test for it. The ending is added only where it lacks, so both "a" and "a.png" give
// "buffIcon/a.png".
std::string buffPicture(int buffId) {
    const auto* row = gameconfig::buffVO[buffId];
    if (!row || row->icon.empty()) return {};
    std::string path = "buffIcon/" + std::string(row->icon);
    if (!path.ends_with(".png")) path += ".png";
    return path;
}
