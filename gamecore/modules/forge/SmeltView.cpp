/*
 * Smelts a piece of gear to the next level at the cost of a second one. The chosen target and cost
 * are kept in ForgeModel, and the grid, the two cells, the preview and the button all read them
 * there. pick changes them and dispatches UPDATE_SMELT_VIEW, which this view answers with a
 * redraw; a tap on one of the two cells empties it and refreshes directly. whyNot holds the rules
 * for what may be put in, and both the grid's grey cells and pick rely on it.
 */
#include "gamecore/modules/forge/SmeltView.h"

#include <algorithm>

#include "gameconfig/propertyName.h"
#include "gameconfig/ronglian.h"
#include "gamecore/common/goods/Binding.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/GoodsRules.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/goods/SmeltGains.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/forge/PickGrid.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

static constexpr int kHelp = 102;

static ForgeModel& model() { return ForgeModel::getInstance(); }

using Gains = std::vector<GameUtil::SmeltGain>;
// An attribute that is not in the list counts as 0, so gains can be added without asking first
// whether they exist.
static int valueOf(const Gains& gains, std::string_view attribute) {
    const auto it = std::find_if(gains.begin(), gains.end(), [&](auto& gain) { return gain.first == attribute; });
    return it == gains.end() ? 0 : it->second;
}
/// What smelting to this level adds.
static Gains gainsOf(const GoodsModel& piece, int level) { return GameUtil::getSmeltGains(*piece.itemConfig, level); }
/// "0|较低,1500|一般": the word of the highest threshold that is reached.
static std::string wordOf(std::string_view words, int value) {
    // Each threshold that is reached overwrites the word before it, so the entries must stand in
    // rising order. For the words above, 900 gives "较低" and 2000 passes both and gives "一般"; a
    // value below the first threshold gives an empty string.
    std::string found;
    while (!words.empty()) {
        const std::string_view entry = words.substr(0, words.find(','));
        // The last entry has no comma after it, so size + 1 would reach past the end; the min
        // stops there.
        words.remove_prefix(std::min(words.size(), entry.size() + 1));
        const size_t bar = entry.find('|');
        if (bar != entry.npos && std::atoi(std::string(entry.substr(0, bar)).c_str()) <= value)
            found = entry.substr(bar + 1);
    }
    return found;
}

SmeltView::SmeltView(Size room) : BaseLayer({.enabled = false}), layout_("SmeltView") {
    setContentSize(room);
    layout_.add(this, ui::newPage({378, room.height}), "left", -2);
    grid_ = layout_.add(this,
                        make<PickGrid>(PickGrid::Options{.viewSize = {352, 344},
                                                         .tap = [this](GoodsModel& piece) { pick(piece); },
                                                         .isChosen =
                                                             [](const GoodsModel& g) {
                                                                 // Pieces are compared by address, so two pieces with
                                                                 // equal values are still told apart.
                                                                 return &g == model().getSmeltTargetModel() ||
                                                                        &g == model().getSmeltCostModel();
                                                             },
                                                         .isUnfit =
                                                             [](const GoodsModel& g) {
                                                                 const GoodsModel* target =
                                                                     model().getSmeltTargetModel();
                                                                 // Without a target nothing is grey, and the target
                                                                 // itself is never grey. The rest are grey as soon as
                                                                 // whyNot has a reason against them.
                                                                 return target && target != &g && !whyNot(g).empty();
                                                             },
                                                         .choosesSeveral = true}),
                        "grid");
    layout_.add(this, ui::newPage({504, room.height}), "right", -2);
    const auto cell = [&](const char* at, std::function<void()> clear) {
        return layout_.add(this,
                           make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true,
                                                                         .clickCallback = [clear](auto&) { clear(); }}),
                           at);
    };
    target_ = cell("target", [this] {
        model().setSmeltTargetModel(nullptr);
        refresh();
    });
    cost_ = cell("cost", [this] {
        model().setSmeltCostModel(nullptr);
        refresh();
    });
    name_ = layout_.add(this, ui::newLabel("", {.size = 22, .stroke = 1}), "name");
    layout_.add(this, ui::newLabel("熔炼装备", {.size = 20, .color = ui::color::def}), "targetName");
    layout_.add(this, ui::newLabel("消耗装备", {.size = 20, .color = ui::color::def}), "costName");
    layout_.add(this, ui::newSpr("#common/xinshou_next_arrow.png"), "into")->setRotation(180);
    layout_
        .add(this, ui::newLabel("熔炼需要消耗一件\n同部位同转生等级装备", {.size = 18, .color = ui::color::plain}),
             "hint")
        ->setAlign(Label::Align::Center);
    layout_.add(this, ui::newHelpButton(kHelp), "help");
    step_ = layout_.add(this,
                        make<GrowthStep>(GrowthStep::Options{
                            .size = {490, 296}, .buttons = {{"熔 炼", [this] { smelt(); }}}, .top = "熔炼等级已满"}),
                        "step");
    step_->getButton()->setCoolingTime(1);  // the second of two taps would be refused: the other piece is gone
    chance_ =
        layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"成功几率：", ui::color::def}, {"", ui::color::yellow}}),
                    "chance", Vec2{0, 0.5f}, 1);
    model().resetSmeltList();
}

void SmeltView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::UPDATE_SMELT_VIEW, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::UPDATE_SMELT_VIEW_RESULT, [this](bool succ) {
        if (succ) {
            // The effect and the sound are for success only, but the redraw below follows a failed
            // try too.
            AnimationManager::showEffect(cost_, {.id = "ronglian", .at = {40, 10}, .loop = false, .z = 20});
            ui::playSound("jinjie.mp3");
        }
        refreshSoon();
    });
    refresh();
}
void SmeltView::onExit() {
    // The target is kept in the model, which outlives this view, so it is cleared here and does
    // not greet the player at the next opening.
    model().setSmeltTargetModel(nullptr);
    BaseLayer::onExit();
}

