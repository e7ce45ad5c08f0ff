#pragma once
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/DragItem.h"

/// Skills and things are dragged onto the eight keys of the main screen. The settings are sent when the page is left.
class HotKeyView : public BaseLayer {
public:
    explicit HotKeyView(Size room);
    void onEnter() override;
    void onExit() override;

private:
    static constexpr int kKeys = 8, kSkillKeys = 6;

    DragItem* addSlot(Vec2 at, const std::string& name, std::function<void(DragItem&, Vec2)> dropped);
    void refresh() override;
    int getKeyAt(Vec2 screenPoint) const;  // 0: none
    /// Onto another key's place; what lay there goes to `from`, the key it came from, or 0.
    void put(DragItem::Model what, int key, int from);
    void changed();
    void reset();

    DragItem* keys_[kKeys];
    bool isChanged_ = false;
};
