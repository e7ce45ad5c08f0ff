/*
 * Explains the five fighting modes, each with its sign and a coloured sentence, followed by a note
 * on the PK value. Everything is built in the constructor and placed by names from the layout. The
 * red button is the way on: it closes the panel and sets the hero on his task again.
 */
#include "gamecore/modules/newerGuide/PKModeGuidePanel.h"

#include "gamecore/common/rules/HtmlUtil.h"
#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

PKModeGuidePanel::PKModeGuidePanel()
    : BasePanel({.style = 2, .size = {600, 465}, .title = "PK 模 式", .needCloseBtn = false}) {
    // The order is that of the rows, not of the signs: the third row shows sign 4. The sign only
    // goes into the picture's name, as in "#common/pkBtn4.png".
    constexpr struct {
        const char *mode, *text;  // the sign that the main screen shows
        Color color;
    } kModes[] = {{"0", "和平模式：该模式下，不能攻击其他玩家", ui::color::green},
                  {"1", "全体模式：对所有目标进行攻击均会造成伤害", ui::color::red},
                  {"4", "善恶模式：只对红名和灰名玩家造成伤害", ui::color::red},
                  {"2", "队伍模式：只对非队友目标攻击才能造成伤害", Color{200, 130, 255}},
                  {"3", "行会模式：只对非同一行会目标攻击造成伤害", Color{110, 180, 255}}};
    Layout layout("PKModeGuidePanel");
    layout.add(this, ui::new9Spr("#common/smallBj.png", {552, 320}), "middleBj");
    layout.add(this, ui::newCaption("五十八级起，其他玩家也能向你出手", 24), "biaoyu");
    // Anchored at its upper left corner, so a text that wraps grows downward from its place.
    const auto text = [&](const std::string& markup, float width, const std::string& place) {
        layout.add(this, make<HtmlLabel>(markup, HtmlLabel::Options{.width = width, .fontSize = 20, .lineGap = 4}),
                   place, {0, 1});
    };
    // Counts the rows for the layout's names, mode1 to mode5 and msg1 to msg5. The note after them
    // takes msg6, so a sixth mode would collide with it.
    int number = 0;
    for (const auto& [mode, words, color] : kModes) {
        const std::string line = std::to_string(++number);
        layout.add(this, ui::newSpr(std::string("#common/pkBtn") + mode + ".png"), "mode" + line);
        text(HtmlUtil::font(words, color, 20), 440, "msg" + line);
    }
    text(HtmlUtil::font(
             "PK说明：恶意击杀玩家将增加PK值，PK值大于200将变红名，被击杀后大大增加身上装备及背包内物品的掉落几率。",
             ui::color::gold, 20),
         525, "msg6");
    layout.add(this, ui::newRedButton("知道了", {150, 56}), "btn", {0.5f, 0.5f})->onClick([this] {
        onCloseClickedHandler();
        MissionModel::getInstance().autoFindTarget();
    });
    PlayerGuideModule::waitFor(*this);
}
