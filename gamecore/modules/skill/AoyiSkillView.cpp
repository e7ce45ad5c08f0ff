/*
 * Adds to a skill page the book that the chosen skill is learnt from, and the ways to get it. The
 * constructor builds every node once, and showMore() then fills them anew for the skill on show.
 * Two pairs of nodes take turns: the plain book or the one with a count, by whether the skill is
 * learnt, and the link to the recipe or the demonstration, by whether it is the first skill.
 */
#include "gamecore/modules/skill/AoyiSkillView.h"
#include "gamecore/modules/forge/ForgeController.h"

#include "gameconfig/skillVO.h"
#include "gamecore/common/LblBtnLineView.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/goods/MaterialItem.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/modules/openServerGift/PassionEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/ui.h"

AoyiSkillView::AoyiSkillView(Size room) : SkillPage(room, 2), layout_("AoyiSkillView") {
    const auto caption = [&](const char* text, const char* place) {
        return layout_.add(detail_, ui::newLabel(text, {.color = ui::color::def}), place, {0, 0.5f});
    };
    layout_.add(detail_, ui::new9Spr("#common/smallBj.png", {570, 140}), "box", -1);
    caption("消耗道具：", "cost");
    // This and missing_ lie on the same "slot", so showMore() must keep exactly one of them
    // visible.
    book_ = layout_.add(detail_, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}), "slot");
    missing_ = layout_.add(detail_, make<MaterialItem>(), "slot");
    bookName_ = layout_.add(detail_, ui::newLabel("", {.size = 22}), "bookName", {0, 0.5f});
    // It shares its place with the name only until showMore() moves it behind the text.
    count_ = layout_.add(detail_, ui::newLabel("", {.size = 20}), "bookName", {0, 0.5f});
    // count_ has to exist by now, since missing_ is given a reference to it to write the count in.
    missing_->tellCountIn(*count_);  // the book bears signs enough
    way_ = caption("技能书获得途径：", "way");
    wayLink_ = layout_.add(
        detail_,
        make<LblBtnLineView>(LblBtnLineView::Options{.text = "变强-锻造-合成",
                                                     .fontSize = 20,
                                                     .onClick =
                                                         [this] {
                                                             // The skill is asked for at the click, so the link
                                                             // follows the current choice although it was built
                                                             // only once. With nothing chosen the click does
                                                             // nothing.
                                                             if (const skillVORow* skill = getChosen())
                                                                 ForgeController::openRecipe(skill->learn_item);
                                                         }}),
        "wayLink");
    // the first one is learnt from what everybody has: there is room to see it
    show_ = layout_.add(detail_,
                        make<LblBtnLineView>(LblBtnLineView::Options{.text = "招式演示",
                                                                     .fontSize = 20,
                                                                     .onClick =
                                                                         [] {
                                                                             constexpr int kSecret = 2;
                                                                             Dispatcher::dispatchEvent(
                                                                                 EventType::OPEN_CLOSE_SKILL_SHOW_VIEW,
                                                                                 OpenClose{.index = kSecret});
                                                                         }}),
                        "show");
}

// The nodes are reused from skill to skill, so each visibility is set both ways here; one set only
// to true would stay on for the next skill.
void AoyiSkillView::showMore(const skillVORow& skill) {
    // The first skill is told by its address, so the caller must pass the very row that getFirst()
    // points to. A copy with equal values would count as another skill.
    const bool learned = SkillModel::hasSkill(skill.sid), isFirst = &skill == getFirst();
    book_->setGoods({.typeid_ = skill.learn_item});
    book_->setVisible(learned);
    // One book is needed, whatever the skill.
    missing_->setNeed(skill.learn_item, 1);
    missing_->setVisible(!learned);
    if (const auto* item = gameconfig::itemVO[skill.learn_item]) {
        bookName_->setString(std::string(item->name));
        bookName_->setColor(ui::goodsColor(item->color));
    }
    count_->setVisible(!learned);
    // Has to come after the name is set, because the right edge depends on its width: with the
    // edge at 200 the count starts at 212, level with the name.
    count_->setPosition(bookName_->getBoxInParent().right() + 12, bookName_->getPosition().y);
    // For the first skill the caption and the link give way to the demonstration.
    way_->setVisible(!isFirst);
    wayLink_->setVisible(!isFirst);
    show_->setVisible(isFirst);
    // A learnt skill keeps its button, but grey and with another text, so the same node serves
    // both states.
    button_->setString(learned ? "已学习" : "学  习");
    button_->setGrey(learned);
}
