#pragma once
#include "gamecore/modules/escort/EscortPanel.h"

/// While a prisoner is led away: where to, and what for.
class NpcEscortPrisonerInfoView : public EscortPanel {
public:
    NpcEscortPrisonerInfoView();
    void onEnter() override;
    void onExit() override;

private:
    void refresh() override;
    int64_t endTime() const override;
    Ref<> question_;  // whether he gives up
};
