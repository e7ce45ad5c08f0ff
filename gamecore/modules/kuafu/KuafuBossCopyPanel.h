#pragma once
#include "gamecore/ui/BasePanel.h"

/// Before the tomb: three of its lords, what they leave, and the way in.
class KuafuBossCopyPanel : public BasePanel {
public:
    KuafuBossCopyPanel();

private:
    void addLord(int monster, Rect room);
};
