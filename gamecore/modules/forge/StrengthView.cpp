/*
 * Runs one page for two trades, strengthening or sublimation, with kind_ choosing the texts, money
 * and config table. The constructor builds the nodes once, and refresh() fills them from
 * ForgeModel, the role's level and the tables. Pressing the step button only sends a request; the
 * new level shows when EQUIP_SLOT_UPDATE_SINGLE arrives and calls grown(), which flashes the cell,
 * redraws and moves on to the slot the model suggests. index_ counts places on the page from 1,
 * and getSlotByIndex() turns it into the slot number that the model, the tables and the request
 * use.
 */
#include "gamecore/modules/forge/StrengthView.h"

#include "engine/node/ScrollArea.h"
#include "gameconfig/equipSlotReinforce.h"
#include "gameconfig/equipSlotShenghua.h"
#include "gameconfig/loadPosition.h"
#include "gamecore/common/PowerPlinth.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/SystemGuideModule.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/forge/ForgeController.h"
#include "gamecore/modules/forge/ForgeEvents.h"
#include "gamecore/modules/forge/SlotCell.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/newerGuide/GuideConfig.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

namespace {

constexpr float kUntilSeen = 1;  // what came of a try

/// What one tab does differently from the other.
struct Setting {
    const char *verb, *power, *effect, *button;
    int help;
    Money money;
};
// Rows stand in the order of ForgeModel::Kind, which must count from 1, because of() takes kind -
// 1 as the index.
constexpr Setting kSettings[] = {{"强化", "强化战力", "strongsucces", "qianghuaBtn", 70, Money::Silver},
                                 {"升华", "升华战力", "upgradesucces", "shenghuaBtn", 71, Money::Gold}};
const Setting& of(ForgeModel::Kind kind) { return kSettings[kind - 1]; }

// One shape for the rows of both tables, so refresh() need not know which it reads. The chance
// comes from the fake_rate column.
struct Level {
    int attack, defense, chance;
    int64_t price;
};
// Nothing comes back when the table has no such row; refresh() asks for level + 1 and takes that
// as the sign of the top level.
std::optional<Level> levelOf(ForgeModel::Kind kind, int slot, int level) {
    if (kind == ForgeModel::Strengthen) {
        const auto* row = gameconfig::equipSlotReinforce(slot, level);
        return row ? std::optional(Level{row->attack, row->defense, row->fake_rate, row->silver}) : std::nullopt;
    }
    const auto* row = gameconfig::equipSlotShenghua(slot, level);
    return row ? std::optional(Level{row->attack, row->defense, row->fake_rate, row->gold}) : std::nullopt;
}

}  // namespace

StrengthView::StrengthView(Size room, ForgeModel::Kind kind)
    : BaseLayer({.enabled = false}), kind_(kind), layout_("StrengthView") {
    setContentSize(room);
    layout_.add(this, make<Stage>(Size{540, 444}, Stage::Hall::No), "stage", -3);
    power_ = layout_.add(this, make<PowerPlinth>(ui::newCaption(of(kind).power, 30)), "power");
    p_skin skin = myRole().attr.skin;
    // skin is a copy, so the figure loses its mount here while the role's own data keeps it.
    skin.mounts = 0;
    layout_.add(this, ui::createPlayerManager(myRole().base.sex, skin, 1.17f), "figure", -1);
    for (int i = 1; i <= 10; ++i) {
        slots_[size_t(i) - 1] = layout_.add(this,
                                            make<SlotCell>(ForgeModel::getSlotByIndex(i), i % 2 == 1,
                                                           [this, i] {
                                                               // A tap on the slot already chosen changes nothing.
                                                               // step_ is made further down, which is fine because
                                                               // this runs only on a tap.
                                                               if (i == index_) return;
                                                               select(i);
                                                               step_->getButton()->setCoolingTime(kUntilSeen);
                                                           }),
                                            "slot" + std::to_string(i));
        slots_[size_t(i) - 1]->setScale(0.88f);  // above the plinth
    }

    layout_.add(this, ui::new9Spr("#common/title_bg.png", {346, 44}), "head", -1);
    // Parts count from 1: refresh() writes the slot's name into part 1 and the level into part 3,
    // while part 2 stays as it is.
    cap_ = layout_.add(
        this,
        make<MultiLabel>(MultiLabel::Parts{
            {"", ui::color::gold, 24}, {"   " + std::string(of(kind).verb) + "等级：", ui::color::def}, {""}}),
        "cap", Vec2{0, 0.5f});
    layout_.add(this, ui::newHelpButton(of(kind).help), "help");
    // A Chinese character takes three bytes in UTF-8, so inserting at 3 puts the space between the
    // two: 强化 becomes 强 化.
    step_ = layout_.add(
        this,
        make<GrowthStep>(GrowthStep::Options{
            .size = {346, 388},
            .buttons = {{std::string(of(kind).verb).insert(3, " "),
                         [this] { ForgeController::sendEquipSlotFoster(kind_, ForgeModel::getSlotByIndex(index_)); }}},
            .price = "所需消耗:"}),
        "step");
    // Stays null on the strengthening page, hence the check at the end of refresh().
    if (kind == ForgeModel::Sublimation)
        boundFirst_ = layout_.add(this, ui::newLabel("(优先绑定元宝)", {.size = 18, .color = ui::color::plain}),
                                  "boundFirst", Vec2{1, 0.5f}, 1);
    light_ = addChild(make<ClipNode>(room), 20);
    step_->getButton()->setName(of(kind).button);
    step_->getButton()->setCoolingTime(kUntilSeen);  // a second tap would pay for one more try, unseen
}

