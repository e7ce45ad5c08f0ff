#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;
class MultiLabel;
class ScrollArea;

/// What the guild is, what it tells its members, and the ways to all that they do together.
class FamilyInfoView : public BaseLayer {
public:
    explicit FamilyInfoView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    void addNotice();
    void addWays();
    void showNotice();

    Layout layout_;
    Label* name_;
    MultiLabel *leader_, *level_, *members_, *money_;
    ScrollArea* notice_ = nullptr;
    std::string shownNotice_;
    class UIButton *edit_ = nullptr, *token_ = nullptr;
};
