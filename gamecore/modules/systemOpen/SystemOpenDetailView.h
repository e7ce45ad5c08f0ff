#pragma once
#include "gamecore/ui/BaseLayer.h"

class Label;

/// What opens next and how far away it is. Stays beside the game until it is closed, or until something opens.
class SystemOpenDetailView : public BaseLayer {
public:
    SystemOpenDetailView();
    void onEnter() override;

private:
    void updateView();
    Node *icon_, *words_;
    Label* label_;
};
