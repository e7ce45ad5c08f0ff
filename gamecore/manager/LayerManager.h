#pragma once
#include "engine/node/Node.h"

/// The fixed layers of the screen, bottom first, and how the 960 × 640 design is fitted to it.
struct LayerManagerState {
    Node* sceneLayer = nullptr;   // the map
    Node* uiLayer = nullptr;      // the main screen
    Node* windowLayer = nullptr;  // the stacked windows
    Node* topLayer = nullptr;     // panels above the windows
    Node* fullLayer = nullptr;    // full-screen views of the login road, floating notices; stretched to fill
    Node* alertLayer = nullptr;   // dialogs and the waiting spinner
    float fullScale = 1;          // undoes the smaller stretch of fullLayer
    float windowScale = 1;
    float panelScale = 1;  // of each window and dialog: as large as the screen lets a full-size one be

    void createLayers();  // once
    void fit();           // again when the screen changed its size
};
LayerManagerState& LayerManager();

/// Before another one comes: a server that asks or shows without end does not bury the player, the oldest leaves.
template <class Window>
void makeRoomFor(Node& layer) {
    constexpr size_t kMost = 8;
    std::vector<Node*> open;
    for (auto& node : layer.getChildren())
        if (dynamic_cast<Window*>(node.get())) open.push_back(node.get());
    if (open.size() >= kMost) open.front()->removeSelf();
}
