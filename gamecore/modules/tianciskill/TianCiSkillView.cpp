// 天赐秘技: a skill to be bought.
#include "gamecore/modules/tianciskill/TianCiSkillView.h"

#include "gameconfig/tcSkill.h"
#include "gamecore/common/Stage.h"
#include "gamecore/common/rules/TimeText.h"
#include "gamecore/modules/Modules.h"
#include "gamecore/modules/role/RoleEvents.h"
#include "gamecore/modules/role/SystemModel.h"
#include "gamecore/modules/role/SystemTraits.h"
#include "gamecore/modules/tianciskill/TianCiSkillEvents.h"
#include "gamecore/ui/HtmlLabel.h"
#include "gamecore/ui/ui.h"

// Among the rows that have begun by `day`, takes the one that ends last; on a tie the later row
// wins. The end is not compared with `day`: with 1|7 and 8|14, day 10 gives the second row and so
// does day 20, while day 0 gives 0.
int TianCiSkillView::getSystem(int day) {
    int system = 0, latest = 0;
    for (const auto& row : gameconfig::tcSkill.rows()) {
        int from = 0, to = 0;
        // A day text that does not hold two numbers is skipped.
        if (std::sscanf(std::string(row.day).c_str(), "%d|%d", &from, &to) != 2 || from > day || to < latest) continue;
        system = row.type, latest = to;
    }
    return system;
}

TianCiSkillView::TianCiSkillView() : BasePanel({.style = 2, .size = {760, 470}, .title = "天赐秘技"}) {
    constexpr int kOrder = SystemTraits::kGiftOrder;
    constexpr Size kStage{360, 396}, kRoom{300, 290};
    // Chosen once, when the panel is built, so that model, name, icon, text and button all speak
    // of the same system.
    const int system = getSystem(GameUtil::getFewDaysAfterOpenSever());
    auto* stage = layout_.add(this, make<Stage>(kStage), "stage", -1);
    // Lowers the model by 16% of its room, 46.4 of 290, to bring it down to the stage's feet line.
    const float floor = kRoom.height * 0.16f;
    stage->addChild(newSystemModel(system, kOrder, kRoom),
                    {(kStage.width - kRoom.width) / 2, stage->getFeet() - floor});
    layout_.add(this, ui::new9Spr("#common/nameband.png", {280, 40}), "nameBack");
    layout_.add(this, ui::newLabel(getOrderName(system, kOrder), {.size = 22, .color = ui::color::gold, .stroke = 1}),
                "name");
    layout_.add(this, ui::newPage({356, 396}), "page", -1);
    layout_.add(this, ui::newSpr("#tianci/skill_" + std::to_string(system) + ".png"), "icon");
    // A system without a gift leaves the caption and the text out.
    if (const auto* gift = SystemTraits::of(system).getHeavenGift()) {
        layout_.add(this, ui::newCaption(std::string(gift->name), 28), "gift", Vec2{0, 0.5f});
        layout_.add(this, make<HtmlLabel>(std::string(gift->desc), HtmlLabel::Options{.width = 312, .fontSize = 20}),
                    "words", {0.5f, 1});
    }
    // Takes `system` by value, as the click comes after the constructor has returned.
    layout_.add(this, ui::newRedButton("前往进阶"), "go")->onClick([system] {
        Dispatcher::dispatchEvent(EventType::OPEN_CLOSE_TIANCISKILL_VIEW, kClose);
        Dispatcher::dispatchEvent(EventType::OPEN_ROLE_WINDOW, RoleWindow{.index = 1, .loadPositions = system});
    });
}

MODULE(tianciskill) { PanelManager::opens<TianCiSkillView>(EventType::OPEN_CLOSE_TIANCISKILL_VIEW); }
