#pragma once
#include "engine/node/Label.h"

/// How good the line is, beside the clock of the main screen.
class NetStatusView : public Label {
public:
    NetStatusView();
    void onEnter() override;

private:
    void show();
};
