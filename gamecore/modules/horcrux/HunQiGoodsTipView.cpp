/*
 * Builds the card for one soul artifact, from its facts and effect down to its power and the power
 * its element adds. The static texts come from the config tables, the computed values from the
 * model, and all of it is done once in the constructor. A worn artifact whose card allows buttons
 * gets a taller panel with two of them, for taking it off and for showing it in chat. Both
 * buttons, and a touch outside, close the card.
 */
#include "gamecore/modules/horcrux/HunQiGoodsTipView.h"

#include "gameconfig/hunqiVO.h"
#include "gameconfig/hunqi_up.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/goods/GoodsEvents.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsTipText.h"
#include "gamecore/modules/horcrux/HorcruxController.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr Vec2 kLeft{0, 0.5f};
constexpr Size kSize{400, 518};

constexpr float kButtons = 62;

// Size, offset and buttons all ask this one function, so the extra strip exists exactly when there
// is something to put in it.
bool hasButtons(const HorcruxCard& card) { return card.isBtnVisable && card.data.loadposition != 0; }
// With buttons the height is 518 + 62 = 580.
Size sizeOf(const HorcruxCard& card) { return {kSize.width, kSize.height + (hasButtons(card) ? kButtons : 0)}; }

}  // namespace

HunQiGoodsTipView::HunQiGoodsTipView(const HorcruxCard& card) : BasePanel({.style = 5, .size = sizeOf(card)}) {
    const p_goods& goods = card.data;
    const hunqiVORow* kind = gameconfig::hunqiVO[goods.typeid_];
    const itemVORow* item = gameconfig::itemVO[goods.typeid_];
    // Without a row in either table the panel stays empty and untitled, since the lines below read
    // the rows without checking again.
    if (!kind || !item) return;
    setTitleLabel(std::string(kind->name));
    const hunqi_upRow* level = HorcruxModel::getStep(goods.typeid_, goods.reinforce_result);
    const int power = HorcruxModel::getPower(goods);
    const auto own = HorcruxModel::getBonus(goods), best = HorcruxModel::getBestBonus(),
               worst = HorcruxModel::getWorstBonus();
    const auto inBrackets = [](const HorcruxModel::Bonus& bonus) { return "(" + bonus.ofHundred() + ")"; };
    const Color ownColor = own.isLoss() ? ui::color::red : ui::color::green;

    Layout layout("HunQiGoodsTipView");
    // The body keeps its fixed size and moves up by the height of the buttons, so its layout
    // positions hold for both heights.
    Node* body = addChild(ui::newNode(kSize), {0, hasButtons(card) ? kButtons : 0});
    const auto fact = [&](const char* at, const char* caption, const std::string& text) {
        layout.add(body,
                   make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::tabOff}, {text, ui::color::def}},
                                    MultiLabel::Options{.fontSize = 18, .gap = 6}),
                   at, kLeft);
    };
    const auto rule = [&](const char* at) {
        layout.add(body, ui::new9Spr("#background/line.png", {kSize.width - 20, 25}), at);
    };

    layout.add(body, make<GoodsItem>(goods, GoodsItem::Options{.isShowNum = true}), "item");
    fact("kind", "类型:", "魂器");
    fact("level", "炼魂等级:", std::to_string(goods.reinforce_result));
    fact("element", "当前五行:", HorcruxModel::elementName(goods.wuxing));
    fact("best", "最优五行:", HorcruxModel::elementName(HorcruxModel::getBestElement(goods.typeid_)));
    layout.add(body,
               ui::newLabel(goods.bind ? "【已绑定】" : "【未绑定】",
                            {.size = 18, .color = goods.bind ? ui::color::red : ui::color::green}),
               "bound", kLeft);

    rule("headRule");
    auto text = std::make_unique<GoodsTipText>(kSize.width);
    // Adds one line with the effect on the left and its share on the right. Lines stack in the
    // order of the calls.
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
    // The step can be missing for a level, in which case the effect line is left out. Its share is
    // empty, so the colour given for that doesn't matter.
    if (level) gain(std::string(level->desc), "", ui::color::def, {});
    gain("五行加成", inBrackets(own), ui::color::def, ownColor);
    text->node(ui::newNode({1, 8}), 0);
    text->node(ui::newSpr("#background/title_fuzhuhunqi.png"));
    gain("最优五行魂器效果", inBrackets(best), ui::color::orange, ui::color::orange);
    gain("最差五行魂器效果", inBrackets(worst), ui::color::red, ui::color::red);
    layout.add(body, std::move(text), "text", {0, 1});

    rule("footRule");
    layout.add(body, ui::newSpr("#background/title_hunqipower.png"), "powerName", kLeft);
    layout.add(body, ui::newLabelAtlas(std::to_string(power), "number/mainui_power.png", 11, 15), "power", kLeft)
        ->setScale(1.7f);
    layout.add(body, ui::newSpr("#background/title_wuxingpower.png"), "elementPowerName", kLeft);
    // Turns the element's bonus into its part of the power shown above, in red if the element
    // costs power.
    layout.add(body, ui::newLabel(own.of(power), {.size = 20, .color = ownColor}), "elementPower", kLeft);
    if (!hasButtons(card)) return;
    const auto button = [&](const char* text, float x, auto act) {
        // Acts first and closes afterwards. The actions hold copies of the id or the hole, as the
        // card passed in need not outlive the constructor.
        addChild(ui::newBlueButton(text, {140, 50}), {x, 40})->onClick([this, act] {
            act();
            onCloseClickedHandler();
        });
    };
    button("卸 下", kSize.width * 0.27f,
           [id = goods.id] { Dispatcher::dispatchEvent(EventType::M_HORCRUX_PUTON_PUTOUT, id); });
    // Names the artifact by its hole rather than its id, which works because buttons exist only
    // for worn ones.
    button("展 示", kSize.width * 0.73f, [hole = goods.loadposition] { HorcruxController::showInChat(hole); });
}

bool HunQiGoodsTipView::onTouchBegan(const Touch& touch) {
    // The touch is reported as taken in both cases, whether it hits the card or closes it.
    if (!isHit(touch.at)) onCloseClickedHandler();
    return true;
}
