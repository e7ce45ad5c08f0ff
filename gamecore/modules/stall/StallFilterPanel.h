#pragma once
#include <functional>

#include "gamecore/modules/stall/StallSearch.h"
#include "gamecore/ui/BaseLayer.h"
#include "gamecore/ui/Layout.h"

class Label;

/// Quality, rebirth and level of what the market shows. Each choice counts at once; the panel stays.
class StallFilterPanel : public BaseLayer {
public:
    using Changed = std::function<void(const StallSearch::Filters&)>;
    static StallFilterPanel* open(const StallSearch::Filters& now, Changed changed);  // above everything
    StallFilterPanel(const StallSearch::Filters& now, Changed changed);

private:
    struct Kind;
    static const Kind kKinds[3];
    void show(int kind);
    void choose(int kind);

    Layout layout_;
    StallSearch::Filters filters_;
    Changed changed_;
    class UIButton* values_[3] = {};
    Ref<Node> menu_;
};
