/*
 * Fills the detail part of the basic skill page: combat power, profound skill, needed grade,
 * experience, and the attributes of the current and the next level. The constructor builds the
 * labels once and keeps pointers to them; showMore then rewrites them for whichever skill it is
 * handed. Level and experience come from SkillModel, the other numbers from skillLevelVO, which is
 * looked up by level alone, so two skills of the same level show the same values. openMaterials
 * offers two ways to get the item that upgrades the chosen skill.
 */
#include "gamecore/modules/skill/BaseSkillView.h"
#include "gamecore/modules/forge/ForgeController.h"

#include "gameconfig/skillLevelVO.h"
#include "gameconfig/skillVO.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/GuideGetItemView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

static constexpr int kRankedMatch = 9;  // where pages are won

/// The first of a skill's profound forms that exists: "[1102,1101]".
static std::string profoundName(std::string_view ids) {
    const size_t from = ids.find('[');
    // Text without a bracket means that there is no profound form; a list whose ids all lack a row
    // ends in an empty string instead.
    if (from == ids.npos) return "无";
    ids = ids.substr(from + 1, ids.rfind(']') - from - 1);
    while (!ids.empty()) {
        const std::string one(ids.substr(0, ids.find(',')));
        if (const auto* row = gameconfig::skillVO[std::atoi(one.c_str())]) return std::string(row->name);
        // Drops the id and its comma. The last id has no comma: with "1101" left, 5 would be cut
        // from 4 characters, so the length is capped.
        ids.remove_prefix(std::min(one.size() + 1, ids.size()));
    }
    return "";
}

BaseSkillView::BaseSkillView(Size room) : SkillPage(room, 1), layout_("BaseSkillView") {
    const auto fact = [&](const char* caption, const char* place) {
        return layout_.add(detail_, make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {""}}), place,
                           {0, 0.5f});
    };
    power_ = fact("战斗力：", "power");
    power_->setColor(ui::color::gold, 2);
    profound_ = fact("奥义技能：", "profound");
    grade_ = fact("需要转生等级：", "grade");
    addAttributes("当前属性", "now", now_);
    addAttributes("下级属性", "next", next_);
    layout_.add(detail_, ui::newSpr("#common/xinshou_next_arrow.png"), "arrow", 1);
    layout_.add(detail_, ui::newLabel("熟练度：", {.color = ui::color::def}), "expName", {0, 0.5f});
    exp_ = layout_.add(detail_, make<ProgressBar>(ProgressBar::Options{.size = {270, 24}}), "exp");
    layout_.add(detail_,
                make<LblBtnLineView>(LblBtnLineView::Options{
                    .text = "获取升级心法", .fontSize = 20, .onClick = [this] { openMaterials(); }}),
                "materials");
}

void BaseSkillView::addAttributes(const char* title, const char* place, MultiLabel* (&lines)[3]) {
    constexpr Size kSize{272, 140};
    Node* box = layout_.add(detail_, ui::new9Spr("#common/smallBj.png", kSize), place);
    box->addChild(ui::newLabel(title, {.size = 20, .color = ui::color::gold}), {kSize.width / 2, 120});
    const char* const attacks[] = {"攻击：", "魔法：", "道术："};
    // Only the attack caption depends on the category. The clamp keeps the index within the three
    // names: category 0 reads the first, 5 the third.
    const char* const captions[] = {attacks[std::clamp(DataGlobal().myCategory, 1, 3) - 1], "防御：", "魔防："};
    for (int i = 0; i < 3; ++i) {
        lines[i] =
            box->addChild(make<MultiLabel>(MultiLabel::Parts{{captions[i], ui::color::def}, {"", ui::color::green}}),
                          {72, 88 - 31 * float(i)});
        lines[i]->setAnchorPoint({0, 0.5f});
    }
}

void BaseSkillView::showMore(const skillVORow& skill) {
    const auto* learned = SkillModel::getInstance().getSkill(skill.sid);
    const int level = learned ? learned->cur_level : 0;
    // Level 0 stands for a skill that is not learned. Either row may be null, below the first
    // level or past the last one; fill then writes "+0" in all three lines.
    const auto *now = gameconfig::skillLevelVO[level], *next = gameconfig::skillLevelVO[level + 1];
    const auto fill = [](MultiLabel*(&lines)[3], const skillLevelVORow* row) {
        const int values[] = {row ? row->add_attr : 0, row ? row->add_phy_def : 0, row ? row->add_mgc_def : 0};
        for (int i = 0; i < 3; ++i) lines[i]->setString("+" + std::to_string(values[i]));
    };
    fill(now_, now);
    fill(next_, next);
    power_->setString(std::to_string(now ? now->combatPower : 0));
    profound_->setString(profoundName(skill.pre_id));
    grade_->setVisible(next);
    // Without a next level there is no grade to ask for, so the line is hidden. Otherwise a need
    // of 2 is green from grade 2 on and red at grade 1.
    if (next) {
        grade_->setString(std::to_string(next->need_period) + "转");
        grade_->setColor(next->need_period <= myRole().attr.grade ? ui::color::green : ui::color::red, 2);
    }
    // A skill not learned yet is measured against level 1, as level 0 is no step to fill. A
    // missing row gives a maximum of 1.
    const auto* measure = gameconfig::skillLevelVO[std::max(1, level)];
    exp_->setProgress(SkillModel::getInstance().getCurExpById(skill.sid), measure ? measure->max_exp : 1);
    button_->setString(learned ? "升 级" : "学 习");
    button_->setGrey(!SkillModel::getInstance().canImprove(skill.sid));
    // Experience is asked for when the shown skill changes, so showing the same one again sends no
    // further query.
    if (learned && asked_ != skill.sid)
        ProtoManager::send(m_role_score_query_tos{.type = SkillModel::getScoreIdBySkillId(skill.sid)});
    asked_ = skill.sid;
}

void BaseSkillView::openMaterials() {
    const auto go = [=] {
        const auto opens = GameUtil::getOpenSysConditions(kRankedMatch);
        // The grade is checked first, then the days since the server opened. A merged server skips
        // the day check; while isMerge is not set, the server counts as not merged.
        if (myRole().attr.grade < opens.zhuansheng)
            return NotifyOnScreen::add("转生等级达到" + std::to_string(opens.zhuansheng) + "转开启");
        if (GameUtil::getFewDaysAfterOpenSever() < opens.days && !GameGlobal().isMerge.value_or(false))
            return NotifyOnScreen::add("开服第" + std::to_string(opens.days) + "天开启");
        // The skill view closes only once the other view has opened; on a failure the player stays
        // here and gets the notice.
        if (!Dispatcher::openByName("OPEN_CLOSE_CROSSQUALIFYING_VIEW")) return NotifyOnScreen::add("系统尚未开放");
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_SKILL_VIEW, kClose);
    };
    // Read now and captured by value, so the recipe button keeps to this item even if another
    // skill is chosen later. It is 0 when nothing is chosen.
    const int page = getChosen() ? getChosen()->upgrate_item : 0;
    Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GUIDE_GET_ITEM_VIEW,
                              GuideGetItems{{},
                                            {{.desc = "野怪掉落书页，到锻造中合成",
                                              .btnName = "前往",
                                              .callback = [page] { ForgeController::openRecipe(page); },
                                              .by = GuideGetItems::By::JoiningIn},
                                             {.desc = "挑战跨服排位赛获得", .btnName = "前往", .callback = go}},
                                            page});
}
