#pragma once
#include <functional>
#include <string>
#include <vector>

#include "gamecore/ui/BasePanel.h"

/// Ways to obtain something: a line of text and a button each.
struct GuideGetItems : OpenClose {
    enum class By { Fighting, Buying, JoiningIn };
    struct Way {
        std::string desc, btnName;  // without a name it is only told
        std::function<void()> callback;
        By by = By::Fighting;
    };
    std::vector<Way> items;
    int wanted = 0;  // what they lead to, where it is one thing: shown above them
};
namespace EventType {
inline constexpr Event<GuideGetItems> OPEN_CLOSE_GUIDE_GET_ITEM_VIEW{"OPEN_CLOSE_GUIDE_GET_ITEM_VIEW"};
}

class GuideGetItemView : public BasePanel {
public:
    explicit GuideGetItemView(const GuideGetItems& how);
    void onCloseClickedHandler() override;
    /// What the event's listener does: opening it while it is shown closes it.
    static void openClose(const GuideGetItems& how);
};
