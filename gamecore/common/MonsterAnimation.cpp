/*
 * Adds a standing monster to a parent and fits it into the given room; without a parent it answers
 * null, and an unknown id gets a fixed picture.
 */
#include "gamecore/common/MonsterAnimation.h"

#include "gameconfig/monsterVO.h"
#include "gamecore/scene/figures/AnimationView.h"

static constexpr float kLargest = 1.6f;  // beyond this its drawing shows

AnimationView* ui::creatMonsterAnimation(int monsterId, Node* parent, Vec2 at, Size room) {
    if (!parent) return nullptr;
    const auto* row = gameconfig::monsterVO[monsterId];
    AnimationView* view =
        parent->addChild(std::make_unique<AnimationView>(AnimationManager::TYPE_MONSTER,
                                                         row ? row->npcPicId : std::string_view("10005")),
                         at);
    view->startPlay(AnimationManager::ACTION_STAND);
    // Height counts from the feet up: a box 100 wide reaching up to 200, in a room of 300 by 240,
    // gets 1.2. An empty box keeps its scale.
    if (const Rect box = view->getVisibleBox(); room.width > 0 && box.width > 0)
        view->setScale(std::min({kLargest, room.width / box.width, room.height / std::max(1.f, box.top())}));
    return view;
}
