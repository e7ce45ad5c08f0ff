#include "gamecore/modules/crossQualifying/TierPicture.h"

#include <cmath>

#include "gameconfig/cross_rankmatch_dan.h"
#include "gamecore/ui/ui.h"

static constexpr const char *kStar = "#crossQualifying/star_1.png", *kFree = "#crossQualifying/star_2.png";

std::string TierPicture::iconOf(int dan) { return "#crossQualifying/min_" + std::to_string(dan) + ".png"; }

TierPicture::TierPicture(const Tier& tier, Look look) {
    constexpr Size kSizes[] = {{300, 330}, {170, 190}, {190, 40}};
    const Size size = kSizes[int(look)];
    setContentSize(size);
    setAnchorPoint({0.5f, 0.5f});
    const TextStyle letters{.size = look == Look::Great ? 24.f : 18.f, .color = ui::color::gold, .stroke = 1.5f};
    if (look == Look::Line) {
        addChild(ui::newSpr(iconOf(tier.dan)), {20, size.height / 2});
        Node* name = addChild(ui::newLabel(tier.name(), letters), {44, size.height / 2});
        name->setAnchorPoint({0, 0.5f});
        const float wide = name->getContentSize().width, room = size.width - 44;
        name->setScale(std::min(1.f, room / std::max(1.f, wide)));
        setContentSize({44 + std::min(room, wide), size.height});  // emblem and name stand in the middle together
        return;
    }
    const float scale = look == Look::Great ? 1 : 0.54f, middle = size.width / 2;
    Node* emblem = addChild(ui::newSpr("#crossQualifying/max_" + std::to_string(tier.dan) + ".png"),
                            {middle, size.height * 0.455f});
    emblem->setScale(scale * 0.9f);
    const Vec2 plate{middle, 14 * scale + 3};  // it hides nothing of the clouds
    Node* ribbon = addChild(ui::newSpr("#crossQualifying/bu.png"), plate, 1);
    ribbon->setScale(look == Look::Great ? 1.1f : 0.82f);
    addChild(ui::newLabel(tier.name(), letters), plate, 2);
    addStars(tier, {middle, size.height - 22 * scale}, scale, look == Look::Great ? 20 : 8);
}

/// Places on an arc, the outer ones lowest; in the last tier one star and how many there are.
void TierPicture::addStars(const Tier& tier, Vec2 middle, float scale, float rise) {
    const auto add = [&](const char* picture, Vec2 at) {
        Node* star = addChild(ui::newSpr(picture), at, 3);
        star->setScale(scale);
    };
    const auto* row = tier.row();
    if (tier.dan == Tier::kLast) {
        add(kStar, middle - Vec2{24 * scale, 0});
        addChild(
            ui::newLabel("x" + std::to_string(tier.stars), {.size = 34 * scale, .color = ui::color::gold, .stroke = 2}),
            middle + Vec2{4 * scale, 0}, 3)
            ->setAnchorPoint({0, 0.5f});
        return;
    }
    const int places = row ? row->need_star : 0;
    for (int i = 0; i < places; ++i) {
        const float aside = float(i) - float(places - 1) / 2, most = float(places - 1) / 2;
        add(i < tier.stars ? kStar : kFree,
            middle + Vec2{aside * 50 * scale, -rise * (aside * aside) / std::max(1.f, most * most)});
    }
}
