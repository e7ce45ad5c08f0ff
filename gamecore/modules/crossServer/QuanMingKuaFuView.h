#pragma once
#include "gamecore/ui/UITabBasePanel.h"

/// The window of CrossHub.
class QuanMingKuaFuView : public UITabBasePanel {
public:
    explicit QuanMingKuaFuView(const OpenClose& how);
    void showIndex(int number) override;  // also the one on show, anew
};
