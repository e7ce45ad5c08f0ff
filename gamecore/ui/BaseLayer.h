#pragma once
#include "engine/node/Node.h"

/// Base of pages, cells and pop-ups.
class BaseLayer : public Node {
public:
    struct Touching {
        bool enabled = true;
        bool swallow = true;
    };
    BaseLayer() : BaseLayer(Touching{}) {}
    explicit BaseLayer(Touching touching);

    /// The default claims exactly what lies in the content rectangle.
    virtual bool onTouchBegan(const Touch& touch) { return isHit(touch.at); }
    virtual void onTouchMoved(const Touch&) {}
    virtual void onTouchEnded(const Touch&) {}

    virtual void onCloseClickedHandler() { removeSelf(); }

protected:
    /// Shows everything anew. Any number of refreshSoon() cause one call before the next frame is drawn.
    virtual void refresh() {}
    void refreshSoon();
    /// The desktop's close key asks this view to close, the youngest such view first.
    void bindCloseKey();

private:
    bool refreshAsked_ = false;
};
