/*
 * Shows the medicine skills in a list and the chosen one in detail, and sends the requests to
 * upgrade it or to make its medicine. Choosing a cell runs show, which stores the skill, asks for
 * its experience and calls refresh; the buttons then send whatever chosen_ holds. Nothing is
 * changed locally on a tap: DrugMaking takes in the answers, and the events and the curExp signal
 * bring refresh back. Energy is drawn apart from that by showEnergy, because its countdown moves
 * every second.
 */
#include "gamecore/modules/skill/MakeDrugView.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gameconfig/zhiyao_jineng.h"
#include "gamecore/DataGlobal.h"
#include "gamecore/common/AskAnew.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/common/tell/HelpButton.h"
#include "gamecore/common/tell/WhyGrey.h"
#include "gamecore/manager/Dispatcher.h"
#include "gamecore/manager/ProtoManager.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/shop/ShopEvents.h"
#include "gamecore/modules/skill/SkillCell.h"
#include "gamecore/modules/skill/SkillEvents.h"
#include "gamecore/modules/skill/SkillModel.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ProgressBar.h"
#include "gamecore/ui/ui.h"
#include "proto/role.h"

static constexpr int kHelp = 85, kSavingCard = 3, kPotionOffer = 20010076;

static SkillModel& model() { return SkillModel::getInstance(); }
// Levels above the top one are held at the top, so asking for level + 1 is fine at the maximum.
// The result is dereferenced unchecked: every skill needs a row for each level from 0 to its
// maximum.
static const zhiyao_jinengRow& rowOf(int skill, int level) {
    return *DrugMaking::getZhiyaoJineng(skill, std::min(level, DrugMaking::getZhiyaoMaxLv(skill)));
}
/// What is made at the skill's level, or could be at the first.
static const zhiyao_jinengRow& productOf(int skill) { return rowOf(skill, std::max(1, model().getZhiyaoLv(skill))); }

// Icon and name come from the product row, so a skill at level 0 already shows what it would make
// at level 1, while the level in the cell stays 0.
static SkillCell::Content describe(int skill) {
    const auto& row = productOf(skill);
    const auto* medicine = gameconfig::itemVO[row.item];
    return {"icon/goods/" + std::string(medicine ? medicine->itemPicTempName : "") + ".png", std::string(row.name),
            model().getZhiyaoLv(skill), model().canImproveDrug(skill), 1.5f};
}

MakeDrugView::MakeDrugView(Size room) : BaseLayer({.enabled = false}), layout_("MakeDrugView") {
    setContentSize(room);
    for (const int id : gameconfig::zhiyao_ids) skills_.push_back(id);
    const auto best = std::find_if(skills_.begin(), skills_.end(), [](int id) { return model().canImproveDrug(id); });
    const float left = 280, right = room.width - left - 6;
    addChild(ui::newPage({left, room.height}), {left / 2, room.height / 2}, -1);
    // The list counts from 1. If the third skill is the first that can be improved, 3 is selected;
    // if none can, the list starts at 1.
    const int first = best == skills_.end() ? 1 : int(best - skills_.begin()) + 1;
    list_ = layout_.add(this,
                        SkillCell::newList({left - 12, room.height - 12}, int(skills_.size()), first,
                                           [this](int i) { return describe(skills_[size_t(i) - 1]); }),
                        "list");
    list_->setSelectItemHandler([this](int index) { show(index); });

    Node* detail = layout_.add(this, ui::newNode({right, room.height}), "detail");
    detail->addChild(ui::newPage({right, room.height}), detail->getBox().center(), -1);
    const auto add = [&](auto node, const char* at) { return layout_.add(detail, std::move(node), at, {0, 0.5f}); };
    const auto fact = [&](const char* caption, const char* at) {
        return add(make<MultiLabel>(MultiLabel::Parts{{caption, ui::color::def}, {""}}), at);
    };
    name_ = add(ui::newLabel("", {.size = 26, .color = ui::color::gold, .face = Face::Title, .stroke = 1}), "name");
    add(ui::newLabel("技能名称：", {.color = ui::color::def}), "nameText");
    level_ = fact("技能等级：", "level");
    price_ = fact("升级消耗金币：", "price");
    layout_.add(detail, ui::newHelpButton(kHelp), "help");
    const auto box = [&](const char* title, const char* at) {
        constexpr Size kSize{272, 76};
        Node* frame = layout_.add(detail, ui::new9Spr("#common/smallBj.png", kSize), at);
        frame->addChild(ui::newLabel(title, {.size = 20, .color = ui::color::gold}), {kSize.width / 2, 56});
        // Two parts, one for each attribute line that refresh can fill in.
        auto* text = frame->addChild(make<MultiLabel>(MultiLabel::Parts{{"", ui::color::def}, {"", ui::color::green}}),
                                     {72, 24});
        text->setAnchorPoint({0, 0.5f});
        return text;
    };
    now_ = box("当前药剂属性", "now");
    next_ = box("下级药剂属性", "next");
    layout_.add(detail, ui::newSpr("#common/xinshou_next_arrow.png"), "arrow", 1);
    add(ui::newLabel("熟练度：", {.color = ui::color::def}), "expName");
    exp_ = layout_.add(detail, make<ProgressBar>(ProgressBar::Options{.size = {270, 24}}), "exp");
    medicine_ = layout_.add(detail, make<GoodsItem>(p_goods{}, GoodsItem::Options{.clickEnable = true}), "medicine");
    medicineName_ = fact("", "medicineName");
    // The amount is the middle part of three, which is why refresh names part 2 when it sets it.
    cost_ = add(make<MultiLabel>(MultiLabel::Parts{
                    {"消耗活力：", ui::color::def}, {""}, {"（至尊月卡消耗减少10%）", ui::color::grey, 16}}),
                "cost");
    layout_.add(detail, ui::new9Spr("#common/smallBj.png", {right - 36, 104}), "supply", -1);
    energy_ = fact("当前活力:", "energy");
    wait_ = add(make<MultiLabel>(MultiLabel::Parts{{"", ui::color::green}, {"后恢复1点体力", ui::color::def}}), "wait");
    layout_.add(detail,
                make<HtmlLabel>("使用活力药水可快速回复活力！", HtmlLabel::Options{.width = 330, .fontSize = 18}),
                "potion", {0, 0.5f});
    layout_.add(detail, ui::newBlueButtonSmall("快速购买", {124, 42}), "buy")->onClick([] {
        // If the shop has no such offer, the tap does nothing.
        if (const auto* offer = gameconfig::shop3[kPotionOffer])
            Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_GOODS_BUY_VIEW,
                                      OpenGoodsBuy{.data = *offer, .isBind = true});
    });
    upgrade_ = layout_.add(detail, ui::newBlueButton("升 级", {132, 46}), "upgrade");
    upgrade_->setCoolingTime(1);  // a second tap would pay for one more level, unseen
    upgrade_->onClick([this] { ProtoManager::send(m_zhiyao_up_skill_tos{.skill_id = chosen_}); });
    make_ = layout_.add(detail, ui::newRedButton("制 作", {132, 48}), "make");
    make_->onClick([this] { ProtoManager::send(m_zhiyao_make_tos{.skill_id = chosen_}); });
}

