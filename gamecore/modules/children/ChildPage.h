#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"
#include "proto/p_child.h"

/// A tab of the children's window: follows whoever is chosen there. The list of children stands at its left.
class ChildPage : public BaseLayer {
public:
    static constexpr float kList = 108;
    ChildPage(Size room, const char* layout);
    void onEnter() override;

protected:
    virtual void showChild(const p_child& child) = 0;
    void refresh() override;
    Layout layout_;
};
