/*
 * Shows the card of one pill: its icon and name, how often it was taken and what that has added.
 * The constructor builds what stays the same for the pill, while refresh puts the changing facts
 * on a node of their own. That runs on entering and again when the counts or the hero's grade
 * change. The card removes itself, by its close button or a touch on the cover behind it.
 */
#include "gamecore/modules/upgradeDrug/UpgradeDrugTip.h"

#include "gameconfig/upgradeDrug.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/upgradeDrug/UpgradeDrugModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"

static constexpr Size kCard{340, 440};

UpgradeDrugTip::UpgradeDrugTip(int pill) : pill_(pill) {
    setName("UpgradeDrugTip");
    bindCloseKey();
    setContentSize(kCard);
    setAnchorPoint({0.5f, 0.5f});
    addChild(make<ScreenCover>(ScreenCover::Options{.onTouch = [this] { removeSelf(); }}), -2);
    addChild(ui::new9Spr("#background/bg.png", kCard), getBox().center(), -1);
    addChild(ui::newCloseButton(), {kCard.width - 26, kCard.height - 26}, 2)->onClick([this] { removeSelf(); });
    // A pill without a row still gets its card, just without icon and name.
    if (const auto* row = gameconfig::upgradeDrug[pill]) {
        addChild(make<GoodsItem>(p_goods{.typeid_ = row->item_id, .num = 1}, GoodsItem::Options{}),
                 {64, kCard.height - 66});
        addChild(ui::newLabel(std::string(row->name), {.size = 24, .color = ui::color::def}), {118, kCard.height - 50})
            ->setAnchorPoint({0, 0.5f});
    }
    addChild(ui::newLabel("可通过每日充值获得", {.size = 18}), {kCard.width / 2, 30});
}

void UpgradeDrugTip::onEnter() {
    BaseLayer::onEnter();
    UpgradeDrugModel::getInstance().registerModelChanged(scope, &UpgradeDrugModel::uses, [this] { refreshSoon(); });
    // The grade decides the limit of the character's pill and whether it may be used yet, so both
    // can change while the card is open.
    Dispatcher::addEventListener(scope, EventType::ROLE_GRADE_CHANGED, [this] { refreshSoon(); });
    // The two listeners report later changes, so the first drawing has to be asked for here.
    refresh();
}

void UpgradeDrugTip::refresh() {
    const auto& model = UpgradeDrugModel::getInstance();
    const auto* system = UpgradeDrugModel::systemOf(pill_);
    // The old facts go as one node, or the new numbers would be written over them.
    if (facts_) facts_->removeSelf();
    facts_ = addChild(ui::newNode({}));
    const int most = UpgradeDrugModel::mostOf(pill_);
    // With a limit it reads like 7/20, without one just 7, since mostOf gives 0 for that.
    const std::string times = std::to_string(model.getDataById(pill_)) + (most ? "/" + std::to_string(most) : "");
    facts_
        ->addChild(make<MultiLabel>(MultiLabel::Parts{{"当前使用次数："}, {times, ui::color::green}},
                                    MultiLabel::Options{.fontSize = 18}),
                   {118, kCard.height - 84})
        ->setAnchorPoint({0, 0.5f});
    float y = kCard.height - 142;
    facts_
        ->addChild(ui::newLabel("已增加" + std::string(system ? system->name : "") + "的总属性：",
                                {.size = 20, .color = ui::color::def}),
                   {28, y})
        ->setAnchorPoint({0, 0.5f});
    // Must keep the order in which getAdded returns its values, as both are read with the same
    // index.
    constexpr const char* kNames[] = {"攻击", "道术", "魔法", "防御", "魔防"};
    const auto added = model.getAdded(pill_);
    constexpr float kRow = 36, kPad = 16;
    // Together with the first step of the loop this puts the rows at 260, 224, 188, 152 and 116. A
    // further row would come down to 80 and crowd the red note at 64.
    y -= 2;
    for (size_t i = 0; i < added.size(); ++i) {
        y -= kRow;
        // Four less than the step from row to row, which leaves a gap between the strips.
        facts_->addChild(ui::new9Spr("#common/celBg1_1.png", {kCard.width - 2 * kPad, kRow - 4}), {kCard.width / 2, y},
                         -1);
        facts_->addChild(ui::newLabel(kNames[i], {.size = 20, .color = ui::color::def}), {kPad + 14, y})
            ->setAnchorPoint({0, 0.5f});
        facts_
            ->addChild(ui::newLabel("+" + std::to_string(added[i]), {.size = 20, .color = ui::color::green}),
                       {kCard.width - kPad - 14, y})
            ->setAnchorPoint({1, 0.5f});
    }
    // Tells why the pill can't be used yet: wings at order 2 are below their 3. A pill that
    // belongs to no system gets no note.
    if (system && UpgradeDrugModel::levelOf(*system) < system->openLevel)
        facts_->addChild(ui::newLabel(system->closed, {.size = 18, .color = ui::color::red}), {kCard.width / 2, 64});
}
