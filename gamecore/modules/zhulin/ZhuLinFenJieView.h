#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

/// A piece of dominator gear from the bag becomes spirit value again.
class ZhuLinFenJieView : public BasePanel {
public:
    ZhuLinFenJieView();
    void onEnter() override;
    void choose(int64_t piece);
    void fleshUiAfterFenJie();

protected:
    void refresh() override;

private:
    void decompose();

    Layout layout_;
    int64_t chosen_ = 0;  // goods id
    class GoodsGrid* grid_ = nullptr;
    class GoodsItem* item_ = nullptr;
    class Label *title_ = nullptr, *yield_ = nullptr;
    Node *page_ = nullptr, *plate_ = nullptr;
    class UIButton* button_ = nullptr;
};
