#pragma once
#include "gamecore/ui/BasePanel.h"

class Label;

/// The way onto the altar, and past it for gold. Who has earned something there is asked how he wants it.
class TDBossFBEntryView : public BasePanel {
public:
    TDBossFBEntryView();
    void onEnter() override;
    void onCloseClickedHandler() override;

private:
    void refresh() override;
    void addRules(std::string_view rules, Vec2 at);
    bool isHaveCanFecthExp() const;  // says so
    void enter();
    void sweep();

    Label* left_;
    std::vector<class UIButton*> buttons_;
    bool isReminded_ = false;
};

/// What the guards have earned: taken for free, or several times over.
class TDBossFBClaimView : public BasePanel {
public:
    TDBossFBClaimView();
    void onEnter() override;

private:
    void refresh() override;
    class HtmlLabel* exp_;
};
