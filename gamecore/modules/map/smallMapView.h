#pragma once
#include "gamecore/ui/BaseLayer.h"

/// A developer's map in the corner of the screen: wherever he taps, he is at once, or walks there.
class smallMapView : public BaseLayer {
public:
    static smallMapView& getInstance();  // there is one, until it is cleared
    static void clear();

    int mapid = 0;           // whose picture it shows
    bool istransfer = true;  // else he walks
    void updateMap();

    void onEnter() override;
    bool onTouchBegan(const Touch& touch) override;

private:
    Ref<> picture_;
};
