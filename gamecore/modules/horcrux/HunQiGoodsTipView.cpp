#include "gamecore/modules/horcrux/HunQiGoodsTipView.h"

#include "gameconfig/hunqiBasic.h"
#include "gameconfig/hunqiVO.h"
#include "gameconfig/hunqi_up.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Vec2 kLeft{0, 0.5f};

std::string elementName(int element) {
    constexpr const char* kNames[] = {"无", "金", "木", "水", "火", "土"};
    return kNames[element >= 1 && element <= 5 ? element : 0];
}

/// What its element adds or takes.
struct Bonus {
    int percent;
    bool isLoss = false;
    std::string ofHundred() const { return (isLoss ? "(-" : "(+") + std::to_string(percent) + "%)"; }
    std::string of(int power) const { return (isLoss ? "-" : "+") + std::to_string((power * percent + 99) / 100); }
    Color color() const { return isLoss ? ui::color::red : ui::color::green; }
};

}  // namespace

HunQiGoodsTipView::HunQiGoodsTipView(const HorcruxCard& card) : BasePanel({.style = 5, .size = {440, 470}}) {
    const p_goods& goods = card.data;
    const hunqiVORow* kind = gameconfig::hunqiVO[goods.typeid_];
    const itemVORow* item = gameconfig::itemVO[goods.typeid_];
    if (!kind || !item) return;
    setTitleLabel(std::string(kind->name));
    const hunqi_upRow* level = gameconfig::hunqi_up[goods.typeid_ * 100 + goods.reinforce_result];
    const int power = level ? level->combat_power : 0;
    const hunqiBasicRow& basic = gameconfig::hunqiBasic.rows().front();
    const Bonus best{basic.optimal_add - 100}, worst{100 - basic.worst_add, true}, plain{100 - basic.general_add};
    const Bonus& own = !goods.wuxing                      ? plain
                       : goods.wuxing == kind->optimal_wx ? best
                       : goods.wuxing == kind->worst_wx   ? worst
                                                          : plain;

    Layout layout("HunQiGoodsTipView");
    const auto line = [&](const char* at, MultiLabel::Parts parts) {
        layout.add(this, make<MultiLabel>(std::move(parts), MultiLabel::Options{.fontSize = 19, .gap = 7}), at, kLeft);
    };
    const auto fact = [&](const char* at, const char* caption, const std::string& text, Color color = ui::color::def) {
        line(at, {{caption, ui::color::tabOff}, {text, color}});
    };
    const auto caption = [&](const char* at, const char* text) {
        layout.add(this, ui::newCaption(text, 22), at, kLeft);
    };

    layout.add(this, make<GoodsItem>(goods, GoodsItem::Options{.isShowNum = true}), "item");
    fact("kind", "类型:", "魂器");
    fact("level", "炼魂等级:", std::to_string(goods.reinforce_result));
    fact("element", "当前五行:", elementName(goods.wuxing));
    fact("best", "最优五行:", elementName(kind->optimal_wx));
    line("bound", {{goods.bind ? "【已绑定】" : "【未绑定】", goods.bind ? ui::color::warn : ui::color::green}});

    caption("effect", "【魂器效果】");
    line("words", {{level ? std::string(level->desc) : "", ui::color::plain}});
    line("elementBonus", {{"五行加成", ui::color::plain}, {own.ofHundred(), own.color()}});
    caption("helps", "【辅助魂器】");
    line("bestBonus", {{"最优五行魂器效果" + best.ofHundred(), ui::color::orange}});
    line("worstBonus", {{"最差五行魂器效果" + worst.ofHundred(), ui::color::red}});
    line("power", {{"基础战斗力:", ui::color::tabOff}, {std::to_string(power), ui::color::gold, 28}});
    fact("elementPower", "五行加成战斗力:", own.of(power), own.color());
}

bool HunQiGoodsTipView::onTouchBegan(const Touch& touch) {
    if (!isHit(touch.at)) onCloseClickedHandler();
    return true;
}
