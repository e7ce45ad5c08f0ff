#include "gamecore/modules/skill/AoyiSkillView.h"

#include "gameconfig/skillVO.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/bag/GoodsModel.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/ui.h"

AoyiSkillView::AoyiSkillView(Size room) : SkillPage(room, 2), layout_("AoyiSkillView") {
    const auto caption = [&](const char* text, const char* place) {
        return layout_.add(detail_, ui::newLabel(text, {.color = ui::color::def}), place, {0, 0.5f});
    };
    layout_.add(detail_, ui::new9Spr("#common/smallBj.png", {570, 140}), "box", -1);
    caption("消耗道具：", "cost");
    layout_.add(detail_, ui::newSpr("#common/goodsBj.png"), "slot", -1);
    book_ = layout_.add(detail_, std::make_unique<Sprite>(), "slot");
    bookName_ = layout_.add(detail_, ui::newLabel("", {.size = 22}), "bookName", {0, 0.5f});
    way_ = caption("技能书获得途径：", "way");
    wayLink_ = layout_.add(detail_,
                           make<LblBtnLineView>(LblBtnLineView::Options{
                               .text = "变强-锻造-合成",
                               .fontSize = 20,
                               .onClick = [] { Dispatcher::openByName("OPEN_CLOSE_FORGE_VIEW"); }}),
                           "wayLink");
}

void AoyiSkillView::showMore(const skillVORow& skill) {
    const bool learned = SkillModel::hasSkill(skill.sid), isFirst = &skill == SkillModel::getSkillsOfTab(2).front();
    const GoodsModel book(skill.learn_item);
    ui::changeSpr(book_, book.getImgPath());
    bookName_->setString(book.itemConfig ? std::string(book.itemConfig->name) : "");
    if (book.itemConfig) bookName_->setColor(ui::goodsColor(book.itemConfig->color));
    way_->setVisible(!isFirst);
    wayLink_->setVisible(!isFirst);
    button_->setString(learned ? "已学习" : "学  习");
    button_->setGrey(learned);
}
