#pragma once
#include "gamecore/ui/BaseLayer.h"

/// Four cards: what an alchemist may work on.
class AlchemistSpecializationView : public BaseLayer {
public:
    explicit AlchemistSpecializationView(Size room);
    void onEnter() override;

private:
    void refresh() override;
    struct Card {
        Node *frame, *mark;
    } cards_[4]{};
};
