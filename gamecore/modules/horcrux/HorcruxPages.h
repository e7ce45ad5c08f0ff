/*
 * Wraps a page of the soul artifacts in a titled panel, so that the hunting and training pages can
 * also open by themselves.
 */
#pragma once
#include "gamecore/modules/horcrux/LianHunView.h"
#include "gamecore/modules/horcrux/LieHunView.h"
#include "gamecore/ui/BasePanel.h"

/// A page of the soul artifacts in a window of its own.
template <class Page>
class HorcruxPageWindow : public BasePanel {
public:
    explicit HorcruxPageWindow(const char* title) : BasePanel({.size = {940, 526}, .title = title}) {
        const Rect inner = getInner();
        // Page must be constructible from a Size; anchored at its corner, it fills the panel's
        // inner area exactly.
        addChild(make<Page>(Size{inner.width, inner.height}), {inner.x, inner.y})->setAnchorPoint({0, 0});
    }
};
struct LieHunWindow : HorcruxPageWindow<LieHunView> {
    LieHunWindow() : HorcruxPageWindow("猎 魂") {}
};
struct LianHunWindow : HorcruxPageWindow<LianHunView> {
    LianHunWindow() : HorcruxPageWindow("魂器培养") {}
};
