/*
 * Puts a sample reminder on the window layer, a little beside the middle, with a button that leads
 * nowhere.
 */
#include "gamecore/manager/LayerManager.h"
#include "gamecore/modules/remind/RemindView.h"
#include "gamecore/ui/ViewRegistry.h"
#include "gamecore/util/VisibleRect.h"

SHOW_VIEW(RemindView) {
    Node* layer = LayerManager().windowLayer;
    const Vec2 middle = VisibleRect::center();
    layer->addChild(make<RemindView>(124, 1240005, [] {}), layer->fromScreen({middle.x + 160, middle.y - 75}));
}
