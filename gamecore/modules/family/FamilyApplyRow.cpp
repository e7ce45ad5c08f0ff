/*
 * Shows one applicant with portrait, name, level, category and strength, and sends the player's
 * answer. The constructor builds the nodes once and show fills them, again and again for different
 * applicants. The buttons therefore read id_ when they are pressed, not when they are made.
 */
#include "gamecore/modules/family/FamilyApplyRow.h"

#include "gamecore/GameGlobal.h"
#include "gamecore/modules/family/FamilyController.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

FamilyApplyRow::FamilyApplyRow() : Node(kSize) {
    constexpr float kColumns[] = {70, 286, 382, 470};
    const float middle = kSize.height / 2;
    head_ = addChild(std::make_unique<Sprite>(), {38, middle});
    for (size_t i = 0; i < texts_.size(); ++i) {
        texts_[i] =
            addChild(ui::newLabel("", {.size = i ? 20.f : 22.f, .color = i ? ui::color::plain : ui::color::def}),
                     {kColumns[i], middle});
        texts_[i]->setAnchorPoint({0, 0.5f});
    }
    const auto answer = [&](Owned<UIButton> button, float x, bool agrees) {
        auto* press = addChild(std::move(button), {x, middle});
        press->setAnchorPoint({0.5f, 0.5f});
        press->onClick([this, agrees] { FamilyController::answerRequest(id_, agrees); });
        return press;
    };
    refuse_ = answer(ui::newCustomButton(ui::facesOf("commonBtn"), "拒绝", 22, {96, 44}), kSize.width - 170, false);
    agree_ = answer(ui::newBlueButtonSmall("批准", {96, 44}), kSize.width - 64, true);
}

void FamilyApplyRow::show(const p_family_applicant& who) {
    constexpr float kUntilAnswered = 1;
    // exchange stores the new id and returns the former one, so filling the row again for the same
    // applicant does not touch the buttons.
    if (std::exchange(id_, who.role_id) != who.role_id)  // the next press is about somebody else
        for (UIButton* press : {refuse_, agree_}) press->setCoolingTime(kUntilAnswered);
    // Keeps category - 1 within 0 to 2 for the names below: 0 becomes 1 and 7 becomes 3.
    const int category = std::clamp(who.category, 1, 3);
    ui::changeSpr(head_, RoleModel::getRoleImg(category, 2));
    // A portrait 108 high is halved to 54. The 1 keeps an empty picture from dividing by zero.
    head_->setScale(54 / std::max(1.f, head_->getContentSize().height));
    texts_[0]->setString(who.role_name);
    // A name 260 wide shrinks to 0.8, while a shorter one keeps its size. The text must be set
    // first, as its width decides.
    texts_[0]->setScale(std::min(1.f, 208 / std::max(1.f, texts_[0]->getContentSize().width)));
    texts_[1]->setString(std::to_string(who.level) + "级");
    texts_[2]->setString(GameConstants::categoryName[category - 1]);
    texts_[3]->setString("战力 " + std::to_string(who.combat_power));
}
