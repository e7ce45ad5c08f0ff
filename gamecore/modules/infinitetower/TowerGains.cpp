/*
 * Lays out a floor's gains as rows of a name and its numbers, all within the constructor. The
 * figures come from the config rows of the chosen floor and of the one before it; the number of
 * rows sets the node's height, and a single y steps down through them.
 */
#include "gamecore/modules/infinitetower/TowerGains.h"

#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/ui/ui.h"

TowerGains::TowerGains(TowerFloor floor, bool withPower, bool isGained) {
    struct Line {
        const char* name;
        int64_t now, next;
    };
    // For the very first floor previous() is no floor, and its empty row makes every "now" zero.
    const auto &now = floor.previous().config(), &next = floor.config();
    const int category = myRole().attr.category;
    std::vector<Line> lines{{"血   量：", now.hp[category], next.hp[category]},
                            {"免   伤：", now.immune, next.immune},
                            {"坚   韧：", now.tough, next.tough}};
    if (withPower) lines.push_back({"战斗力：", now.combatpower, next.combatpower});
    setContentSize({420, kLine * float(lines.size())});
    // Three rows make a height of 96, with centres at 80, 48 and 16.
    float y = getContentSize().height - kLine / 2;
    const auto add = [&](Owned<Node> part, float x, float anchor = 0) {
        Node* shown = addChild(std::move(part), {x, y});
        if (shown) shown->setAnchorPoint({anchor, 0.5f});
        return shown;
    };
    for (const Line& line : lines) {
        add(ui::newLabel(line.name, {.size = 20, .color = ui::color::def}), 0);
        if (isGained) {
            add(ui::newLabel(std::to_string(line.next), {.size = 20, .color = ui::color::plain}), 206, 1);
            y -= kLine;
            continue;
        }
        add(ui::newLabel(std::to_string(line.now), {.size = 20, .color = ui::color::plain}), 206, 1);
        // A zero means nothing to come, so arrow and second number are left out.
        if (line.next) {
            add(ui::newSpr("#common/xinshou_next_arrow.png"), 224)->setScale(0.7f);
            add(ui::newLabel(std::to_string(line.next), {.size = 20, .color = ui::color::green}), 366, 1);
            add(ui::newSpr("#common/up2.png"), 374);
        }
        y -= kLine;
    }
}
