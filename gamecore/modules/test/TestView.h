/*
 * A window whose refresh() fills one label from the model.
 */
#pragma once
#include "gamecore/ui/BasePanel.h"

class Label;

class TestView : public BasePanel {
public:
    TestView();
    void onEnter() override;

private:
    void refresh() override;
    Label* greeting_;
};