// Returns the reason for a refusal, or an empty string if the piece may go in. Without a target
// the piece is judged as a future target, with one as the piece to be used up.
std::string SmeltView::whyNot(const GoodsModel& piece) {
    const GoodsModel* target = model().getSmeltTargetModel();
    if (!piece.p_goods.baoshi_list.empty()) return "请先将宝石卸下再放入";
    // A level without a row after it is the highest one, so such a piece has nothing to gain as a
    // target.
    if (!target) return gameconfig::ronglian[piece.p_goods.ronglian + 1] ? "" : "熔炼等级已满";
    if (piece.p_goods.typeid_ != target->p_goods.typeid_) return "请选择同部位同转生等级装备";
    // An equal or lower level is accepted: a target at level 3 takes pieces of level 0 to 3 and
    // refuses one of level 4.
    return piece.p_goods.ronglian > target->p_goods.ronglian ? "该装备比熔炼目标装备属性更高" : "";
}

void SmeltView::pick(GoodsModel& piece) {
    // This case must come before whyNot. The target matches its own type and level, so without
    // gems in it it would pass and be set as its own cost.
    if (&piece == model().getSmeltTargetModel()) {
        model().setSmeltTargetModel(nullptr);
    } else if (const std::string why = whyNot(piece); !why.empty()) {
        return NotifyOnScreen::add(why);
    } else if (!model().getSmeltTargetModel()) {
        model().setSmeltTargetModel(&piece);
    } else {
        // A second tap on the cost piece takes it out again; a tap on another one replaces it.
        model().setSmeltCostModel(&piece == model().getSmeltCostModel() ? nullptr : &piece);
    }
    Dispatcher::dispatchEvent(EventType::UPDATE_SMELT_VIEW);
}

void SmeltView::refresh() {
    grid_->setGoods(model().getSmeltList());
    const GoodsModel *target = model().getSmeltTargetModel(), *cost = model().getSmeltCostModel();
    p_goods better = target ? target->p_goods : p_goods{};  // it wears the tag that it would get
    // The target's cell previews the result on a copy: an unbound piece at level 2 with a bound
    // cost appears as level 3 and bound. At the highest level the piece is shown as it is.
    if (target && gameconfig::ronglian[better.ronglian + 1])
        ++better.ronglian, better.bind |= cost && cost->p_goods.bind;
    target_->setGoods(better);
    cost_->setGoods(cost ? cost->p_goods : p_goods{});
    step_->setVisible(target != nullptr);
    chance_->setVisible(target && cost);
    name_->setString(target ? "" : "从左侧选择要熔炼的装备");
    if (!target) return;
    const int level = target->p_goods.ronglian;
    const auto* next = gameconfig::ronglian[level + 1];
    name_->setString(GameUtil::getNameWithRonglian(std::string(target->itemConfig->name), next ? level + 1 : level));
    name_->setColor(ui::goodsColor(target->itemConfig->color));

    // a gain stands beside its own attribute
    Gains own;
    // The list starts with the piece's base attributes, which gives them the first lines.
    for (const auto& attribute : target->getEquipBaseAttr()) own.emplace_back(attribute.key, attribute.value);
    const Gains had = gainsOf(*target, level), gains = gainsOf(*target, level + 1);
    // An attribute that comes from smelting alone joins with a base of 0, because the rows below
    // are made from own and it would be missing otherwise.
    for (const auto& [key, gain] : next ? gains : had)
        if (gain > 0 && !valueOf(own, key)) own.emplace_back(key, 0);
    GrowthStep::Content content{.isTop = !next};
    for (const auto& [key, value] : own) {
        const auto* name = gameconfig::propertyName[key];
        const std::string shown = std::string(name ? name->short_name : key) + "：";
        // Gains are totals for a level and not steps, so both sides start from the base value: a
        // base of 100 with gains of 10 now and 15 next shows 110 and 115.
        const int now = value + valueOf(had, key);
        if (next) content.attributes.push_back({shown, now, value + valueOf(gains, key)});
        else content.attributes.push_back({shown, std::to_string(now), ""});
    }
    if (next) content.costs = {{Money::Silver, next->money}};
    step_->show(content);
    // At the highest level no chance applies, even if a cost piece lies in its cell.
    if (!next || !cost) return chance_->setVisible(false);
    // The row for the cost piece's own level raises the rate, and a level without a row adds
    // nothing. With the words given at wordOf, a rate of 1000 and 500 added reach 1500 and show
    // "一般".
    const auto* helps = gameconfig::ronglian[cost->p_goods.ronglian];
    chance_->setString(wordOf(next->rate_name, next->rate + (helps ? helps->rate_add : 0)), 2);
}

// Both pieces and the level are tested again here, since the button can be tapped before a cost
// has been chosen.
void SmeltView::smelt() {
    const GoodsModel *target = model().getSmeltTargetModel(), *cost = model().getSmeltCostModel();
    if (!target || !cost) return NotifyOnScreen::add("请先放入熔炼装备和材料");
    if (!gameconfig::ronglian[target->p_goods.ronglian + 1]) return NotifyOnScreen::add("熔炼等级已满");
    // The question matters when an unbound target would use up a bound piece. The callback holds
    // ids and not pointers, so it does not depend on the two models still being there when the
    // player answers.
    askBeforeBinding(
        !target->p_goods.bind && cost->p_goods.bind, "smelt_bind",
        [piece = target->p_goods.id, used = cost->p_goods.id] { ForgeController::sendSmelting(piece, used); });
}
