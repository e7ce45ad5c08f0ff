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
