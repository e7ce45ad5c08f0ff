#include "gamecore/modules/skill/SkillCell.h"

#include "gameconfig/skillVO.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/ui.h"

SkillCell::SkillCell(std::vector<const skillVORow*> skills) : skills_(std::move(skills)) {
    setContentSize(kSize);
    addChild(ui::newSpr("#common/skillbj2.png"), {46, 41});
    icon_ = addChild(std::make_unique<Sprite>(), {46, 41});
    icon_->setScale(0.88f);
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
    const skillVORow& row = *skills_[size_t(index) - 1];
    const auto* learned = SkillModel::getInstance().getSkill(row.sid);
    ui::changeSpr(icon_, "icon/goods/" + std::string(row.path) + ".png");
    icon_->setGrey(!learned);
    name_->setString(std::string(row.name));
    name_->setGrey(!learned);
    caption_->setString(learned ? "等级：" : "未学习");
    level_->setString(learned ? std::to_string(learned->cur_level) : "");
    ui::setRedPoint(*this, SkillModel::getInstance().canImprove(row.sid) ? "N" : "", {-12, -12});
}
