#pragma once
#include <map>

#include "gamecore/ui/BaseLayer.h"

class CheckBoxButton;

/// Whose looks are ticked here, nobody sees. A touch beside it closes it.
class SelectHiddenView : public BaseLayer {
public:
    SelectHiddenView();
    void onEnter() override;

private:
    void refresh() override;
    std::map<int, CheckBoxButton*> boxes_;  // by place
};
