#pragma once
#include "gamecore/ui/BasePanel.h"

struct RinseResult;

/// What a rinse has put into the piece.
class AlchemistResultView : public BasePanel {
public:
    explicit AlchemistResultView(const RinseResult& result);
};
