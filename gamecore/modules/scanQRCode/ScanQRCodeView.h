#pragma once
#include "gamecore/ui/BasePanel.h"

/// Tells where the web game is, and how to enter it with this phone.
class ScanQRCodeView : public BasePanel {
public:
    ScanQRCodeView();
};
