#pragma once
#include <vector>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// The five god souls that are worn, and what they give together.
class ShenhunView : public BaseLayer {
public:
    explicit ShenhunView(Size room);
    void onEnter() override;

protected:
    void refresh() override;  // the slots

private:
    Layout layout_;
    std::vector<class GoodsItem*> slots_;
    class SoulAttributes* sums_ = nullptr;
};

/// The own hero among all god souls of his class.
class ShenhunPreview : public BasePanel {
public:
    ShenhunPreview();
};
