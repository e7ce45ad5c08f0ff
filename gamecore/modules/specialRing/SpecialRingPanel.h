#pragma once
#include <vector>

#include "gamecore/modules/specialRing/SpecialRings.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// All special rings in a row; the chosen one large, with what it does and what its next level gives and takes.
class SpecialRingPanel : public BasePanel {
public:
    SpecialRingPanel();
    void onEnter() override;
    void showIndex(int index) override;  // of a ring in the row

protected:
    void refresh() override;

private:
    SpecialRings::Ring getRing() const;
    void showRing();
    void showStep(const SpecialRings::Ring& ring);
    void guide(const SpecialRings::Ring& ring);
    void act();
    void buyEssence(int64_t missing);
    void explainLevel(int box);
    void showTip(const std::string& markup, Vec2 at, bool anyTouchCloses);

    Layout layout_;
    Node *page_ = nullptr, *rays_ = nullptr;  // at the top
    class TableView* list_ = nullptr;
    class Label *essence_ = nullptr, *name_ = nullptr, *stamp_ = nullptr;
    class Sprite *totem_ = nullptr, *arrow_ = nullptr;
    class HtmlLabel *effect_ = nullptr, *way_ = nullptr;
    class GrowthStep* step_ = nullptr;
    std::vector<class Sprite*> stones_;
    Ref<Node> tip_;
    double askedAt_ = -1e9;
};
