#pragma once
#include "gamecore/ui/BasePanel.h"
#include "gamecore/ui/Layout.h"

class HtmlLabel;
class Sprite;

/// What the next level brings: its picture, some words, and the button that takes it.
class LevelNoticePanel : public BasePanel {
public:
    LevelNoticePanel();
    void onEnter() override;

private:
    void refresh() override;
    void take();

    Layout layout_{"LevelNoticePanel"};
    Sprite* name_;
    HtmlLabel* text_;
    Ref<> effect_;
};
