/*
 * Draws one skill hole from a child's data: the parts made in the constructor stay, while show
 * rebuilds the skill's icon and level badge on each call.
 */
#include "gamecore/modules/children/SkillHole.h"

#include "gameconfig/children_skill_hole.h"
#include "gameconfig/children_skill_level.h"
#include "gameconfig/skillVO.h"
#include "gamecore/modules/children/ChildrenModel.h"
#include "gamecore/ui/ui.h"

SkillHole::SkillHole(int number) : Node(Size{100, 104}), number_(number) {
    const Vec2 middle{50, 64};
    button_ = addChild(ui::newCustomButton({"#common/goodsBj.png"}), middle);
    button_->setAnchorPoint({0.5f, 0.5f});
    // Depth decides what covers what: icon 1, level badge 2, lock 3, chosen frame 4.
    lock_ = addChild(ui::newSpr("#common/lock3.png"), middle, 3);
    frame_ = addChild(ui::newSpr("#common/goodsBjSelected.png"), middle, 4);
    word_ = addChild(ui::newLabel("", {.size = 17, .color = ui::color::plain, .stroke = 1}), {50, 10});
}

void SkillHole::show(const p_child& child, bool isChosen) {
    // The members are nulled as the old nodes are removed, so a hole that is now empty keeps no
    // pointer to a removed node.
    for (Node** old : {&icon_, &level_})
        if (*old) std::exchange(*old, nullptr)->removeSelf();
    const auto* rules = gameconfig::children_skill_hole[number_];
    // With 2 holes open, holes 1 and 2 are open; a locked one may be opened once the child has the
    // level its row asks for.
    const bool isOpen = number_ <= child.skill_hole_num, mayOpen = rules && child.children_level >= rules->level;
    const p_child_skill* known = ChildrenModel::getSkillInfoByHole(child, number_);
    const auto* skill = known ? gameconfig::skillVO[known->skill_id] : nullptr;
    if (frame_) frame_->setVisible(isChosen);
    if (lock_) lock_->setVisible(!isOpen);
    // The first match wins: a skill's name, then free, then ready to open, then the level
    // required. A locked hole without a row stays blank.
    word_->setString(skill     ? std::string(skill->name)
                     : isOpen  ? "未学习"
                     : mayOpen ? "可开锁"
                     : rules   ? std::to_string(rules->level) + "级开放"
                               : "");
    word_->setColor(skill ? ui::color::def : isOpen ? ui::color::tabOff : mayOpen ? ui::color::green : ui::color::red);
    // Also ends here for a known skill without a config row, which would have no picture.
    if (!skill) return;
    icon_ = addChild(ui::newSpr("icon/goods/" + std::string(skill->path) + ".png"), {50, 64}, 1);
    if (const auto* row = gameconfig::childrenSkillBySkillID[known->skill_id])
        level_ = addChild(ui::newSpr("#common/" + std::string(row->pic) + ".png"), {72, 40}, 2);
}
