#pragma once
#include "gamecore/modules/role/ShownRole.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class PowerPlinth;
struct GoodsItemRelease;

/// The character tab: the dressed figure between its equipment, and its attributes.
class RoleEquipView : public BaseLayer {
public:
    /// Where few tabs leave the room over the attributes free, the name stands there; else beside him.
    RoleEquipView(Size room, ShownRole role, bool hasFewTabs);
    void onEnter() override;

private:
    enum Page { Character, Dominator, BeastSoul };  // sets of slots
    void showPage(Page page);
    void addWay(const char* text, std::string_view window);  // to another window, if there is one
    void addSwitch(const char* text, std::function<void()> click);
    void showFigure();
    void dropped(const GoodsItemRelease& drop);

    Layout layout_{"RoleEquipView"};
    ShownRole role_;
    Node *page_ = nullptr, *switches_ = nullptr, *air_ = nullptr, *figure_ = nullptr;
    p_skin shown_;  // by the figure
    PowerPlinth* power_ = nullptr;
};
