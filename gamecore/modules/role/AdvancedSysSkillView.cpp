// 系统技能: skills of wings, mounts and their kin.
#include "gamecore/modules/role/AdvancedSysSkillView.h"

#include <sstream>

#include "gameconfig/jinjie_skill.h"
#include "gameconfig/tcSkill.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/GrowthAttr.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RolePanel.h"
#include "gamecore/modules/role/SystemTraits.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "proto/mount.h"

namespace {

// Shared by both views; the widths of the gain rows and of the gift text are derived from it.
constexpr Size kSize{440, 400};

/// The icon beside what the skill gives.
void showSkill(Node& panel, Layout& layout, const jinjie_skillRow& skill, Color gains = ui::color::green) {
    // Places go by the names in the layout, which both views load under the same name, so a skill
    // looks alike in the tip and in the activation.
    layout.add(&panel, ui::newSpr("#role/" + std::string(skill.skill_icon) + ".png"), "icon");
    layout.add(&panel, ui::newLabel("技能效果：", {.size = 20, .color = ui::color::def}), "effect", {0, 0.5f});
    // a row for each, the name at one side and its number at the other
    std::vector<std::string> lines;
    // One line for each gain. A skill that gives the hero's class nothing yields an empty text, so
    // no rows are built.
    std::istringstream text(describeSkill(skill));
    for (std::string line; std::getline(text, line);) lines.push_back(line);
    constexpr float kRoom = 138, kMost = 34;
    // Three lines would get 138 / 3 = 46 each and are held to 34; six lines get 23, so they still
    // fit the room. The lower bound of 1 avoids a division by zero when there are no lines.
    const Size row{kSize.width - 60, std::min(kMost, kRoom / float(std::max<size_t>(1, lines.size())))};
    // A node without size serves as the upper left corner; the bands hang below it, the first one
    // reaching from 0 down to -row.height.
    Node* rows = layout.add(&panel, ui::newNode({}), "gains");
    for (size_t i = 0; i < lines.size(); ++i) {
        // Rows of even index get a dark band and those of odd index a fully transparent one, which
        // gives the stripes.
        Node* band = rows->addChild(ui::newLayer(row, {0, 0, 0, i % 2 ? uint8_t(0) : uint8_t(80)}),
                                    Vec2{0, -row.height * float(i + 1)});
        // "攻击：+100" is split into "攻击：" and "+100". describeSkill puts a plus into each line, and
        // this must stay so: without one, the second substr would start at npos and throw.
        const size_t number = lines[i].find('+');
        band->addChild(ui::newLabel(lines[i].substr(0, number), {.size = 20, .color = ui::color::def}),
                       Vec2{12, row.height / 2})
            ->setAnchorPoint({0, 0.5f});
        band->addChild(ui::newLabel(lines[i].substr(number), {.size = 20, .color = gains}),
                       Vec2{row.width - 12, row.height / 2})
            ->setAnchorPoint({1, 0.5f});
    }
}
void showHeavenGift(Node& panel, Layout& layout, const tcSkillRow& gift) {
    constexpr float kAround = 24, kPad = 18, kHigh = 178;
    layout.add(&panel, ui::newSpr("#tianci/skill_" + std::to_string(gift.type) + ".png"), "icon");
    layout.add(&panel, ui::newPage({kSize.width - 2 * kAround, kHigh}), "giftBack");
    layout.add(&panel, ui::newLabel("技能描述：", {.size = 21, .color = ui::color::gold}), "giftTitle", {0, 0.5f});
    // The text is 440 - 2 * (24 + 18) = 356 wide, which leaves 18 free on both sides within the
    // page of 392.
    layout.add(&panel,
               make<HtmlLabel>("<font color='#eadfd3'>" + std::string(gift.desc) + "</font>",
                               HtmlLabel::Options{.width = kSize.width - 2 * (kAround + kPad), .fontSize = 22}),
               "giftText", {0, 1});
}
// Runs while the base class is being constructed, so it depends on the request alone. A system
// without a heaven gift gets an empty title.
std::string nameOf(const SystemSkillWindow& what) {
    if (what.skill) return std::string(what.skill->skill_name);
    const auto* gift = SystemTraits::of(what.heavenGift).getHeavenGift();
    return gift ? std::string(gift->name) : "";
}

// Handles opening and closing for either view. A view is pushed just when none of its kind is
// open, there is a skill or gift to show, and the role panel is up to which it belongs.
template <class View>
void openClose(const SystemSkillWindow& how) {
    auto* open = PanelManager::getView<View>();
    if (how.close) PanelManager::popView(open);
    else if (!open && (how.skill || how.heavenGift) && PanelManager::getView<RolePanel>())
        PanelManager::push(make<View>(how));
}

}  // namespace

