#include "gamecore/modules/role/SystemModel.h"

#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gamecore/modules/role/SystemTraits.h"
#include "gamecore/scene/figures/AnimationManager.h"
#include "gamecore/scene/figures/AnimationView.h"
#include "gamecore/ui/ui.h"

/// The first picture of a figure.
static FigureDef::Frame firstOf(const FigureDef& figure) {
    if (figure.actions.empty() || figure.actions.begin()->second.frames.empty()) return {};
    return figure.actions.begin()->second.frames.front();
}

Owned<Node> newSystemModel(int system, int order, Size room) {
    auto node = ui::newNode(room);
    const auto* look = gameconfig::itemVO[RoleModel::getAdvanceKey(system, order)];
    const std::string pictures = SystemTraits::of(system).pictures;
    std::string id = look ? std::string(look->s5picName) : std::string();
    if (pictures.empty()) id += "_1";
    if (const auto figure = FigureDef::load(AnimationManager::TYPE_EFFECT, id)) {
        // the highest beasts stay below the words over them; wings, drawn as high as shoulders are, fill the room
        float scale = std::min(1.f, room.height / 262), foot = room.height * 0.16f, middle = room.width / 2;
        const auto frame = firstOf(*figure);
        const bool isWings = system == RoleModel::CHIBANGLOADPOSITION, isMount = system == RoleModel::ZUOQILOADPOSITION;
        if ((isWings || isMount) && frame.size.y > 0) {
            scale = std::min({1.4f, (isWings ? 0.8f : 0.9f) * room.width / frame.size.x,
                              (isWings ? 0.74f : 0.84f) * room.height / frame.size.y});
            middle -= (frame.offset.x + frame.size.x / 2) * scale;
        }
        if (isWings) foot = room.height * 0.50f + (frame.offset.y + frame.size.y / 2) * scale;
        else foot = std::max(foot, (frame.offset.y + frame.size.y) * scale);  // circles of light reach below it
        AnimationManager::showEffect(node.get(), {.id = id, .at = {middle, foot}})->setScale(scale);
    }
    if (pictures.empty() || id.empty()) return node;
    // an object that hovers in its own light; the number at the end of the light's name tells which one
    if (Node* object =
            node->addChild(ui::newSpr(pictures + id.back() + ".png"), {room.width / 2, room.height * 0.5f}, 1)) {
        object->setScale(std::min(1.f, room.height / 236) * (0.8f + 0.04f * float((order - 1) % 5)));
        object->runAction(action::forever(action::sequence(action::moveBy(1.4f, {0, 10}, Ease::SineOut),
                                                           action::moveBy(1.4f, {0, -10}, Ease::SineIn))));
    }
    return node;
}

std::string getOrderName(int system, int order) {
    static constexpr const char* kDigits[] = {"", "一", "二", "三", "四", "五", "六", "七", "八", "九"};
    const auto* look = gameconfig::itemVO[RoleModel::getAdvanceKey(system, order)];
    const int tens = order / 10 % 10;
    return (look ? std::string(look->name) + " " : "") + (tens > 1 ? kDigits[tens] : "") + (tens ? "十" : "") +
           kDigits[order % 10] + "阶";
}
