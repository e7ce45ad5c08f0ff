#pragma once
#include "gamecore/modules/openServerGift/PassionEvents.h"
#include "gamecore/ui/BasePanel.h"

/// The gear of a suit, a piece of which the castle's lord takes each day.
class TaoZhuangView : public BasePanel {
public:
    explicit TaoZhuangView(const OpenTaoZhuang& what);

private:
    void claim(int giftId, const std::string& name) const;
    const int index_;
};

/// How a race stands now.
class CurRankView : public BasePanel {
public:
    explicit CurRankView(const OpenClose& what);
};
