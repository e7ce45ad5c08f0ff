#include "gamecore/modules/role/SystemModel.h"

#include <algorithm>
#include <vector>

#include "engine/node/Action.h"
#include "gameconfig/itemVO.h"
#include "gamecore/common/Stage.h"
#include "gamecore/figures/AnimationManager.h"
#include "gamecore/figures/AnimationView.h"
#include "gamecore/figures/PlayerFigure.h"
#include "gamecore/modules/role/SystemTraits.h"
#include "gamecore/ui/ui.h"

/// Where the first picture of an effect lies, seen from its foot point.
static Rect firstOf(const std::string& id) {
    const auto figure = FigureDef::load(AnimationManager::TYPE_EFFECT, id);
    if (!figure || figure->actions.empty() || figure->actions.begin()->second.frames.empty()) return {};
    const FigureDef::Frame& frame = figure->actions.begin()->second.frames.front();
    return {frame.offset.x, -frame.offset.y - frame.size.y, frame.size.x, frame.size.y};
}

namespace {

/// Wings and whoever bears them come at once: nobody stands there with a bare back until they are loaded.
class Borne : public Node {
public:
    void visit(Painter& painter) override {
        if (std::ranges::all_of(parts, [](const AnimationView* part) { return part->isReady(); })) Node::visit(painter);
    }
    std::vector<const AnimationView*> parts;
};

}  // namespace

Owned<Node> newSystemModel(int system, int order, Size room) {
    auto node = ui::newNode(room);
    const float floor = room.height * 0.16f;
    const auto* look = gameconfig::itemVO[RoleModel::getAdvanceKey(system, order)];
    const SystemTraits& traits = SystemTraits::of(system);
    const std::string pictures = traits.pictures;
    std::string id = look ? std::string(look->s5picName) : std::string();
    if (pictures.empty()) id += "_1";
    if (FigureDef::load(AnimationManager::TYPE_EFFECT, id)) {
        const bool isWings = system == RoleModel::CHIBANGLOADPOSITION, isMount = system == RoleModel::ZUOQILOADPOSITION;
        const std::string bearer = isWings ? ui::getWingBearer(myRole().base.sex) : "";  // they are seen on his back
        const Rect seen = isWings ? firstOf(id).joined(firstOf(bearer)) : firstOf(id);
        const float light = std::min(1.f, room.height / 262);  // reaches below its foot point
        Standing stands{light, {room.width / 2, std::max(floor, -seen.y * light)}};
        if (isWings || isMount) {
            stands = standIn(room, floor, seen);
            stands.at.y = floor;  // its shadow may leave the room
            // a beast runs, and needs some air; each is larger than the one before
            stands.scale *= isMount ? 0.72f + 0.02f * float(order) : 1.1f;
        }
        auto* both = node->addChild(make<Borne>());
        AnimationView* shown = AnimationManager::showEffect(both, {.id = id, .at = stands.at});
        shown->setScale(stands.scale);
        both->parts = {shown};
        if (isWings) both->parts.push_back(AnimationManager::showEffect(shown, {.id = bearer, .z = -1}));
    }
    if (pictures.empty() || id.empty()) return node;
    // an object in its own light, where all but heavy seals hover; the number at the end of the light's name tells which one
    const std::string which = traits.isNewEachOrder ? std::to_string(order) : std::string(1, id.back());
    if (Node* object = node->addChild(ui::newSpr(pictures + which + ".png"), {room.width / 2, room.height * 0.5f}, 1)) {
        const bool isHeavy = system == RoleModel::JUEWEILOADPOSITION;
        object->setScale(std::min(1.f, room.height / 236) * (isHeavy ? 0.96f : 0.8f + 0.04f * float((order - 1) % 5)));
        const float size = object->getBox().width;
        if (isHeavy) {
            constexpr float kToCorner = 0.16f;  // from the middle of its foot to the corner in front
            object->setAnchorPoint({0.5f, 0});
            object->setPosition(room.width / 2, floor - kToCorner * size);
        } else
            object->runAction(action::forever(action::sequence(action::moveBy(1.4f, {0, 10}, Ease::SineOut),
                                                               action::moveBy(1.4f, {0, -10}, Ease::SineIn))));
        Node* shadow = node->addChild(ui::newSpr("#common/shadow.png"), {room.width / 2, floor}, isHeavy ? 0 : -1);
        shadow->setScale((isHeavy ? 1.5f : 1.2f) * size / shadow->getContentSize().width, isHeavy ? 0.6f : 0.35f);
        shadow->setOpacity(isHeavy ? 255 : 150);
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
