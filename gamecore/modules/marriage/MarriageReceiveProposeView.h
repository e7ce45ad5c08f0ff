#pragma once
#include "gamecore/ui/BasePanel.h"
#include "proto/p_proposal.h"

/// Somebody asks for the player's hand.
class MarriageReceiveProposeView : public BasePanel {
public:
    explicit MarriageReceiveProposeView(const p_proposal& asked);
    void onCloseClickedHandler() override;  // no answer is a no
    int64_t getSuitor() const { return asked_.role_id; }

private:
    void answer(bool yes);
    p_proposal asked_;
};
