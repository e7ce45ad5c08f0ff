#include "gamecore/modules/ranking/Podium.h"

#include "engine/node/Shapes.h"
#include "gamecore/common/NameSign.h"
#include "gamecore/common/TeamCard.h"
#include "gamecore/common/tell/Outcome.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/ui/ui.h"

namespace {

/// As `victors` paints them: the middle of each, how high its front is and how large who stands there.
struct Step {
    float x, front, figure;
};
constexpr Step kSteps[] = {{383, 93, 0.48f}, {129, 78, 0.50f}, {637, 63, 0.50f}};
constexpr float kDepth = 11;  // feet stand that far behind the edge

Owned<Node> newFigure(const Podium::Victor& victor, int place, float scale) {
    if (!victor.category) {
        const std::string sign = NameSign::pictureOf(victor.name, NameSign::Kind::Guild);  // the same, only larger
        auto banner = ui::newSpr("#ranking" + sign.substr(sign.find('/')));
        banner->setAnchorPoint({0.5f, 0});
        TextStyle letter = NameSign::kLetter;
        letter.size = 53;
        banner->addChild(ui::newLabel(NameSign::letterOf(victor.name), letter), banner->getBox().center());
        return banner;
    }
    if (victor.sex) {
        p_skin onFoot = victor.skin;
        onFoot.mounts = 0;
        return ui::createPlayerManager(victor.sex, onFoot, scale);
    }
    constexpr int kFinest[] = {16, 12, 9};
    const HeroLook look = getClassLook(victor.category, kFinest[place]);
    return ui::createPlayerManager(look.sex, look.skin, scale);
}

}  // namespace

Podium::Podium() : Node(kSize) {
    setAnchorPoint({0.5f, 0.5f});
    addChild(ui::newSpr("#ranking/steps.png"), getBox().center(), -1);
    victors_ = addChild(make<ClipNode>(kSize));
    show({});
}

void Podium::show(const std::vector<Victor>& victors) {
    victors_->removeAllChildren();
    for (int place = 0; place < 3; ++place) {
        const Step& step = kSteps[place];
        const Vec2 feet{step.x, step.front + kDepth};
        const float middle = step.front / 2 + 2, large = place == 0 ? 1.15f : 1;
        const auto line = [&](const std::string& text, TextStyle style, float y) {
            Label* label = victors_->addChild(ui::newLabel(text, style), {step.x, y}, 2);
            label->setScale(std::min(1.f, 190 * large / std::max(1.f, label->getContentSize().width)));
        };
        if (size_t(place) >= victors.size()) {
            victors_->addChild(TeamCard::newShade(place + 1, step.figure), feet);
            line("虚位以待", {.size = 20, .color = ui::color::plain}, middle);
            continue;
        }
        const Victor& victor = victors[size_t(place)];
        victors_->addChild(newFigure(victor, place, step.figure), feet);
        if (place == 0) victors_->addChild(ui::newRays(), {feet.x, feet.y + 96}, -1)->setScale(0.62f);
        if (victor.isOwn)
            victors_->addChild(ui::new9Spr("#common/tab_3_2.png", {230, step.front - 10}), {step.x, middle}, 1);
        constexpr float kBeside = 90, kAbove = 26;
        victors_
            ->addChild(ui::newSpr("#common/medal" + std::to_string(place + 1) + ".png"),
                       {step.x - kBeside, feet.y + kAbove}, 1)
            ->addChild(
                ui::newLabel(std::to_string(place + 1), {.size = 20, .stroke = 1.5f, .strokeColor = ui::color::brown}),
                {20, 20});
        line(victor.name + (victor.rank.empty() ? "" : "  " + victor.rank),
             {.size = 20 * large, .color = ui::color::gold}, middle + 11 * large);
        constexpr float kOverBanner = 127;
        line(victor.home, {.size = 17, .color = ui::color::def, .stroke = 1.5f}, feet.y + kOverBanner);
        line(victor.deed, {.size = 17 * large, .color = victor.isOwn ? ui::color::white : ui::color::plain},
             middle - 11 * large);
        if (!victor.look) continue;
        UIButton* look =
            victors_->addChild(ui::newBlueButtonSmall("查 看", {64, 38}), {step.x + kBeside, feet.y + kAbove}, 1);
        look->setCoolingTime(1);  // the second of two taps would ask once more
        look->onClick(victor.look);
    }
}