void StrengthView::onEnter() {
    Dispatcher::addEventListener(scope, EventType::EQUIP_SLOT_UPDATE_SINGLE,
                                 [this](const p_slot_foster& record) { grown(record.slot); });
    model().slotsTold.connect(scope, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::ROLE_LEVEL_CHANGED, [this] { refreshSoon(); });  // he may go further
    // index_ starts at 0, which is no slot, so the first choice of 1 to 10 counts as a change and
    // draws the page.
    autoSelect();
    guide();
    // the quest gets on after the slot has
    Dispatcher::addEventListener(scope, EventType::MISSION_LIST_UPDATE, [this] { guide(); });
    Dispatcher::addEventListener(scope, EventType::MISSION_ROW_UPDATE, [this] { guide(); });
}

void StrengthView::select(int index) {
    // The new index is stored before refresh() reads it. Going from 3 to 5 redraws; 5 to 5
    // doesn't.
    if (std::exchange(index_, index) != index) refresh();
}

void StrengthView::refresh() {
    for (int i = 1; i <= 10; ++i)
        slots_[size_t(i) - 1]->show(model().getLevel(kind_, ForgeModel::getSlotByIndex(i)), i == index_);
    power_->show(model().getPower(kind_));

    const int slot = ForgeModel::getSlotByIndex(index_), level = model().getLevel(kind_, slot);
    const int cap = ForgeModel::getSlotCanLv(kind_, slot, myRole().attr.level);
    const auto* place = gameconfig::loadPosition[slot];
    cap_->setString(std::string(place ? place->name : ""), 1);
    cap_->setString(std::to_string(level) + "/" + std::to_string(cap), 3);

    const auto now = levelOf(kind_, slot, level), next = levelOf(kind_, slot, level + 1);
    // Gold: the table has no further level. Yellow: the role's level leaves room, as in 7/10. Red:
    // the slot has reached what the role's level allows, as in 10/10, though the table goes on.
    cap_->setColor(!next ? ui::color::gold : level < cap ? ui::color::yellow : ui::color::red, 3);
    if (!now) return;
    GrowthStep::Content content{
        .now = "+" + std::to_string(level), .next = next ? "+" + std::to_string(level + 1) : "MAX", .isTop = !next};
    // The pointer to member lets one lambda read attack or defense from both rows. At the top
    // there is no next row, so the value goes in as text beside MAX.
    const auto row = [&](const char* name, int Level::*value) {
        const std::string had = std::to_string((*now).*value);
        content.attributes.push_back(next ? GrowthStep::Attribute(name, (*now).*value, (*next).*value)
                                          : GrowthStep::Attribute(name, had, "MAX"));
    };
    // The tables hold one attack and one defense number, so the three attack lines show the same
    // value, and so do the two defense lines.
    for (const char* name : {"攻击：", "魔法：", "道术："}) row(name, &Level::attack);
    for (const char* name : {"防御：", "魔防："}) row(name, &Level::defense);
    // Price and chance stand in the row of the present level: the step from 4 to 5 is paid by row
    // 4. At the top no cost is set.
    if (next) content.costs = {{of(kind_).money, now->price}}, content.chance = now->chance;
    step_->show(content);
    if (boundFirst_) boundFirst_->setVisible(next.has_value());
}

void StrengthView::grown(int slot) {
    for (int i = 1; i <= 10; ++i)
        if (ForgeModel::getSlotByIndex(i) == slot) slots_[size_t(i) - 1]->flash(of(kind_).effect, *light_);
    // Needed although autoSelect() may redraw: when the same slot stays chosen, select() does
    // nothing and the old level would remain on screen.
    refresh();
    autoSelect();
    guide();
    // guide() returns at once for sublimation, so its way out is shown from here.
    if (kind_ == ForgeModel::Sublimation && GuideConfig::isInGuideMission()) showWayOut("关闭界面");
}

/// The quest that asks for the first strengthening shows the button, and then the way out.
void StrengthView::guide() {
    // guided_ remembers whether the hint is up, so repeated mission events do nothing until the
    // answer changes. A page that never saw the quest active doesn't point to the exit either, as
    // false meets false.
    if (kind_ != ForgeModel::Strengthen) return;
    const bool asked = MissionModel::getInstance().isStrengthenTaskIsProcessing();
    if (asked == guided_) return;
    guided_ = asked;
    if (asked) return SystemGuideModule::addGuideOnViewChild(step_->getButton(), {.text = "点击强化装备"});
    SystemGuideModule::removeGuideOnViewChild(step_->getButton());
    showWayOut("点击关闭");
}

void StrengthView::showWayOut(const char* text) {
    // The page doesn't know its window, so it climbs through the parents. The loop runs to the
    // root, and every BasePanel on the way gets the hint on its close button.
    for (Node* above = getParent(); above; above = above->getParent())
        if (auto* window = dynamic_cast<BasePanel*>(above))
            SystemGuideModule::addGuideOnViewChild(window->getCloseBtn(), {.text = text});
}
