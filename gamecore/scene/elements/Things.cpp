#include "gamecore/scene/elements/Things.h"

#include "gamecore/figures/AnimationView.h"
#include "gamecore/scene/ElementsManager.h"

Thing::Thing(int kind, std::string_view folder, const ThingLook& look) : Element(kind, look.id) {
    figure_ = addChild(std::make_unique<AnimationView>(folder, look.figure));
    figure_->startPlay("stand");
    if (!look.name.empty()) {
        headCharacterNode = addChild(std::make_unique<HeadPlate>(look.name, Color::hex(0xfff494)), 5);
        headCharacterNode->setPosition(0, getHeight() + 4);
    }
    setTile(look.at);
}
float Thing::getHeight() const { return std::max(30.f, figure_->getStandingHeight()); }

OthersEle::OthersEle(const ThingLook& look)
    : Thing(ElementsManager::TYPE_OTHERS, AnimationManager::TYPE_OTHERS, look) {}

Collect::Collect(const ThingLook& look) : Thing(ElementsManager::TYPE_COLLECT, AnimationManager::TYPE_COLLECT, look) {
    setSolid(true);
}

Flags::Flags(const ThingLook& look) : Thing(ElementsManager::TYPE_FLAG, AnimationManager::TYPE_OTHERS, look) {
    setSolid(true);
}
