#pragma once
#include "gamecore/modules/escort/EscortEvents.h"
#include "gamecore/ui/BasePanel.h"

/// The prisoner is handed over: what he brought, once for free or several times over.
class NpcEscortPrisonerCompleteView : public BasePanel {
public:
    explicit NpcEscortPrisonerCompleteView(const EscortComplete& escort);

private:
    void claim(int times);
};
