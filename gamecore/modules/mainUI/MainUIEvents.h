#pragma once
#include <string>

#include "gamecore/manager/Event.h"

enum class HudState : uint8_t { Menu = 1, Normal, Hidden };

struct HudIcons {
    int floor = 1;  // to be laid out anew
};

/// An arrow at one of the activity buttons; without a key it goes away.
struct HudGuide {
    std::string key, text = "点击打开界面";
    bool isNeedBg = false;  // all else turns dark
};

/// The panel that an instance shows at the left edge: it folds away into a button beside the head, which unfolds it.
enum class FubenPanel : uint8_t { Folded, Unfold, Gone };

namespace EventType {
inline constexpr Event<HudState> CHANGE_MAINUI_STATE{"CHANGE_MAINUI_STATE"};
inline constexpr Event<> MAINUI_ROLEHEAD_CLICKED{"MAINUI_ROLEHEAD_CLICKED"};  // opens or closes the function menu
inline constexpr Event<bool> HIDE_MAINUI_ICON{"HIDE_MAINUI_ICON"};            // folds the activity rows
inline constexpr Event<HudIcons> REQUEST_MODIFY_MAINUI_ICON{"REQUEST_MODIFY_MAINUI_ICON"};
inline constexpr Event<> UPDATE_ICON_LIST{"UPDATE_ICON_LIST"};
inline constexpr Event<> UPDATE_MAINUI_ARROW{"UPDATE_MAINUI_ARROW"};  // the rows have become longer or shorter
inline constexpr Event<HudGuide> SHOW_MAINUI_ACTIVITY_GUIDE{"SHOW_MAINUI_ACTIVITY_GUIDE"};
inline constexpr Event<bool> GUIDE_OPEN_MAP_PANEL{
    "GUIDE_OPEN_MAP_PANEL"};                                            // a newcomer shall find the small map, or has
inline constexpr Event<bool> UPDATE_FUBEN_STATE{"UPDATE_FUBEN_STATE"};  // whether this is an instance
inline constexpr Event<bool> SHOW_GUAJI_BUTTON{"SHOW_GUAJI_BUTTON"};    // that of automatic fighting
inline constexpr Event<FubenPanel> MAINUI_FUBEN_INFOR{"MAINUI_FUBEN_INFOR"};
inline constexpr Event<int> REQUEST_PKMODE_CHANGE{"REQUEST_PKMODE_CHANGE"};
inline constexpr Event<int> MAINUI_PKMODE_CHANGE{"MAINUI_PKMODE_CHANGE"};
inline constexpr Event<OpenClose> OPEN_CLOSE_PK_VALUE_CLEAR_VIEW{"OPEN_CLOSE_PK_VALUE_CLEAR_VIEW"};
inline constexpr Event<> WORLDLEVEL_INFO{"WORLDLEVEL_INFO"};
inline constexpr Event<> SYSTEM_OPEN_DAY_CHANGED_CHECK{
    "SYSTEM_OPEN_DAY_CHANGED_CHECK"};  // a new server day may have begun
inline constexpr Event<OpenClose> OPEN_CLOSE_MAP_PANEL{"OPEN_CLOSE_MAP_PANEL"};
}  // namespace EventType
