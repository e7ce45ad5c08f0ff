#pragma once
#include "engine/app/Screen.h"
#include "gamecore/scene/ElementsManager.h"
#include "gamecore/scene/elements/HeadPlate.h"
#include "gamecore/scene/map/MapView.h"

/// Bears those who stand on the map of a `SHOW_VIEW`, and takes them along when it goes:
///     LayerManager().sceneLayer->addChild(make<SampleField>());
class SampleField : public Node {
public:
    SampleField() {
        setPosition(Screen::size().width / 2, Screen::size().height / 2);
        setScale(MapView::nearness());
        ElementsManager::setView(this);
    }
    void onExit() override {
        ElementsManager::removeAllElements();
        ElementsManager::setView(nullptr);
    }
    void visit(Painter& painter) override {
        Node::visit(painter);
        HeadPlate::showWaiting(painter);  // as the map does: what waits must not outlive its bearer
    }
};
