#pragma once
#include <vector>

#include "gamecore/modules/xianshiqianggou/XianShiQiangGouEvents.h"
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class Label;
class MultiLabel;
class TableView;
struct shop2Row;
struct xianshiqianggouRow;

/// The boxes of one flash sale: a tab for each, and what is in the chosen one.
class XianShiQiangGouView : public BasePanel {
public:
    explicit XianShiQiangGouView(const OpenFlashSale& what);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void choose(int index);
    void buy() const;
    void tick();
    const shop2Row* getOffer() const;

    Layout layout_;
    const std::vector<const xianshiqianggouRow*>& boxes_;
    const int shop_;
    const xianshiqianggouRow* chosen_;
    TableView* tabs_;
    class Sprite* picture_;  // the chosen one, large
    Node *name_ = nullptr, *goods_ = nullptr;
    MultiLabel* left_;
    Label* time_;
    class PriceTag* price_;
    UIButton* buy_;
};
