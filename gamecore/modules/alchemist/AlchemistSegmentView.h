#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class MultiLabel;

/// How far the alchemist has come: proficiency for gold, and contracts that others may rinse with.
class AlchemistSegmentView : public BaseLayer {
public:
    explicit AlchemistSegmentView(Size room);
    void onEnter() override;

private:
    void addTraining();
    void addContract();
    void refresh() override;
    void showPrice();
    const char* whyNot(int64_t purchases) const;  // nothing: so many can be bought
    void train();

    Layout layout_;
    Label *level_ = nullptr, *kind_ = nullptr, *range_ = nullptr, *contract_ = nullptr;
    Sprite* emblem_ = nullptr;
    MultiLabel *cost_ = nullptr, *gain_ = nullptr;
    class CostLine* copy_ = nullptr;
    class ProgressBar* exp_ = nullptr;
    class NumberSelect* number_ = nullptr;
    class UIButton* train_ = nullptr;
    Node* top_ = nullptr;  // in place of the training
};
