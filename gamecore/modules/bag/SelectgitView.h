#pragma once
#include "gamecore/modules/bag/BagEvents.h"
#include "gamecore/ui/BaseLayer.h"

struct box2Row;

/// A choice box, above everything: the player takes exactly one of the goods in it.
class SelectgitView : public BaseLayer {
public:
    SelectgitView(int64_t boxId, const box2Row& box);
    bool onTouchBegan(const Touch&) override { return true; }
    void onEnter() override;
    void onCloseClickedHandler() override;
    static void openClose(const ItemWindow& how);

    void choose(int index);

private:
    void take();

    int64_t id_;
    int type_, chosen_ = 0;
    std::vector<class GoodsItem*> entries_;
    class UIButton* take_ = nullptr;
};
