/*
 * Builds the card of one skill entirely in its constructor, from the configuration row of the
 * skill and the TowerSkill that came with the opening event. Whether the skill was gained comes
 * from that event and decides colour, level text and bottom line together. Nothing changes
 * afterwards, so the layout need not outlive the constructor.
 */
#include "gamecore/modules/infinitetower/InfiniteSkillView.h"

#include "gameconfig/skillVO.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/Layout.h"
#include "gamecore/ui/ScreenCover.h"
#include "gamecore/ui/ui.h"

static constexpr Size kSize{418, 540};

InfiniteSkillView::InfiniteSkillView(const TowerSkill& what) : BasePanel({.style = 4, .size = kSize}) {
    addChild(make<ScreenCover>(ScreenCover::Options{.onTouch = [this] { onCloseClickedHandler(); }}), -20);
    const auto* skill = gameconfig::skillVO[what.sid];
    // The cover is added before this test, so for an unknown skill the panel stays bare but a
    // touch still closes it.
    if (!skill) return;
    const Color state = what.open ? ui::color::yellow : ui::color::red;
    Layout layout("InfiniteSkillView");
    layout.add(this, ui::newCaption(std::string(skill->name), 30), "name");
    layout.add(this, ui::newSpr("#common/goodsBj.png"), "iconBack")->setScale(1.7f);
    layout.add(this, ui::newSpr("icon/goods/" + std::string(skill->path) + ".png"), "icon")->setScale(1.7f);
    layout.add(this, ui::newLabel("当前等级：", {.size = 20, .color = ui::color::def}), "levelName", {0, 0.5f});
    layout.add(this,
               ui::newLabel(what.open ? std::to_string(skill->level) + "级" : "未激活", {.size = 20, .color = state}),
               "level", {0, 0.5f});
    layout.add(this, ui::new9Spr("#common/smallBj.png", {386, 226}), "effectBack", -1);
    layout.add(this, ui::newLabel("技能效果：", {.size = 20, .color = ui::color::def}), "effectName", {0, 0.5f});
    std::string words(skill->skill_desc);
    constexpr std::string_view kGap = "<br/><br/>";  // made for longer ones
    // Searches from the start after each replacement, so longer runs collapse too: three breaks
    // become two, then one. Each pass shortens the text, which ends the loop.
    for (size_t at; (at = words.find(kGap)) != words.npos;) words.replace(at, kGap.size(), "<br/>");
    layout.add(this,
               make<HtmlLabel>("<font color='#eadfd3'>" + words + "</font>",
                               HtmlLabel::Options{.width = 350, .fontSize = 21, .lineGap = 10}),
               "effect", {0, 1});
    const auto& source = what.source.config();
    // A tower without a name of its own in the configuration gets this general one.
    const std::string tower(source.rune_tower_name.empty() ? "侍从塔" : source.rune_tower_name);
    layout.add(
        this,
        ui::newLabel(what.open ? "当前技能已激活" : "无尽挑战通关" + tower + "激活", {.size = 20, .color = state}),
        "bottom");
}
