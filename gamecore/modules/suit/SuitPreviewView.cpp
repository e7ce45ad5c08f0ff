#include "gamecore/modules/suit/SuitPreviewView.h"

#include <algorithm>

#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/figures/AnimationManager.h"
#include "gamecore/scene/figures/PlayerFigure.h"
#include "gamecore/ui/ui.h"

SuitPreviewView::SuitPreviewView() : BasePanel({.style = 2, .size = {400, 460}, .title = "套装预览"}) {
    constexpr int kClothes = 1020016, kWeapon = 1010016, kPerClass = 1000;
    const int own = std::clamp(myRole().attr.category, 1, 3) * kPerClass;
    const Vec2 middle = getInner().center();
    AnimationManager::showEffect(this, {.id = "shenlibao", .at = middle, .blend = true});
    addChild(ui::createPlayerManager(myRole().base.sex, {.weapon = kWeapon + own, .clothes = kClothes + own}),
             {middle.x, middle.y - 140}, 1);
}
