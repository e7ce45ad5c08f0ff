/*
 * Draws one row of a skill list: icon, name, level and red dot. The cell holds no skill data
 * itself; updateCell asks the read function for the content of an index and rewrites all parts
 * that vary. newList builds a table of such cells around that function, so whatever it captures
 * must live as long as the list.
 */
#include "gamecore/modules/skill/SkillCell.h"

#include "gamecore/ui/Reach.h"
#include "gamecore/ui/ui.h"

SkillCell::SkillCell(Read read) : read_(std::move(read)) {
    setContentSize(kSize);
    addChild(ui::newSpr("#common/skillbj2.png"), {46, 41});
    icon_ = addChild(std::make_unique<Sprite>(), {46, 41});
    name_ =
        addChild(ui::newLabel("", {.size = 26, .color = ui::color::def, .face = Face::Title, .stroke = 1}), {92, 54});
    name_->setAnchorPoint({0, 0.5f});
    caption_ = addChild(ui::newLabel("等级：", {.size = 18, .color = ui::color::plain}), {92, 24});
    caption_->setAnchorPoint({0, 0.5f});
    level_ = addChild(ui::newLabelAtlas("", "number/skill_num.png", 20, 28), {144, 24});
    level_->setAnchorPoint({0, 0.5f});
    level_->setScale(0.8f);
}

void SkillCell::updateCell(int index) {
    const Content skill = read_(index);
    ui::changeSpr(icon_, skill.icon);
    // The zoom evens out pictures of different sizes: 1.5 gives a scale of 1.32.
    icon_->setScale(0.88f * skill.zoom);
    // A learned level wins over canImprove, so a skill at level 2 that can be improved counts as
    // Own and shows that only by its red dot.
    ui::setReach(*this, *icon_,
                 skill.level        ? ui::Reach::Own
                 : skill.canImprove ? ui::Reach::Ready
                                    : ui::Reach::Locked,
                 true);
    name_->setString(skill.name);
    name_->setColor(skill.level ? ui::color::def : ui::color::grey);
    caption_->setString(skill.level ? "等级：" : "未学习");
    level_->setString(skill.level ? std::to_string(skill.level) : "");
    ui::setRedPoint(*this, skill.canImprove ? "N" : "", {-12, -12});
}

Owned<TableView> SkillCell::newList(Size viewSize, int count, int selected, Read read) {
    return ui::newTableview<SkillCell>({.count = count,
                                        .viewSize = viewSize,
                                        .cellSize = kSize,
                                        .gap = ui::gapOfWholeRows(viewSize.height, kSize.height, 3),
                                        .selected = selected,
                                        .off = "#common/celBg1_1.png",
                                        .on = "#common/celBg1_2.png"},
                                       std::move(read));
}
