#include "engine/draw/Picture.h"
#include "engine/drive/Drive.h"
#include "engine/node/Sprite.h"
#include "gamecore/modules/mainUI/MainUIElementHeadView.h"
#include "gamecore/scene/TestMap.h"

using Target = OpenMap;

TEST_F(Target, WhoHasNoPortraitWearsNobodyElses) {
    constexpr int kBull = 51002301, kDisguised = 91000103;  // both great, one of them painted
    monster(5, 3, {.typeid_ = kBull});
    monster(6, 3, {.typeid_ = kDisguised});
    auto* head = put(make<MainUIElementHeadView>());
    const auto shown = [&](int64_t id) {
        head->updateElementHead(ElementsManager::TYPE_MONSTER, id);
        return static_cast<Sprite*>(head->getChildByName("elementImg"))->getPicture();
    };
    const PicturePtr plain = Pictures::find("#common/head_m_small.png");
    EXPECT_NE(shown(5), plain);
    EXPECT_EQ(shown(6), plain);
}

TEST_F(Target, WhatItBoreIsGoneFromItsHeadAndFromWhereItLies) {
    constexpr int kBull = 51002301, kDizzy = 140051;
    GameGlobal().serverTime = 1000;
    Monster* bull = monster(5, 3, {.typeid_ = kBull, .state_buffs = {{.buff_id = kDizzy, .end_time = 1004}}});
    auto* head = put(make<MainUIElementHeadView>());
    const auto icons = [&] {
        head->updateElementHead(ElementsManager::TYPE_MONSTER, 5);
        return head->getChildByName("buffs")->getChildren().size();
    };
    const auto hasStars = [] { return Drive::find("Monster/BuffEffects") != nullptr; };
    EXPECT_EQ(icons(), 1u);
    EXPECT_TRUE(hasStars());
    bull->toDie();
    EXPECT_FALSE(hasStars());
    GameGlobal().serverTime = 1004;
    EXPECT_EQ(icons(), 0u);
}
