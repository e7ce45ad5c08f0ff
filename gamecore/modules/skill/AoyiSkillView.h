#pragma once
#include "gamecore/modules/skill/SkillPage.h"

/// Profound skills are learned once, from their books.
class AoyiSkillView : public SkillPage {
public:
    explicit AoyiSkillView(Size room);

private:
    void showMore(const skillVORow& skill) override;

    Layout layout_;
    class GoodsItem* book_;
    class MaterialItem* missing_;  // the book, while it is not read yet
    Label *bookName_, *count_;
    Node *way_, *wayLink_, *show_;
};
