/*
 * Lets the player turn into one of the two classes he does not have. The constructor builds a card
 * for each, and on entering the view asks the server for the cooldown; the answer is stored as a
 * point in time, from which a timer redraws the remainder each second. whyNot() is the single
 * gate: it greys the button and is asked again on the click, and only a confirmed alert sends the
 * request.
 */
#include "gamecore/modules/zhuanzhi/ZhuanZhiView.h"

#include "gameconfig/zhuanzhi.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/CostLine.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GoodsModel.h"
#include "gamecore/common/rules/Lookups.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/AlertView.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"
#include "proto/career.h"

static constexpr Size kCard{440, 404};

static const zhuanzhiRow& rules() { return *gameconfig::zhuanzhi.rows().begin(); }
static std::string nameOf(int category) { return GameConstants::categoryName[category - 1]; }

ZhuanZhiView::ZhuanZhiView() : BasePanel({.title = "转 职"}) {
    int card = 0;
    // The clamp leaves exactly two classes over: category 2 gives {1, 3}. An unclamped 0 would let
    // all three through and write past the end of classes_.
    for (int category = 1; category <= 3; ++category)
        if (category != std::clamp(myRole().attr.category, 1, 3)) classes_[size_t(card++)] = category;
    layout_.add(this, ui::newPage({900, 88}), "foot", -2);
    addCard(0);
    addCard(1);
    frame_ =
        layout_.add(this, ui::new9Spr("#common/goodsBjSelected.png", {kCard.width + 8, kCard.height + 8}), "card1", 1);
    time_ = layout_.add(this, make<MultiLabel>(MultiLabel::Parts{{"转职冷却CD："}, {"……"}}), "time", Vec2{0, 0.5f});
    cost_ = layout_.add(this, make<CostLine>(), "cost");
    have_ = layout_.add(this, ui::newLabel("", {.size = 20, .color = ui::color::def}), "cost", Vec2{0, 0.5f});
    layout_.add(this, ui::newLabel("技能转为新职业的同阶技能", {.size = 18}), "words", Vec2{0, 0.5f});
    button_ = layout_.add(this, ui::newRedButton("确定转职", {180, 56}), "change");
    button_->onClick([this] { confirm(); });
    // Comes last, because it moves the frame and touches both veils, which must exist by then.
    select(0);
}

void ZhuanZhiView::addCard(int card) {
    const std::string name = "card" + std::to_string(card + 1);
    const int category = classes_[size_t(card)];
    const size_t own = size_t(category) - 1;
    auto* stage = layout_.add(this, make<Stage>(kCard), name);
    constexpr int kLights[] = {0, 2, 3};  // each class in a light of its own
    stage->shine(kLights[own]);
    const p_skin& now = ShownRole().skin();
    // Weapon, clothes and sex come from the rules of the new class, while wings and stamp stay
    // those he shows now.
    const p_skin skin{.weapon = rules().weapon[own],
                      .clothes = rules().armor[own],
                      .fashion_wing = now.fashion_wing,
                      .stamp = now.stamp};
    stage->addChild(ui::createPlayerManager(rules().sex[own], skin, 0.88f), {kCard.width / 2, stage->getFeet()});
    stage->addChild(ui::new9Spr("#common/nameband.png", {260, 44}), {kCard.width / 2, kCard.height - 34});
    stage->addChild(ui::newCaption("转职成为" + nameOf(category), 28), {kCard.width / 2, kCard.height - 34});
    veils_[size_t(card)] = stage->addChild(ui::newLayer({kCard.width - 6, kCard.height - 6}, {8, 4, 2, 80}), {3, 3}, 3);
    // Lies above the veil (4 over 3), so a darkened card can still be tapped.
    stage->addChild(ui::newHotArea(kCard), {kCard.width / 2, kCard.height / 2}, 4)->onClick([this, card] {
        select(card);
    });
}

void ZhuanZhiView::onEnter() {
    BasePanel::onEnter();
    const auto showCost = [this] {
        const int64_t have = BagModel::getInstance().getGoodsNumByTypeId(rules().item);
        cost_->setCost("转职之证", 1, have);
        have_->setString("（现有" + std::to_string(have) + "）");
        // Placed after setCost(), so that the offset uses the width of the new price text.
        have_->setPosition(cost_->getPosition() + Vec2{cost_->getContentSize().width, 0});
    };
    BagModel::getInstance()
        .getKindOfGoodsModelByTypeid(rules().item)
        .registerModelChanged(scope, &GoodsModel::p_goods, showCost);
    showCost();
    TimerManager::every(scope, 1, [this](float) { showTime(); });
    askAnew(scope, [] { ProtoManager::send(m_role2_tranf_career_info_tos{}); });
    showTime();
}

void ZhuanZhiView::select(int card) {
    selected_ = card;
    for (size_t i = 0; i < veils_.size(); ++i) veils_[i]->setVisible(int(i) != card);
    frame_->setPosition(layout_.at("card" + std::to_string(card + 1)));
}

void ZhuanZhiView::fleshCollTime(int seconds) {
    // Seconds left become a fixed moment, so the countdown needs no counter of its own. With 60 it
    // ends at serverTime + 60; with 0 he is ready at once.
    readyAt_ = GameGlobal().serverTime + seconds;
    showTime();
}

void ZhuanZhiView::showTime() {
    // Stands before the early return: while the cooldown is unknown whyNot() has a reason, and the
    // button must be grey then too.
    button_->setGrey(!whyNot().empty());
    if (!readyAt_) return;
    const int64_t left = *readyAt_ - GameGlobal().serverTime;
    time_->setString(left > 0 ? GameUtil::getFormatTimes4(left) : "无", 2);
    time_->setColor(left > 0 ? ui::color::red : ui::color::green, 2);
}

// Gives the first reason that applies, so the order of the tests decides which one the player
// reads. The comparison is strict: at the very second of readyAt_ the cooldown is over.
std::string ZhuanZhiView::whyNot() const {
    if (!readyAt_) return "正在查询转职冷却时间，请稍候";
    if (*readyAt_ > GameGlobal().serverTime) return "转职冷却中，无法进行转职";
    if (myRole().attr.grade < rules().jingjie)
        return "角色需要达到" + std::to_string(rules().jingjie) + "转才可进行转职";
    for (int slot = 101; slot <= 110; ++slot)
        if (const GoodsModel* worn = myRole().getEquipsByLoadPosition(slot);
            worn && worn->p_goods.typeid_ && !worn->p_goods.baoshi_list.empty())
            return "需要卸下装备的宝石才可以转职";
    return {};
}

void ZhuanZhiView::confirm() {
    if (const std::string why = whyNot(); !why.empty()) return NotifyOnScreen::add(why);
    // Copied into the button's action, so the class asked about is the one sent even if another
    // card is selected meanwhile.
    const int category = classes_[size_t(selected_)];
    ui::createAlertView(
        {.btns = {{}, {.action = [category] { ProtoManager::send(m_role2_tranf_career_tos{.catetory = category}); }}},
         .text = "是否确定消耗1个转职之证转职为<font color='#ff0000' size='24'>(" + nameOf(category) + ")</font>？",
         .alertTag = "zhuanzhi",
         .silence = AlertView::Silence::Ignore});
}
