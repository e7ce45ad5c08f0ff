#include "gamecore/modules/horcrux/HunQiGoodsTipView.h"

#include "gameconfig/hunqiBasic.h"
#include "gameconfig/hunqiVO.h"
#include "gameconfig/hunqi_up.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Vec2 kLeft{0, 0.5f};
constexpr Size kSize{400, 518};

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

HunQiGoodsTipView::HunQiGoodsTipView(const HorcruxCard& card) : BasePanel({.style = 5, .size = kSize}) {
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
    const auto fact = [&](const char* at, const char* caption, const std::string& text) {
        layout.add(this,
                   make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::tabOff}, {text, ui::color::def}},
                                    MultiLabel::Options{.fontSize = 18, .gap = 6}),
                   at, kLeft);
    };
    const auto rule = [&](const char* at) {
        layout.add(this, ui::new9Spr("#background/line.png", {kSize.width - 20, 25}), at);
    };

    layout.add(this, make<GoodsItem>(goods, GoodsItem::Options{.isShowNum = true}), "item");
    fact("kind", "类型:", "魂器");
    fact("level", "炼魂等级:", std::to_string(goods.reinforce_result));
    fact("element", "当前五行:", elementName(goods.wuxing));
    fact("best", "最优五行:", elementName(kind->optimal_wx));
    layout.add(this,
               ui::newLabel(goods.bind ? "【已绑定】" : "【未绑定】",
                            {.size = 18, .color = goods.bind ? ui::color::warn : ui::color::green}),
               "bound", kLeft);

    rule("headRule");
    auto text = std::make_unique<GoodsTipText>(kSize.width);
    const auto gain = [&](const std::string& what, const std::string& share, Color whatColor, Color shareColor) {
        constexpr Size row{kSize.width - 40, 30};
        auto well = ui::new9Spr("#background/baoshobg.png", row);
        well->addChild(ui::newLabel(what, {.size = 18, .color = whatColor}), {10, row.height / 2})
            ->setAnchorPoint(kLeft);
        well->addChild(ui::newLabel(share, {.size = 18, .color = shareColor}), {row.width - 10, row.height / 2})
            ->setAnchorPoint({1, 0.5f});
        text->node(std::move(well));
    };
    text->node(ui::newSpr("#background/title_hunqi.png"));
    if (level) gain(std::string(level->desc), "", ui::color::def, {});
    gain("五行加成", own.ofHundred(), ui::color::def, own.color());
    text->node(ui::newNode({1, 8}), 0);
    text->node(ui::newSpr("#background/title_fuzhuhunqi.png"));
    gain("最优五行魂器效果", best.ofHundred(), ui::color::orange, ui::color::orange);
    gain("最差五行魂器效果", worst.ofHundred(), ui::color::red, ui::color::red);
    layout.add(this, std::move(text), "text", {0, 1});

    rule("footRule");
    layout.add(this, ui::newSpr("#background/title_hunqipower.png"), "powerName", kLeft);
    layout.add(this, ui::newLabelAtlas(std::to_string(power), "number/mainui_power.png", 11, 15), "power", kLeft)
        ->setScale(1.7f);
    layout.add(this, ui::newSpr("#background/title_wuxingpower.png"), "elementPowerName", kLeft);
    layout.add(this, ui::newLabel(own.of(power), {.size = 20, .color = own.color()}), "elementPower", kLeft);
}

bool HunQiGoodsTipView::onTouchBegan(const Touch& touch) {
    if (!isHit(touch.at)) onCloseClickedHandler();
    return true;
}
