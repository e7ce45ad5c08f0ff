#pragma once
#include "gamecore/ui/BasePanel.h"

/// Who knows most.
class AnswerRankView : public BasePanel {
public:
    AnswerRankView();
};
