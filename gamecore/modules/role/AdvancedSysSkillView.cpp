#include "gamecore/modules/role/AdvancedSysSkillView.h"

#include "gameconfig/jinjie_skill.h"
#include "gamecore/common/NotifyOnScreen.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/GrowthAttr.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/role/RolePanel.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"
#include "proto/mount.h"

namespace {

constexpr Size kSize{440, 400};

/// The icon beside what the skill gives.
void showSkill(Node& panel, Layout& layout, const jinjie_skillRow& skill) {
    panel.addChild(make<ScreenCover>(), -20);
    layout.add(&panel, ui::newSpr("#role/" + std::string(skill.skill_icon) + ".png"), "icon");
    layout.add(&panel, ui::newLabel("技能效果：", {.size = 20, .color = ui::color::def}), "effect", {0, 0.5f});
    layout.add(&panel, ui::newLabel(describeSkill(skill), {.size = 20, .color = ui::color::green}), "attributes",
               {0, 1});
}

template <class View>
void openClose(const SystemSkillWindow& how) {
    auto* open = PanelManager::getView<View>();
    if (how.close) PanelManager::popView(open);
    else if (!open && how.skill && PanelManager::getView<RolePanel>()) PanelManager::push(make<View>(how));
}

}  // namespace

AdvancedSysSkillTipView::AdvancedSysSkillTipView(const SystemSkillWindow& what)
    : BasePanel({.style = 4, .size = kSize, .title = std::string(what.skill->skill_name)}) {
    const jinjie_skillRow& skill = *what.skill;
    const bool open = what.order >= skill.open_jiewei;
    const Color color = open ? ui::color::yellow : ui::color::red;
    Layout layout("AdvancedSysSkillView");
    showSkill(*this, layout, skill);
    layout.add(this,
               ui::newLabel(std::string("当前等级：") + (open ? "已满级" : "未激活"), {.size = 20, .color = color}),
               "state", {0, 0.5f});
    layout.add(
        this,
        ui::newLabel(open ? "当前技能已激活"
                          : std::string(skill.system_name) + "提升到" + std::to_string(skill.open_jiewei) + "阶可激活",
                     {.size = 20, .color = color}),
        "bottom");
}

AdvancedSysSkillActiviteView::AdvancedSysSkillActiviteView(const SystemSkillWindow& what)
    : BasePanel({.style = 4, .size = kSize, .title = std::string(what.skill->skill_name)}) {
    const jinjie_skillRow& skill = *what.skill;
    Layout layout("AdvancedSysSkillView");
    showSkill(*this, layout, skill);
    const TextStyle plain{.size = 20, .color = ui::color::plain};
    layout.add(this, ui::newLabel("激活消耗：" + std::to_string(skill.active_cost_silver) + "金币", plain), "state",
               {0, 0.5f});
    layout.add(this, ui::newLabel("成功率：" + std::to_string(skill.show_active_rate) + "%", plain), "rate", {0, 0.5f});
    layout.add(this, ui::newRedButton("激 活"), "bottom", {0.5f, 0.5f})->onClick([&skill] {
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
