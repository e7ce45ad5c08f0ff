#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsModel;

/// A window in which a piece of gear from the bag becomes what others grow with.
class DecomposeView : public BasePanel {
public:
    struct Kind {
        std::string title, button = "分 解";
        std::vector<GoodsModel*> (*goods)();                                // that can be chosen
        std::pair<std::string, int64_t> (*yield)(const GoodsModel& piece);  // "武器能量", 480
        void (*ask)(const GoodsModel& piece);                               // the server
        std::string warning, alertTag;                                      // asked before; empty: nothing is
    };
    explicit DecomposeView(Kind kind);
    void onEnter() override;
    void choose(int64_t piece);
    void fleshUiAfterFenJie();

protected:
    void refresh() override;

private:
    void decompose();

    Layout layout_;
    Kind kind_;
    int64_t chosen_ = 0;  // goods id
    class GoodsGrid* grid_ = nullptr;
    class GoodsItem* item_ = nullptr;
    class Label *title_ = nullptr, *yield_ = nullptr;
    Node *page_ = nullptr, *gain_ = nullptr;
    class Sprite* force_[2] = {};
    class UIButton* button_ = nullptr;
};
