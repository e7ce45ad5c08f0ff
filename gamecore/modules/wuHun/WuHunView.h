#pragma once
#include "gamecore/manager/Event.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

namespace EventType {
inline constexpr Event<OpenClose> OPEN_CLOSE_WUHUN_VIEW{"OPEN_CLOSE_WUHUN_VIEW"};  // 1 crown, 2 sun, 3 moon
}

/// One grade of martial souls: the pieces that can reach it, and the next step of the chosen one.
class WuHunView : public BaseLayer {
public:
    WuHunView(Size room, int tab);
    void onEnter() override;

protected:
    void refresh() override;

private:
    void showPiece(const GoodsModel* piece);
    void strengthen();

    int tab_;
    Layout layout_;
    std::vector<GoodsModel*> pieces_;
    int64_t chosen_ = 0;  // goods id
    class UITabBar* places_ = nullptr;
    class PickGrid* grid_ = nullptr;
    class GoodsItem* item_ = nullptr;
    class Label *name_ = nullptr, *level_ = nullptr;
    Node *nothing_ = nullptr, *inject_ = nullptr;
    std::vector<class Sprite*> stars_;
    class GrowthStep* step_ = nullptr;
};
