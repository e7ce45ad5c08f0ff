#pragma once
#include "gamecore/ui/BasePanel.h"

class Label;

/// What a red name means, and gold as the quick way out of it.
class PkValueClearView : public BasePanel {
public:
    PkValueClearView();
    void onEnter() override;

private:
    static void ask();
    Label *points_, *gold_;
    class CostLine* price_;
    Node* outlaw_;
};
