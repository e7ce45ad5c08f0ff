/*
 * Turns the numbers of titles into lines of name and value, and such lines into a table. One list
 * of attributes ties a table key to a shown name and a field of the title's row, so both ways of
 * collecting lines read the same fields. One collects what a single title gives, the other sums
 * the main attributes of what is worn.
 */
#include "gamecore/modules/title/TitleAttr.h"

#include <algorithm>

#include "gameconfig/propertyName.h"
#include "gameconfig/titleVO.h"
#include "gamecore/modules/role/AttrText.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

namespace {

struct Attr {
    const char *key, *name;
    // A pointer to the field, so that one loop can read any of them from a given row.
    int32_t titleVORow::*value;
};
using T = titleVORow;
// Their order is the order of the lines for a single title.
constexpr Attr kAttrs[] = {{"hp", "HP", &T::hp},
                           {"mp", "MP", &T::mp},
                           {"attack", "攻击", &T::attack},
                           {"fangyu", "防御", &T::fangyu},
                           {"magic", "魔法", &T::magic},
                           {"mofang", "魔防", &T::mofang},
                           {"daoshu", "道术", &T::daoshu},
                           {"exp_rate", "经验加成", &T::exp_rate},
                           {"amplify", "伤害", &T::amplify},
                           {"immune", "免伤", &T::immune},
                           {"crit", "暴击", &T::crit},
                           {"move_speed", "移动速度", &T::move_speed},
                           {"attack_speed", "攻击速度", &T::attack_speed},
                           {"money_rate", "金币掉落加成", &T::money_rate},
                           {"drop_rate", "怪的掉落几率", &T::drop_rate},
                           {"drop_protect", "装备不掉落（百分比）", &T::drop_protect},
                           {"combatPower", "战斗力", &T::combatPower},
                           {"tough", "韧性", &T::tough},
                           {"hurt_per", "增加攻击", &T::hurt_per}};

// The property's own row decides how the value reads; without one the bare number is shown.
std::string textOf(const Attr& attr, int64_t value) {
    const auto* name = gameconfig::propertyName[attr.key];
    return name ? attrText(*name, value) : std::to_string(value);
}

}  // namespace

TitleAttr::Lines TitleAttr::of(const titleVORow& title) {
    Lines lines;
    for (const Attr& attr : kAttrs)
        if (title.*attr.value > 0) lines.push_back({attr.name, textOf(attr, title.*attr.value)});
    return lines;
}

TitleAttr::Lines TitleAttr::ofWorn() {
    Lines lines;
    // Seven lines in this order, whatever is worn. Each key must stand in kAttrs, since the result
    // of the search is used at once. The key is a string_view, so text is compared and not
    // addresses.
    for (const std::string_view key : {"attack", "magic", "daoshu", "fangyu", "mofang", "amplify", "immune"}) {
        const Attr& attr = *std::ranges::find(kAttrs, key, &Attr::key);
        // Negative values count as 0, and ids without a row are passed over: 100, -20 and 50 make
        // 150.
        int64_t sum = 0;
        for (const int id : myRole().base.cur_title)
            if (const auto* row = gameconfig::titleVO[id]) sum += std::max(0, row->*attr.value);
        lines.push_back({attr.name, textOf(attr, sum)});
    }
    return lines;
}

Owned<Node> TitleAttr::newTable(const Lines& lines, float width, float lineHeight) {
    // Three lines of 34 make 102, with their middles at 85, 51 and 17. No lines give a node of
    // height 0.
    auto table = ui::newNode({width, lineHeight * float(lines.size())});
    float y = table->getContentSize().height - lineHeight / 2;
    for (const auto& [name, value] : lines) {
        table->addChild(ui::newLabel(name, {.size = 20}), {0, y})->setAnchorPoint({0, 0.5f});
        table->addChild(ui::newLabel(value, {.size = 20, .color = ui::color::green}), {width, y})
            ->setAnchorPoint({1, 0.5f});
        y -= lineHeight;
    }
    return table;
}
