#include "gamecore/modules/role/SystemModel.h"

#include "gameconfig/itemVO.h"
#include "gamecore/modules/role/RoleModel.h"
#include "gamecore/scene/figures/AnimationManager.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/ui/ui.h"

Owned<Node> newSystemModel(int system, int order, Size room) {
    auto node = ui::newNode(room);
    const auto* look = gameconfig::itemVO[RoleModel::getAdvanceKey(system, order)];
    std::string id = look ? std::string(look->s5picName) : std::string();
    if (system == RoleModel::ZUOQILOADPOSITION || system == RoleModel::CHIBANGLOADPOSITION) id += "_1";
    if (FigureDef::load(AnimationManager::TYPE_EFFECT, id))
        // the highest beasts stay below the words over them
        AnimationManager::showEffect(node.get(), {.id = id, .at = {room.width / 2, room.height * 0.16f}})
            ->setScale(std::min(1.f, room.height / 262));
    else if (const int index = RoleModel::getIndexByKind(system))
        node->addChild(ui::newCaption(RoleModel::kSystems[index - 1].name, 72), node->getBox().center());
    return node;
}

std::string getOrderName(int system, int order) {
    static constexpr const char* kDigits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    const auto* look = gameconfig::itemVO[RoleModel::getAdvanceKey(system, order)];
    const int tens = order / 10 % 10;
    return (look ? std::string(look->name) + " " : "") + (tens > 1 ? kDigits[tens] : "") + (tens ? "十" : "") +
           kDigits[order % 10] + "阶";
}
