#include "gamecore/common/TeamCard.h"

#include <algorithm>

#include "gamecore/GameGlobal.h"
#include "gamecore/scene/figures/PlayerFigure.h"
#include "gamecore/ui/ui.h"
#include "proto/p_team_role.h"

TeamCard::TeamCard() {
    setContentSize(kSize);
    name_ = addChild(ui::newLabel("", {.size = 22, .color = ui::color::def}), {kSize.width / 2, kSize.height - 26});
    facts_ = addChild(ui::newLabel("", {.size = 18, .color = ui::color::plain}), {kSize.width / 2, 24});
    leader_ =
        addChild(ui::new9Spr("#common/bossTitleBg.png", {64, 30}), {40, kSize.height - 60}, 3);  // beside his head
    leader_->addChild(ui::newLabel("队长", {.size = 18, .color = ui::color::gold}), leader_->getBox().center());
    for (Node* node : {static_cast<Node*>(name_), static_cast<Node*>(facts_)}) node->setAnchorPoint({0.5f, 0.5f});
}

void TeamCard::show(const p_team_role& m) {
    name_->setString(m.role_name);
    facts_->setString(std::string(GameConstants::categoryName[std::clamp(m.category, 1, 3) - 1]) + "   LV" +
                      std::to_string(m.level));
    leader_->setVisible(m.is_leader);
    if (figure_) figure_->removeSelf();
    figure_ = addChild(ui::createPlayerManager(m.sex, m.skin, 0.88f), {kSize.width / 2, 66});
}
