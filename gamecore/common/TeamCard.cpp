#include "gamecore/common/TeamCard.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "gamecore/GameGlobal.h"
#include "gamecore/common/Stage.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/ui/ui.h"
#include "proto/p_team_role.h"

static constexpr float kScale = 0.74f;

TeamCard::TeamCard() {
    setContentSize(kSize);
    hall_ = addChild(make<Stage>(Size{kSize.width - 16, 256}), {kSize.width / 2, 174});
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
    facts_->setColor(ui::color::plain);
    leader_->setVisible(m.is_leader);
    p_skin onFoot = m.skin;  // a rider's head would be above the hall
    onFoot.mounts = 0;
    hall_->shine(m.category);
    stand(ui::createPlayerManager(m.sex, onFoot, kScale));
}

void TeamCard::showFree(int category, bool invites) {
    name_->setString("虚位以待");
    facts_->setString(invites ? "点击邀请队友" : "");
    facts_->setColor(invites ? ui::color::yellow : ui::color::plain);
    leader_->setVisible(false);
    hall_->shine(category);
    stand(newShade(category, kScale, invites ? "+" : "?"));
}

Owned<Node> TeamCard::newFigure(int category, float scale, bool isOther) {
    const HeroLook look = getClassLook(category, 9);
    return ui::createPlayerManager(isOther ? 3 - look.sex : look.sex, look.skin, scale);
}

/// Before a dim hall a dark shape alone is a hole: light from behind runs along its edge.
static Owned<Node> newShadeOf(const std::function<Owned<Node>()>& who) {
    constexpr Color kDark{20, 15, 24};
    auto shade = ui::newNode({});
    const auto add = [&](Color color, Vec2 aside) {
        Node* figure = shade->addChild(who(), aside);
        for (const auto& part : figure->getChildren()) part->setColor(color);
        return figure;
    };
    const struct {
        float away;
        Color light;
    } kRims[] = {{3.6f, {60, 38, 20, 255}}, {1.6f, {110, 72, 34, 255}}};  // it fades outwards
    for (const auto& [away, light] : kRims)
        for (int i = 0; i < 8; ++i) {
            const float angle = float(i) * float(M_PI) / 4;
            add(light, Vec2{std::cos(angle), std::sin(angle)} * away)->setAdditive(true);
        }
    add(kDark, {});
    return shade;
}

Owned<Node> TeamCard::newShade(int category, float scale, const char* sign, bool isOther) {
    auto shade = newShadeOf([&] { return newFigure(category, scale, isOther); });
    constexpr Vec2 kBreast{-12, 150};
    constexpr float kSign = 104, kAsks = 0.66f;
    if (sign != std::string_view("?"))
        shade->addChild(ui::newCaption(sign, kSign * scale), kBreast * scale)->setAnchorPoint({0.5f, 0.5f});
    else shade->addChild(ui::newSpr("#common/question.png"), kBreast * scale)->setScale(kAsks * scale);
    return shade;
}

void TeamCard::stand(Owned<Node> figure) {
    if (figure_) figure_->removeSelf();
    figure_ = hall_->addChild(std::move(figure), {kSize.width / 2 - 8, hall_->getFeet()});
}
