/*
 * Lists five sums of soul attributes, one label each. The constructor fixes the rows and show()
 * rewrites their numbers, so both must keep the same order.
 */
#include "gamecore/modules/zhulin/SoulAttributes.h"

#include <algorithm>

#include "gameconfig/itemVO.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

// Index from 0 for the class: category 2 gives 1, hence magic and the second life column. Values
// outside 1 to 3 are clamped to stay within the arrays.
static int ownClass() { return std::clamp(myRole().attr.category, 1, 3) - 1; }

SoulAttributes::SoulAttributes(float step) : Node({210, 5 * step}) {
    constexpr const char* kAttack[] = {"攻击：", "魔法：", "道术："};
    constexpr float kPlated = 40, kAround = 12;
    // Middle of the top row: with step 32 the rows lie at 144, 112, 80, 48 and 16.
    float y = 4.5f * step;
    for (const char* name : {kAttack[ownClass()], "魔防：", "防御：", "生命：", "战力："}) {
        if (step >= kPlated)
            addChild(ui::new9Spr("#common/celBg1_1.png", {210 + 2 * kAround, step - 6}), Vec2{105, y}, -1);
        addChild(ui::newLabel(name, {.size = 20, .color = ui::color::def}), {0, y})->setAnchorPoint({0, 0.5f});
        values_.push_back(addChild(ui::newLabel("0", {.size = 20, .color = ui::color::green}), {210, y}));
        values_.back()->setAnchorPoint({1, 0.5f});
        y -= step;
    }
}

void SoulAttributes::show(const std::vector<const itemVORow*>& souls) {
    constexpr int32_t itemVORow::*kAttack[] = {&itemVORow::attack, &itemVORow::magic, &itemVORow::daoshu};
    constexpr int32_t itemVORow::*kLife[] = {&itemVORow::hp, &itemVORow::hp2, &itemVORow::hp3};
    const int32_t itemVORow::*const columns[] = {kAttack[ownClass()], &itemVORow::mofang, &itemVORow::defense,
                                                 kLife[ownClass()], &itemVORow::combatPower};
    for (size_t i = 0; i < values_.size(); ++i) {
        int64_t sum = 0;
        for (const itemVORow* soul : souls) sum += soul->*columns[i];
        values_[i]->setString(std::to_string(sum));
    }
}
