#include "gamecore/modules/horcrux/HunCeBonus.h"

#include "gameconfig/hunqiBasic.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

HunCeBonus::HunCeBonus(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -1);
    const auto& rules = HorcruxModel::getRules();
    const int category = myRole().attr.category;
    const float middle = room.width / 2;
    float y = room.height - 60;
    addChild(ui::newLabel("集齐所有魂器，可激活以下属性:", {.size = 24, .color = ui::color::red}), {middle, y});
    const auto row = [&](const char* name, const std::string& value) {
        y -= 50;
        addChild(ui::new9Spr("#common/smalltitlebg.png", {380, 40}), {middle, y}, -1);
        addChild(ui::newLabel(name, {.size = 21, .color = ui::color::def}), {middle - 170, y})
            ->setAnchorPoint({0, 0.5f});
        addChild(ui::newLabel(value, {.size = 21, .color = ui::color::green}), {middle + 170, y})
            ->setAnchorPoint({1, 0.5f});
    };
    y -= 14;
    row("攻击:", "+" + std::to_string(rules.attack));
    row("生命上限:", "+" + std::to_string(category == 1 ? rules.hp : category == 2 ? rules.hp2 : rules.hp3));
    row("防御:", "+" + std::to_string(rules.defence));
    row("魔防:", "+" + std::to_string(rules.magic_defence));
    const int own = HorcruxModel::getInstance().getCount(), all = int(HorcruxModel::getCatalogue().size());
    addChild(make<MultiLabel>(MultiLabel::Parts{{"魂器激活:", ui::color::def},
                                                {std::to_string(own) + "/" + std::to_string(all), ui::color::green}},
                              MultiLabel::Options{.fontSize = 22, .gap = 6}),
             {middle, y - 60})
        ->setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newSpr(own == all ? "#horcrux/yjh.png" : "#horcrux/wjh.png"), {middle, y - 114});
}
