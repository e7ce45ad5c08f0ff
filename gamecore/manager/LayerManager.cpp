/*
 * Builds the screen's layer nodes once and scales them to the screen. createLayers adds them
 * bottom first and calls fit last, since fit uses fullLayer and windowLayer.
 */
#include "gamecore/manager/LayerManager.h"

#include "engine/app/Screen.h"
#include "engine/base/Singleton.h"

LayerManagerState& LayerManager() { return singleton<LayerManagerState>(); }

void LayerManagerState::createLayers() {
    if (sceneLayer) return;
    const auto layer = [](const char* name) {
        Node* node = Screen::root().addChild(std::make_unique<Node>());
        node->setName(name);
        return node;
    };
    sceneLayer = layer("sceneLayer");
    uiLayer = layer("uiLayer");
    windowLayer = layer("windowLayer");
    topLayer = layer("topLayer");
    fullLayer = layer("fullLayer");
    alertLayer = layer("alertLayer");
    fit();
}

void LayerManagerState::fit() {
    const Size s = Screen::size();
    // At 1920 × 960, sx is 2 and sy 1.5: fullScale becomes 0.67, windowScale 1 and panelScale 1.5.
    const float sx = s.width / Screen::kDesign.width, sy = s.height / Screen::kDesign.height;
    fullLayer->setScale(sx, sy);
    fullScale = 1 / std::min(sx, sy);
    windowScale = std::min(1.f, sx);
    windowLayer->setScale(windowScale);
    panelScale = std::max(1.f, std::min(sx, sy));
}