void MakeDrugView::onEnter() {
    // The answer reaches DrugMaking, which stores it and raises REFRESH_ZHI_YAO_HUOLI, heard
    // below.
    askAnew(scope, [] { ProtoManager::send(m_zhiyao_huoli_tos{}); });
    Dispatcher::addEventListener(scope, EventType::UP_ZHIYAO_LV, [this] { refreshSoon(); });
    Dispatcher::addEventListener(scope, EventType::REFRESH_ZHI_YAO_HUOLI, [this] { showEnergy(); });
    model().curExp.connect(scope, [this] { refreshSoon(); });
    // Only redraws: the time left is worked out from the stored message, so counting down needs no
    // request.
    TimerManager::every(scope, 1, [this](float) { showEnergy(); });
    showEnergy();
}

void MakeDrugView::show(int index) {
    chosen_ = skills_[size_t(index) - 1];
    // The experience is asked for on each choice; refresh does not wait and draws what is known so
    // far.
    ProtoManager::send(m_role_score_query_tos{.type = SkillModel::getScoreIdBySkillId(chosen_)});
    refresh();
}

void MakeDrugView::refresh() {
    // The list comes before the check, so its levels and red dots stay current even while no skill
    // is chosen.
    list_->flushView();
    if (!chosen_) return;
    const int level = model().getZhiyaoLv(chosen_);
    // The two differ only at level 0: row is then the level 0 row, with its price and attributes,
    // while made is the level 1 row and supplies the medicine. From level 1 on they are the same
    // row.
    const auto &row = rowOf(chosen_, level), &made = productOf(chosen_);
    name_->setString(std::string(row.name));
    level_->setString(std::to_string(level) + "/" + std::to_string(DrugMaking::getZhiyaoMaxLv(chosen_)));
    price_->setString(std::to_string(row.cost_silver));
    const auto tell = [](MultiLabel* label, const zhiyao_jinengRow& of) {
        // Writes both parts every time, so a skill with one attribute does not keep the second
        // line of the skill shown before. Parts count from 1.
        for (int part = 0; part < 2; ++part)
            label->setString(part < int(of.attStr.size()) ? std::string(of.attStr[size_t(part)]) : "", part + 1);
    };
    tell(now_, row);
    // At the top level this is the current row again, so both boxes read the same.
    tell(next_, rowOf(chosen_, level + 1));
    exp_->setProgress(model().getCurExpById(chosen_), row.maxExp);
    medicine_->setGoods({.typeid_ = made.item});
    if (const auto* item = gameconfig::itemVO[made.item]) medicineName_->setString(std::string(item->name));
    const bool saves = DataGlobal().month_vip_lv >= kSavingCard;
    // Multiplies before dividing, in whole numbers rounded down: 25 becomes 225 / 10 = 22.
    // Dividing 9 by 10 first would give 0.
    cost_->setString(std::to_string(saves ? row.huoli * 9 / 10 : row.huoli), 2);
    // The reason depends on the level alone: below the maximum it is lacking experience, at the
    // maximum that there is nothing left to reach.
    ui::setWhyGrey(*upgrade_, !model().canImproveDrug(chosen_),
                   level < model().getZhiyaoMaxLv(chosen_) ? "熟练度不足" : "已满级");
    // At level 0 the medicine shown is only a preview, so making it is greyed out.
    make_->setGrey(level == 0);
}

void MakeDrugView::showEnergy() {
    const auto& energy = model().getHuoliData();
    energy_->setString(std::to_string(energy.huoli) + "/" + std::to_string(energy.max_huoli));
    // With full energy nothing is coming back, so the countdown is hidden.
    wait_->setVisible(energy.huoli < energy.max_huoli);
    wait_->setString(GameUtil::secondFormatTime(model().getHuoliLeftTime()), 1);
}
