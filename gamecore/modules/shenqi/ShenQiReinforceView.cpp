#include "gamecore/modules/shenqi/ShenQiReinforceView.h"

#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gameconfig/shenqiReinforceVO.h"
#include "gameconfig/shenqiVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/goods/GrowthStep.h"
#include "gamecore/common/rules/Measures.h"
#include "gamecore/common/tell/NotifyOnScreen.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/modules/bag/BagModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/Toggles.h"
#include "gamecore/ui/ui.h"

namespace {
constexpr Size kHall{528, 502}, kStep{362, 502};

const shenqiVORow* rowOf(int level) {
    for (const auto& row : gameconfig::shenqiVO.rows())
        if (row.level == level) return &row;
    return nullptr;
}
/// The first is known from the gift that wakes it.
std::string pictureOf(int level) {
    return level > 1 ? "#shenqi/blade" + std::to_string(level) + ".png" : "#rewardSquare/weapon.png";
}
std::string certainty(int gold) { return std::to_string(gold) + "元宝100%强化成功"; }
}  // namespace

ShenQiReinforceView::ShenQiReinforceView(Weapon weapon, Ask ask)
    : BasePanel({.title = "神器强化"}), layout_("ShenQiReinforceView"), ask_(std::move(ask)) {
    layout_.add(this, make<Stage>(kHall, Stage::Hall::Empty), "hall", -3);
    layout_.add(this, ui::newRays(), "blade", -2);
    blade_ = layout_.add(this, ui::newSpr(pictureOf(1)), "blade", -1);
    blade_->runAction(action::forever(
        action::sequence(action::moveBy(1.6f, {0, 10}, Ease::SineOut), action::moveBy(1.6f, {0, -10}, Ease::SineOut))));
    name_ = layout_.add(
        this, ui::newLabel("", {.size = 28, .color = ui::color::gold, .face = Face::Title, .stroke = 2}), "name");
    const auto* first = gameconfig::shenqiReinforceVO[1];
    const auto* material = first ? gameconfig::itemVO[first->item1] : nullptr;
    step_ = layout_.add(
        this,
        make<GrowthStep>(GrowthStep::Options{.size = kStep,
                                             .buttons = {{"强 化", [this] { reinforce(); }}},
                                             .price = "消耗金币：",
                                             .materials = "消耗" + std::string(material ? material->name : "") + "："}),
        "step");
    step_->getButton()->setName("reinforce");
    certain_ = layout_.add(this, make<CheckBoxButton>(CheckBoxButton::Options{.caption = certainty(8888)}), "certain",
                           {0, 0.5f});
    chance_ = layout_.add(this, ui::newLabel("成功率：0%(已是强化最高级)", {.size = 20, .color = ui::color::plain}),
                          "chance");
    show(weapon);
}

void ShenQiReinforceView::show(Weapon weapon) {
    weapon_ = weapon;
    const auto* blade = rowOf(weapon.level);
    ui::changeSpr(blade_, pictureOf(weapon.level));
    name_->setString((blade ? std::string(blade->name) + " · " : "") + "强化" + std::to_string(weapon.reinforced) +
                     "级");
    const auto *now = gameconfig::shenqiReinforceVO[weapon.reinforced],
               *next = gameconfig::shenqiReinforceVO[weapon.reinforced + 1];
    const int has = now ? now->attack : 0;
    GrowthStep::Content content{
        .now = std::to_string(weapon.reinforced) + "级",
        .next = next ? std::to_string(weapon.reinforced + 1) + "级" : "",
        .attributes = {{std::string(GameUtil::getAttackName(myRole().attr.category)) + "：", std::to_string(has),
                        next ? "+" + std::to_string(next->attack - has) : ""}},
        .room = next ? 0.f : 34.f,  // of the words below
        .isTop = !next};
    if (next) {
        content.costs = {{Money::Silver, next->sliver}, {next->item1, next->num1}};
        content.chance = next->succ_rate;
        content.room = next->succ_gold ? 34 : 0;
        certain_->label->setString(certainty(next->succ_gold));
    }
    certain_->setVisible(next && next->succ_gold);
    chance_->setVisible(!next);
    step_->show(content);
}

void ShenQiReinforceView::reinforce() {
    const auto* next = gameconfig::shenqiReinforceVO[weapon_.reinforced + 1];
    if (!next) return NotifyOnScreen::add("已经是本级神器最高强化等级");
    if (weapon_.level < next->need_shenqi_lv) return NotifyOnScreen::add("已达到本级神器最大强化等级");
    if (BagModel::getInstance().getGoodsNumByTypeId(next->item1) < next->num1) return NotifyOnScreen::add("材料不足");
    ask_(certain_->isVisible() && certain_->isSeleted());
}
