#include "gamecore/common/MonsterAnimation.h"

#include "gameconfig/monsterVO.h"
#include "gamecore/scene/figures/AnimationView.h"

AnimationView* ui::creatMonsterAnimation(int monsterId, Node* parent, Vec2 at) {
    if (!parent) return nullptr;
    const auto* row = gameconfig::monsterVO[monsterId];
    AnimationView* view =
        parent->addChild(std::make_unique<AnimationView>(AnimationManager::TYPE_MONSTER,
                                                         row ? row->npcPicId : std::string_view("10005")),
                         at);
    view->startPlay(AnimationManager::ACTION_STAND);
    return view;
}
