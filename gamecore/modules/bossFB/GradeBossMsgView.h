#pragma once
#include "gamecore/common/BossBaseView.h"

class HtmlLabel;

/// At the edge of a map where a boss waits for heroes of his rebirths: what he brings, and whether he has fallen.
class GradeBossMsgView : public BossBaseView {
public:
    GradeBossMsgView();
    void onEnter() override;

private:
    void refresh() override;
    HtmlLabel* target_;
    Node* done_;
};
