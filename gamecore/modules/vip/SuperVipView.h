#pragma once
#include "gamecore/ui/BasePanel.h"
#include "proto/phone.h"

/// Who serves the best guests in person, and how he is reached.
class SuperVipView : public BasePanel {
public:
    SuperVipView();

    struct Contact {
        const char* kind = "";
        std::string id;  // empty: there is none
    };
    /// "123|wechat": a QQ number first; 0 stands for none.
    static Contact contactIn(const std::string& vipQq);
    /// What he may expect, one below the other.
    static void addServices(Node& to, Vec2 at, float step);
};
