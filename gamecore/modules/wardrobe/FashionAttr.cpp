/*
 * Adds up what collected garments give, reads what a wardrobe level gives, and draws either sum as
 * rows of a name and a green number. Attack and hp stand in the tables once per class, so the
 * class of the player at the moment of the call picks the column and also the word for attack.
 */
#include "gamecore/modules/wardrobe/FashionAttr.h"

#include "gameconfig/fashions_activate.h"
#include "gameconfig/fashions_wardrobe.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/modules/wardrobe/WardrobeModel.h"
#include "gamecore/ui/ui.h"

// Clamped because the result less one indexes arrays of three: a category of 0 counts as 1, and 7
// as 3.
static int ownClass() { return std::clamp(myRole().attr.category, 1, 3); }
static int ofClass(int warrior, int mage, int taoist) {
    return std::array{warrior, mage, taoist}[size_t(ownClass()) - 1];
}

FashionAttr FashionAttr::ofGarments() {
    // Power starts at 0, so its row is drawn even without garments; hp keeps its -1 and is left
    // out.
    FashionAttr sum{.power = 0};
    for (const auto& [type, times] : WardrobeModel::getInstance().clothes)
        if (const auto* row = WardrobeModel::getOneTypeFashion(type, times)) {
            sum.attack += ofClass(row->attack1, row->attack2, row->attack3);
            sum.defence += row->defence, sum.magicDefence += row->magic_defence;
            sum.power += row->combat_power;
        }
    return sum;
}

FashionAttr FashionAttr::ofLevel(const fashions_wardrobeRow& row) {
    return {ofClass(row.attack1, row.attack2, row.attack3), row.defence, row.magic_defence,
            ofClass(row.hp1, row.hp2, row.hp3), row.combat_power};
}

Owned<Node> ui::newFashionAttr(const FashionAttr& attr, float width) {
    constexpr float kRow = 28;
    constexpr const char* kAttack[] = {"攻击：", "魔法：", "道术："};
    std::vector<std::pair<const char*, int>> lines = {
        {kAttack[ownClass() - 1], attr.attack}, {"防御：", attr.defence}, {"魔防：", attr.magicDefence}};
    if (attr.hp >= 0) lines.push_back({"血量：", attr.hp});
    if (attr.power >= 0) lines.push_back({"战力：", attr.power});
    auto block = ui::newNode({width, kRow * float(lines.size())});
    block->setAnchorPoint({0.5f, 1});
    // Starts half a row above the top, so the first step down lands in the middle of a row: five
    // lines are 140 high, y starts at 154, and they stand at 126 down to 14.
    float y = block->getContentSize().height + kRow / 2;
    for (const auto& [name, value] : lines) {
        y -= kRow;
        block->addChild(ui::newLabel(name, {.size = 20}), {0, y})->setAnchorPoint({0, 0.5f});
        block->addChild(ui::newLabel(std::to_string(value), {.size = 20, .color = ui::color::green}), {width, y})
            ->setAnchorPoint({1, 0.5f});
    }
    return block;
}
