#include "gamecore/modules/newerGuide/PKModeGuidePanel.h"

#include "gamecore/modules/mission/MissionEvents.h"
#include "gamecore/modules/mission/MissionModel.h"
#include "gamecore/modules/mission/PlayerGuideModule.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

PKModeGuidePanel::PKModeGuidePanel()
    : BasePanel({.style = 2, .size = {600, 465}, .title = "PK 模 式", .needCloseBtn = false}) {
    constexpr struct {
        const char *name, *text;
        Color color;
    } kLines[] = {
        {"msg1", "和平模式：该模式下，不能攻击其他玩家", ui::color::green},
        {"msg2", "全体模式：对所有目标进行攻击均会造成伤害", ui::color::red},
        {"msg3", "善恶模式：只对红名和灰名玩家造成伤害", ui::color::red},
        {"msg4", "队伍模式：只对非队友目标攻击才能造成伤害", Color{200, 130, 255}},
        {"msg5", "行会模式：只对非同一行会目标攻击造成伤害", Color{110, 180, 255}},
        {"msg6",
         "PK说明：恶意击杀玩家将增加PK值，PK值大于200将变红名，被击杀后大大增加身上装备及背包内物品的掉落几率。",
         ui::color::gold}};
    Layout layout("PKModeGuidePanel");
    layout.add(this, ui::new9Spr("#common/smallBj.png", {552, 320}), "middleBj");
    layout.add(this, ui::newCaption("五十八级起，其他玩家也能向你出手", 24), "biaoyu");
    for (const auto& line : kLines)
        layout.add(this,
                   std::make_unique<HtmlLabel>(
                       line.text, HtmlLabel::Options{.width = 525, .fontSize = 18, .color = line.color, .lineGap = 6}),
                   line.name, {0, 1});
    layout.add(this, ui::newRedButton("知道了", {150, 56}), "btn", {0.5f, 0.5f})->onClick([this] {
        onCloseClickedHandler();
        MissionModel::getInstance().autoFindTarget();
    });
    PlayerGuideModule::waitFor(*this);
}
