#include "gamecore/modules/horcrux/HunCeBonus.h"

#include "gameconfig/hunqiBasic.h"
#include "gamecore/common/goods/GoodsItem.h"
#include "gamecore/modules/horcrux/HorcruxModel.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/MultiLabel.h"
#include "gamecore/ui/ui.h"

/// Every artifact there is, in colour once it was collected.
static Owned<Node> newCollection(Size room) {
    constexpr int kColumns = 7;
    constexpr float kStep = 56, kScale = 0.64f;
    const auto& all = HorcruxModel::getCatalogue();
    const int rows = (int(all.size()) + kColumns - 1) / kColumns;
    auto grid = ui::newNode(room);
    const Vec2 first{room.width / 2 - kStep * float(kColumns - 1) / 2, room.height / 2 + kStep * float(rows - 1) / 2};
    int i = 0;
    for (const int type : all) {
        const GoodsItem::Options small{.notShowEff = true, .scale = kScale};
        const Vec2 at{first.x + kStep * float(i % kColumns), first.y - kStep * float(i / kColumns)};
        grid->addChild(make<GoodsItem>(p_goods{.typeid_ = type, .num = 1}, small), at)
            ->setGrey(!HorcruxModel::getInstance().find(type));
        ++i;
    }
    return grid;
}

HunCeBonus::HunCeBonus(Size room) : BaseLayer({.enabled = false}) {
    setContentSize(room);
    addChild(ui::newPage(room), getBox().center(), -1);
    const float half = room.width * 0.57f;
    addChild(newCollection({half, room.height}));
    const auto& rules = HorcruxModel::getRules();
    const int category = myRole().attr.category;
    const float middle = (half + room.width) / 2 - 6, wide = room.width - half - 24;
    float y = room.height - 96;
    addChild(ui::newLabel("集齐所有魂器，可激活以下属性:", {.size = 20, .color = ui::color::red}), {middle, y});
    const auto row = [&](const char* name, const std::string& value) {
        y -= 50;
        addChild(ui::new9Spr("#common/smalltitlebg.png", {wide, 40}), {middle, y}, -1);
        addChild(ui::newLabel(name, {.size = 21, .color = ui::color::def}), {middle - wide / 2 + 18, y})
            ->setAnchorPoint({0, 0.5f});
        addChild(ui::newLabel(value, {.size = 21, .color = ui::color::green}), {middle + wide / 2 - 18, y})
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
