#include "engine/draw/Picture.h"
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
