/*
 * Draws one special ring as an item and, while it rests, a band of light that shrinks around it.
 * setRing keeps when the rest ends and how long a whole one lasts; cool() turns the two into the
 * band's length and the place of its spark, at once and then every second by the timer from
 * onEnter. If either is 0 the band is hidden.
 */
#include "gamecore/modules/specialRing/SpecialRingEquipItem.h"

#include <cmath>

#include "gameconfig/rings.h"
#include "gamecore/GameGlobal.h"
#include "gamecore/manager/TimerManager.h"
#include "gamecore/modules/specialRing/SpecialRings.h"
#include "gamecore/ui/ui.h"

static constexpr float kBand = 32;  // its radius

SpecialRingEquipItem::SpecialRingEquipItem() : GoodsItem(p_goods{}, {.notShowEff = true, .ishidebg = true}) {
    constexpr Vec2 kMiddle{kSize / 2, kSize / 2};
    light_ = addChild(ui::newNode(getContentSize()), 2);
    const auto band = [&](auto ring, int opacity) {
        ring->setAnchorPoint({0.5f, 0.5f});
        ring->setScale(0.46f);
        ring->setOpacity(opacity);
        return light_->addChild(std::move(ring), kMiddle);
    };
    band(ui::newSpr("#specialRing/rest.png"), 90);  // all around, or the rest would look like a broken ring
    rest_ = band(ui::newProgress(Progress::Kind::Radial, "#specialRing/rest.png", 0), 110);
    spot_ = light_->addChild(ui::newSpr("particle/spark.png"));
    spot_->setScale(24 / spot_->getContentSize().width);
    spot_->setColor({190, 236, 255});
}

void SpecialRingEquipItem::setRing(int position) {
    const auto ring = SpecialRings::at(position);
    // A ring without a level borrows the picture of level 1, as base + 0 would be no ring.
    setGoods({.typeid_ = ring.base + std::max(1, ring.level), .num = 1});
    setGrey(!ring.level);
    setOpacity(ring.level ? 255 : 150);  // grey alone would outshine gold and bronze
    const bool canRest = position == 141 || position == 150 || position == 151;  // rebirth, guard, leap
    const auto* row = canRest ? gameconfig::rings[ring.item()] : nullptr;
    wholeRest_ = row ? row->use_cd : 0;
    restsUntil_ = ring.level ? ring.worn->p_goods.end_time : 0;
    cool();
}

void SpecialRingEquipItem::onEnter() {
    GoodsItem::onEnter();
    TimerManager::every(scope, 1, [this](float) { cool(); });
}

void SpecialRingEquipItem::cool() {
    const int64_t left = restsUntil_ - GameGlobal().serverTime;
    const bool rests = wholeRest_ > 0 && left > 0;
    light_->setVisible(rests);
    if (!rests) return;
    // With a whole rest of 300 and 220 left, 80 are over: 26.7 rounds up to 27, so 73 percent stay
    // lit. The spark then stands at 73 / 50 * pi, about 263 degrees clockwise from the top.
    rest_->setPercentage(100 - std::ceil(float(wholeRest_ - left) / float(wholeRest_) * 100));
    const float turn = rest_->getPercentage() / 50 * float(M_PI);
    spot_->setPosition(Vec2{kSize / 2, kSize / 2} + Vec2{std::sin(turn), std::cos(turn)} * kBand);
}
