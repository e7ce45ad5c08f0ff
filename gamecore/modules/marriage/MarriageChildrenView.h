#pragma once
#include <cstdint>

#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class HeroStage;
class ProgressBar;
class TableView;
class UIButton;
struct p_child;

/// The couple's children, whom one chooses, dresses down to a name and takes along; and how much love the next one needs.
class MarriageChildrenView : public BaseLayer {
public:
    static constexpr Size kSize{558, 502};
    MarriageChildrenView();
    void onEnter() override;

private:
    void refresh() override;
    void showNobody(const char* words);
    void showChildren();
    void showLove();
    void select(int index);
    void showChosen();
    void bear();
    const p_child* chosen() const;

    Layout layout_{"MarriageChildrenView"};
    Node *now_ = nullptr, *love_ = nullptr;
    bool isFamily_ = false;  // as it is shown
    int count_ = 0;
    bool mayBear_ = false;
    ProgressBar* loveBar_ = nullptr;
    HeroStage* stage_ = nullptr;
    TableView* list_ = nullptr;
    Label* name_ = nullptr;
    UIButton* battle_ = nullptr;
    int64_t chosen_ = 0;
};
