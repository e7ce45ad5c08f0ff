#pragma once
#include <functional>

#include "gamecore/ui/BaseLayer.h"

/// A slot of the gear: what is worn there, or what belongs there, and a level beside it.
class SlotCell : public BaseLayer {
public:
    SlotCell(int slot, bool levelAtRight, std::function<void()> choose);
    void show(int level, bool chosen);
    void flash(std::string_view effect, Node& light);  // it has grown; nothing shines beyond that light
    void onEnter() override;

protected:
    void refresh() override;

private:
    int slot_;
    class GoodsItem* item_ = nullptr;
    Node* hint_ = nullptr;
    class Label* level_ = nullptr;
};