AdvancedSysSkillTipView::AdvancedSysSkillTipView(const SystemSkillWindow& what)
    : BasePanel({.style = 4, .size = kSize, .title = nameOf(what)}) {
    // A skill names the order that unlocks it, while a heaven gift uses the fixed order of its
    // kind. The order reached comes with the request and not from myRole(), so the sender decides
    // whose progress is judged.
    const int needed = what.skill ? what.skill->open_jiewei : SystemTraits::kGiftOrder;
    const bool open = what.order >= needed;
    const TextStyle style{.size = 20, .color = open ? ui::color::yellow : ui::color::red};
    Layout layout("AdvancedSysSkillView");
    // The cover lies behind the panel, and touching it closes the tip.
    addChild(make<ScreenCover>(ScreenCover::Options{.onTouch = [this] { onCloseClickedHandler(); }}), -20);
    // What a locked skill would give is shown in grey; a gift is looked up again, and without one
    // this part stays empty.
    if (what.skill) showSkill(*this, layout, *what.skill, open ? ui::color::green : ui::color::grey);
    else if (const auto* gift = SystemTraits::of(what.heavenGift).getHeavenGift()) showHeavenGift(*this, layout, *gift);
    layout.add(this, ui::newLabel(open ? "当前等级：已满级" : "当前等级：未激活", style),
               what.skill ? "alone" : "giftLevel", {0, 0.5f});
    // For a gift no system is named, so its hint starts directly with "提升到".
    const std::string system = what.skill ? std::string(what.skill->system_name) : "";
    layout.add(this,
               ui::newLabel(open ? "当前技能已激活" : system + "提升到" + std::to_string(needed) + "阶可激活", style),
               "bottom");
}

AdvancedSysSkillActiviteView::AdvancedSysSkillActiviteView(const SystemSkillWindow& what)
    : BasePanel({.style = 4, .size = kSize, .title = std::string(what.skill->skill_name)}) {
    const jinjie_skillRow& skill = *what.skill;
    Layout layout("AdvancedSysSkillView");
    // Unlike in the tip, no touch handler is passed here.
    addChild(make<ScreenCover>(), -20);
    showSkill(*this, layout, skill);
    layout.add(
        this,
        ui::newLabel("成功率：" + std::to_string(skill.show_active_rate) + "%", {.size = 20, .color = ui::color::gold}),
        "alone", {0, 0.5f});
    layout.add(this, make<CostLine>("激活消耗："), "price", {0.5f, 0.5f})
        ->setCost(Money::Silver, skill.active_cost_silver);
    UIButton* wake = layout.add(this, ui::newRedButton("激 活"), "bottom", {0.5f, 0.5f});
    wake->setCoolingTime(1);  // a second tap would pay for a try whose first one nobody has seen
    // The handler refers to the skill's row itself and not to the request, which may be gone by
    // the time of a tap; the row has to outlive the view.
    wake->onClick([&skill] {
        // The order is read at the tap, so an advance made while this view is open counts. When it
        // is too low, a notice appears and nothing is sent.
        if (myRole().getOrder(skill.system_type) < skill.open_jiewei)
            NotifyOnScreen::add("阶位不足！达到" + std::to_string(skill.open_jiewei) + "阶才可激活");
        else ProtoManager::send(m_jinjie_skill_up_tos{.skill_type = skill.skill_type, .skill_id = skill.skill_id});
    });
}

MODULE(roleSystemSkills) {
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_TIP_VIEW, openClose<AdvancedSysSkillTipView>);
    Dispatcher::addEventListener(EventType::OPEN_CLOSE_ADVANCED_SYS_SKILL_ACTIVITE_VIEW,
                                 openClose<AdvancedSysSkillActiviteView>);
}
