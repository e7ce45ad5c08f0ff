#pragma once
#include <array>

#include "gamecore/modules/children/ChildPage.h"

/// What a child is worth, and its next level.
class ChildrenPropertyView : public ChildPage {
public:
    explicit ChildrenPropertyView(Size room);

private:
    void showChild(const p_child& child) override;
    static void raise();

    class ChildFigure* figure_;
    class ProgressBar* exp_;
    class UIButton* raise_;
    class Label* power_;
    std::array<class Label*, 9> values_{};
};
