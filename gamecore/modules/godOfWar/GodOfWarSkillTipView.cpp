/*
 * Builds a small panel once from a skill's table row and the flag saying whether the companion has
 * it; nothing is refreshed later.
 */
#include "gamecore/modules/godOfWar/GodOfWarSkillTipView.h"

#include "gameconfig/skillVO.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ui.h"

GodOfWarSkillTipView::GodOfWarSkillTipView(const CompanionSkill& skill)
    : BasePanel({.style = 4, .size = {440, 312}, .title = "美人技能"}) {
    const auto* row = gameconfig::skillVO[skill.skillId];
    // With no row for the id the panel keeps its title but gets no contents.
    if (!row) return;
    Layout layout("GodOfWarSkillTipView");
    layout.add(this, ui::newSpr("icon/skill/" + std::string(row->path) + ".png"), "icon");
    layout.add(this, ui::newLabel(std::string(row->name), {.size = 24, .color = ui::color::gold}), "name", {0, 0.5f});
    layout.add(this,
               ui::newLabel(skill.isHasSkillId ? "当前等级：已激活" : "当前等级：未激活",
                            {.size = 18, .color = skill.isHasSkillId ? ui::color::green : ui::color::grey}),
               "level", {0, 0.5f});
    // A distance below 1 in the table is shown as 1 step, so a 0 is not seen by the player.
    layout.add(this,
               ui::newLabel("使用距离：" + std::to_string(std::max(1, int(row->distance))) + "步",
                            {.size = 18, .color = ui::color::plain}),
               "distance", {0, 0.5f});
    std::string words = "<font color='#fcfaaf'>技能描述：</font>" + std::string(row->skill_desc);
    // Two things are needed for the extra line: a skill she lacks and a tip in the table.
    // Otherwise no line break is added either.
    if (!skill.isHasSkillId && !row->notLearnTips.empty())
        words += "<br/><font color='#ff7562'>" + std::string(row->notLearnTips) + "</font>";
    layout.add(this, make<HtmlLabel>(words, HtmlLabel::Options{.width = 392, .fontSize = 18, .lineGap = 4}), "words",
               {0, 1});
}

bool GodOfWarSkillTipView::onTouchBegan(const Touch& touch) {
    if (!isHit(touch.at)) onCloseClickedHandler();
    return true;
}
