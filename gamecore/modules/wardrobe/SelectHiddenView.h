#pragma once
#include <map>

#include "gamecore/ui/BaseLayer.h"

class CheckBoxButton;
class Label;

/// Whose looks are ticked here, nobody sees. A touch beside it closes it.
class SelectHiddenView : public BaseLayer {
public:
    SelectHiddenView();
    void onEnter() override;

private:
    void refresh() override;
    void tell(int place, bool hides);
    struct Row {
        CheckBoxButton* box;
        Label* state;
    };
    std::map<int, Row> rows_;  // by place
};
