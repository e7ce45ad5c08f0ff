#include "gamecore/figures/MonsterAnimation.h"

#include "gameconfig/monsterVO.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/PlayerFigure.h"

static constexpr float kLargest = 1.6f;  // beyond this its drawing shows

std::string ui::getLarge(std::string_view folder, std::string_view id, float height) {
    constexpr float kHigh = 300;
    const std::string large = std::string(id) + "_1", largest = std::string(id) + "_2";
    if (height > kHigh && FigureDef::load(folder, largest)) return largest;
    return FigureDef::load(folder, large) ? large : std::string(id);
}

AnimationView* ui::creatMonsterAnimation(int monsterId, Node* parent, Vec2 at, Size room) {
    if (!parent) return nullptr;
    const auto* row = gameconfig::monsterVO[monsterId];
    AnimationView* view = parent->addChild(
        make<AnimationView>(AnimationManager::TYPE_MONSTER,
                            getLarge(AnimationManager::TYPE_MONSTER, row ? row->npcPicId : std::string_view("10005"))),
        at);
    view->startPlay(AnimationManager::ACTION_STAND, 3);  // half turned: from ahead a beast has no length
    if (const Rect box = view->getVisibleBox(); room.width > 0 && box.width > 0)
        view->setScale(std::min({kLargest, room.width / box.width, room.height / box.height}));
    return view;
}

Owned<Node> ui::createMonsterHero(int monsterId, float scale) {
    const auto* row = gameconfig::monsterVO[monsterId];
    const HeroLook look = getHeroLook(row ? row->npcPicId : std::string_view()).value_or(HeroLook());
    return createPlayerManager(look.sex, look.skin, scale);
}
