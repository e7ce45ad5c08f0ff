#pragma once
#include <array>

#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class GoodsGrid;
class GoodsItem;
class GoodsModel;
class ProgressBar;

/// Stones of complete garments become experience of the wardrobe, up to six at a time.
class WardrobeSplitView : public BasePanel {
public:
    WardrobeSplitView();
    void onEnter() override;
    void putAll();  // as many as have room

private:
    static constexpr size_t kSlots = 6;
    void refresh() override;
    void showLevel();
    void put(const GoodsModel& stone);
    void send();
    void succeeded();
    int left(const GoodsModel& stack) const;  // of its stones, once the placed ones have gone
    std::vector<GoodsModel*> stones() const;

    Layout layout_{"WardrobeSplitView"};
    std::array<int64_t, kSlots> placed_{};  // of each stone its stack
    std::array<GoodsItem*, kSlots> slots_{};
    GoodsGrid* grid_ = nullptr;
    UIButton *putAll_ = nullptr, *split_ = nullptr;
    ProgressBar *after_ = nullptr, *now_ = nullptr;
    Node *level_ = nullptr, *nothing_ = nullptr;
    int shownLevel_ = -1;
};
