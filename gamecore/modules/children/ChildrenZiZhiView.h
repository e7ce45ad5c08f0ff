#pragma once
#include <vector>

#include "gamecore/modules/children/ChildPage.h"

/// Six ranks of talent, and the fruit that leads from one to the next.
class ChildrenZiZhiView : public ChildPage {
public:
    explicit ChildrenZiZhiView(Size room);

private:
    void showChild(const p_child& child) override;
    static void raise();

    std::vector<class ProgressBar*> bars_;
    class MultiLabel* talent_;
    class HtmlLabel* note_;
    class Sprite* medal_;
    class GrowthStep* step_;
};
