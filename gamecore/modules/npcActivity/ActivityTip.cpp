/*
 * Turns the result of a sweep into markup and shows it in a scrolling panel with a close button.
 * The constructor takes its text from textOf, which looks up names in the config tables and needs
 * no node, so the text can be had without the panel. A missing map or monster leaves an empty
 * name.
 */
#include "gamecore/modules/npcActivity/ActivityTip.h"

#include "gameconfig/itemVO.h"
#include "gameconfig/mapClientVO.h"
#include "gameconfig/monsterVO.h"
#include "gamecore/common/HtmlUtil.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/TableView.h"
#include "gamecore/ui/ui.h"
#include "proto/dungeon.h"

std::string ActivityTip::textOf(const m_copy_sweep_toc& result) {
    const auto plain = [](std::string_view text) { return HtmlUtil::font(text, ui::color::white, 18); };
    const auto value = [](const std::string& text) { return HtmlUtil::font(text, ui::color::green, 18); };
    const auto* map = gameconfig::mapClientVO[result.map_id];
    std::string text = plain("您扫荡") + value(map ? std::string(map->mapName) : "") + plain("副本") + value("1") +
                       plain("次") + "<br/>" + plain("击杀怪物：");
    constexpr size_t kInLine = 3;  // the caption takes the place of one
    for (size_t i = 0; i < result.monsters.size(); ++i) {
        const auto* monster = gameconfig::monsterVO[result.monsters[i]];
        // Breaks before the third name, the sixth and so on, so the first line holds two names
        // beside the caption and later ones three: five monsters stand as 2 + 3.
        if ((i + 1) % kInLine == 0) text += "<br/>";
        text += value((monster ? std::string(monster->displayName) : "") + "、");
    }
    text += "<br/>" + plain("获得经验：") + value(std::to_string(result.exp));
    text += "<br/>" + plain("获得金币：") + value(std::to_string(result.money));
    // Items come flat in threes: the id first, the count third. With i + 2 on the left an empty
    // list does not wrap below zero, and a cut-off tail is dropped: four numbers give one line.
    for (size_t i = 0; i + 2 < result.items.size(); i += 3)
        if (const auto* item = gameconfig::itemVO[result.items[i]])
            text += "<br/>" + plain("掉落：") +
                    value(std::string(item->name) + "x" + std::to_string(result.items[i + 2]));
    return text;
}

ActivityTip::ActivityTip(const m_copy_sweep_toc& result) : Node(Size{350, 376}) {
    setName("ActivityTip");
    const Size size = getContentSize();
    const Vec2 middle = getBox().center();
    addChild(ui::new9Spr("#background/bg.png", size), middle, -2);
    addChild(ui::newCaption("副本扫荡", 28), {size.width / 2, size.height - 34});
    UIButton* close = addChild(ui::newCloseButton(), {size.width - 28, size.height - 28}, 2);
    close->setName("closeBtn");
    close->onClick([this] { removeSelf(); });
    auto text = make<HtmlLabel>(textOf(result), HtmlLabel::Options{.width = size.width - 40, .fontSize = 18});
    addChild(ui::newScrollview(std::move(text), {size.width - 32, size.height - 84}), {20, 18});
}
