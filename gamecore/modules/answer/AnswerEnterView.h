#pragma once
#include "gamecore/ui/BasePanel.h"

/// The quiz envoy tells the rules, shows what there is to win and leads in.
class AnswerEnterView : public BasePanel {
public:
    AnswerEnterView();
};
