/*
 * Declares the skill page, whose choice of hole and book outlasts a redraw but not a change of
 * child.
 */
#pragma once
#include <array>

#include "gamecore/modules/children/ChildPage.h"

/// Four holes for skills, and the books of the bag.
class ChildrenSkillView : public ChildPage {
public:
    explicit ChildrenSkillView(Size room);

private:
    void refresh() override;
    void showChild(const p_child& child) override;
    void choose(int hole);
    void open(int hole);
    void learn();
    void forget();
    void showButtons();
    void tell(int skill);

    std::array<class SkillHole*, 4> holes_{};
    // From 1 to 4; 0 while none is chosen.
    int hole_ = 0;
    // Ids of the chosen book and of the child last shown; 0 for none.
    int64_t book_ = 0, child_ = 0;
    class HeroStage* stage_;
    class GoodsGrid* grid_;
    UIButton *forget_ = nullptr, *learn_ = nullptr;
    Label* missing_ = nullptr;
    class Label* name_;
    class HtmlLabel* effect_;
};
